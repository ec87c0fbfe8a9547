import { percentText } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { Valuation } from '@app/stores/trading/accounts/valuation';
import { percentageOf, sumOf } from '@app/stores/trading/money/amounts';

/** A part of what the customer owns. */
export interface WealthPart {
  readonly label: TranslationKey;
  readonly value: number;
  /** In per cent of everything that is owned, debts aside. */
  readonly share: number;
}

/** Margin that is held back is part of the cash, so it is told apart from it rather than added. */
export function wealthParts(
  { cash, holdings, wealth, savings, block }: Valuation,
  hasManagedProducts: boolean,
): readonly WealthPart[] {
  const parts: readonly { label: TranslationKey; value: number; isShown?: boolean }[] = [
    block > 0 ? { label: 'CASH_NOT_BLOCKED', value: sumOf([cash, -block]) } : { label: 'CASH', value: cash },
    { label: 'HOLDINGS', value: holdings },
    { label: 'WEALTH', value: wealth, isShown: hasManagedProducts },
    { label: 'US_TREASURY_SAVINGS', value: savings, isShown: savings > 0 },
    { label: 'MAR_BLK', value: block, isShown: block > 0 },
  ];
  const shown = parts.filter(({ isShown = true }) => isShown);
  const whole = sumOf(shown.map(({ value }) => Math.max(value, 0)));
  return shown.map(({ label, value }) => ({ label, value, share: percentageOf(value, whole) }));
}

export function shareText({ share }: WealthPart): string {
  return percentText(share);
}
