import { CorporateActionCode, CorporateActionType } from '@protocol/codes/corporate-actions';

const { CashDividend, FundDividend, FundSplit, ReverseSplit, StockDividend, StockSplit } = CorporateActionType;

const colors: Readonly<Partial<Record<CorporateActionType, string>>> = {
  [StockSplit]: 'orange',
  [StockDividend]: 'orange',
  [FundDividend]: 'orange',
  [CashDividend]: 'blue',
};

/** What charts usually write; everything else is marked by the first letter of its code. */
const letters: Readonly<Partial<Record<CorporateActionType, string>>> = {
  [CashDividend]: 'D',
  [FundDividend]: 'D',
  [StockDividend]: 'D',
  [FundSplit]: 'S',
  [ReverseSplit]: 'S',
};

/** No colour for a type that is missing. */
export function actionColor(type: CorporateActionType | '' | undefined): string {
  return type ? (colors[type] ?? 'green') : '';
}

export function actionLetter(type: CorporateActionType): string {
  const name = CorporateActionType[type] as keyof typeof CorporateActionType | undefined;
  return letters[type] ?? (name ? CorporateActionCode[name].charAt(0) : '');
}
