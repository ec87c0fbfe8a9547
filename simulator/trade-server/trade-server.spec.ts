/*
 * Drives a whole brokerage through real sockets and checks what a trade client gets to see:
 * logins, sessions, refusals, orders and pushes. All tests share one brokerage and one simulated
 * clock, so orders, changed passwords and elapsed time carry over from one test to the next. Each
 * test opens lines of its own, sends requests named "group/type" and reads either the answer or
 * the next message that was pushed.
 */
import { Brokerage, createBrokerage } from '../brokerage';
import { clientHash } from '../sessions/credentials';
import { ofType, TestLine, tradingPasswordFields } from '../testing/test-line';

/** A Wednesday morning on which the exchanges of the Gulf are open. */
const START = Date.UTC(2025, 5, 4, 8);

describe('the trade server', () => {
  let brokerage: Brokerage;
  let port: number;

  beforeAll(async () => {
    brokerage = createBrokerage({ start: START, speed: 0, control: true, alwaysOpen: true });
    // Port 0 lets the system pick a free port; the port it gave is needed for every line and for
    // the feed addresses in the login answer.
    port = await brokerage.listen(0);
  });

  afterAll(() => brokerage.close());

  // Moves the simulated time, so a test that needs 30 seconds to pass doesn't wait for them.
  const advance = (ms: number): void => brokerage.world.clock.advance(ms);

  it('answers a login with the user, his feeds and his accounts', async () => {
    const line = await TestLine.open(port);
    const { header, data } = await line.login('sara');
    expect(header).toMatchObject({ messageGroup: 5, messageType: 101, responseStatus: 1, errorCode: 0 });
    expect(header.sessionId).toBeTypeOf('string');
    expect(data).toMatchObject({
      userId: '700123',
      priceFeeds: `ws://localhost:${port}~ws://localhost:${port},ws://127.0.0.1:${port}~ws://127.0.0.1:${port}`,
    });
    expect(data['portfolioList']).toContainEqual(expect.objectContaining({ securityAccountNumber: 'S1001' }));
  });

  // All these logins end with `errorCode` 0: only `responseStatus` tells them apart, and the
  // missing session id shows that nobody was let in.
  it.each([
    ['locked', { responseStatus: 0 }, {}],
    ['full', { responseStatus: 14 }, { retryTime: 5 }],
    ['otp', { responseStatus: 3 }, { otpId: expect.any(String) as string }],
    ['twofactor', { responseStatus: 1001 }, { otpId: expect.any(String) as string }],
    ['pwexpired', { responseStatus: 7 }, { loginAlias: 'pwexpired' }],
  ])('tells "%s" how his login ended, without a session', async (name, header, data) => {
    const line = await TestLine.open(port);
    const answer = await line.login(name);
    expect(answer).toMatchObject({ header: { ...header, errorCode: 0 }, data });
    expect(answer.header.sessionId).toBeUndefined();
  });

  it('finds the same orders for "*" as for no filter', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    const all = (await line.request('2/11')).data['totalRecords'];
    const filter = { securityAccountList: ['*'], categoryList: '*', side: '*', orderStatus: '*', symbolCode: '' };
    expect((await line.request('2/11', filter)).data['totalRecords']).toBe(all);
    // The second request names no filter at all, so the wildcards must lead to the same orders as
    // an absent filter.
    const { orderList } = (await line.request('2/12', { securityAccountList: ['*'], categoryList: '*' })).data;
    expect(orderList).toEqual((await line.request('2/17')).data['orderList']);
    // Without this line two empty lists would pass the comparison above.
    expect(orderList).not.toEqual([]);
  });

  it('speaks Arabic with those who ask for it, also unasked', async () => {
    const line = await TestLine.open(port);
    const ask = (type: string, data = {}) => line.request(type, data, { language: 'AR' });
    // This request carries no password, which gives a refusal whose text can be compared in
    // Arabic.
    const refused = await line.request('5/1', {}, { loginName: 'huda', language: 'AR' });
    expect(refused.header.rejectReason).toBe('اسم المستخدم أو كلمة المرور غير صحيحة');
    await line.login('huda');
    const order = { portfolioID: 'S1201', exchangeCode: 'GLF', symbolCode: '1010', side: '1', orderQuantity: 50 };
    const answer = await ask('1/1', { ...order, orderType: '2', orderPrice: 900, ...tradingPasswordFields });
    // The pattern leaves both price limits open and fixes only the sentence around them.
    expect(answer.header.rejectReason).toMatch(/^يجب أن يكون السعر بين [\d.]+ و [\d.]+$/);
    expect(answer.data['orderDetail']).toMatchObject({ symbol: '1010', responseText: answer.header.rejectReason });
    // The session is ended from inside the brokerage, so the farewell answers no request. Its
    // language can only be the one that the line remembers from earlier requests.
    const sessions = brokerage.world.environments[0]?.access.sessions;
    for (const session of sessions?.ofUser('700125') ?? []) sessions?.end(session, 'Your session has ended.');
    expect((await line.next(ofType('5/104'))).data).toEqual({ responseMessage: 'انتهت جلستك.' });
  });

  it.each([
    ['otp', '5/5'],
    ['twofactor', '5/12'],
  ])('opens the session of "%s" after his code', async (name, type) => {
    // The first login yields only an `otpId`; the code sent with it brings the session. Request
    // 4/5 needs a session, so its `errorCode` 0 proves that `enter` got a valid one.
    const line = await TestLine.open(port);
    const { otpId } = (await line.login(name)).data;
    const answer = await line.request(type, { otpId, pinNumber: '123456' });
    expect(answer.header.responseStatus).toBe(1);
    line.enter(answer);
    expect((await line.request('4/5')).header.errorCode).toBe(0);
  });

  it('takes new passwords from a user who must change them before his login', async () => {
    const line = await TestLine.open(port);
    await line.login('first');
    const hashes = {
      oldLoginPwdHash: clientHash('Demo1234', 'ABCDEFGH'),
      newLoginPwdHash: clientHash('Fresh1234', 'ABCDEFGH'),
    };
    const data = { changePasswordMode: 1, ...hashes };
    // There is no session yet, so the header names the user by `loginName`.
    const changed = await line.request('5/3', data, { loginName: 'first' });
    expect(changed.data).toEqual({ changePasswordStatus: 1 });
    // The same request fails the second time, because its old password stopped being valid with
    // the first.
    expect((await line.request('5/3', data, { loginName: 'first' })).data['changePasswordMessage']).toContain('wrong');
    expect((await line.login('first', 'Fresh1234')).header.responseStatus).toBe(1);
  });

  it('never answers the silent user, and still answers his pulse', async () => {
    const line = await TestLine.open(port);
    // The promise of this login never settles, so awaiting it would hang the test. The pulse that
    // follows shows that the socket itself still works.
    void line.login('silent');
    expect((await line.request('6/1')).header).toMatchObject({ messageType: 101, responseStatus: 1 });
    expect(line.received).toEqual([]);
  });

  it('ends a session from its side after 30 seconds', async () => {
    const line = await TestLine.loggedIn(port, 'leaving');
    advance(30_000);
    expect((await line.next(ofType('5/104'))).data['responseMessage']).toBeTypeOf('string');
    // The line still names its ended session, which gives code 2; code 3 is for a request that
    // names none.
    expect((await line.request('4/5')).header.errorCode).toBe(2);
  });

  it('refuses what comes without a session, with a foreign one, or in the name of another user', async () => {
    const sara = await TestLine.loggedIn(port, 'sara');
    const omar = await TestLine.loggedIn(port, 'omar');
    const stranger = await TestLine.open(port);
    // In order: no session id gives 3; an unknown id, the session of sara and her user id beside
    // omar's own session give 2 each; an account of sara and the account S9999 both give 9.
    // `Promise.all` keeps the answers in the order of the requests, whichever arrives first.
    const codes = await Promise.all([
      stranger.request('3/52'),
      stranger.request('3/52', {}, { sessionId: 'S-1' }),
      omar.request('3/52', {}, { sessionId: sara.sessionId, userId: sara.userId }),
      omar.request('3/52', {}, { userId: sara.userId }),
      omar.request('3/52', { securityAccountList: ['S1001'] }),
      omar.request('3/52', { securityAccountList: ['S9999'] }),
    ]);
    expect(codes.map(({ header }) => header.errorCode)).toEqual([3, 2, 2, 2, 9, 9]);
  });

  it.each([
    ['cut text', '{"HED":{"MSG_GRP":5,'],
    ['a list', '[]'],
    ['no group', '{"HED":{"MSG_TYP":1},"DAT":{}}'],
  ])('answers %s with code 4 and goes on', async (_what, text) => {
    const line = await TestLine.open(port);
    // The text goes to the socket directly, because `request` would wrap it in a proper envelope.
    // The answer can't name a group or a request either, so the test takes whatever message comes
    // next.
    line.socket.send(text);
    const { header } = await line.next();
    expect(header).toMatchObject({ responseStatus: 0, errorCode: 4 });
    expect(header.messageGroup).toBeUndefined();
    expect((await line.request('6/1')).header.responseStatus).toBe(1);
  });

  it('answers an unknown type with code 7', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    // The four cover an unknown type in a known group, a group that doesn't exist, and the
    // authentication group, which has a table of its own.
    const answers = await Promise.all(['1/999', '3/1', '42/1', '5/99'].map(type => line.request(type)));
    expect(answers.map(({ header }) => header.errorCode)).toEqual([7, 7, 7, 7]);
  });

  it('closes a socket that sends a frame above the limit', async () => {
    const line = await TestLine.open(port);
    line.socket.send('x'.repeat(5 * 1024 * 1024));
    // 1009 is the WebSocket close code for a message that is too big.
    expect(await line.closed).toBe(1009);
  });

  it('refuses requests beyond a hundred a second', async () => {
    const line = await TestLine.open(port);
    // Nothing is awaited inside the loop, so the 300 requests leave in one burst, well above the
    // limit. The refusal names no request, so it is found by its code.
    for (let count = 0; count < 300; count++) line.send('6/1');
    expect((await line.next(({ header }) => header.errorCode === 4)).header.responseStatus).toBe(0);
  });

  it('resumes a session on a new socket after a loss, and takes it from the old one', async () => {
    const old = await TestLine.loggedIn(port, 'sara');
    const fresh = await TestLine.open(port);
    // The new line takes over the identity of the old one, as a client does that reconnects after
    // a loss.
    Object.assign(fresh, { sessionId: old.sessionId, userId: old.userId });
    expect((await fresh.request('5/16')).header).toMatchObject({ messageType: 116, responseStatus: 1 });
    expect((await fresh.request('4/5')).header.errorCode).toBe(0);
    // The session has moved, so the old socket has none, although the id that it sends is still
    // alive. The test asks for some error and leaves open which.
    expect((await old.request('4/5')).header.errorCode).not.toBe(0);
  });

  it('lets the next user log in on the same socket, and ends the session of the one before', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    // The id is read before the second login, which gives the line a new one.
    const { sessionId } = line;
    await line.login('omar');
    expect((await line.request('4/5')).header.errorCode).toBe(0);
    expect((await line.request('4/5', {}, { sessionId })).header.errorCode).toBe(2);
    // The end of sara's session must not put a farewell on the line that omar uses now.
    expect(line.received).toEqual([]);
  });

  it('ends a session whose client closes on purpose, and refuses to resume it', async () => {
    const old = await TestLine.loggedIn(port, 'sara');
    // The server ends a session at once on close code 1000; after another code it waits for the
    // client to come back.
    await old.close();
    const fresh = await TestLine.open(port);
    const { header } = await fresh.request('5/16', {}, { sessionId: old.sessionId, userId: old.userId });
    expect(header).toMatchObject({ responseStatus: 0, errorCode: 2 });
  });

  it('answers an order once, then pushes what becomes of it, with the holdings and the cash', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    const order = { ...buyShares, ...tradingPasswordFields };
    const answer = await line.request('1/1', order);
    expect(answer.data['orderDetail']).toMatchObject({ orderStatus: 'A' });
    // The order is first answered with status "A". Only the passing second lets it fill, so the
    // push with status "2" can't come before the answer.
    advance(1000);
    const filled = await line.next(({ data }) => statusOf(data) === '2');
    expect(filled.header).toMatchObject({ messageType: 101 });
    // A push belongs to no request, so it carries no request id.
    expect(filled.header.clientRequestId).toBeUndefined();
    expect((await line.next(ofType('3/152'))).data).toMatchObject({ isFullList: 0 });
    expect((await line.next(ofType('3/153'))).data['buyingPowerList']).not.toEqual([]);
  });

  it('gives a repeated request the same answer and does nothing twice', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    const order = { ...buyShares, ...tradingPasswordFields };
    const first = await line.request('1/1', order);
    // The repeated `clientRequestId` makes this the same request. Equal data, with the same order
    // record in it, shows that no second order was made.
    const again = await line.request('1/1', order, { clientRequestId: first.header.clientRequestId });
    expect(again.data).toEqual(first.data);
  });

  it('refuses an order without the trading password, with a record of its own', async () => {
    const line = await TestLine.loggedIn(port, 'sara');
    const { header, data } = await line.request('1/1', buyShares);
    expect(header).toMatchObject({ responseStatus: 0, errorCode: 14 });
    expect(statusOf(data)).toBe('8');
    // Once 5/2 has accepted the password, the session keeps it: the order that was refused above
    // passes without password fields.
    expect((await line.request('5/2', tradingPasswordFields)).data).toEqual({ level2AuthStatus: 1 });
    expect(statusOf((await line.request('1/1', buyShares)).data)).toBe('A');
  });

  it('wants a new trading password after too many wrong ones', async () => {
    const line = await TestLine.loggedIn(port, 'omar');
    const wrong = { ...tradingPasswordFields, tradingPassword: '0'.repeat(128) };
    const tries = Array.from({ length: 5 }, () => line.request('5/2', wrong));
    const states = (await Promise.all(tries)).map(({ data }) => data['level2AuthStatus']);
    // Four wrong tries give 0 and the fifth gives 2. From then on even the right password gets 2,
    // until 5/3 sets a new one. The brokerage is shared, so omar keeps the new trading password in
    // later tests too.
    expect(states).toEqual([0, 0, 0, 0, 2]);
    expect((await line.request('5/2', tradingPasswordFields)).data).toEqual({ level2AuthStatus: 2 });
    const change = {
      changePasswordMode: 2,
      oldTradingPwdHash: tradingPasswordFields.tradingPassword,
      newTradingPwdHash: '1'.repeat(128),
    };
    expect((await line.request('5/3', change)).data).toEqual({ changePasswordStatus: 1 });
    const renewed = { ...tradingPasswordFields, tradingPassword: '1'.repeat(128) };
    expect((await line.request('5/2', renewed)).data).toEqual({ level2AuthStatus: 1 });
  });

  it('keeps the demo environment apart', async () => {
    const live = await TestLine.loggedIn(port, 'sara');
    const demo = await TestLine.loggedIn(port, 'sara', '/demo/trade');
    const before = await live.request('2/12');
    await demo.request('1/1', { ...buyShares, ...tradingPasswordFields });
    // The same login name exists in both environments, so only a real separation keeps the live
    // list as it was after the order in the demo.
    expect((await live.request('2/12')).data).toEqual(before.data);
    const resumed = await TestLine.open(port);
    expect((await resumed.request('5/16', {}, { sessionId: demo.sessionId })).header.errorCode).toBe(2);
  });
});

/**
 * A market-side sample order without password fields; tests that need them spread
 * `tradingPasswordFields` over it. It may stand below `describe`, because the test bodies run only
 * after the module has loaded.
 */
const buyShares = {
  securityAccountNumber: 'S1002',
  portfolioID: 'S1002',
  symbolCode: 'ACME',
  exchangeCode: 'NSDQ',
  side: '1',
  orderType: '1',
  orderQuantity: 5,
  tifType: 0,
  tradeSession: 'REG',
  orderCategory: 1,
};

/**
 * Gives undefined for a message without an order, so it can also serve as a filter over every push
 * that arrives. The null check is needed because `typeof null` is "object".
 */
function statusOf(data: Readonly<Record<string, unknown>>): unknown {
  const order = data['orderDetail'];
  return typeof order === 'object' && order !== null && 'orderStatus' in order ? order.orderStatus : undefined;
}
