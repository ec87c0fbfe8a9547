import tradeFields from './trade-fields.json';

type FieldTable = typeof tradeFields;

/**
 * s text, n number, f flag (1 or 0), b boolean, a list of records, o one record, t list of plain values, j any JSON, x
 * any JSON in which a list holds records.
 */
export type TradeFieldType = keyof FieldTable;

export type TradeFieldName = { [T in TradeFieldType]: keyof FieldTable[T] }[TradeFieldType];

export interface TradeField {
  readonly name: string;
  readonly tag: string;
  readonly type: TradeFieldType;
}

const fields: readonly TradeField[] = Object.entries(tradeFields).flatMap(([type, tags]) =>
  Object.entries<string>(tags).map(([name, tag]) => ({ name, tag, type: type as TradeFieldType })),
);

export const tradeFieldByName: ReadonlyMap<string, TradeField> = new Map(fields.map(field => [field.name, field]));

/** How the value of an answer's field is read. Types that no field has here belong to other editions of the protocol. */
export enum ResponseFieldType {
  string = 1,
  number = 2,
  boolean = 3,
  map = 4,
  array = 5,
  json = 6,
  verThreeHeaderArray = 7,
  verThreeDataArray = 8,
  verThreeDataString = 9,
  rovoDataArray = 10,
  stringDataArray = 11,
  rovoUnprocessedDataArray = 12,
  rovoArrayOfArray = 13,
}

const responseTypes: Readonly<Record<TradeFieldType, ResponseFieldType>> = {
  s: ResponseFieldType.string,
  n: ResponseFieldType.number,
  f: ResponseFieldType.number,
  b: ResponseFieldType.boolean,
  a: ResponseFieldType.array,
  o: ResponseFieldType.map,
  t: ResponseFieldType.stringDataArray,
  j: ResponseFieldType.json,
  x: ResponseFieldType.json,
};

export interface ResponseTag {
  readonly name: string;
  readonly type: ResponseFieldType;
}

/** The fields of answers by the tags under which they arrive. */
export const TradeResponseTags: ReadonlyMap<string, ResponseTag> = new Map(
  fields.map(({ name, tag, type }) => [tag, { name, type: responseTypes[type] }]),
);
