import { signal } from '@angular/core';
import { arabicNumbersToEnglish } from '@app/core/formatting/values';
import { TranslationKey } from '@app/core/localization/translations';
import { isMailAddress } from '@app/stores/trading/user/email-verification';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';

/** Something that an agreement asks. The exchanges want it in English, whatever the language of the customer. */
export interface AgreementField {
  readonly name: string;
  readonly label: string;
  readonly kind?: 'text' | 'name' | 'email' | 'tel' | 'tick';
  /** One of these is chosen in place of typing. */
  readonly options?: readonly SelectOption<string>[];
  readonly isOptional?: boolean;
}

export type AnswerRecord = Readonly<Record<string, string>>;

export const TICKED = 'true';

const FOREIGN_LETTER = /[^\P{L}A-Za-z]/u;
const NAME = /^[A-Za-z][A-Za-z .,'-]*$/;

/** What the customer has filled in, over what he filled in the last time. */
export class AgreementAnswers {
  private readonly given = signal<AnswerRecord>({});
  private readonly former = signal<AnswerRecord>({});

  /** As it leaves. */
  valueOf(name: string): string {
    return arabicNumbersToEnglish(this.textOf(name));
  }

  /** As it was typed: digits that change in the field would take the cursor to its end. */
  textOf(name: string): string {
    return this.given()[name] ?? this.former()[name] ?? '';
  }

  answer(name: string, value: string): void {
    this.given.update(given => ({ ...given, [name]: value }));
  }

  recall(former: AnswerRecord): void {
    this.former.set(former);
  }

  /** What is wrong with an answer, for the customer. */
  problemOf({ isOptional, kind, name, options }: AgreementField): TranslationKey | undefined {
    const value = this.valueOf(name).trim();
    if (!value && isOptional) return undefined;
    if (!value && kind === 'tick') return 'AGREEMENT_SECTION_OPEN';
    if (!value) return options ? 'AGREEMENT_ANSWER_MISSING' : 'AGREEMENT_FIELD_EMPTY';
    if (FOREIGN_LETTER.test(value)) return 'ENGLISH_LETTERS_ONLY';
    if (kind === 'name' && !NAME.test(value)) return 'AGREEMENT_NAME_WRONG';
    return kind === 'email' && !isMailAddress(value) ? 'ENTER_VALID_EMAIL' : undefined;
  }
}
