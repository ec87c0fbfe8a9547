import { fieldIdByName, PriceFieldDataType, PriceResponseTag } from './fields';
import { columnsOf, endOfValue } from './frame-columns';
import { readNumber } from './read-number';
import { plainText } from './plain-text';
import { cutText } from '../sound-values';
import { readWritten } from './written-values';

/** Turns `HED` and `DAT` into one flat record. A field without a value did not change and is left out. */
export function readFieldFrame(hed: string, dat: string): Record<string, unknown> {
  const record: Record<string, unknown> = {};
  let start = 0;
  for (const { field } of columnsOf(hed)) {
    const end = endOfValue(dat, start);
    if (field && end > start) setValue(record, field, dat, start, end);
    start = end + 1;
    if (start > dat.length) break;
  }
  return record;
}

/** An unreadable value is left out like an unchanged one; the rest of the frame counts. */
function setValue(
  record: Record<string, unknown>,
  { name, type }: PriceResponseTag,
  dat: string,
  start: number,
  end: number,
): void {
  if (type === PriceFieldDataType.number) {
    const number = readNumber(dat, start, end);
    if (Number.isFinite(number)) record[name] = number;
    return;
  }
  const text = cutText(dat.slice(start, end), name);
  if (type === PriceFieldDataType.json) setJson(record, name, text);
  else record[name] = readWritten(name, text);
}

function setJson(record: Record<string, unknown>, name: string, text: string): void {
  try {
    record[name] = JSON.parse(text) as unknown;
  } catch {
    // Left out, as said above.
  }
}

/**
 * Writes a frame of the named properties, of all by default; exchange and symbol come first. Properties without a
 * value or without a field are left out.
 */
export function writeFieldFrame(
  type: number,
  values: Readonly<Record<string, unknown>>,
  names: readonly string[] = Object.keys(values),
): string {
  let hed = '';
  let dat = '';
  const add = (name: string) => {
    const id = fieldIdByName.get(name);
    const value = values[name];
    if (id === undefined || value === undefined || value === null) return;
    hed += hed ? `|${id}` : id;
    dat += dat ? `|${plainText(value)}` : plainText(value);
  };
  add('exchangeCode');
  add('symbolCode');
  for (const name of names) if (name !== 'exchangeCode' && name !== 'symbolCode') add(name);
  return `{"MT":${type},"HED":"${hed}","DAT":${JSON.stringify(dat)}}`;
}
