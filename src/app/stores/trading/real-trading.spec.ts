import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { filter, firstValueFrom } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { AccountSummaryRecord, HoldingRecord, OrderRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { OrderSubmissionType } from '@app/constants/order-tickets';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { formatNumber } from '@app/core/formatting/number-text';
import { isAnswerTo } from '@app/core/trade/order-submission';
import { TradeService } from '@app/core/trade/trade.service';
import { BrokerageProcess } from '../../../testing/brokerage-process';
import { HeadlessClient } from '../../../testing/headless-client';
import { ExchangeDataStore } from '../market-data/quotes/exchange-data-store';
import { AccountSummaryDataStore } from './accounts/account-summary-data-store';
import { tidyAmount } from './money/amounts';
import { OrderListDataStore } from './orders/order-list-data-store';
import { OrderTicketEntity } from './orders/order-ticket-entity';
import { PortfolioDataStore } from './portfolio/portfolio-data-store';
import { ExchangeRateDataStore } from './rates/exchange-rate-data-store';
import { TradeStreamingResponseHandler } from './response-handler/trade-streaming-response-handler';
import { orderKey } from './rules/duplicate-orders';
import { TradeHelperService } from './trade-helper/trade-helper.service';
import { WealthPortfolioDataStore } from './wealth/wealth-portfolio-data-store';

const { Buy, Sell } = OrderSides;
const { Limit, Market } = OrderTypes;
const {
  CANCELLED,
  FILLED,
  INVALIDATED_BY_REPLACE,
  PARTIALLY_FILLED,
  PENDING_CANCEL,
  PENDING_NEW,
  PENDING_TRIGGER,
  QUEUED,
  REJECTED,
} = OrderStatus;

const decimals = { KWD: 3, USD: 2 };

/** The brokerage's own books of the customer. */
interface Books {
  readonly orders: readonly OrderRecord[];
  readonly holdings: readonly HoldingRecord[];
  readonly summaries: readonly AccountSummaryRecord[];
}

interface MarketSymbol {
  readonly instrument: {
    readonly assetClass: AssetClassTypes;
    readonly multiplier: number;
    readonly priceFactor: number;
  };
  readonly quote: { readonly lastTradePrice: number; readonly previousClosePrice: number };
}

const orderFields = [
  ...(['clientOrderId', 'orgClientOrderId', 'securityAccountNumber', 'exchange', 'symbol', 'side'] as const),
  ...(['orderType', 'tifType', 'orderStatus', 'orderQuantity', 'orderPrice', 'filledQty', 'averagePrice'] as const),
  ...(['filledValue', 'orderVal', 'netOrderValue', 'commission', 'vat', 'stampDuty', 'currency'] as const),
  ...(['conditionType', 'bracketStopLoss', 'bracketTakeProfit', 'responseText'] as const),
];

const holdingFields = [
  ...(['securityAccountNumber', 'exchange', 'symbol', 'uniqueStrategyID', 'qty', 'avgCost', 'currency'] as const),
  ...(['buyPending', 'sellPending', 'availableQtyForSell', 'netDayHolding', 'investmentAmount'] as const),
];

const summaryFields = [
  ...(['securityAccountNumber', 'cashAccountNumber', 'currency', 'balance', 'buyingPower', 'blockAmount'] as const),
  ...(['cashForWithdraw', 'cashForTransfer', 'unrealizedSales', 'overNightMarginBuyingPower'] as const),
];

describe('The books of the client', () => {
  let brokerage: BrokerageProcess;
  let client: HeadlessClient;
  let orderList: OrderListDataStore;
  let tradeHelper: TradeHelperService;
  let password: string;

  beforeAll(async () => {
    brokerage = await BrokerageProcess.start();
  }, 30_000);

  beforeEach(async () => {
    await brokerage.control('market', { rate: 0 });
    client = new HeadlessClient(brokerage);
    await client.logIn('sara');
    orderList = TestBed.inject(OrderListDataStore);
    tradeHelper = TestBed.inject(TradeHelperService);
    password = await TestBed.inject(CommonHelperService).hashPassword('Trade1234');
  });

  afterEach(() => client.logOut());

  afterAll(() => {
    brokerage.stop();
  });

  const answerTo = (order: OrderTicketEntity) => {
    const statuses = TestBed.inject(TradeStreamingResponseHandler).getOrderStatusStream();
    return firstValueFrom(statuses.pipe(filter(response => isAnswerTo(order, response))));
  };

  async function submit(values: object): Promise<OrderRecord> {
    const order = new OrderTicketEntity(values);
    const answer = answerTo(order);
    expect(tradeHelper.admitOrder(order, orderKey(order))).toBe(true);
    TestBed.inject(TradeService).sendToTrade(TradeRequests.OrderSubmit, TradeBackends.TRS, order, password);
    return (await answer).data['orderDetail'] as OrderRecord;
  }

  /** Waits until the order has come so far and the client has heard of everything, and compares every figure. */
  async function agree(order?: OrderRecord, progress?: Partial<OrderRecord>): Promise<void> {
    await vi.waitFor(async () => {
      if (order && progress) expect(orderOf(order)).toMatchObject(progress);
      const books = await brokerage.control<Books>('read', { user: 'sara' });
      const lasting = books.orders.filter(({ orderStatus }) => orderStatus !== INVALIDATED_BY_REPLACE);
      const totals = Object.entries(decimals).map(([currency, digits]) => totalsOf(books, currency, digits));
      expect(shown()).toEqual({
        orders: rowsOf(lasting, orderFields),
        holdings: rowsOf(books.holdings, holdingFields),
        cash: rowsOf(books.summaries, summaryFields),
        totals: await Promise.all(totals),
      });
    }, 3000);
  }

  function shown() {
    const accounts = TestBed.inject(AccountSummaryDataStore);
    const portfolio = TestBed.inject(PortfolioDataStore);
    const holdings = [portfolio.portfolioStore, TestBed.inject(WealthPortfolioDataStore).wealthPortfolioStore].flatMap(
      ([...entries]) => entries.flatMap(([account, positions]) => (account === 'ALL' ? [] : [...positions.values()])),
    );
    return {
      orders: rowsOf(orderList.orderList, orderFields),
      holdings: rowsOf(holdings, holdingFields),
      cash: rowsOf([...accounts.accountSummaryList.values()], summaryFields),
      totals: Object.entries(decimals).map(([currency, digits]) => {
        const worth = accounts.getAccountNetWorth('ALL', currency);
        const { rawCostVal: cost } = portfolio.getTotalPortfolioSummaryData('ALL', currency);
        return texts(digits, worth, cost, accounts.getBuyingPowerRawValue('ALL', currency));
      }),
    };
  }

  /** What everything is worth at the market's prices, what the shares have cost and what can be bought for. */
  async function totalsOf(
    { summaries, holdings }: Books,
    currency: string,
    digits: number,
  ): Promise<readonly string[]> {
    const rates = TestBed.inject(ExchangeRateDataStore);
    const convert = (amount = 0, from = '') => amount * rates.getCurrencyRate(currency, from);
    const cash = [...new Map(summaries.map(summary => [summary.cashAccountNumber, summary])).values()];
    let worth = sum(cash.map(account => convert(account.balance, account.currency)));
    let cost = 0;
    for (const holding of holdings.filter(({ isCoveredCallMaster }) => !isCoveredCallMaster)) {
      const { instrument, quote } = await symbolOf(`${holding.exchange}~${holding.symbol}`);
      const { qty = 0, avgCost = 0, mktPrice, accruedInterest = 0, accountCategory } = holding;
      const units = qty * instrument.multiplier;
      const price = quote.lastTradePrice || quote.previousClosePrice;
      const isStrategy = instrument.assetClass === AssetClassTypes.InvestmentStrategy; // told as one amount
      worth += convert(isStrategy ? mktPrice : (units * price) / instrument.priceFactor, holding.currency);
      worth += convert(accruedInterest, holding.currency);
      if (accountCategory === AccountCategory.EQUITY) cost += convert(units * avgCost, holding.currency);
    }
    return texts(digits, worth, cost, sum(cash.map(account => convert(account.buyingPower, account.currency))));
  }

  const symbolOf = (symbol: string) => brokerage.control<MarketSymbol>('read', { symbol });

  const orderOf = ({ clientOrderId }: OrderRecord) =>
    orderList.orderList.find(order => order.clientOrderId === clientOrderId);

  /** A share of the last price, as the exchange takes it. */
  async function priceNear(symbol: string, share: number): Promise<number> {
    const { quote } = await symbolOf(symbol);
    const [exchange = ''] = symbol.split('~');
    return tradeHelper.formatPriceToNearestTick(exchange, '', quote.lastTradePrice * share);
  }

  const normal = {
    orderSubmissionType: OrderSubmissionType.NormalOrder,
    securityAccountNumber: 'S1001',
    exchangeCode: 'GLF',
    symbolCode: '1011',
    side: Buy,
    orderType: Limit,
    tifType: TifTypes.DAY_ORDER,
  };

  const inDollars = { ...normal, securityAccountNumber: 'S1002', exchangeCode: 'NSDQ', symbolCode: 'ACME' };

  it('hold the rules that the brokerage has published', async () => {
    const defaultTif = (exchange: string, param1: OrderTypes) =>
      tradeHelper.getTradingRuleFromFn(exchange, TradingRuleTypes.DefTifEx, {
        subType: TradingRuleTypes.DefTif,
        param1,
      });
    expect([defaultTif('GLF', Market), defaultTif('GLF', Limit), defaultTif('NSDQ', Limit)]).toEqual(['0', '6', '0']);
    expect(tradeHelper.getTradeEnabledPortfolioListForExchange('GLF')).toHaveLength(1);
    expect(tradeHelper.isOptionExerciseEnabled('NSDQ')).toBe(true);
    expect(await tradeHelper.getStoreDisplayEnabledLevel()).toBe('ESF');
    const [share, fund] = [['NSDQ', 'ACME'] as const, ['CFSFUNDS', 'FASIAA'] as const];
    const stocks = [share, fund].map(pair => TestBed.inject(ExchangeDataStore).getOrAddStock(pair));
    await vi.waitFor(() => {
      expect(stocks.map(stock => tradeHelper.isMarginableStock(stock))).toEqual([true, false]);
    });
  }, 20_000);

  it('follow an order that is filled in parts, amended, cancelled and refused', async () => {
    await agree();
    const orderPrice = await priceNear('GLF~1011', 0.97);
    const placed = await submit({ ...normal, orderQuantity: 1000, orderPrice });
    expect(placed.orderStatus).toBe(PENDING_NEW);
    await agree(placed, { orderStatus: QUEUED });
    await brokerage.control('fill', { orderId: placed.clientOrderId, quantity: 333 });
    await agree(placed, { orderStatus: PARTIALLY_FILLED, filledQty: 333 });

    const standing = orderOf(placed);
    const isOpen = standing && tradeHelper.isAmendOrderEnable(standing) && tradeHelper.isCancelOrderEnable(standing);
    expect(isOpen).toBe(true);
    const change = { isAmendOrder: true, orderSubmissionType: OrderSubmissionType.AmendOrder, orderQuantity: 1200 };
    const amended = await submit({ ...standing, ...change, orderPrice: await priceNear('GLF~1011', 0.95) });
    expect(amended.orgClientOrderId).toBe(placed.clientOrderId);
    await agree(amended, { orderStatus: PARTIALLY_FILLED, orderQuantity: 1200, filledQty: 333 });
    expect(orderOf(placed)).toBeUndefined();

    const end = { isCancelOrder: true, orderSubmissionType: OrderSubmissionType.CancelOrder };
    expect((await submit({ ...orderOf(amended), ...end })).orderStatus).toBe(PENDING_CANCEL);
    await agree(amended, { orderStatus: CANCELLED, filledQty: 333 });
    const refused = await submit({ ...normal, orderQuantity: 10_000_000, orderPrice });
    await agree(refused, { orderStatus: REJECTED });
  }, 20_000);

  it('know an order that is sent twice, and call it that without ending the wait for the first', async () => {
    const values = { ...normal, orderQuantity: 10, orderPrice: await priceNear('GLF~1011', 0.9) };
    const placed = submit(values);
    const second = new OrderTicketEntity(values);
    const answer = answerTo(second);
    expect(tradeHelper.admitOrder(second, orderKey(second))).toBe(false);
    expect((await answer).header.rejectReason).toContain('You sent the same order a moment ago');
    await agree(await placed, { orderStatus: QUEUED });
  }, 20_000);

  it('follow a purchase and a sale at the market in the second currency', async () => {
    const order = { ...inDollars, orderType: Market, orderPrice: '--' };
    await agree(await submit({ ...order, orderQuantity: 7 }), { orderStatus: FILLED });
    await agree(await submit({ ...order, side: Sell, orderQuantity: 57 }), { orderStatus: FILLED });
  }, 20_000);

  it('follow a bracket: one side takes the profit, the other one goes with it', async () => {
    const ticket = new OrderTicketEntity({
      ...inDollars,
      orderQuantity: 20,
      orderPrice: await priceNear('NSDQ~ACME', 1.01),
    });
    tradeHelper.setTakeProfitValue(ticket);
    tradeHelper.setStopLossValue(ticket);
    const bracket = { isBracketOrderSelected: true, conditionType: OrderConditionType.BRACKET };
    const known = new Set(orderList.orderList.map(order => order.clientOrderId));
    const bought = await submit({ ...ticket, ...bracket });
    expect(bought).toMatchObject({ bracketTakeProfit: ticket.takeProfitVal, bracketStopLoss: ticket.stopLossVal });
    await agree(bought, { orderStatus: FILLED });
    const children = () => orderList.orderList.filter(order => !known.has(order.clientOrderId) && order.side === Sell);
    expect(children()).toHaveLength(2);
    await brokerage.control('price', { symbol: 'NSDQ~ACME', price: Number(ticket.takeProfitVal) + 0.05 });
    await vi.waitFor(() => {
      expect(
        children()
          .map(order => order.orderStatus)
          .sort(),
      ).toEqual([FILLED, CANCELLED]);
    });
    await agree();
  }, 20_000);

  it('follow an order that waits for its condition', async () => {
    const condOrderValue = await priceNear('GLF~1011', 1.02);
    const condition = {
      orderSubmissionType: OrderSubmissionType.ConditionalOrder,
      orderCategory: OrderCategory.CONDITIONAL,
      conditionType: OrderConditionType.NORMAL2,
      condOrderField: ConditionalOrderFields.Last,
      condOrderOpperator: ConditionOperator.GreatOrEqual,
      condOrderValue,
    };
    const placed = await submit({
      ...normal,
      ...condition,
      orderQuantity: 100,
      orderPrice: await priceNear('GLF~1011', 1.04),
    });
    await agree(placed, { orderStatus: PENDING_TRIGGER });
    await brokerage.control('price', { symbol: 'GLF~1011', price: condOrderValue });
    await agree(placed, { orderStatus: FILLED });
  }, 20_000);
});

function texts(digits: number, ...amounts: readonly number[]): readonly string[] {
  return amounts.map(amount => formatNumber(tidyAmount(amount), digits));
}

function sum(amounts: readonly number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0);
}

/** One row a record, in the order of their texts; no value and 0 are the same. */
function rowsOf<T extends object>(records: readonly T[], names: readonly (keyof T)[]): readonly string[] {
  return records.map(record => names.map(name => `${String(name)}=${String(record[name] || '-')}`).join(' ')).sort();
}
