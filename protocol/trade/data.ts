import { isObject, isRecord, parseJson, readFlag } from '../json';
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

type IsTold = (value: unknown) => boolean;

/** Reads data under its readable names. Unknown tags are dropped; an unreadable value stays as it came. */
export function readTradeData(data: unknown): Record<string, unknown> {
  return readRecord(data, () => true, 0);
}

/**
 * The same of an answer. Null removes a value from an order that is sent; what a back end tells so, or by an empty text,
 * is as good as left out.
 */
export function readAnswerData(data: unknown): Record<string, unknown> {
  return readRecord(data, value => !NOTHING.has(value), 0);
}

const NOTHING: ReadonlySet<unknown> = new Set([null, '', 'null']);

function readRecord(data: unknown, isTold: IsTold, depth: number): Record<string, unknown> {
  const record: Record<string, unknown> = {};
  if (!isRecord(data)) return record;
  for (const [tag, value] of Object.entries(data)) {
    const field = TradeResponseTags.get(tag);
    if (!field) continue;
    const read = readValue(field.type, value, isTold, depth);
    if (isTold(read)) record[field.name] = typeof read === 'string' ? cutText(read, field.name) : read;
  }
  return record;
}

function readValue(type: ResponseFieldType, value: unknown, isTold: IsTold, depth: number): unknown {
  // Ids and codes are compared as texts, and some peers write them as numbers.
  if (type === ResponseFieldType.string) return typeof value === 'number' ? String(value) : value;
  if (depth >= MAX_DEPTH) return value;
  const parsed = typeof value === 'string' ? readText(type, value) : value;
  if (type === ResponseFieldType.number) return readNumber(parsed);
  if (type === ResponseFieldType.boolean)
    return typeof parsed === 'number' ? parsed !== 0 : (readFlag(parsed) ?? parsed);
  // One value alone reads like a number, which may be an id of many digits.
  if (type === ResponseFieldType.stringDataArray) return splitList(typeof parsed === 'number' ? String(value) : parsed);
  const readEntry = (entry: unknown) => (isRecord(entry) ? readRecord(entry, isTold, depth + 1) : entry);
  if (type === ResponseFieldType.map) return readEntry(parsed);
  if (LISTS_OF_RECORDS.has(type) && Array.isArray(parsed)) return parsed.map(readEntry);
  // Of a list with one record, some write the record alone.
  return type === ResponseFieldType.array && isRecord(parsed) ? [readEntry(parsed)] : parsed;
}

/** Flags are numbers here: "N" would count as true. */
function readNumber(value: unknown): unknown {
  if (typeof value !== 'boolean' && typeof value !== 'string') return value;
  const text = String(value).trim();
  const number = Number(readFlag(text) ?? (text || NaN));
  return Number.isFinite(number) ? number : value;
}

function splitList(list: unknown): unknown {
  return typeof list === 'string' ? list.split(',').flatMap(part => part.trim() || []) : list;
}

/** Where anything may stand, a text that holds no list or record is meant as a text. */
function readText(type: ResponseFieldType, text: string): unknown {
  const held = parseJson(text, text);
  return type === ResponseFieldType.json && !isObject(held) ? text : held;
}
