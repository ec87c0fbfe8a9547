import { PriceMessageTypes } from './message-types';
import { PriceFieldDataType, PriceResponseTag, PriceResponseTags } from './fields';
import { plainText } from './plain-text';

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

/** Messages whose `HED` and `DAT` hold rows: `readDepthFrame` reads them, `FieldFrameReader` does not. */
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
  const values = dat.split('|');
  const head: Row = {};
  const rows: Row[] = [];
  let target: Row | undefined = head;
  for (const [index, id] of hed.split('|').entries()) {
    if (id === ROW_BY_PRICE || id === ROW_BY_ORDER) rows.push((target = {}));
    else if (id === '') target = undefined;
    const field = PriceResponseTags[id];
    if (!target || !field || setValue(target, field, values[index])) continue;
    return { ...symbolOf(head), rows: rows.slice(0, -1).filter(isDepthRow), unreadable: `${id}: ${values[index]}` };
  }
  return { ...symbolOf(head), rows: rows.filter(isDepthRow) };
}

type Row = Record<string, number | string>;

function symbolOf({ exchangeCode = '', symbolCode = '' }: Row) {
  return { exchangeCode: String(exchangeCode), symbolCode: String(symbolCode) };
}

/** False for a text in place of a number. Some feeds end whole numbers with a point. */
function setValue(row: Row, { name, type }: PriceResponseTag, text = ''): boolean {
  const value = text.endsWith('.') ? text.slice(0, -1) : text;
  if (value === '') return true;
  row[name] = type === PriceFieldDataType.string ? value : Number(value);
  return !Number.isNaN(row[name]);
}

/** A row without place, side, price and quantity says nothing. */
function isDepthRow(row: Row): row is Row & DepthRow {
  return ['depthID', 'depthType', 'depthValueRaw', 'depthQtyRaw'].every(name => typeof row[name] === 'number');
}
