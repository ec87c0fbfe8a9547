import { MasterDataSegment } from '@protocol/codes/master-data-segments';

/** The system segments that an institution receives. */
export interface MetaTags {
  readonly SYS: readonly string[];
  /** Those of them that its settings don't name: its server may know nothing of them. */
  readonly unnamed?: readonly string[];
}

/** Asked for by the one screen that shows them, or read by nobody. */
const notKept: ReadonlySet<string> = new Set([
  MasterDataSegment.AnalystCompany,
  MasterDataSegment.AnalystAction,
  MasterDataSegment.AnalystGrades,
  MasterDataSegment.CurrencyConvertion,
  MasterDataSegment.NewsEditorial,
  MasterDataSegment.OldNewsSources,
]);

/** The segments that the device keeps. */
export const keptSegments: readonly string[] = Object.values(MasterDataSegment).filter(code => !notKept.has(code));

/** Without them fils would count as dinars. */
const NEEDED: readonly string[] = [MasterDataSegment.Currency, MasterDataSegment.CurrencyPriceFactors];

/** No amount is right without the segment. */
export function isNeeded(code: string): boolean {
  return NEEDED.includes(code);
}

/** The system segments that the settings list, with those that no amount is right without; all where they list none. */
export function withAmountSegments(listed: readonly string[] = []): MetaTags {
  const system = keptSegments.filter(code => code !== String(MasterDataSegment.TickerDef));
  const unnamed = listed.length ? NEEDED.filter(code => !listed.includes(code)) : system;
  return { SYS: [...unnamed, ...listed], unnamed };
}
