/*
 * Starts a brokerage and checks over HTTP and sockets what the control commands do to it. The
 * tests share one instance, whose clock stands at `START` with speed 0, so what one test leaves
 * behind is there for the next. `command` posts a body and gives the parsed answer, while
 * `TestLine` plays the customer's application. The last tests check who may send commands, and
 * that the control page exists only with `control: true`.
 */
import { request as httpRequest } from 'node:http';
import { Brokerage, createBrokerage } from '../brokerage';
import { ofType, TestLine } from '../testing/test-line';

/**
 * `Date.UTC` counts months from 0, so 5 is June.
 */
const START = Date.UTC(2025, 5, 4, 8);

describe('the control commands', () => {
  let brokerage: Brokerage;
  let port: number;

  beforeAll(async () => {
    brokerage = createBrokerage({ start: START, speed: 0, control: true, alwaysOpen: true });
    // Port 0 lets the system choose a free port, and `listen` gives the one it got.
    port = await brokerage.listen(0);
  });

  afterAll(() => brokerage.close());

  // The HTTP status isn't checked, so a refused command comes back as its `{ error }` body, which
  // the tests can compare.
  const command = async (name: string, body: object = {}): Promise<Record<string, unknown>> => {
    const response = await fetch(`http://127.0.0.1:${port}/control/${name}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });
    return (await response.json()) as Record<string, unknown>;
  };

  it('drop a line and refuse the next one for a while', async () => {
    const line = await TestLine.loggedIn(port, 'nina');
    expect(await command('drop', { user: 'nina', channel: 'Trade', seconds: 20 })).toEqual({ lines: 1 });
    // A WebSocket reports 1006 when the connection ended without a closing handshake, which shows
    // that the line was cut and not closed in order.
    expect(await line.closed).toBe(1006);
    const next = await TestLine.open(port);
    // The new line presents the session and the user of the old one. It has to be cut as well,
    // since the break lasts 20 seconds.
    next.send('5/16', {}, { sessionId: line.sessionId, userId: line.userId });
    expect(await next.closed).toBe(1006);
  });

  it('stall a line, whose messages arrive afterwards', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    const begun = performance.now();
    await command('stall', { user: 'sara', channel: 'Trade', seconds: 0.3 });
    await line.request('6/1');
    // The stall takes 300 ms; the limit of 290 leaves room for inexact timers.
    expect(performance.now() - begun).toBeGreaterThan(290);
  });

  it('lose, delay and refuse answers of one type', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    // `lose` and `delay` name the answer, here 4/105 for the request 4/5, while `refuse` below
    // names the request.
    await command('lose', { type: '4/105', times: 1 });
    const lost = line.send('4/5');
    await command('delay', { type: '3/153', times: 1, ms: 50 });
    const late = line.send('3/53');
    await command('refuse', { type: '4/5', times: 1, reason: 'No rates today' });
    expect((await line.request('4/5')).header).toMatchObject({ responseStatus: 0, rejectReason: 'No rates today' });
    // The answer to 3/53 was held back for 50 ms, so it comes after the refusal although it was
    // asked for earlier.
    expect((await line.next()).header.clientRequestId).toBe(late);
    // With `times: 1` the refusal is used up, and the same request succeeds again.
    expect((await line.request('4/5')).header.responseStatus).toBe(1);
    // Checked at the end, when later requests have been answered and the lost answer would have
    // had time to arrive.
    expect(line.received.some(({ header }) => header.clientRequestId === lost)).toBe(false);
  });

  it('send an order from another device of the customer, of which this one hears', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    const [security, symbol] = [{ securityAccountNumber: 'S1001' }, { exchangeCode: 'GLF', symbolCode: '1010' }];
    const data = { ...security, ...symbol, side: '1', orderType: '2', tifType: 0, orderPrice: 225, orderQuantity: 10 };
    const { clientOrderId } = await command('order', { user: 'sara', data });
    // `ofType` picks the order message out of whatever else arrives. The shared `clientOrderId`
    // proves that it is about the order sent by the command.
    expect((await line.next(ofType('1/101'))).data['orderDetail']).toMatchObject({ clientOrderId, orderQuantity: 10 });
  });

  it('end a session', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    await command('session', { user: 'sara', end: true, reason: 'Closed for a test' });
    expect((await line.next(ofType('5/104'))).data['responseMessage']).toBe('Closed for a test');
  });

  it('move the price and the time', async () => {
    const before = brokerage.world.clock.now();
    // The sum is exact only because the clock stands still at speed 0.
    expect(await command('clock', { shift: 60_000 })).toEqual({ time: before + 60_000 });
    const { quote } = (await command('read', { symbol: 'NSDQ~ACME' })) as { quote: { lastTradePrice: number } };
    // One per cent above the last price, rounded to two decimals: 50 gives 5050 / 100 = 50.5.
    const price = Math.round(quote.lastTradePrice * 101) / 100;
    expect(await command('price', { symbol: 'NSDQ~ACME', price })).toEqual({ lastTradePrice: price });
  });

  it('read the books of a user, and the codes that he was sent', async () => {
    await (await TestLine.open(port)).login('otp');
    expect(await command('read', { user: 'otp' })).toMatchObject({ codes: [{ text: '123456' }] });
    expect((await command('read', { user: 'sara' }))['holdings']).not.toEqual([]);
  });

  it('start anew with the seed', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    await command('clock', { shift: 3_600_000 });
    await command('reset', { seed: 1 });
    // The reset ends the open line; waiting for that comes before looking at the new world.
    await line.closed;
    // The shift of an hour is gone. `brokerage.world` is read afresh because a reset replaces the
    // world.
    expect(brokerage.world.clock.now()).toBe(START);
    expect((await TestLine.loggedIn(port, 'sara')).userId).toBe('700123');
  });

  it.each([
    ['drop', { user: 'nobody', channel: 'Trade' }, 'There is no user "nobody"'],
    ['drop', { user: 'sara', channel: 'Post' }, '"channel" must be one of Trade, TradePush, Price, PriceMeta'],
    ['price', { symbol: 'NSDQ~NONE', price: 1 }, 'There is no symbol "NSDQ~NONE"'],
    ['delay', { times: 1 }, '"type" is missing'],
  ])('tell what is wrong with "%s" %o', async (name, body, error) => {
    expect(await command(name, body)).toEqual({ error });
  });

  it.each([
    ['another site', { origin: 'https://elsewhere.example' }],
    ['the application', { origin: 'http://localhost:4200' }],
    ['a name that was made to point here', { host: 'elsewhere.example' }],
  ])('turn away requests of %s', async (_who, headers) => {
    // `fetch` doesn't let anybody set these headers.
    const status = await new Promise(resolve => {
      const request = httpRequest({ port, path: '/control/reset', method: 'POST', headers }, response => {
        resolve(response.statusCode);
      });
      request.end();
    });
    // All three requests come from this machine, so the refusal rests on the headers alone. Even a
    // local application is turned away, as its origin differs from the host it calls.
    expect(status).toBe(403);
  });

  it('have a page without inline scripts, and exist only when asked for', async () => {
    const page = await fetch(`http://127.0.0.1:${port}/control/`);
    expect(page.headers.get('Content-Security-Policy')).toContain("script-src 'self'");
    expect(await page.text()).toContain('control.js');
    const plain = createBrokerage({ start: START, speed: 0 });
    const plainPort = await plain.listen(0);
    expect((await fetch(`http://127.0.0.1:${plainPort}/control/`)).status).toBe(404);
    // `afterAll` closes only the shared brokerage, so this second one has to be closed here.
    await plain.close();
  });
});
