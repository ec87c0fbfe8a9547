import { StoreComparisonRecord } from '@protocol/price/store-records';
import { StoreProfileType } from '@protocol/codes/instruments';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { ChartRow, OverviewChart, SymbolSeries } from '@app/stores/store-lists/store-chart-data-store';
import { ChartPoint } from '@app/stores/trading/advanced-portfolio/chart-points';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { StoreProduct } from '../actions/product-actions';
import { benchmarkColour, ownColour, productColour } from './entry-colours';

/** What the back end calls the customer's own holdings: all of them together, or his shares alone. */
export type OwnHoldings = 'ALL_HOLDINGS' | 'EQUITY_ONLY';
export type EntryKind = 'holdings' | 'index' | 'share' | 'product';

export interface ComparedEntry {
  readonly key: SymbolKey;
  readonly kind: EntryKind;
  readonly record: StoreComparisonRecord;
  /** As styles write it; the same in all charts and in the table. */
  readonly colour: string;
  /** Of one year in per cent, as the risk. */
  readonly return: number;
  readonly risk: number;
  /** What it has gained since the first day, in per cent. */
  readonly line: readonly ChartPoint[];
}

/** In the language of the page. */
export interface NamedEntry extends ComparedEntry {
  readonly name: string;
  /** What the name leaves out. */
  readonly note: string;
  readonly kindText: string;
  /** Own holdings have none. */
  readonly symbol?: StoreProduct;
}

interface Lines {
  readonly overview: OverviewChart;
  readonly added: readonly SymbolSeries[];
}

const ownHoldings: readonly string[] = ['ALL_HOLDINGS', 'EQUITY_ONLY'] satisfies OwnHoldings[];
const INDEX_TYPE = 36;
const SHARE_TYPE = 18;
const DAY_MS = 86_400_000;
const START = 100;

/** In the order of the back end. A product that is added stands last, so the others keep their colours. */
export function comparedEntries(
  records: readonly StoreComparisonRecord[],
  lines: Lines,
  own: OwnHoldings,
): readonly ComparedEntry[] {
  let products = 0;
  const colourOf = (kind: EntryKind) => {
    if (kind === 'holdings') return ownColour;
    return kind === 'index' ? benchmarkColour : productColour(products++);
  };
  const shown = records.filter(({ dispCode }) => dispCode === own || !ownHoldings.includes(dispCode));
  return shown.map(record => {
    const kind = kindOf(record);
    const key = keyOf(record);
    return {
      key,
      kind,
      record,
      colour: colourOf(kind),
      line: lineOf(record, key, lines),
      return: tidyAmount(record.return * 100),
      risk: tidyAmount(record.risk * 100),
    };
  });
}

/** Own holdings have no exchange. */
export function keyOf({ exchangeCode = '', symbolCode, dispCode }: StoreComparisonRecord): SymbolKey {
  return symbolKey(exchangeCode, symbolCode ?? dispCode);
}

function kindOf({ dispCode, exchangeCode, tcl2 }: StoreComparisonRecord): EntryKind {
  if (!exchangeCode && ownHoldings.includes(dispCode)) return 'holdings';
  if (tcl2 === INDEX_TYPE) return 'index';
  return tcl2 === SHARE_TYPE ? 'share' : 'product';
}

/**
 * The kind as lists of the store tell it, for products of markets that the customer lacks. Products have a third level, but
 * the comparison leaves out the first.
 */
export function levelsOf({ tcl2 = 0, tcl3 }: StoreComparisonRecord, isBond: boolean): Partial<StoreProduct> {
  const { exchangeTradedFunds, fixedIncome, investmentStrategy, mutualFunds } = StoreProfileType;
  if (!tcl3 || tcl2 === SHARE_TYPE) return {};
  if (isBond) return { level1Type: fixedIncome, level2Type: tcl2 };
  const isFund = ![exchangeTradedFunds, investmentStrategy].includes(tcl2);
  return { level1Type: isFund ? mutualFunds : 0, level2Type: tcl2 };
}

/** A line that was added belongs to its symbol; the others are told by their display codes. */
function lineOf(
  { dispCode }: StoreComparisonRecord,
  key: SymbolKey,
  { overview, added }: Lines,
): readonly ChartPoint[] {
  const own = added.find(({ symbol }) => symbol === key);
  if (own) return pointsOf(own.data, 'S1');
  const mapping = overview.mappings.find(({ value }) => value === dispCode);
  return mapping ? pointsOf(overview.data, mapping.id) : [];
}

/** A day on which there was no price has no value, or 0. */
function pointsOf(rows: readonly ChartRow[], id: string): readonly ChartPoint[] {
  return rows.flatMap(row => {
    const value = row[id];
    return value ? [[row.date * DAY_MS, tidyAmount(value - START)] as const] : [];
  });
}
