/*
 * Describes the values of an order as named facts, in the same form as grid columns: a short list
 * for the question before a cancellation and a long one for the details. Both take in `terms`, so
 * prices, validity, condition and portfolio read alike in the two. A getter returns undefined or
 * an empty text where a value doesn't apply, and the facts component then leaves it out. Services
 * are reached through the cell's context, which lets the lists be plain constants.
 */
import { hasTwoLegs } from '@protocol/codes/options';
import { ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { LocalizationService } from '@app/core/localization/localization.service';
import { accruedName } from '@app/stores/market-data/profiles/accrued-name';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { orderedSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { ownStopPrice } from '@app/stores/trading/orders/order-records';
import { AveragePrices } from '@app/stores/trading/tickets/average-prices.service';
import { isProtectiveSale, shownTif } from '@app/stores/trading/tickets/order-terms';
import { conditionText } from '@app/stores/trading/submission/describe-order';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { code, date, money, orderedPrice, price, quantity, side, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

/** A named value of an order, described like a column. */
export type OrderFact = GridColumn<FactRow>;

/**
 * Narrower than the whole entity: a getter that needs another value of the order has to have its
 * name added to FactField first.
 */
export interface FactRow extends Pick<OrderEntity, FactField> {
  readonly stockEntity?: StockEntity | null;
}

type FactField =
  | 'accruedInterest'
  | 'averagePrice'
  | 'clientOrderId'
  | 'commission'
  | 'condOrderExpDate'
  | 'condOrderField'
  | 'condOrderOpperator'
  | 'condOrderValue'
  | 'conditionType'
  | 'currency'
  | 'displaySymbol'
  | 'displayTradeSession'
  | 'exchangeCode'
  | 'expireTime'
  | 'filledQty'
  | 'filledValue'
  | 'formatedTrailStopEstimatedPrice'
  | 'formatedTrailValue'
  | 'goodTillDateExpDate'
  | 'investmentRequestType'
  | 'isin'
  | 'netOrderValue'
  | 'optionStrategy'
  | 'orderCategory'
  | 'orderDate'
  | 'orderPrice'
  | 'orderQuantity'
  | 'orderType'
  | 'orderVal'
  | 'positionId'
  | 'regulatoryFees'
  | 'securityAccountNumber'
  | 'side'
  | 'stampDuty'
  | 'stopLossVal'
  | 'stopPrice'
  | 'takeProfitVal'
  | 'tifType'
  | 'vat';

interface FactCell extends Cell {
  readonly data?: FactRow;
}

/** Of what most orders lack, a zero says nothing. */
const givenOnly = { isUnsetAtZero: true };

const withUnit = { hasUnit: true };

/** Also an order that waits until it is cancelled ends some day, which the brokerage may tell. */
const expiry: OrderFact = date('goodTillDateExpDate', 'EXPIRE_TIME', {
  // The first one given wins: the end of the condition, then the day chosen by the customer, then
  // the time that came with the order. An order until cancelled with the expireTime 20270326000000
  // and neither of the others thus shows that day.
  valueGetter: ({ data }) => data?.condOrderExpDate ?? data?.goodTillDateExpDate ?? data?.expireTime ?? '',
});
const condition: OrderFact = text('condOrderField', 'CONDITIONS', {
  valueGetter: ({ data, context }: FactCell) => {
    // conditionText needs the language, so without the service there is no text.
    const language = serviceOf({ context }, LocalizationService)?.language;
    // An order without a condition gives an empty text, and so does a cell without a row.
    if (!language || !data || data.condOrderField === ConditionalOrderFields.None) return '';
    return conditionText(data, language);
  },
});
const portfolio: OrderFact = text('securityAccountNumber', 'PORTFOLIO', {
  valueGetter: ({ data, context }: FactCell) =>
    serviceOf({ context }, TradeUserDataStore)?.userEntity.portfolioText(data?.securityAccountNumber ?? ''),
});

/**
 * Shared by both lists below, so a change here shows before a cancellation as well as in the
 * details.
 */
const terms: readonly OrderFact[] = [
  // What protects a holding has none of its own: its levels follow.
  orderedPrice('orderPrice', 'PRICE', {
    ...withUnit,
    // A protective sale with a limit of 250, a stop of 240 and an upper level of 260 shows neither
    // PRICE nor STOP_PRICE, just its two levels. An ordinary stop order with a limit shows 250
    // here.
    valueGetter: ({ data }) => (data && !isProtectiveSale(data) ? data.orderPrice : undefined),
  }),
  orderedPrice('stopPrice', 'STOP_PRICE', {
    ...withUnit,
    // Held back for the same reason as the price: the stop of a protective sale is told as
    // STOP_LOSS, and would otherwise appear twice.
    valueGetter: ({ data }) => (data && !isProtectiveSale(data) ? ownStopPrice(data) : undefined),
  }),
  orderedPrice('stopLossVal', 'STOP_LOSS', withUnit),
  orderedPrice('takeProfitVal', 'TAKE_PROFIT', withUnit),
  text('formatedTrailValue', 'TRAILING_BY'),
  code('orderType', LocalizationKeyPrefix.OrderType, 'ORDER_TYPE'),
  code('tifType', LocalizationKeyPrefix.TifType, 'TIME_IN_FORCE', { codeOf: shownTif }),
  expiry,
  condition,
  portfolio,
];

/** What a customer reads before he cancels an order. */
export const cancellationFacts: readonly OrderFact[] = [
  side('side'),
  text('displaySymbol', 'SYMBOL', {
    cellClassRules: { name: () => true },
    // With one symbol that is known, its name is made from the stock and the exchange of the
    // order. For two legs, or while there is no stock, the symbol text of the order itself is
    // used.
    valueGetter: ({ data }) => {
      const stock = soleSymbol(data);
      return data && stock ? orderedSymbolName(stock, data.exchangeCode) : data?.displaySymbol;
    },
  }),
  quantity('orderQuantity', 'QUANTITY'),
  quantity('filledQty', 'FILLED_QTY'),
  quantity('orderQuantity', 'OPEN_QTY', {
    // What is still open has no field of its own and is ordered less filled: 100 ordered and 30
    // filled leave 70. The fact borrows the field orderQuantity but has its own name, which is
    // what tells it from QUANTITY.
    valueGetter: ({ data }) => sumOf([toNumber(data?.orderQuantity), -toNumber(data?.filledQty)]),
  }),
  ...terms,
  text('currency', 'CURRENCY'),
  money('orderVal', 'VALUE'),
  text('positionId', 'POS_ID'),
];

/** Each order has one of both. */
function accrued(name: ReturnType<typeof accruedName>): OrderFact {
  // Both accrued facts stand in the list, and the stock decides which has a value. For a bond,
  // 199.32 appears as ACCRUED_INTEREST and the other getter gives undefined; for a sukuk it is the
  // other way round.
  const valueGetter = ({ data }: FactCell) =>
    accruedName(data?.stockEntity) === name ? data?.accruedInterest : undefined;
  // The getter replaces the plain reading of the field, which would show the amount under both
  // names.
  return money('accruedInterest', name, { ...givenOnly, valueGetter });
}

/** Of a call and a put that are ordered together, the record names the first alone. */
function soleSymbol(order: FactRow | undefined): FactRow['stockEntity'] {
  // With two legs the callers get no stock. The description then stays empty, and the ISIN falls
  // back to the one in the order, if it has one.
  return hasTwoLegs(order?.optionStrategy) ? undefined : order?.stockEntity;
}

/** Everything that is known of an order. */
export const detailFacts: readonly OrderFact[] = [
  side('side'),
  quantity('orderQuantity', 'QUANTITY'),
  quantity('filledQty', 'FILLED_QTY'),
  price('averagePrice', 'AVERAGE', {
    ...withUnit,
    // Asks the service with the whole row instead of reading the field averagePrice. Without a row
    // or the service the result is undefined.
    valueGetter: ({ data, context }: FactCell) => data && serviceOf({ context }, AveragePrices)?.of(data),
  }),
  ...terms,
  text('currency', 'CURRENCY'),
  money('orderVal', 'VALUE'),
  accrued('ACCRUED_INTEREST'),
  accrued('ACCRUED_PROFIT'),
  money('commission', 'COMMISSION'),
  money('vat', 'VAT', givenOnly),
  money('stampDuty', 'STMP_DUTY', givenOnly),
  money('regulatoryFees', 'REGULATORY_FEES', { ...givenOnly, decimals: 2 }),
  money('netOrderValue', 'NET_VALUE'),
  text('formatedTrailStopEstimatedPrice', 'ESTIMATED_PRICE'),
  text('displayTradeSession', 'TRADE_SESSION'),
  text('positionId', 'POS_ID'),
  text('displaySymbol', 'SYMBOL_DESCRIPTION', { valueGetter: ({ data }) => soleSymbol(data)?.shortDesc ?? '' }),
  text('isin', 'ISIN', { valueGetter: ({ data }) => soleSymbol(data)?.isin ?? data?.isin ?? '' }),
];
