import { MasterDataSegment } from '@protocol/codes/master-data-segments';

/** Without them fils would count as dinars. */
const NEEDED: readonly string[] = [MasterDataSegment.Currency, MasterDataSegment.CurrencyPriceFactors];

/** The system segments that the settings list, with those that no amount is right without. */
export function withAmountSegments(listed: readonly string[] = []): { readonly SYS: readonly string[] } {
  return { SYS: [...new Set([...NEEDED, ...listed])] };
}
