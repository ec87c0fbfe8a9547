import { Translations } from '@app/core/localization/translations';
import { TreasurySymbolRecord } from './institutional-data';

const maturityTextKeys: Readonly<Record<number, string>> = {
  1: 'PERIOD_1_MONTH',
  2: 'PERIOD_2_MONTHS',
  3: 'PERIOD_3_MONTHS',
  4: 'PERIOD_6_MONTHS',
  5: 'PERIOD_9_MONTHS',
};

/** A treasury bill with the translation key of its term. */
export interface TreasuryBillOffer extends TreasurySymbolRecord {
  readonly displayName?: string;
}

export function treasuryBillOffer(record: TreasurySymbolRecord): TreasuryBillOffer {
  const displayName = maturityTextKeys[record.maturity ?? 0];
  return displayName ? { ...record, displayName } : record;
}

/** Such as "3 months". */
export function termText({ displayName = '', symbol = '' }: TreasuryBillOffer, texts: Translations): string {
  return texts[displayName] ?? symbol;
}

/** Such as "Treasury bills, 3 months": no reference data name them. */
export function treasuryBillName(bill: TreasuryBillOffer, texts: Translations): string {
  return [texts.US_TREASURY_SAVINGS, termText(bill, texts)].join(texts.LIST_SEPARATOR);
}
