import { TestBed } from '@angular/core/testing';
import { filter, firstValueFrom } from 'rxjs';
import { AccountCategory } from '@protocol/codes/accounts';
import { Channels } from '@protocol/codes/connections';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderStatus } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { AccountSummaryRecord, HoldingRecord, OrderRecord } from '@protocol/trade/records';
import { TreasuryBillRecord } from '@protocol/trade/report-records';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { PortfolioDataUpdateEvent } from '@app/constants/portfolio';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { formatNumber } from '@app/core/formatting/number-text';
import { PriceService } from '@app/core/price/price.service';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { findListed } from '@app/stores/trading/submission/listed-order';
import { isAnswerTo } from '@app/stores/trading/submission/order-answer';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { BrokerageProcess } from './brokerage-process';

const decimals = { KWD: 3, USD: 2 };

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
  ...(['cashForWithdraw', 'cashForTransfer', 'unrealizedSales', 'marginUtilized'] as const),
];

/** The brokerage's own books of a customer. */
interface Books {
  readonly orders: readonly OrderRecord[];
  readonly holdings: readonly HoldingRecord[];
  readonly summaries: readonly AccountSummaryRecord[];
  readonly bills: readonly TreasuryBillRecord[];
}

interface MarketSymbol {
  readonly instrument: {
    readonly assetClass: AssetClassTypes;
    readonly multiplier: number;
    readonly priceFactor: number;
  };
  readonly quote: { readonly lastTradePrice: number; readonly previousClosePrice: number };
}

interface HoldingValue {
  readonly currency: string | undefined;
  readonly worth: number;
  readonly cost: number;
}

/** Orders for the customer who is logged in, and compares what the stores make of it with the brokerage's own books. */
export class TradingCustomer {
  private readonly orderList = TestBed.inject(OrderListDataStore);
  private readonly portfolio = TestBed.inject(PortfolioDataStore);
  private readonly followed = new Set<string>();
  private readonly tradeHelper = TestBed.inject(TradeHelperService);

  constructor(
    private readonly brokerage: BrokerageProcess,
    private readonly userName: string,
  ) {
    const { portfolioSymbolListLoaded } = PortfolioDataUpdateEvent;
    this.portfolio.getDataStoreUpdateNotify(portfolioSymbolListLoaded).subscribe(() => {
      this.followPrices();
    });
  }

  /** Gives the record that the brokerage answers with. */
  async submit(values: object): Promise<OrderRecord> {
    const order = values instanceof OptionOrderEntity ? values : new OrderTicketEntity(values);
    const answer = this.answerTo(order);
    expect(this.tradeHelper.admitOrder(order, order.generateKey())).toBe(true);
    const password = await TestBed.inject(CommonHelperService).hashPassword('Trade1234');
    const request = order instanceof OptionOrderEntity ? TradeRequests.OptionOrderSubmit : TradeRequests.OrderSubmit;
    TestBed.inject(TradeService).sendToTrade(request, TradeBackends.TRS, order, password);
    const record = (await answer).data['orderDetail'] as OrderRecord;
    expect(findListed(order, [record], () => false)).toBe(record); // the list would show it too
    return record;
  }

  answerTo(order: ReportedOrderEntity): Promise<TradeResponse> {
    const statuses = TestBed.inject(TradeStreamingResponseHandler).getOrderStatusStream();
    return firstValueFrom(statuses.pipe(filter(response => isAnswerTo(order, response, () => false))));
  }

  /** The entry of the order list; undefined once the order lives on under another id. */
  orderOf({ clientOrderId }: OrderRecord): ReportedOrderEntity | undefined {
    return this.orderList.orderList.find(order => order.clientOrderId === clientOrderId);
  }

  /** A share of the last price, as the exchange takes it. */
  async priceNear(symbol: string, share: number): Promise<number> {
    const { quote } = await this.symbolOf(symbol);
    const [exchange = ''] = symbol.split('~');
    return this.tradeHelper.formatPriceToNearestTick(exchange, '', quote.lastTradePrice * share);
  }

  /** Waits until the order has come so far and the client has heard of everything, and compares every figure. */
  async agree(order?: OrderRecord, progress?: Partial<OrderRecord>): Promise<void> {
    await vi.waitFor(async () => {
      if (order && progress) expect(this.orderOf(order)).toMatchObject(progress);
      const books = await this.brokerage.control<Books>('read', { user: this.userName });
      const lasting = books.orders.filter(({ orderStatus }) => orderStatus !== OrderStatus.INVALIDATED_BY_REPLACE);
      const values = await Promise.all(books.holdings.filter(isCounted).map(holding => this.valueOf(holding)));
      expect(this.shown()).toEqual({
        orders: rowsOf(lasting, orderFields),
        holdings: rowsOf(books.holdings, holdingFields),
        cash: rowsOf(books.summaries, summaryFields),
        totals: Object.entries(decimals).map(([currency, digits]) => totalsOf(books, values, currency, digits)),
      });
    });
  }

