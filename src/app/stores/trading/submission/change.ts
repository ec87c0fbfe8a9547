import { Injectable, computed, inject, signal } from '@angular/core';
import { isFailure, isSuccess } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { OutcomeMessages } from './outcome-messages';
import { InquiryAnswer, TradeInquiries, reasonIn } from '../response-handler/trade-inquiries.service';

export interface ChangeTexts {
  /**
   * What is changed, where the texts don't tell and the customer may make several such changes: a device, an exchange.
   */
  readonly name?: () => string;
  /** Missing where another step follows, which tells. */
  readonly accepted?: TranslationKey;
  /** Stands in place of `|CHOICE|` in the accepted text. */
  readonly choice?: () => string;
  /** Leads to the reason. */
  readonly refused: TranslationKey | ((answer: TradeRecord) => TranslationKey);
  /** Nobody has answered in time. */
  readonly unknown?: TranslationKey;
  /** Resolves once a list shows the change, for one that nobody has answered. */
  readonly found?: () => Promise<unknown>;
  /**
   * The field of the answer that has to say success; without this field, any answer that isn't a refusal is a success.
   */
  readonly status?: string;
}

/** What is certain. */
export type SettledChange =
  | { readonly kind: 'accepted'; readonly data: TradeRecord }
  | { readonly kind: 'refused'; readonly reason: string; readonly data: TradeRecord }
  /** There was no line, so the brokerage has never heard of the change. */
  | { readonly kind: 'notSent'; readonly reason: string };

export type ChangeOutcome =
  | SettledChange
  /** Nobody has answered in time: the change may have been carried out or not. */
  | { readonly kind: 'unknown'; readonly settled: Promise<SettledChange | undefined> };

/** What was sent last of each kind, from whichever screen. */
@Injectable({ providedIn: 'root' })
class LatestChanges {
  private readonly attempts = new Map<string, symbol>();

  /** The result tells whether nothing newer has been sent since. */
  begin(subject: string): () => boolean {
    const attempt = Symbol(subject);
    this.attempts.set(subject, attempt);
    return () => this.attempts.get(subject) === attempt;
  }
}

/**
 * Something that the customer changes at the brokerage. He reads what became of it, also when the answer comes late and
 * the screen is gone. What he has sent anew meanwhile holds in place of what was sent before.
 */
export class Change {
  private readonly latestChanges = inject(LatestChanges);
  private readonly messages = inject(OutcomeMessages);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly texts = injectTexts();
  /** By their subjects: of a list the customer may change several, one soon after the other. */
  private readonly underWay = signal<readonly string[]>([]);

  readonly isSending = computed(() => this.underWay().length > 0);

  constructor(private readonly changeTexts: ChangeTexts) {}

  /**
   * Resolves after ten seconds at the latest; with nothing when the session has ended, or when the same is under way
   * already. `settledChange` waits for what is certain.
   */
  async send<R extends InquiryRequests>(
    request: R,
    ...values: TradeRequestValues<R>
  ): Promise<ChangeOutcome | undefined> {
    const subject = [request, this.changeTexts.name?.()].join();
    if (this.underWay().includes(subject)) return undefined;
    this.underWay.update(subjects => [...subjects, subject]);
    const isLatest = this.latestChanges.begin(subject);
    const tell = this.teller(subject);
    const outcome = await this.tradeInquiries.ask(request, ...values);
    this.underWay.update(subjects => subjects.filter(each => each !== subject));
    if (outcome?.kind !== 'silent') return outcome && tell(this.read(outcome));
    const late = outcome.late.then(answer => answer && this.read(answer));
    const found = this.changeTexts.found?.().then(() => ({ kind: 'accepted', data: {} }) as const);
    const settled = Promise.race(found ? [late, found] : [late]).then(known =>
      known && isLatest() ? tell(known) : undefined,
    );
    return tell({ kind: 'unknown', settled });
  }

  private teller(subject: string): <T extends ChangeOutcome>(outcome: T) => T {
    const { accepted, choice, name, refused, unknown = 'REQUEST_NOT_ANSWERED' } = this.changeTexts;
    const title = name?.();
    const chosen = choice?.();
    const done = accepted ? this.texts[accepted] : '';
    this.messages.beginAttempt(subject);
    return outcome => {
      if (outcome.kind === 'accepted' && !accepted) {
        this.messages.withdraw(subject);
        return outcome;
      }
      const refusal = typeof refused === 'string' ? refused : refused('data' in outcome ? outcome.data : {});
      this.messages.report(subject, outcome, {
        name: title,
        accepted: chosen === undefined ? done : done.replace('|CHOICE|', () => chosen),
        refused: this.texts[refusal],
        notSent: this.texts.TRADE_CONN_MISSING,
        unknown: this.texts[unknown],
        aim: subject,
      });
      return outcome;
    };
  }

  private read(answer: InquiryAnswer): SettledChange {
    const { data } = answer;
    if (answer.kind === 'answered') {
      return this.isDone(data) ? { kind: 'accepted', data } : { kind: 'refused', reason: reasonIn(data) ?? '', data };
    }
    if (answer.isUnsent) return { kind: 'notSent', reason: answer.reason };
    // That it was refused, the customer reads already.
    return { kind: 'refused', reason: answer.reason === this.texts.REQUEST_REFUSED ? '' : answer.reason, data };
  }

  private isDone(data: TradeRecord): boolean {
    const { status } = this.changeTexts;
    return status ? isSuccess(data[status]) : !isFailure(data['status']);
  }
}

/**
 * Waits for what is certain, however late. Nothing when the customer has left, or has sent something else meanwhile.
 */
export async function settledChange(outcome: ChangeOutcome | undefined): Promise<SettledChange | undefined> {
  return outcome?.kind === 'unknown' ? outcome.settled : outcome;
}
