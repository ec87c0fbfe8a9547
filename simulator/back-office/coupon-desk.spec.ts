/*
 * Lets a coupon desk run on the fixture's clock with one purchase before a coupon day begins and
 * one after. Only the first may earn the coupon, and only once.
 */
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { BrokerageFixture } from '../testing/brokerage-fixture';
import { CouponDesk } from './coupon-desk';

const DAY_MS = 86_400_000;

it('pays each coupon once, to those who held the bond as its day began', () => {
  const brokerage = new BrokerageFixture();
  const { clock, prices, accounts } = brokerage;
  new CouponDesk(clock, prices.market, accounts);
  const buy = (): void => {
    // Gives the market order something to buy from.
    prices.offer('BOND~B1', 'asks', [98, 50_000]);
    const order = { portfolioID: 'S2', exchangeCode: 'BOND', symbolCode: 'B1', side: '1', orderType: '1', tifType: 0 };
    brokerage.send(TradingRequestTypes.FixedIncomeOrder, { ...order, investmentAmount: 1000 });
    brokerage.wait();
  };
  const received = () => accounts.dividends('1').map(({ shares, gross }) => [shares, gross]);

  buy();
  // Stops a minute before 15 July 2025 UTC; months count from zero.
  clock.advance(Date.UTC(2025, 6, 14, 23, 59) - clock.now());
  expect(received()).toEqual([]);
  clock.advance(60_000);
  // Bought once the coupon day has begun, so its 1,000 must not appear among the paid shares.
  buy();
  expect(received()).toEqual([[1000, 2500]]);
  expect(accounts.holdings(['S2']).map(holding => holding['accruedInterest'])).toEqual([0, 0]);
  clock.advance(30 * DAY_MS);
  expect(received()).toEqual([[1000, 2500]]);
});
