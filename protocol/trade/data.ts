import { TradeField, tradeFieldByName, tradeFieldByTag } from './tags';

/** A record under its readable names. */
export type TradeRecord = Readonly<Record<string, unknown>>;

/** The deepest record of the protocol is three levels down; what is nested far deeper was made to harm. */
const MAX_DEPTH = 16;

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
    const field = tradeFieldByTag.get(tag);
    if (field) record[field.name] = readValue(field, value, depth);
  }
  return record;
}

function readValue(field: TradeField, value: unknown, depth: number): unknown {
  if (field.type === 's' || field.type === 'j' || depth >= MAX_DEPTH) return value;
  const parsed = typeof value === 'string' && field.type !== 'x' ? parseText(value) : value;
  if (field.type === 'o' && isRecord(parsed)) return readTradeData(parsed, depth + 1);
  if ((field.type === 'a' || field.type === 'x') && Array.isArray(parsed)) {
    return parsed.map((entry: unknown) => (isRecord(entry) ? readTradeData(entry, depth + 1) : entry));
  }
  return parsed;
}

function parseText(text: string): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return text;
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
