import { textOf } from '@protocol/json';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequestModel } from './trade-request-model';

/**
 * What records call otherwise than the message that leaves. Null: what they tell under the same name is the
 * brokerage's own, or belongs to another order.
 */
const recordNames: { readonly [Name in keyof TradeRequestModel]?: string | null } = {
  portfolioID: 'securityAccountNumber',
  orderSide: 'side',
  condOrderOpperatorType: 'condOrderOpperator',
  clientOrderId: null,
  orgClientOrderId: null,
  orderCategory: null,
  principal: null,
  settlementDate: null,
};

type Term = readonly [name: string, value: number | string];

/**
 * How much a record looks like the order that a message has brought. 0 for another order: it has to name what was
 * ordered, and to agree in whatever both tell. Where a brokerage leaves something open, or writes 0, the other terms
 * decide which of several orders it is.
 */
export function likenessOf(message: TradeRequestModel, record: Partial<OrderRecord>): number {
  const instruments = [message, ...(message.legList ?? [])];
  if (!instruments.some(instrument => isSameInstrument(instrument, record))) return 0;
  const terms = termsOf(message).map(([name, value]) => [value, told(record, name)] as const);
  if (terms.some(([sent, listed]) => sent && listed && sent !== listed)) return 0;
  return 1 + terms.filter(([sent, listed]) => sent === listed).length;
}

/**
 * Whether a record shows what an amendment has changed. News of the order, such as a trade, may tell none of it. What a
 * whole record leaves out is no longer ordered.
 */
export function showsAmendment(
  message: TradeRequestModel,
  former: TradeRequestModel,
  record: Partial<OrderRecord>,
): boolean {
  const isWhole = !!record.symbol && !!record.orderType;
  const before = new Map(termsOf(former));
  const changed = termsOf(message).filter(([name, value]) => value !== (before.get(name) ?? 0));
  const shown = changed.filter(([name, value]) => name in record || (isWhole && !value));
  return shown.length > 0 && shown.every(([name, value]) => told(record, name) === value);
}

function termsOf(message: TradeRequestModel): readonly Term[] {
  return Object.entries(message).flatMap(([name, value]: readonly [string, unknown]) => {
    const { [name as keyof TradeRequestModel]: recordName = name } = recordNames;
    return recordName === null || value === undefined ? [] : [[recordName, readTerm(recordName, value)] as const];
  });
}

function told(record: object, name: string): number | string {
  return readTerm(name, (record as Readonly<Record<string, unknown>>)[name]);
}

/** 0 for nothing. An order lives until the end of its last day, whatever the time beside it. */
function readTerm(name: string, value: unknown): number | string {
  const text = textOf(value).slice(0, name === 'expireTime' ? 8 : undefined);
  return Number.isNaN(Number(text)) ? text : Number(text);
}

/**
 * Who has ordered a bond by its ISIN finds it under that, whatever its symbol. Portfolios that the advisory service has
 * built are reported as their draft, a point and the exchange.
 */
function isSameInstrument(ordered: TradeRequestModel, { exchange, isin, symbol }: Partial<OrderRecord>): boolean {
  const exchangeCode = textOf(ordered.exchangeCode);
  const symbolCode = textOf(ordered.symbolCode ?? ordered.investmentStrategy);
  return (
    exchange === exchangeCode &&
    [symbolCode, `${symbolCode}.${exchangeCode}`].some(name => name === symbol || name === isin)
  );
}
