/*
 * Builds a tooltip of labelled values for a closed position, one line for each entry of a fixed
 * table and in its order.
 */
import { TranslationKey, Translations } from '@app/core/localization/translations';

/** A position that has been sold, with what its tooltip tells of bonds. */
export interface ClosedPosition {
  readonly exchange: string;
  readonly symbol: string;
  readonly fixedIncome?: boolean | number;
  readonly qty?: string | number;
  readonly orderPriceFI?: string | number;
  readonly netOrdVal?: string | number;
  readonly avgCostFI?: string | number;
  readonly netAverageCost?: string | number;
}

/**
 * `satisfies` makes the compiler reject an unknown text key or field, while `as const` keeps the
 * exact names.
 */
const lines = [
  ['QUANTITY', 'qty'],
  ['CLOSING_PRICE', 'orderPriceFI'],
  ['NET_CLOSING_VALUE', 'netOrdVal'],
  ['WEIGHTED_AV_COST', 'avgCostFI'],
  ['WA_COST', 'netAverageCost'],
] as const satisfies readonly (readonly [TranslationKey, keyof ClosedPosition])[];

export function closedPositionTooltip(position: ClosedPosition, language: Translations): string {
  // An absent field leaves its label with nothing behind it, but a 0 is printed.
  return lines.map(([key, field]) => `${language[key]} : ${position[field] ?? ''}`).join('\n\t\t');
}
