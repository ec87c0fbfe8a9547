import tradeFields from './trade-fields.json';

export type TradeFieldName = keyof typeof tradeFields;

/**
 * s text, n number, f flag (1 or 0), b boolean, a list of records, o one record, t list of plain values, j any JSON, x
 * any JSON in which a list holds records.
 */
export type TradeFieldType = 's' | 'n' | 'f' | 'b' | 'a' | 'o' | 't' | 'j' | 'x';

export interface TradeField {
  readonly name: string;
  readonly tag: string;
  readonly type: TradeFieldType;
}

const fields: readonly TradeField[] = Object.entries(tradeFields).map(([name, { tag, type }]) => ({
  name,
  tag,
  type: type as TradeFieldType,
}));

export const tradeFieldByName: ReadonlyMap<string, TradeField> = new Map(fields.map(field => [field.name, field]));

export const tradeFieldByTag: ReadonlyMap<string, TradeField> = new Map(fields.map(field => [field.tag, field]));
