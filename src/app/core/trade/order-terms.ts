import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory } from '@protocol/codes/orders';
import { textOf } from '@protocol/json';
import { TradeRequestHeader } from '@protocol/trade/envelope';
import { OrderRecord } from '@protocol/trade/records';
import { TradeFieldName } from '@protocol/trade/tags';
import { TradeRequestModel } from './trade-request-model';

/** What the customer chooses. Two orders are the same if they agree in all of this. */
const chosenFields = [
  ...(['portfolioID', 'securityAccountNumber', 'exchangeCode', 'symbolCode', 'investmentStrategy'] as const),
  ...(['orgClientOrderId', 'investmentId', 'positionId', 'uniqueStrategyID', 'optionStrategy'] as const),
  ...(['side', 'orderSide', 'orderQuantity', 'orderValue', 'investmentAmount', 'isPartialRedeem'] as const),
  ...(['orderType', 'orderPrice', 'trailType', 'trailValue', 'minimumQuantity', 'maximumFlow'] as const),
  ...(['stopPriceType', 'stopPrice', 'maximumPrice', 'bracketStopLoss', 'bracketTakeProfit'] as const),
  ...(['conditionType', 'condOrderField', 'condOrderOpperatorType', 'condOrderValue'] as const),
  ...(['tifType', 'expireTime', 'dayOrder', 'tradeSession', 'isOvernightSession'] as const),
] satisfies readonly TradeFieldName[];

type ChosenField = (typeof chosenFields)[number];

/** What the market, the clock, a step of the dialog or his holdings write, and what follows from the rest. */
type OtherField =
  | 'agreedToFractionalTrading'
  | 'baseExchange'
  | 'baseSymbol'
  | 'bookKeeperCode'
  | 'clientOrderId'
  | 'condOrderCategory'
  | 'consentEnabled'
  | 'currency'
  | 'legList'
  | 'marketCode'
  | 'masterId'
  | 'orderCategory'
  | 'orgOptionMasterOrderId'
  | 'principal'
  | 'quantityMethod'
  | 'settlementDate'
  | 'storeNarration';

export type OrderField = ChosenField | OtherField;

type UnknownField = Exclude<TradeFieldName, OrderField | keyof TradeRequestHeader>;

/** No order leaves with a field of which nobody has decided whether the customer chooses it. */
export type OrderMessage = TradeRequestModel & Readonly<Partial<Record<UnknownField, never>>>;

/** What records call otherwise than the message that leaves. */
const recordNames: Readonly<Partial<Record<ChosenField, string>>> = {
  portfolioID: 'securityAccountNumber',
  orderValue: 'investmentAmount',
  orderSide: 'side',
  condOrderOpperatorType: 'condOrderOpperator',
};

const termNames = new Set(chosenFields.map(nameInRecords));

/** No brokerage writes these otherwise than they were ordered. */
const lastingTerms: ReadonlySet<string> = new Set([
  'securityAccountNumber',
  'side',
  'orderQuantity',
  'investmentAmount',
]);

type Term = readonly [name: string, value: number | string];

/**
 * What makes an order this one and no other. Who gives it again means the same, whatever market, clock, steps and
 * holdings write into its message by then.
 */
export function chosenTerms(message: TradeRequestModel): TradeRequestModel {
  const { legList } = message;
  const terms = chosenFields.filter(name => !!message[name] && !isWritten(name, message));
  return {
    ...Object.fromEntries(terms.map(name => [name, message[name]])),
    ...(legList && { legList: legList.map(chosenTerms) }),
  };
}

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
  const ordered = new Map(termsOf(chosenTerms(message)));
  const terms = [...termNames].map(name => [name, ordered.get(name) ?? 0, told(record, name)] as const);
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

/** What the customer chooses in other orders, but not in this one. */
function isWritten(name: ChosenField, message: TradeRequestModel): boolean {
  const { conditionType, investmentId, orderCategory, orgClientOrderId } = message;
  if (name === 'investmentId' || name === 'orgClientOrderId') return investmentId === orgClientOrderId; // a fund is held by now
  const isProtectiveSale = conditionType === OrderConditionType.BRACKET && orderCategory === OrderCategory.CONDITIONAL;
  return name === 'orderPrice' && isProtectiveSale; // it sells at its levels
}

function termsOf(message: TradeRequestModel): readonly Term[] {
  return chosenFields
    .filter(name => message[name] !== undefined)
    .map(name => [nameInRecords(name), readTerm(name, message[name])]);
}

function nameInRecords(name: ChosenField): string {
  return recordNames[name] ?? name;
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
