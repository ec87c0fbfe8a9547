/*
 * Sends broken, unknown, foreign and oversized messages to a running brokerage and expects a
 * fitting error for each. One brokerage and one logged-in trading line serve the whole suite, so a
 * message that broke the line would show in the tests after it. A picture of accounts, orders and
 * customer files is taken once after login and compared after each test, which proves that no bad
 * message changed anything. The clock stands still except where the tests advance it.
 */
import { WebSocket } from 'ws';
import { Brokerage, createBrokerage } from './brokerage';
import { PriceLine } from './testing/price-line';
import { TestLine, tradingPasswordFields } from './testing/test-line';

/** Accounts, cash and order of somebody else. */
const FOREIGN = { account: 'S1101', cash: 'C511', user: '700124' };

describe('bad input', () => {
  let brokerage: Brokerage;
  let port: number;
  let line: TestLine;
  let priceToken: unknown;
  let before: string;

  const state = (): string => {
    // Covers each environment, not just that of the logged-in customer, so a change to somebody
    // else's data is noticed too.
    const parts = brokerage.world.environments.map(({ accounts, orders, backOffice }) => {
      // Answers that are kept for repeated requests change nothing.
      const { orders: kept } = orders.snapshot() as { readonly orders: unknown };
      return [accounts.snapshot(), kept, backOffice.files.snapshot()];
    });
    return JSON.stringify(parts);
  };

  beforeAll(async () => {
    brokerage = createBrokerage({ start: Date.UTC(2025, 5, 4, 15), speed: 0, alwaysOpen: true });
    brokerage.world.market.setRate(0);
    port = await brokerage.listen(0);
    line = await TestLine.open(port);
    priceToken = (await line.login('sara')).data['priceSessionToken'];
    // The login and what follows from it must be over before the picture is taken, or the first
    // test would seem to have changed something.
    brokerage.world.clock.advance(60_000);
    before = state();
  });

  afterEach(() => {
    // Gives effects that come with a delay a second to show up.
    brokerage.world.clock.advance(1000);
    // Compares to a boolean, so a failure does not print two very long texts.
    expect(state() === before).toBe(true);
  });

  afterAll(() => brokerage.close());

  const answerTo = async (text: string) => {
    line.socket.send(text);
    // Text that cannot be read has no message group to send back; the filter skips other messages
    // that arrive on the line meanwhile.
    return (await line.next(({ header }) => header.messageGroup === undefined)).header;
  };

  it.each([
    ['cut JSON', '{"HED":{"MSG_GRP":1,"MSG_TYP":1'],
    ['no envelope', '[1,2]'],
    ['nothing', ''],
    ['lists in lists without end', '['.repeat(50_000)],
    ['an envelope without a type', '{"HED":{"MSG_GRP":3},"DAT":{}}'],
  ])('is answered with code 4 when it is %s', async (_what, text) => {
    // The exact comparison also proves that the header carries nothing more, such as a guessed
    // type.
    expect(await answerTo(text)).toEqual({ responseStatus: 0, errorCode: 4 });
  });

  it.each(['1/9999', '3/1', '4/99', '99/1', '15/999', '-1/-1'])('is answered with code 7 for type %s', async type => {
    expect((await line.request(type)).header).toMatchObject({ responseStatus: 0, errorCode: 7 });
  });

  // One foreign account in a list is enough for a refusal, as the row for 3/53 shows.
  it.each([
    ['1/1', { exchangeCode: 'GLF', symbolCode: '1010', side: '1', orderType: '1', orderQuantity: 1 }],
    ['3/52', { securityAccountList: [FOREIGN.account] }],
    ['3/53', { securityAccountList: ['S1001', FOREIGN.account] }],
    ['4/1', { cashAccountNumber: FOREIGN.cash, amount: 10 }],
    ['4/4', { fromCashAccount: 'C501', toCashAccount: FOREIGN.cash, amount: 10 }],
    ['2/31', { userId: FOREIGN.user }],
    ['15/35', { symbolCode: 'ACME', exchangeCode: 'NSDQ', amount: 100, currency: 'USD', frequency: 1 }],
  ])('is answered with code 9 when %s names what belongs to somebody else', async (type, data) => {
    // The rows for 1/1 and 15/35 name no account themselves and get the foreign one from here.
    const foreign = { portfolioID: FOREIGN.account, ...data, ...tradingPasswordFields };
    expect((await line.request(type, foreign)).header).toMatchObject({ responseStatus: 0, errorCode: 9 });
  });

  // Uses a socket of its own for each path, because it ends closed and the shared line is still
  // needed.
  it.each(['/trade', '/price', '/meta'])('of 5 MB closes the socket of %s', async path => {
    const socket = new WebSocket(`ws://127.0.0.1:${port}${path}`);
    await new Promise(resolve => socket.once('open', resolve));
    const closed = new Promise(resolve => socket.once('close', resolve));
    socket.send('x'.repeat(5 * 1024 * 1024));
    // 1009 is the WebSocket close code for a message that is too big.
    expect(await closed).toBe(1009);
  });

  it('on a price socket is answered, and the quotes go on', async () => {
    const prices = await PriceLine.loggedIn(port, priceToken);
    // The type is echoed only when the text could be parsed: cut JSON gets a bare status, while
    // the unknown type 7777 comes back with its number.
    expect(await prices.answerTo('{"MT":10,"RT":1,')).toEqual({ STC: -1 });
    expect(await prices.answerTo('{"MT":7777}')).toEqual({ MT: 7777, STC: -1 });
    expect(await prices.answerTo('{"MT":10,"RT":1,"SYM":"NSDQ~NONE"}')).toEqual({
      MT: 10,
      SYM: 'NSDQ~NONE',
      STC: -119,
    });
    // Done on the same socket after the three bad requests, so it shows that they did not end the
    // session.
    await prices.follow('GLF~1010');
    prices.close();
  });
});
