/*
 * Drives the orders and accounts of the live environment directly, without a server line, through
 * the end of a week of options. One round of orders is sent on Wednesday: a bought call, a written
 * call and two written puts, a sale of shares and a limit order that can't trade. The clock then
 * jumps one day and four more, and after each jump the test checks what has expired, settled or
 * been exercised. The later figures build on those noted on the first evening, so the steps can't
 * change places.
 */
import { OptionStrategyType, OptionType, coveredCallId } from '@protocol/codes/options';
import { OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { TradeRecord } from './accounts/accounts';
import { createBrokerage } from './brokerage';

const DAY_MS = 86_400_000;
const SARA = '700123';
const SHARE = 'NSDQ~ACME';

/** From a Wednesday to the Monday after; the exchanges open and close as their calendars say. */
describe('a trading week', () => {
  const brokerage = createBrokerage({ start: Date.UTC(2025, 5, 18, 15), speed: 0 });
  const { clock, market, environments } = brokerage.world;
  const [live] = environments;
  if (!live) throw new Error('There is no live environment');
  const { accounts, orders } = live;
  // Counted up so that each request has an id of its own.
  let requests = 0;

  const send = (type: TradingRequestTypes, data: TradeRecord): string => {
    const requestId = `week-${++requests}`;
    // Defaults for a market order of the day; the data comes after them and may replace any, as
    // the limit order does with its type.
    const order = {
      securityAccountNumber: 'S1002',
      tifType: TifTypes.DAY_ORDER,
      orderType: OrderTypes.Market,
      ...data,
    };
    const answer = orders.handle({ userId: SARA, type, requestId, data: order });
    expect(answer.rejectReason).toBeUndefined();
    return String(answer.order['clientOrderId']);
  };
  const cash = (): TradeRecord => accounts.summaries(['S1002'])[0] ?? {};
  // Holdings write the date with hyphens, while the instruments below write the same day as
  // 20250620.
  const contracts = (): readonly TradeRecord[] =>
    accounts.holdings(['S1002']).filter(({ expireDate }) => expireDate === '2025-06-20');

  afterAll(() => brokerage.close());

  it('lets orders expire, sales settle and options end', () => {
    market.setRate(0);
    const { symbolCode } = contract(OptionType.Call);
    // The call is the second lowest, so it differs from the one bought; -1 takes the last of the
    // puts, the one with the highest strike price.
    const written = [contract(OptionType.Call, 1).symbolCode, contract(OptionType.Put, -1).symbolCode] as const;
    const share = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
    send(TradingRequestTypes.OptionOrder, {
      orderQuantity: 1,
      legList: [{ exchangeCode: 'OPRA', symbolCode, side: OrderSides.Buy }],
    });
    const terms = [OptionStrategyType.CoveredCall, OptionStrategyType.ShortPut];
    // The place sets both quantity and strategy: place 0 writes one covered call, place 1 writes
    // two puts.
    for (const [place, code] of written.entries()) {
      const legList = [{ exchangeCode: 'OPRA', symbolCode: code, side: OrderSides.ShortSell }];
      const order = { orderQuantity: place + 1, baseSymbol: 'ACME', optionStrategy: terms[place], legList };
      send(TradingRequestTypes.OptionOrder, order);
    }
    send(TradingRequestTypes.NormalOrder, { ...share, side: OrderSides.Sell, orderQuantity: 5 });
    // A fifth below the last price, 80 for a share at 100, so the order finds no seller and waits.
    const price = Math.round((market.quote(SHARE)?.lastTradePrice ?? 0) * 0.8);
    const limited = {
      ...share,
      side: OrderSides.Buy,
      orderType: OrderTypes.Limit,
      orderQuantity: 5,
      orderPrice: price,
    };
    const waiting = send(TradingRequestTypes.NormalOrder, limited);
    clock.advance(1000);
    const evening = cash();
    expect(evening['unrealizedSales']).toBeGreaterThan(400);
    // In the order they were sent: one call bought, one call written, two puts written.
    expect(contracts().map(({ qty }) => qty)).toEqual([1, -1, -2]);
    // Counted after the sale of five shares, so that what follows comes from the contracts alone.
    const held = shares();
    const covered: unknown[] = [];
    // Listens before the contracts end, because the closing of the covered call is told in a push
    // and the row may be gone from the holdings afterwards.
    accounts.on('holdings', ({ holdings }) => {
      covered.push(
        ...holdings
          .filter(row => row['isCoveredCallMaster'])
          .map(({ uniqueStrategyID, qty }) => [uniqueStrategyID, qty]),
      );
    });
    expect(orders.find(SARA, waiting)).toMatchObject({ orderStatus: OrderStatus.QUEUED });

    // A day later the day order is over, but the money from the sales hasn't settled yet.
    clock.advance(DAY_MS);
    expect(orders.find(SARA, waiting)).toMatchObject({ orderStatus: OrderStatus.EXPIRED });
    expect(cash()['unrealizedSales']).toBe(evening['unrealizedSales']);

    clock.advance(4 * DAY_MS);
    expect(contracts()).toEqual([]);
    // Nothing has traded, so the share closed where it stood, well above the strike price.
    const worth = ((market.quote(SHARE)?.lastTradePrice ?? 0) - strikeOf(symbolCode)) * 100;
    expect(worth).toBeGreaterThan(500);
    // Who has written them sells 100 shares at the strike price of his call, and buys 200 at that of his puts.
    const [sold, bought] = [strikeOf(written[0]) * 100, strikeOf(written[1]) * 200];
    // The written call takes 100 shares away and the two puts bring 200. The bought call is
    // settled in money and moves none.
    expect(shares()).toBe(held + 100);
    // Quantity 0 tells listeners that the covered position is closed.
    expect(covered).toContainEqual([coveredCallId(written[0]), 0]);
    expect(Number(cash()['balance']) - Number(evening['balance'])).toBeCloseTo(worth + sold - bought, 2);
    // The share is paid for by now; what the contracts gave is not.
    expect(cash()['unrealizedSales']).toBeCloseTo(worth + sold, 2);
    // The ended contract leaves the market, and one for July is listed.
    expect(market.instruments.has(`OPRA~${symbolCode}`)).toBe(false);
    expect(market.symbolsOf('OPRA').some(({ extra }) => extra['optionDate'] === '20250718')).toBe(true);
  });

  function shares(): number {
    // The covered call has a row under the same symbol, which must not be taken for the shares.
    const isHeld = (record: TradeRecord) => record['symbol'] === 'ACME' && !record['isCoveredCallMaster'];
    return Number(accounts.holdings(['S1002']).find(isHeld)?.['qty']);
  }

  /** At a place among the strike prices: the lowest calls and the highest puts are certainly worth something. */
  function contract(type: OptionType, place = 0) {
    // Sorted by strike price as a number, lowest first, so that a place means the same for calls
    // and puts.
    const ofType = market
      .symbolsOf('OPRA')
      .filter(({ extra }) => extra['underlingStock'] === 'ACME' && extra['optionType'] === type)
      .filter(({ extra }) => extra['optionDate'] === '20250620')
      .toSorted((one, other) => strikeOf(one.symbolCode) - strikeOf(other.symbolCode));
    const found = ofType.at(place);
    if (!found) throw new Error('No contract ends this week');
    return found;
  }

  // The strike price is the part after the last backslash: a code that ends in \150 gives 150.
  function strikeOf(symbolCode: string): number {
    return Number(symbolCode.split('\\').at(-1));
  }
});
