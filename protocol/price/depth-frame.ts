import { PriceMessageTypes } from './message-types';
import { PriceFieldDataType, PriceResponseTag } from './fields';
import { columnsOf, endOfValue } from './frame-columns';
import { readNumber } from './read-number';
import { plainText } from './plain-text';
import { cutText } from '../sound-values';

/** One row of a symbol's depth; `depthType` is 0 on the bid side and 1 on the ask side. */
export interface DepthRow {
  readonly depthID: number;
  readonly depthType: number;
  readonly depthValueRaw: number;
  readonly depthQtyRaw: number;
  /** Number of orders at this price; only by price. */
  readonly depthSplit?: number;
  /** Market maker; only by order. */
  readonly mmId?: string;
}

export interface DepthFrame {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly rows: readonly DepthRow[];
  /** The value at which reading ended, because it should have been a number; `rows` stand before it. */
  readonly unreadable?: string;
}

const ROW_BY_ORDER = '221';
const ROW_BY_PRICE = '227';

/** Messages whose `HED` and `DAT` hold rows: `readDepthFrame` reads them, `readFieldFrame` does not. */
export const depthMessageTypes: ReadonlySet<number> = new Set([
  PriceMessageTypes.DepthByPriceAllRecords,
  PriceMessageTypes.DepthByPriceLimitedRecords,
  PriceMessageTypes.DepthByOrderAllRecords,
  PriceMessageTypes.DepthByOrderLimitedRecords,
  PriceMessageTypes.CryptoDepth,
  PriceMessageTypes.CryptoDepthByPriceLimitedRecords,
]);

const byOrderTypes: ReadonlySet<number> = new Set([
  PriceMessageTypes.DepthByOrderAllRecords,
  PriceMessageTypes.DepthByOrderLimitedRecords,
]);

/** Writes the rows in their order; the closing pipe ends the last row for readers that wait for it. */
export function writeDepthFrame(
  type: number,
  exchangeCode: string,
  symbolCode: string,
  rows: readonly DepthRow[],
): string {
  const byOrder = byOrderTypes.has(type);
  const rowHead = byOrder ? `${ROW_BY_ORDER}|230|231|232|234|` : `${ROW_BY_PRICE}|230|231|232|233|`;
  let dat = `${plainText(exchangeCode)}|${plainText(symbolCode)}|`;
  for (const row of rows) {
    const last = byOrder ? (row.mmId ?? '') : (row.depthSplit ?? 0);
    dat += `${row.depthID}|${row.depthType}|${plainText(row.depthValueRaw)}|${plainText(row.depthQtyRaw)}|${plainText(last)}|`;
  }
  return `{"MT":${type},"HED":"4|3|${rowHead.repeat(rows.length)}","DAT":${JSON.stringify(dat)}}`;
}

/** Reads the rows of a depth frame, whether or not a pipe closes the last one. */
export function readDepthFrame(hed: string, dat: string): DepthFrame {
  const head: Head = { exchangeCode: '', symbolCode: '' };
  const rows: Row[] = [];
  let target: Target | undefined = head;
  let start = 0;
  for (const { id, field } of columnsOf(hed)) {
    if (id === ROW_BY_PRICE || id === ROW_BY_ORDER) rows.push((target = emptyRow()));
    else if (id === '') target = undefined;
    const end = endOfValue(dat, start);
    if (target && field && !setValue(target, field, dat, start, end)) {
      return { ...head, rows: rows.slice(0, -1).filter(isDepthRow), unreadable: `${id}: ${dat.slice(start, end)}` };
    }
    start = end + 1;
  }
  return { ...head, rows: rows.filter(isDepthRow) };
}

type Head = Record<'exchangeCode' | 'symbolCode', string>;
type Row = { -readonly [Field in keyof DepthRow]: DepthRow[Field] | undefined };
type Target = Record<string, unknown>;

/** Every row names its fields in the same order, or reading them takes twice as long. */
function emptyRow(): Row {
  return {
    depthID: undefined,
    depthType: undefined,
    depthValueRaw: undefined,
    depthQtyRaw: undefined,
    depthSplit: undefined,
    mmId: undefined,
  };
}

/** False for a text in place of a number. Some feeds end whole numbers with a point. */
function setValue(target: Target, { name, type }: PriceResponseTag, dat: string, start: number, end: number): boolean {
  const last = dat[end - 1] === '.' ? end - 1 : end;
  if (start >= last) return true;
  const value =
    type === PriceFieldDataType.string ? cutText(dat.slice(start, last), name) : readNumber(dat, start, last);
  target[name] = value;
  return !Number.isNaN(value);
}

/** A row without place and side says nothing; one without price or quantity ends its side. */
function isDepthRow(row: Row): row is Row & DepthRow {
  if (row.depthValueRaw === undefined || row.depthQtyRaw === undefined) row.depthValueRaw = row.depthQtyRaw = 0;
  return row.depthID !== undefined && row.depthType !== undefined;
}
