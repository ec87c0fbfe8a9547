import { MasterDataSegment } from '@protocol/codes/master-data-segments';

/** The system segments that an institution receives. */
export interface MetaTags {
  readonly SYS: readonly string[];
  /** The segments among `SYS` that the institution's settings don't name: its server may know nothing of them. */
  readonly unnamed?: readonly string[];
}

/** Segments that the device doesn't keep: the one screen that shows them asks for them, or nobody reads them. */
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

/** Segments without which fils would count as dinars. */
const NEEDED: readonly string[] = [MasterDataSegment.Currency, MasterDataSegment.CurrencyPriceFactors];

/** No amount is right without the segment. */
export function isNeeded(code: string): boolean {
  return NEEDED.includes(code);
}

/** The system segments that the settings list, and always those that amounts need; all where the list is empty. */
export function withAmountSegments(listed: readonly string[] = []): MetaTags {
  const system = keptSegments.filter(code => code !== String(MasterDataSegment.TickerDef));
  const unnamed = listed.length ? NEEDED.filter(code => !listed.includes(code)) : system;
  return { SYS: [...unnamed, ...listed], unnamed };
}
