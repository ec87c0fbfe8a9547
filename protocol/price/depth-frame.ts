import { PriceMessageTypes } from './message-types';
import { priceFields } from './fields';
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
  const head = new Map<string, string>();
  const rows: Record<string, number | string>[] = [];
  hed.split('|').forEach((id, index) => {
    if (id === ROW_BY_PRICE || id === ROW_BY_ORDER) rows.push({});
    const value = values[index];
    if (!id || !value) return;
    const row = rows.at(-1);
    if (row) setRowValue(row, id, value);
    else head.set(id, value);
  });
  return { exchangeCode: head.get('4') ?? '', symbolCode: head.get('3') ?? '', rows: rows.filter(isDepthRow) };
}

function setRowValue(row: Record<string, number | string>, id: string, text: string): void {
  const field = priceFields[id];
  if (!field) return;
  if (field.type === 'string') row[field.name] = text;
  else if (Number.isFinite(Number(text))) row[field.name] = Number(text);
}

/** A row without place, side, price and quantity says nothing. */
function isDepthRow(row: Record<string, number | string>): row is Record<string, number | string> & DepthRow {
  return ['depthID', 'depthType', 'depthValueRaw', 'depthQtyRaw'].every(name => typeof row[name] === 'number');
}
