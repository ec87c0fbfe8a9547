import { FinancialRatioRecord } from '@protocol/price/research-records';
import { percentOf } from '@protocol/price/written-values';
import { RatioCategory, UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';

const DIVIDEND_YIELD = 'DY';

/** The ratios of a company beside those of its industry: all percentages in per cent, also the dividend yield. */
export function companyRatios(profile: UsStockProfileEntity, category: RatioCategory): readonly FinancialRatioRecord[] {
  const ratios = profile.keyRatios[category] ?? [];
  return ratios.map(record => (record.ratio === DIVIDEND_YIELD ? inPercent(record) : record));
}

function inPercent(record: FinancialRatioRecord): FinancialRatioRecord {
  const { value, averageValue, absoluteMinLimit, absoluteMaxLimit } = record;
  return {
    ...record,
    value: percentOf(value),
    averageValue: percentOf(averageValue),
    absoluteMinLimit: percentOf(absoluteMinLimit),
    absoluteMaxLimit: percentOf(absoluteMaxLimit),
  };
}