  /** As the screens do that show a portfolio. */
  private followPrices(): void {
    const exgSyms = [this.portfolio, TestBed.inject(WealthPortfolioDataStore)]
      .flatMap(store => store.getPortfolioSymbolTupleList('ALL'))
      .filter(exgSym => !this.followed.has(exgSym.join()));
    for (const exgSym of exgSyms) this.followed.add(exgSym.join());
    const { SnapshotSymbol } = PriceMessageTypes;
    if (exgSyms.length) TestBed.inject(PriceService).sendToPrice(true, Channels.Price, { exgSyms }, SnapshotSymbol);
  }

  private shown() {
    const accounts = TestBed.inject(AccountSummaryDataStore);
    const holdings = [
      this.portfolio.portfolioStore,
      TestBed.inject(WealthPortfolioDataStore).wealthPortfolioStore,
    ].flatMap(([...entries]) =>
      entries.flatMap(([account, positions]) => (account === 'ALL' ? [] : [...positions.values()])),
    );
    return {
      orders: rowsOf(this.orderList.orderList, orderFields),
      holdings: rowsOf(holdings, holdingFields),
      cash: rowsOf([...accounts.accountSummaryList.values()], summaryFields),
      totals: Object.entries(decimals).map(([currency, digits]) => {
        const worth = accounts.getAccountNetWorth('ALL', currency);
        const { rawCostVal: cost } = this.portfolio.getTotalPortfolioSummaryData('ALL', currency);
        return texts(digits, worth, cost, accounts.getBuyingPowerRawValue('ALL', currency));
      }),
    };
  }

  /** At the market's price, in the currency of the holding. */
  private async valueOf(holding: HoldingRecord): Promise<HoldingValue> {
    const { instrument, quote } = await this.symbolOf(`${holding.exchange}~${holding.symbol}`);
    const {
      qty = 0,
      avgCost = 0,
      mktPrice = 0,
      portfolioAveragePrice = 0,
      accruedInterest = 0,
      accountCategory,
      currency,
    } = holding;
    const units = qty * instrument.multiplier;
    const price = quote.lastTradePrice || quote.previousClosePrice;
    // Of what is traded on a deposit only the result belongs to the customer
    const paid = onDeposit.has(accountCategory) ? portfolioAveragePrice : 0;
    const isStrategy = instrument.assetClass === AssetClassTypes.InvestmentStrategy; // told as one amount
    return {
      currency,
      worth: accruedInterest + (isStrategy ? mktPrice : (units * (price - paid)) / instrument.priceFactor),
      cost: managed.has(accountCategory) ? 0 : units * avgCost,
    };
  }

  private symbolOf(symbol: string): Promise<MarketSymbol> {
    return this.brokerage.control<MarketSymbol>('read', { symbol });
  }
}

/** What everything is worth, what the holdings that are not managed have cost and what can be bought for. */
function totalsOf(
  { bills, summaries }: Books,
  values: readonly HoldingValue[],
  currency: string,
  digits: number,
): readonly string[] {
  const rates = TestBed.inject(ExchangeRateDataStore);
  const convert = (amount = 0, from = '') => amount * rates.getCurrencyRate(currency, from);
  const cash = [...new Map(summaries.map(summary => [summary.cashAccountNumber, summary])).values()];
  const amounts = [
    [
      ...cash.map(account => convert(account.balance, account.currency)),
      ...values.map(v => convert(v.worth, v.currency)),
      ...bills.map(bill => convert(bill.investmentAmount, bill.currency)),
    ],
    values.map(value => convert(value.cost, value.currency)),
    cash.map(account => convert(account.buyingPower, account.currency)),
  ];
  return texts(digits, ...amounts.map(sum));
}

/** The row of a whole covered call repeats its legs. */
function isCounted({ isCoveredCallMaster }: HoldingRecord): boolean {
  return !isCoveredCallMaster;
}

const onDeposit: ReadonlySet<AccountCategory | undefined> = new Set([AccountCategory.CFD, AccountCategory.FOREX]);

const managed: ReadonlySet<AccountCategory | undefined> = new Set([
  AccountCategory.INVESTMENT,
  AccountCategory.FIXED_INCOME,
]);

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
