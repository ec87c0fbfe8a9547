import { FinancialRatioRecord } from '@protocol/price/research-records';
import { TranslationKey } from '@app/core/localization/translations';
import { UsStockProfileEntity, RatioCategory } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { companyRatios } from './company-ratios';
import { KeyRatioDefinition, keyRatioDefinitions } from './ratio-definitions';

/** A ratio of the company beside the average of its industry. */
export interface KeyRatioRow extends Partial<KeyRatioDefinition> {
  readonly ratio: string;
  readonly value: number;
  /** Undefined where there is nobody to compare with. */
  readonly average: number | undefined;
  readonly hasBar: boolean;
  /** How far the value is from the average, in per cent of the way to the extreme on that side. */
  readonly leftWidth: number;
  readonly rightWidth: number;
}

/** Names of the cards, by what they show. */
export const ratioGroupTitles: Readonly<Record<RatioCategory, TranslationKey>> = {
  FR_VAL: 'VALUATION',
  FR_PROF: 'PROFITABILITY',
  FR_FINSTRENGTH: 'FINANCIAL_STRENGTH',
  FR_LIQ: 'LIQUIDITY',
  FR_EFFI: 'EFFICIENCY',
  FR_GROW: 'GROWTH',
};

export function keyRatioRows(profile: UsStockProfileEntity, category: RatioCategory): readonly KeyRatioRow[] {
  const isAlone = companyCount(profile) === 1;
  return companyRatios(profile, category).map(record => {
    const { ratio, value, averageValue, drawChart } = record;
    const isMissing = isAlone || !Number.isFinite(averageValue) || (isPrice(ratio) && averageValue <= 0);
    const average = isMissing ? undefined : averageValue;
    return {
      ratio,
      value,
      average,
      hasBar: drawChart ?? true,
      ...keyRatioDefinitions[ratio],
      ...widths(record, average),
    };
  });
}

/** How many companies the averages are of, with the company itself. */
export function companyCount({ frGrowthFooter }: UsStockProfileEntity): number | undefined {
  return frGrowthFooter?.[0]?.companyCount;
}

function widths(
  { ratio, value, absoluteMinLimit, absoluteMaxLimit }: FinancialRatioRecord,
  average = NaN,
): Pick<KeyRatioRow, 'leftWidth' | 'rightWidth'> {
  const isMeaningless = value === 0 || (value < 0 && isPrice(ratio));
  const along = (limit: number) => (isMeaningless ? 0 : withinHalf((value - average) / (limit - average)));
  return value < average
    ? { leftWidth: along(absoluteMinLimit), rightWidth: 0 }
    : { leftWidth: 0, rightWidth: along(absoluteMaxLimit) };
}

function isPrice(ratio: string): boolean {
  return !!keyRatioDefinitions[ratio]?.isPrice;
}

/** In per cent; what lies beyond the extreme fills its half. */
function withinHalf(part: number): number {
  return part > 0 ? Math.min(part * 100, 100) : 0;
}
