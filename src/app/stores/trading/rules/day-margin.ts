import { TranslationKey } from '@app/core/localization/translations';

/** How far the customer has used up what he may buy on margin within the day. */
export enum PortfolioDayMarginNotifyLevel {
  NoMarginCall = 0,
  DayMarginCall = 1,
  DayMarginCallRemindLevel = 2,
  DayMarginCallLiquidationLevel = 3,
}

const textKeys: Readonly<Partial<Record<number, TranslationKey>>> = {
  [PortfolioDayMarginNotifyLevel.NoMarginCall]: 'NO_MARGIN_CALL',
  [PortfolioDayMarginNotifyLevel.DayMarginCall]: 'DAY_MARGIN_CALL',
  [PortfolioDayMarginNotifyLevel.DayMarginCallRemindLevel]: 'DAY_MARGIN_CALL_REMIND',
  [PortfolioDayMarginNotifyLevel.DayMarginCallLiquidationLevel]: 'DAY_MARGIN_CALL_LIQUIDATION',
};

export function dayMarginTextKey(level: number | string | undefined): TranslationKey {
  return textKeys[Number(level)] ?? 'NONE';
}
