import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { kindOfSections } from '@protocol/price/common-data-answers';
import { ParsedPriceAnswer } from './parsed-price-answer';

/** Answers that got lost leave their questions here. */
const MOST_QUESTIONS = 20;

/** Remembers which common data was asked for under which token: not every answer names its kind. */
export class AskedKinds {
  private readonly byToken = new Map<string, CommonDataRequestKind[]>();

  note(token: string, kind: CommonDataRequestKind): void {
    const asked = this.byToken.get(token) ?? [];
    this.byToken.set(token, [...asked, kind].slice(-MOST_QUESTIONS));
  }

  /** By its sections, where several kinds were asked for; an answer without any belongs to the first question. */
  kindOf(answer: ParsedPriceAnswer): CommonDataRequestKind | undefined {
    const token = (answer.TKN ?? []).join('|');
    const asked = this.byToken.get(token) ?? [];
    const named = answer['TYP'] as CommonDataRequestKind | undefined;
    const kind = named ?? kindOfSections(answer, asked) ?? kindOfSections(answer) ?? asked[0];
    const place = kind === undefined ? -1 : asked.indexOf(kind);
    if (asked.length > 1) this.byToken.set(token, asked.toSpliced(place, place < 0 ? 0 : 1));
    else if (place === 0) this.byToken.delete(token);
    return kind;
  }
}
