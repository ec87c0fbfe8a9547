import { readTradeData } from '@protocol/trade/data';
import { tradeAnswerOf, writeTradeRequest } from '@protocol/trade/envelope';
import { Brokerage, createBrokerage } from '../brokerage';
import { clientHash } from '../sessions/credentials';
import { TestAnswer, TestLine } from '../testing/test-line';

describe('the REST form of the trade side', () => {
  let brokerage: Brokerage;
  let port: number;

  beforeAll(async () => {
    brokerage = createBrokerage({ start: Date.UTC(2025, 5, 4, 8), speed: 0 });
    brokerage.world.market.setRate(0);
    port = await brokerage.listen(0);
  });

  afterAll(() => brokerage.close());

  const address = (path: string): string => `http://127.0.0.1:${port}/trade-api/${path}`;

  const post = async (path: string, type: number, data: object, bearer = '', loginName = 'rest') => {
    const body = writeTradeRequest({ messageGroup: 5, messageType: type, loginName }, { ...data });
    const headers = { Authorization: `Bearer ${bearer}` };
    const response = await fetch(address(path), { method: 'POST', body, headers });
    const answer = (await response.json()) as { response?: unknown };
    const envelope = tradeAnswerOf(answer.response ?? answer);
    if (!envelope.ok) throw new Error(envelope.reason);
    return { status: response.status, header: envelope.header, data: envelope.data };
  };

  const login = (loginName = 'rest'): Promise<TestAnswer> =>
    post('user-login', 20, { loginPassword: clientHash('Demo1234', 'ABCDEFGH'), isPasswordHashed: 1 }, '', loginName);

  const get = async (path: string, bearer: unknown, userId = '700128') => {
    const headers = { Authorization: `Bearer ${String(bearer)}` };
    const response = await fetch(`${address(path)}?USR_ID=${userId}`, { headers });
    const body: unknown = response.ok ? await response.json() : {};
    return { status: response.status, data: readTradeData(body) };
  };

  it('gives tokens, and the data of their user only', async () => {
    const { header, data } = await login();
    expect(header).toMatchObject({ messageType: 120, responseStatus: 1 });
    expect(data).toMatchObject({ userId: '700128', accessTokenExpireTime: 60 });
    const token = data['accessToken'];
    expect((await get('user-detail-info', token)).data['userId']).toBe('700128');
    expect((await get('user-price-info', token)).data['priceFeeds']).toContain(`ws://localhost:${port}~`);
    expect((await get('user-portfolios', token)).data['portfolioList']).not.toEqual([]);
    expect((await get('user-detail-info', token, '700123')).status).toBe(403);
    expect((await get('user-detail-info', 'guessed')).status).toBe(401);
  });

  it('validates the code of a login', async () => {
    const { header, data } = await login('otp');
    expect(header.responseStatus).toBe(3);
    const answer = await post('validate-otp', 5, { otpId: data['otpId'], pinNumber: '123456' });
    expect(answer.data['accessToken']).toBeTypeOf('string');
  });

  it('renews an expired access token', async () => {
    const { data } = await login();
    brokerage.world.clock.advance(60_000);
    expect((await get('user-portfolios', data['accessToken'])).status).toBe(401);
    const renewed = await post('refresh-auth-token', 21, {}, String(data['refreshToken']));
    expect(renewed.header).toMatchObject({ messageType: 121, responseStatus: 1 });
    expect((await get('user-portfolios', renewed.data['accessToken'])).status).toBe(200);
    expect((await post('refresh-auth-token', 21, {}, 'guessed')).status).toBe(401);
  });

  it('opens the push socket with an access token', async () => {
    const { data } = await login();
    const line = await TestLine.open(port, '/trade-push');
    const answer = await line.request('5/25', {}, { jwtToken: String(data['accessToken']), userId: '700128' });
    expect(answer.header).toMatchObject({ messageType: 125, responseStatus: 1 });
    line.enter(answer);
    expect((await line.request('3/53')).header.errorCode).toBe(0);
  });
});
