import { FinancialRatioRecord } from '@protocol/price/research-records';
import { RatioCategory, UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';

const DIVIDEND_YIELD = 'DY';
const MOST_DECIMALS = 4;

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

/** Without the last digits that a product leaves: quartiles of the peers are compared with it. */
function percentOf(fraction: number): number {
  return Number((fraction * 100).toFixed(MOST_DECIMALS));
}
