/*
 * Plays one customer's day through a listening brokerage, once over the sockets and once with a
 * REST login and a push line. Both ways in give the same kind of client, so a single test body
 * serves them. It buys more than is offered, amends and cancels a second order, then compares
 * cash, holdings and ledger with what was there before. Time moves only when the test advances the
 * clock, so each step sends, lets a second pass and then waits for the push.
 */
import { tradeAnswerOf, writeTradeRequest } from '@protocol/trade/envelope';
import type { TradeRecord } from './accounts/accounts';
import { Brokerage, createBrokerage } from './brokerage';
import { clientHash } from './sessions/credentials';
import { PriceLine } from './testing/price-line';
import { TestAnswer, TestLine, tradingPasswordFields } from './testing/test-line';

/** Quoted in fils, paid in dinars. */
const KEY = 'GLF~1010';
const FILS = 1000;

interface Client {
  readonly line: TestLine;
  readonly priceToken: unknown;
  /** Securities and cash account in which it trades. */
  readonly account: string;
  readonly cashAccount: string;
}

async function enterBySocket(port: number): Promise<Client> {
  const line = await TestLine.open(port);
  const { data } = await line.login('sara');
  return { line, priceToken: data['priceSessionToken'], account: 'S1001', cashAccount: 'C501' };
}

/**
 * Logs in over HTTP first, since the token from that answer opens everything else: it is sent as
 * 5/25 on the push line and as the bearer of the request for the price token.
 */
async function enterByRest(port: number): Promise<Client> {
  const address = `http://127.0.0.1:${port}/trade-api`;
  const password = { loginPassword: clientHash('Demo1234', 'ABCDEFGH'), isPasswordHashed: 1 };
  const body = writeTradeRequest({ messageGroup: 5, messageType: 20, loginName: 'rest' }, password);
  const login = (await (await fetch(`${address}/user-login`, { method: 'POST', body })).json()) as {
    response: unknown;
  };
  const envelope = tradeAnswerOf(login.response);
  // A refused login leaves the token empty instead of throwing here.
  const jwtToken = envelope.ok ? String(envelope.data['accessToken']) : '';
  const line = await TestLine.open(port, '/trade-push');
  const answer = await line.request('5/25', {}, { jwtToken, userId: '700128' });
  line.enter({ ...answer, data: { userId: '700128' } });
  const headers = { Authorization: `Bearer ${jwtToken}` };
  const tokens = (await (await fetch(`${address}/user-price-token?USR_ID=700128`, { headers })).json()) as object;
  // The price token is the first value of the answer, under whatever name it comes.
  return { line, priceToken: Object.values(tokens)[0], account: 'S1501', cashAccount: 'C551' };
}

