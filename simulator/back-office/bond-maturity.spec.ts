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

it('pays a bond back on its day, without charges, ends its orders and lists it no more', async () => {
  const brokerage = createBrokerage({ start: Date.UTC(2026, 11, 29, 8), speed: 0, alwaysOpen: true });
  const { clock, market, environments } = brokerage.world;
  market.setRate(0);
  const [live] = environments;
  if (!live) throw new Error('There is no live environment');
  const { accounts, orders } = live;
  const buy = (requestId: string, data: TradeRecord = {}): TradeRecord => {
    const order = { ...BOND, portfolioID: ACCOUNT, side: '1', orderType: '1', tifType: 0, investmentAmount: 10_000 };
    const request = { userId: SARA, type: TradingRequestTypes.FixedIncomeOrder, requestId };
    const answer = orders.handle({ ...request, data: { ...order, ...data } });
    clock.advance(1000);
    return answer.order;
  };
  const isHeld = (): boolean => accounts.holdings([ACCOUNT]).some(({ symbol }) => symbol === BOND.symbolCode);

  buy('at the market');
  const waiting = buy('far below it', { orderType: '2', tifType: 1, orderPrice: 90 });
  clock.set(Date.UTC(2027, 5, 14, 23));
  expect(isHeld()).toBe(true);
  clock.advance(3_600_000);

  const paid = accounts.ledger(CASH).slice(-2);
  expect(paid.map(({ amount }) => amount)).toEqual([15_000, 1_000_000]);
  expect(accounts.summaries([ACCOUNT])[0]).toMatchObject({ unrealizedSales: 0 });
  expect(isHeld()).toBe(false);
  const closed = accounts.reports.tradingInquiry[TradingInquiryRequestTypes.ClosedPositions]?.(SARA, {});
  expect(closed?.['closedPositionList']).toContainEqual(
    expect.objectContaining({ symbol: BOND.symbolCode, qty: 10_000, orderPrice: 100 }),
  );
  expect(orders.find(SARA, String(waiting['clientOrderId']))).toMatchObject({ orderStatus: OrderStatus.CANCELLED });
  expect(market.symbolsOf('BOND').map(({ symbolCode }) => symbolCode)).not.toContain(BOND.symbolCode);
  expect(buy('too late')).toMatchObject({ orderStatus: OrderStatus.REJECTED });
  expect(auditBooks(live)).toEqual([]);
  await brokerage.close();
});

it('lets a bond end on the same day when the brokerage starts again in another year', () => {
  const daysFrom = (start: number): readonly unknown[] =>
    createMarket(new VirtualClock(start), new SeededRandom(1))
      .symbolsOf('BOND')
      .map(({ extra }) => extra['maturityDate']);
  expect(daysFrom(Date.UTC(2027, 0, 2))).toEqual(daysFrom(Date.UTC(2026, 11, 29)));
});
