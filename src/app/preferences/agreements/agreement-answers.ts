import { signal } from '@angular/core';
import { arabicNumbersToEnglish } from '@app/core/formatting/values';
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

  valueOf(name: string): string {
    return this.given()[name] ?? this.former()[name] ?? '';
  }

  answer(name: string, value: string): void {
    this.given.update(given => ({ ...given, [name]: arabicNumbersToEnglish(value) }));
  }

  recall(former: AnswerRecord): void {
    this.former.set(former);
  }

  /** What is wrong with an answer, for the customer. */
  problemOf({ isOptional, kind, name, options }: AgreementField): string | undefined {
    const value = this.valueOf(name).trim();
    if (!value && isOptional) return undefined;
    if (!value && kind === 'tick') return 'Please accept this section.';
    if (!value) return options ? 'Please choose an answer.' : 'Please fill in this field.';
    if (FOREIGN_LETTER.test(value)) return 'Please use English letters only.';
    if (kind === 'name' && !NAME.test(value)) return 'Please write the name in letters.';
    return kind === 'email' && !isMailAddress(value) ? 'Please check this e-mail address.' : undefined;
  }
}