describe('a trading day', () => {
  let brokerage: Brokerage;
  let port: number;

  beforeEach(async () => {
    // Speed 0 keeps the clock still between calls of advance, so nothing depends on how fast the
    // test runs.
    brokerage = createBrokerage({ start: Date.UTC(2025, 5, 4, 15), speed: 0, alwaysOpen: true });
    brokerage.world.market.setRate(0);
    // Port 0 lets the system pick a free one, which listen gives back.
    port = await brokerage.listen(0);
  });

  afterEach(() => brokerage.close());

  it.each([
    ['over the sockets', enterBySocket],
    ['in the REST form', enterByRest],
  ])('leaves cash, holdings and ledger right (%s)', async (_form, enter) => {
    const { line, priceToken, account, cashAccount } = await enter(port);
    const prices = await PriceLine.loggedIn(port, priceToken);
    const pass = (ms = 1000): void => brokerage.world.clock.advance(ms);
    // The password fields are spread last and win over the data; the portfolio comes first, so a
    // request may name another.
    const send = (type: string, data: TradeRecord): Promise<TestAnswer> =>
      line.request(type, { portfolioID: account, ...data, ...tradingPasswordFields });
    // The answer comes before any execution, with status A and nothing filled. What the order has
    // traded is seen after the clock has moved.
    const buy = async (orderPrice: number, orderQuantity: number): Promise<string> => {
      const shares = { securityAccountNumber: account, exchangeCode: 'GLF', symbolCode: '1010', side: '1' };
      const answer = await send('1/1', { ...shares, orderType: '2', tifType: 1, orderPrice, orderQuantity });
      expect(orderIn(answer)).toMatchObject({ orderStatus: 'A', filledQty: 0 });
      return String(orderIn(answer)['clientOrderId']);
    };
    // Both id and status have to match, because one order is pushed again in each state it
    // reaches.
    const pushed = async (id: string, orderStatus: string): Promise<TradeRecord> =>
      orderIn(
        await line.next(
          answer => orderIn(answer)['clientOrderId'] === id && orderIn(answer)['orderStatus'] === orderStatus,
        ),
      );
    // Missing rows become empty records. The figures are read again for each comparison, as the
    // records fetched earlier are the state to compare with.
    const accountNow = async () => {
      const { buyingPowerList } = (await line.request('3/53', { securityAccountList: [account] })).data;
      const { holdingList } = (await line.request('3/52', { securityAccountList: [account] })).data;
      const shares = (holdingList as TradeRecord[]).find(({ symbol }) => symbol === '1010');
      return { cash: (buyingPowerList as TradeRecord[])[0] ?? {}, shares: shares ?? {} };
    };
    await prices.follow(KEY);
    pass();
    const before = await accountNow();

    // More than the best offer has: the rest stands in the book as the best bid.
    const offer = prices.best(KEY, 'ask');
    const [price, offered] = [offer?.depthValueRaw ?? 0, offer?.depthQtyRaw ?? 0];
    // With 500 on offer this orders 570: 500 are filled at once and 70 stay in the book.
    const first = await buy(price, offered + 70);
    pass();
    expect(await pushed(first, '1')).toMatchObject({ filledQty: offered, averagePrice: price });
    await prices.until(() => prices.best(KEY, 'bid')?.depthValueRaw === price);
    expect(prices.best(KEY, 'bid')?.depthQtyRaw).toBe(70);
    expect(prices.quotes.get(KEY)).toMatchObject({ lastTradePrice: price, lastQty: offered });

    // Another order is amended, then cancelled.
    const second = await buy(price - 10, 20);
    pass();
    // An amendment makes a new order with an id of its own that points back to the former. The
    // former one ends with status r, and the cancellation below has to name the new one.
    const amended = orderIn(await send('1/2', { orgClientOrderId: second, orderPrice: price - 11, orderQuantity: 30 }));
    expect(amended).toMatchObject({ orgClientOrderId: second, orderStatus: '0', orderQuantity: 30 });
    pass();
    await pushed(second, 'r');
    const third = String(amended['clientOrderId']);
    expect(orderIn(await send('1/4', { orgClientOrderId: third, orderType: '2' }))['orderStatus']).toBe('6');
    pass();
    await pushed(third, '4');

    const { cash, shares } = await accountNow();
    const { executionList } = (await line.request('2/4', { clientOrderId: first })).data;
    const [execution = {}] = executionList as TradeRecord[];
    // 200 shares at 650 fils come to 130,000 fils, which is 130 dinars, and the commission is
    // added to that.
    const paid = (offered * price) / FILS + Number(execution['commission']);
    expect(Number(cash['balance'])).toBeCloseTo(Number(before.cash['balance']) - paid, 3);
    // Precision 0 admits a difference of less than half a dinar.
    expect(Number(cash['blockAmount']) - Number(before.cash['blockAmount'])).toBeCloseTo((70 * price) / FILS, 0);
    expect(Number(shares['qty']) - Number(before.shares['qty'])).toBe(offered);
    expect(Number(shares['buyPending']) - Number(before.shares['buyPending'])).toBe(70);

    // What is cancelled gives its money back, and the ledger tells the same story.
    await send('1/4', { orgClientOrderId: first, orderType: '2' });
    pass();
    await pushed(first, '4');
    expect((await accountNow()).cash['blockAmount']).toBe(before.cash['blockAmount']);
    const { oldTrxList } = (await line.request('2/31', { fromDate: '20250101', toDate: '20250604' })).data;
    const entries = (oldTrxList as TradeRecord[]).filter(entry => entry['cashAccountNumber'] === cashAccount);
    // Each amount is rounded to whole fils before it is added, so the sum is one of integers and
    // can be compared exactly.
    const total = entries.reduce((sum, entry) => sum + Math.round(Number(entry['amount']) * FILS), 0);
    // The balance read before the cancellation still holds, as that changes the blocked amount
    // alone.
    expect(total / FILS).toBe(cash['balance']);
    // The first entry carries the present balance, so the newest has to come first.
    expect(entries[0]?.['balance']).toBe(cash['balance']);
    prices.close();
  });
});

/**
 * Messages without an order give an empty record, so the search through the pushes passes over
 * them instead of failing.
 */
function orderIn({ data }: TestAnswer): TradeRecord {
  return (data['orderDetail'] as TradeRecord | undefined) ?? {};
}
