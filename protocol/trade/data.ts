import { isObject, isRecord, parseJson } from '../json';
import { cutText } from '../sound-values';
import { ResponseFieldType, TradeField, TradeResponseTags, tradeFieldByName } from './tags';

/** A record under its readable names. */
export type TradeRecord = Readonly<Record<string, unknown>>;

/** The deepest record of the protocol is three levels down; what is nested far deeper was made to harm. */
const MAX_DEPTH = 16;

const LISTS_OF_RECORDS: ReadonlySet<ResponseFieldType> = new Set([ResponseFieldType.array, ResponseFieldType.json]);

/** Writes a record under the tags of the wire. Names without a tag and values that are undefined are left out. */
export function writeTradeData(record: object): Record<string, unknown> {
  const data: Record<string, unknown> = {};
  for (const [name, value] of Object.entries<unknown>(record as TradeRecord)) {
    const field = tradeFieldByName.get(name);
    const written = field && writeValue(field, value);
    if (field && written !== undefined) data[field.tag] = written;
  }
  return data;
}

/** NaN would travel as null, which removes a value from an order: it is left out instead. */
function writeValue(field: TradeField, value: unknown): unknown {
  if (value === null || value === undefined) return value;
  if (typeof value === 'number' && !Number.isFinite(value)) return undefined;
  switch (field.type) {
    case 'f':
      return typeof value === 'boolean' ? Number(value) : value;
    case 'a':
    case 'x':
      return Array.isArray(value)
        ? value.map((entry: unknown) => (isRecord(entry) ? writeTradeData(entry) : entry))
        : value;
    case 'o':
      return isRecord(value) ? writeTradeData(value) : value;
    case 's':
    case 'n':
    case 'b':
    case 't':
    case 'j':
      return value;
  }
}

/** Reads data under its readable names. Unknown tags are dropped; an unreadable value stays as it came. */
export function readTradeData(data: unknown, depth = 0): Record<string, unknown> {
  const record: Record<string, unknown> = {};
  if (!isRecord(data)) return record;
  for (const [tag, value] of Object.entries(data)) {
    const field = TradeResponseTags.get(tag);
    if (!field) continue;
    const read = readValue(field.type, value, depth);
    record[field.name] = typeof read === 'string' ? cutText(read, field.name) : read;
  }
  return record;
}

function readValue(type: ResponseFieldType, value: unknown, depth: number): unknown {
  // Ids and codes are compared as texts, and some peers write them as numbers.
  if (type === ResponseFieldType.string) return typeof value === 'number' ? String(value) : value;
  if (depth >= MAX_DEPTH) return value;
  const parsed = typeof value === 'string' ? readText(type, value) : value;
  if (type === ResponseFieldType.boolean) return typeof parsed === 'number' ? parsed !== 0 : parsed;
  if (type === ResponseFieldType.map && isRecord(parsed)) return readTradeData(parsed, depth + 1);
  if (LISTS_OF_RECORDS.has(type) && Array.isArray(parsed)) {
    return parsed.map((entry: unknown) => (isRecord(entry) ? readTradeData(entry, depth + 1) : entry));
  }
  return parsed;
}

/** Where anything may stand, a text that holds no list or record is meant as a text. */
function readText(type: ResponseFieldType, text: string): unknown {
  const held = parseJson(text, text);
  return type === ResponseFieldType.json && !isObject(held) ? text : held;
}
