import { MasterDataSegment } from '@protocol/codes/master-data-segments';

/** The system segments that an institution receives. */
export interface MetaTags {
  readonly SYS: readonly string[];
  /** Those of them that its settings don't name: its server may know nothing of them. */
  readonly unnamed?: readonly string[];
}

/** Without them fils would count as dinars. */
const NEEDED: readonly string[] = [MasterDataSegment.Currency, MasterDataSegment.CurrencyPriceFactors];

/** The system segments that the settings list, with those that no amount is right without. */
export function withAmountSegments(listed: readonly string[] = []): MetaTags {
  const unnamed = NEEDED.filter(code => !listed.includes(code));
  return { SYS: [...unnamed, ...listed], unnamed };
}
