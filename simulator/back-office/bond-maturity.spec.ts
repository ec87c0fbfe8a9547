/*
 * Runs whole brokerages by hand-moved clocks to check how bond B49 ends: its holder is paid back,
 * waiting orders are cancelled and the bond leaves the list. openBrokerage wraps one brokerage
 * with helpers for buying and for looking at the results. The second test hands saved accounts and
 * orders from one brokerage to the next, as a restart would, and the last one compares maturity
 * days between two starting years.
 */
import { OrderStatus } from '@protocol/codes/orders';
import { TradingInquiryRequestTypes, TradingRequestTypes } from '@protocol/trade/message-types';
import type { TradeRecord } from '../accounts/accounts';
import { createBrokerage } from '../brokerage';
import { SeededRandom } from '../clock/random';
import { VirtualClock } from '../clock/virtual-clock';
import { createMarket } from '../market/create-market';
import { auditBooks } from '../testing/books-audit';

const BOND = { exchangeCode: 'BOND', symbolCode: 'B49' };
const [SARA, ACCOUNT, CASH] = ['700123', 'S1004', 'C502'];
/**
 * Months count from zero, so this is 29 December 2026, 08:00 UTC.
 */
const BEFORE = Date.UTC(2026, 11, 29, 8);

function openBrokerage(start: number) {
  const brokerage = createBrokerage({ start, speed: 0, alwaysOpen: true });
  const { clock, market, environments } = brokerage.world;
  market.setRate(0);
  const [live] = environments;
  if (!live) throw new Error('There is no live environment');
  const { accounts, orders } = live;
  // The given data is spread last and so overrides the market order for 10,000. The second that
  // passes afterwards lets timed work run before the caller looks at the result.
  const buy = (requestId: string, data: TradeRecord = {}): TradeRecord => {
    const order = { ...BOND, portfolioID: ACCOUNT, side: '1', orderType: '1', tifType: 0, investmentAmount: 10_000 };
    const request = { userId: SARA, type: TradingRequestTypes.FixedIncomeOrder, requestId };
    const answer = orders.handle({ ...request, data: { ...order, ...data } });
    clock.advance(1000);
    return answer.order;
  };
  return {
    accounts,
    clock,
    live,
    market,
    orders,
    buy,
    // A price of 90 keeps this order open, so that there is still one to cancel when the bond
    // matures.
    wait: () => buy('far below the market', { orderType: '2', tifType: 1, orderPrice: 90 }),
    isHeld: () => accounts.holdings([ACCOUNT]).some(({ symbol }) => symbol === BOND.symbolCode),
    statusOf: (order: TradeRecord) => orders.find(SARA, String(order['clientOrderId']))?.['orderStatus'],
    // The last two ledger entries in ledger order, so a test can also check which payment came
    // first.
    newestPayments: () =>
      accounts
        .ledger(CASH)
        .slice(-2)
        .map(({ amount }) => amount),
    close: () => brokerage.close(),
  };
}

it('pays a bond back on its day, without charges, ends its orders and lists it no more', async () => {
  const { accounts, clock, live, market, buy, wait, isHeld, statusOf, newestPayments, close } = openBrokerage(BEFORE);
  buy('at the market');
  const waiting = wait();
  // 23:00 UTC on 14 June 2027, one hour before the maturity day begins; the hour added below
  // reaches midnight exactly.
  clock.set(Date.UTC(2027, 5, 14, 23));
  expect(isHeld()).toBe(true);
  clock.advance(3_600_000);

  // The last coupon has to come before the repayment, which is 10,000 at a price of 100, hence
  // 1,000,000.
  expect(newestPayments()).toEqual([15_000, 1_000_000]);
  expect(accounts.summaries([ACCOUNT])[0]).toMatchObject({ unrealizedSales: 0 });
  expect(isHeld()).toBe(false);
  const closed = accounts.reports.tradingInquiry[TradingInquiryRequestTypes.ClosedPositions]?.(SARA, {});
  expect(closed?.['closedPositionList']).toContainEqual(
    expect.objectContaining({ symbol: BOND.symbolCode, qty: 10_000, orderPrice: 100 }),
  );
  expect(statusOf(waiting)).toBe(OrderStatus.CANCELLED);
  expect(market.symbolsOf('BOND').map(({ symbolCode }) => symbolCode)).not.toContain(BOND.symbolCode);
  expect(buy('too late')).toMatchObject({ orderStatus: OrderStatus.REJECTED });
  expect(auditBooks(live)).toEqual([]);
  await close();
});

it('pays back at its start what matured while it was switched off, not the next bond of that code', async () => {
  const before = openBrokerage(BEFORE);
  before.buy('at the market');
  const waiting = before.wait();
  await before.close();

  // This brokerage starts more than half a year after the maturity day, with accounts that still
  // hold the bond. The saved state must be in place before the clock moves, since the coupon desk
  // catches up in a task timed with a delay of 0.
  const after = openBrokerage(Date.UTC(2028, 0, 2));
  after.accounts.restore(before.accounts.snapshot());
  after.orders.restore(before.orders.snapshot());
  after.clock.advance(1000);
  const coupons = after.accounts.dividends(SARA).filter(({ key }) => key === `BOND~${BOND.symbolCode}`);
  // Just the coupon of the maturity day itself: later ones would belong to the next bond that uses
  // the code.
  expect(coupons.map(({ exDate, gross }) => [exDate, gross])).toEqual([['2027-06-15', 15_000]]);
  expect(after.accounts.ledger(CASH).map(({ amount }) => amount)).toContain(1_000_000);
  expect([after.isHeld(), after.statusOf(waiting)]).toEqual([false, OrderStatus.CANCELLED]);
  expect(auditBooks(after.live)).toEqual([]);
  after.buy('the next one');
  await after.close();

  // The position restored here was opened after the old bond had ended, so another catch-up must
  // leave it alone.
  const later = openBrokerage(Date.UTC(2028, 0, 3));
  later.accounts.restore(after.accounts.snapshot());
  later.clock.advance(1000);
  expect(later.isHeld()).toBe(true);
  await later.close();
});

it('lets a bond end on the same day when the brokerage starts again in another year', () => {
  // Both markets get the same random seed, so only the starting time differs between them.
  const daysFrom = (start: number): readonly unknown[] =>
    createMarket(new VirtualClock(start), new SeededRandom(1))
      .symbolsOf('BOND')
      .map(({ extra }) => extra['maturityDate']);
  expect(daysFrom(Date.UTC(2027, 0, 2))).toEqual(daysFrom(BEFORE));
});
