import { textOf } from '@protocol/json';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequestModel } from './trade-request-model';

/**
 * What records call otherwise than the message that leaves. Null: what they tell under the same name is the
 * brokerage's own.
 */
const recordNames: { readonly [Name in keyof TradeRequestModel]?: string | null } = {
  portfolioID: 'securityAccountNumber',
  orderValue: 'investmentAmount',
  orderSide: 'side',
  condOrderOpperatorType: 'condOrderOpperator',
  clientOrderId: null,
  orgClientOrderId: null,
  orderCategory: null,
  principal: null,
  settlementDate: null,
};

/** No brokerage writes these otherwise than they were ordered. */
const lastingTerms: ReadonlySet<string> = new Set([
  'securityAccountNumber',
  'side',
  'orderQuantity',
  'investmentAmount',
]);

type Term = readonly [name: string, value: number | string];

/**
 * How much a record looks like the order that a message has brought. 0 for another order: share, account, side and size
 * have to agree where both tell them. A brokerage may write all other terms in its own way, such as a price at the next
 * tick: they only decide which of several orders it is.
 */
export function likenessOf(message: TradeRequestModel, record: Partial<OrderRecord>): number {
  const { legList = [], orgClientOrderId } = message;
  const isChange = !!record.orgClientOrderId || !!changedOrderOf(message);
  if (isChange && record.orgClientOrderId !== orgClientOrderId) return 0;
  if (![message, ...legList].some(instrument => isSameInstrument(instrument, record))) return 0;
  const terms = termsOf(message).map(([name, value]) => [name, value, told(record, name)] as const);
  if (terms.some(([name, sent, listed]) => lastingTerms.has(name) && sent && listed && sent !== listed)) return 0;
  return 1 + terms.filter(([, sent, listed]) => sent === listed).length;
}

/**
 * Whether a record no longer shows what an amendment has changed as it was. News of the order, such as a trade, may tell
 * none of it. What a whole record leaves out is no longer ordered.
 */
export function showsAmendment(
  message: TradeRequestModel,
  former: TradeRequestModel,
  record: Partial<OrderRecord>,
): boolean {
  const isWhole = !!record.symbol && !!record.orderType;
  const before = new Map(termsOf(former));
  const changed = termsOf(message).filter(([name, value]) => value !== (before.get(name) ?? 0));
  // Some tell the levels of a bracket under these names only.
  const { bracketStopLoss: stopPrice, bracketTakeProfit: maximumPrice } = record;
  const listed: Readonly<Record<string, unknown>> = { stopPrice, maximumPrice, ...record };
  const shown = changed.filter(([name, value]) => listed[name] !== undefined || (isWhole && !value));
  const isShown = ([name, value]: Term) => {
    const term = told(listed, name);
    return term !== (before.get(name) ?? 0) && (!!term || !value); // a stop that was reached has lost its price
  };
  return shown.length > 0 && shown.every(isShown);
}

/** The number of the order that a message amends or cancels. Who adds to a fund names his investment there. */
export function changedOrderOf({ investmentId, orgClientOrderId }: TradeRequestModel): string | undefined {
  return orgClientOrderId === investmentId ? undefined : (orgClientOrderId as string | undefined);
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

/** 0 for nothing, also for a price that is none. An order lives until the end of its last day, whatever the time. */
function readTerm(name: string, value: unknown): number | string {
  if (Number.isNaN(value)) return 0;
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
    !!symbolCode && // a strategy is known by its legs
    exchange === exchangeCode &&
    [symbolCode, `${symbolCode}.${exchangeCode}`].some(name => name === symbol || name === isin)
  );
}
