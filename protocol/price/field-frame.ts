import { fieldIdByName, PriceFieldDataType, PriceResponseTag, PriceResponseTags } from './fields';
import { readNumber } from './number-text';
import { plainText } from './plain-text';

/** Combinations of changed fields are endless in theory; a feed uses a few hundred. */
const MAX_KNOWN_HEADERS = 2000;

/** Turns `HED` and `DAT` into one flat record. A field without a value did not change and is left out. */
export class FieldFrameReader {
  private readonly fieldsByHeader = new Map<string, readonly (PriceResponseTag | undefined)[]>();

  read(hed: string, dat: string): Record<string, unknown> {
    const fields = this.fieldsByHeader.get(hed) ?? this.learn(hed);
    const record: Record<string, unknown> = {};
    let start = 0;
    for (const field of fields) {
      let end = dat.indexOf('|', start);
      if (end < 0) end = dat.length;
      if (field && end > start) setValue(record, field, dat, start, end);
      start = end + 1;
      if (start > dat.length) break;
    }
    return record;
  }

  private learn(hed: string): readonly (PriceResponseTag | undefined)[] {
    if (this.fieldsByHeader.size >= MAX_KNOWN_HEADERS) this.fieldsByHeader.clear();
    const fields = hed.split('|').map(id => PriceResponseTags[id]);
    this.fieldsByHeader.set(hed, fields);
    return fields;
  }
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
  const text = dat.slice(start, end);
  if (type === PriceFieldDataType.json) setJson(record, name, text);
  else record[name] = type === PriceFieldDataType.boolean ? text === '1' : text;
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
