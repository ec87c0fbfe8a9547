import { TranslationKey, Translations } from '@app/core/localization/translations';
import { TreasurySymbolRecord } from './institutional-data';

interface Term {
  readonly months: number;
  readonly text: TranslationKey;
}

/** By the code that offers have. */
const terms: Readonly<Record<number, Term>> = {
  1: { months: 1, text: 'PERIOD_1_MONTH' },
  2: { months: 2, text: 'PERIOD_2_MONTHS' },
  3: { months: 3, text: 'PERIOD_3_MONTHS' },
  4: { months: 6, text: 'PERIOD_6_MONTHS' },
  5: { months: 9, text: 'PERIOD_9_MONTHS' },
};

/** A treasury bill with the translation key of its term. */
export interface TreasuryBillOffer extends TreasurySymbolRecord {
  readonly displayName?: string;
}

export function treasuryBillOffer(record: TreasurySymbolRecord): TreasuryBillOffer {
  const displayName = terms[record.maturity ?? 0]?.text;
  return displayName ? { ...record, displayName } : record;
}

export function monthsOfTerm({ maturity = 0 }: Pick<TreasurySymbolRecord, 'maturity'>): number | undefined {
  return terms[maturity]?.months;
}

/** The same of a bill that is held, which tells its months. */
export function monthsText(months: number, texts: Translations): string | undefined {
  const term = Object.values(terms).find(one => one.months === months);
  return term && texts[term.text];
}

/** Such as "3 months". */
export function termText({ displayName = '', symbol = '' }: TreasuryBillOffer, texts: Translations): string {
  return texts[displayName] ?? symbol;
}

/** Such as "Treasury bills, 3 months": no reference data name them. */
export function treasuryBillName(bill: TreasuryBillOffer, texts: Translations): string {
  return [texts.US_TREASURY_SAVINGS, termText(bill, texts)].join(texts.LIST_SEPARATOR);
}
