import { InquiryRequestTypes, TradingInquiryRequestTypes, TradingRequestTypes } from '@protocol/trade/message-types';
import { BrokerageFixture, SHARE, US_SHARE } from '../../testing/brokerage-fixture';
import type { TradeRecord } from '../accounts';

const DAY_MS = 86_400_000;
const span = { startDate: '2025-06-04', endDate: '2025-06-06', cashAccounts: 'C1', currency: 'KWD' };

describe('reports', () => {
  const brokerage = new BrokerageFixture();
  const { reports } = brokerage.accounts;
  const ask = (type: InquiryRequestTypes, request: TradeRecord = {}, userId = '1'): TradeRecord =>
    reports.inquiry[type]?.(userId, { ...span, ...request }) ?? {};

  // Buys 1000 at 250 on the first day, sells 400 of them at 260 on the second, deposits 500 on the third.
  beforeAll(() => {
    brokerage.prices.offer(SHARE, 'asks', [250, 1000]);
    brokerage.buy();
    brokerage.wait(DAY_MS);
    brokerage.prices.offer(SHARE, 'bids', [260, 400]);
    brokerage.buy({ side: '2', orderQuantity: 400, orderPrice: 260 });
    brokerage.wait(DAY_MS);
    brokerage.accounts.deposit('1', { cashAccount: 'C1', amount: 500 });
  });

  it('end with what the accounts hold now', () => {
    const { netValueContent } = ask(InquiryRequestTypes.AdvancedPortfolioNetValueChartData);
    const netValue = Number(brokerage.cash()['balance']) + 600 * 0.26;
    expect(netValueContent).toHaveLength(3);
    expect((netValueContent as TradeRecord[]).at(-1)).toEqual({ date: '2025-06-06', netValue });
  });

  it('agree on realised results after the charges of purchase and sale, and on unrealised ones', () => {
    const history = ask(InquiryRequestTypes.PnLHistory);
    expect((history['portfolioRealizedPnLList'] as TradeRecord[]).map(point => point['amount'])).toEqual([0, 3.3, 0]);
    const { positionPnLList } = ask(InquiryRequestTypes.PnLPositions);
    expect(positionPnLList).toMatchObject([
      { endQuantity: 600, avgCost: 250, endPrice: 260, realizedPnL: 3300, unRealizedPnL: 6000 },
    ]);
    expect(reports.tradingInquiry[TradingInquiryRequestTypes.ClosedPositions]?.('1', span)).toMatchObject({
      closedPositionList: [
        { qty: 400, orderPrice: 260, avgCost: 250, netAverageCost: 100.2, netOrdVal: 103.5, realProfOrLoss: 3.3 },
      ],
    });
    expect(ask(InquiryRequestTypes.AdvancedPortfolioTradeChartData)).toMatchObject({
      winTradeCount: 1,
      avgTradeTime: DAY_MS,
    });
  });

  it('do not take a deposit for a gain', () => {
    const { performanceList } = ask(InquiryRequestTypes.PerformanceChart);
    const values = (performanceList as TradeRecord[]).map(point => Number(point['value']));
    expect(values[2]).toBe(values[1]);
  });

  it('leave out the accounts of others', () => {
    const foreign = ask(InquiryRequestTypes.AdvancedPortfolioTradeData, { cashAccounts: 'C1' }, '2');
    expect(foreign).toEqual({ portfolioTradeContent: [] });
  });
});

it('Money that goes from one account of the customer to another is no withdrawal, whatever the rates do', () => {
  const { accounts } = new BrokerageFixture();
  accounts.transfer('1', { fromCashAccount: 'C1', toCashAccount: 'C2', amount: 12.345 });
  const summary = accounts.reports.inquiry[InquiryRequestTypes.TransactionSummary]?.('1', { currency: 'KWD' });
  expect(summary).toMatchObject({ withdrawals: 0 });
});

it('Who only sells during a span reads of no purchase, whatever the rates do', () => {
  const brokerage = new BrokerageFixture();
  const order = {
    exchangeCode: 'NSDQ',
    symbolCode: 'ACME',
    securityAccountNumber: 'S1',
    orderQuantity: 5,
    orderPrice: 100,
  };
  brokerage.prices.offer(US_SHARE, 'asks', [100, 5]);
  brokerage.prices.offer(US_SHARE, 'bids', [100, 5]);
  brokerage.buy(order);
  brokerage.wait(DAY_MS);
  brokerage.buy({ ...order, side: '2' });
  brokerage.wait();
  brokerage.prices.rates = { 'USD>KWD': 0.31 };
  const request = { currency: 'KWD', startDate: '2025-06-05' };
  const summary = brokerage.accounts.reports.inquiry[InquiryRequestTypes.TransactionSummary]?.('1', request);
  expect(summary).toMatchObject({ buyingCashReduction: 0, sellingCashAddition: 150 });
});

