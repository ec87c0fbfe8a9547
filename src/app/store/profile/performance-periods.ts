/*
 * Sets the periods over which the returns of a product can be shown, in the order in which they
 * are listed.
 */
import { ChartPeriod } from '@protocol/codes/market-data';
import { TranslationKey } from '@app/core/localization/translations';

interface PerformanceDuration {
  readonly label: TranslationKey;
  /**
   * Year to date has no fixed length: a few days in early January, almost a year in late December.
   */
  readonly period: ChartPeriod;
}

/** There is no more history than the longest one. */
export const returnPerformanceDurations: readonly PerformanceDuration[] = [
  { label: 'PERIOD_1_MONTH', period: ChartPeriod.OneMonth },
  { label: 'PERIOD_3_MONTHS', period: ChartPeriod.ThreeMonths },
  { label: 'PERIOD_6_MONTHS', period: ChartPeriod.SixMonths },
  { label: 'PERIOD_YEAR_TO_DATE', period: ChartPeriod.YearToDate },
  { label: 'PERIOD_1_YEAR', period: ChartPeriod.OneYear },
  { label: 'PERIOD_2_YEARS', period: ChartPeriod.TwoYears },
];
