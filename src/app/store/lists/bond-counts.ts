import { StoreCountRecord } from '@protocol/price/store-records';
import { FilterCategory } from '@app/stores/store-lists/store-screener-file';

/** How the back end names the options that it counts, letter by letter. */
const types: Readonly<Partial<Record<FilterCategory, Readonly<Record<string, string>>>>> = {
  COUPON_FREQUENCY: {
    1: '_couponFreqency_Annual',
    2: '_couponFreqency_semiAnnual',
    3: '_couponFreqency_quarterly',
    5: '_couponFrequency_zeroCoupon ',
  },
  ISSUER_TYPE: { 4: '_issuerType_governmental', 19: '_issuerType_corporate ' },
  RATING: { 1: '_rating_investmentGrade', 2: '_rating_belowInvestmentGrade' },
  SHARIA: { 1: '_sharia_sukukSharia ' },
};

/** How many bonds the option would leave; undefined where nobody has counted. */
export function bondCount(
  counts: readonly StoreCountRecord[],
  category: FilterCategory,
  option: string,
): number | undefined {
  const type = types[category]?.[option];
  const isCounted = (entry: StoreCountRecord) =>
    entry.type === type && (category === 'SHARIA' || String(entry.id) === option);
  return type === undefined ? undefined : counts.find(isCounted)?.count;
}