it('What is lent to the treasury stays part of the wealth, and its interest is a gain', () => {
  const brokerage = new BrokerageFixture();
  const ask = (type: InquiryRequestTypes): TradeRecord =>
    brokerage.accounts.reports.inquiry[type]?.('1', { cashAccounts: 'C2', currency: 'USD' }) ?? {};
  const wealth = (): TradeRecord => ask(InquiryRequestTypes.WealthPortfolioWealthManagement);
  const order = { portfolioID: 'S2', exchangeCode: 'UST', symbolCode: 'TB1M', side: '1', investmentAmount: 1000 };
  brokerage.send(TradingRequestTypes.TreasuryBillOrder, order);
  brokerage.wait(30_000);
  expect(brokerage.cash('S2')).toMatchObject({ balance: 19_000 });
  expect(wealth()).toMatchObject({ currentWealth: 20_000, capitalGain: 0 });
  const { allocationChangeContent } = ask(InquiryRequestTypes.AdvancedPortfolioNetValueChartData);
  expect(allocationChangeContent).toContainEqual(expect.objectContaining({ exchange: 'UST', endValue: 1000 }));
  brokerage.wait(31 * DAY_MS);
  expect(wealth()).toMatchObject({ currentWealth: 20_003.37, capitalGain: 3.37 });
  expect(ask(InquiryRequestTypes.PnLPositions)).toEqual({
    positionPnLList: [expect.objectContaining({ exchange: 'UST', symbol: 'TB1M', currency: 'USD', realizedPnL: 3.37 })],
  });
  const days = ask(InquiryRequestTypes.PnLHistory)['portfolioRealizedPnLList'] as TradeRecord[];
  expect(days.map(({ amount }) => amount).filter(Boolean)).toEqual([3.37]);
});

it('A coupon first gives back the interest that was bought with a bond, on every page', () => {
  const brokerage = new BrokerageFixture();
  const { accounts, clock } = brokerage;
  const ask = (type: InquiryRequestTypes): TradeRecord =>
    accounts.reports.inquiry[type]?.('1', { cashAccounts: 'C2', currency: 'USD', startDate: '2025-06-04' }) ?? {};
  const trade = (side: string, investmentAmount: number, positionId?: unknown): unknown => {
    brokerage.prices.offer('BOND~B1', side === '1' ? 'asks' : 'bids', [98, investmentAmount]);
    const order = {
      portfolioID: 'S2',
      exchangeCode: 'BOND',
      symbolCode: 'B1',
      orderType: '2',
      tifType: 0,
      orderPrice: 98,
    };
    const data = { ...order, side, investmentAmount, positionId };
    const answer = brokerage.send(TradingRequestTypes.FixedIncomeOrder, data).order;
    brokerage.wait();
    return answer['positionId'];
  };
  const lot = trade('1', 10_000);
  brokerage.wait(20 * DAY_MS);
  trade('1', 2000);
  trade('2', 4000, lot);
  brokerage.wait(Date.UTC(2025, 6, 15) - clock.now());
  accounts.books.payDividend('BOND~B1', 2.5, '2025-07-15');

  // 98 % of what is still held; of the coupons of 150 and 50, 116.02 and 44.20 had been bought.
  expect(accounts.holdings(['S2'])).toMatchObject([
    { totalCost: 5880, avgCost: 98, cashDividends: 33.98, accruedInterest: 0 },
    { totalCost: 1960, avgCost: 98, cashDividends: 5.8, accruedInterest: 0 },
  ]);
  expect(ask(InquiryRequestTypes.PnLPositions)).toMatchObject({ positionPnLList: [{ avgCost: 98, unRealizedPnL: 0 }] });
  expect(ask(InquiryRequestTypes.AdvancedPortfolioDividends)).toMatchObject({
    dividendDetails: [
      { shares: 6000, dividendValue: 2.5, grossValue: 150 },
      { shares: 2000, dividendValue: 2.5, grossValue: 50 },
    ],
  });
});
