/*
 * Checks the way from the partner bank into the client and back, over real HTTP against a
 * brokerage on a local port. The first tests take the identity out of the redirect address and log
 * in with it, which covers both the address and what was registered behind it. One brokerage
 * serves all tests.
 */
import { Brokerage, createBrokerage } from '../brokerage';
import { TestLine } from '../testing/test-line';

describe('the redirector', () => {
  let brokerage: Brokerage;
  let port: number;

  beforeAll(async () => {
    brokerage = createBrokerage({ start: Date.UTC(2025, 5, 4, 8), speed: 0, clientAddress: 'http://localhost:4300' });
    // Port 0 lets the system choose a free one.
    port = await brokerage.listen(0);
  });

  afterAll(() => brokerage.close());

  const enter = async (query: string): Promise<URL> => {
    // The redirect must not be followed: the test reads its `Location`, and no client needs to run
    // at that address.
    const answer = await fetch(`http://127.0.0.1:${port}/redirector/enter?${query}`, { redirect: 'manual' });
    return new URL(answer.headers.get('Location') ?? 'about:blank');
  };

  it.each([
    ['kind=civil', 'CIVILID', 'civilID'],
    ['kind=sso', 'SSO', 'ssoToken'],
  ])('sends a customer to the client with an identity that opens one login (%s)', async (kind, name, field) => {
    const address = await enter(`user=sara&${kind}&lang=AR`);
    expect([address.origin, address.searchParams.get('LANG')]).toEqual(['http://localhost:4300', 'AR']);
    const line = await TestLine.open(port);
    const data = { [field]: address.searchParams.get(name) };
    expect((await line.request('5/1', data)).data['userId']).toBe('700123');
    // The same identity a second time must not give the result of a successful login again.
    expect((await line.request('5/1', data)).header.responseStatus).toBe(0);
  });

  it('tells where a customer goes after his logout, and fails for strangers', async () => {
    const leave = async (civilID: string): Promise<unknown> => {
      const headers = { integrationType: 'KVR2TRNL' };
      const body = JSON.stringify({ civilID, lang: 'EN', theme: 'light' });
      return (await fetch(`http://127.0.0.1:${port}/redirector/redirect`, { method: 'POST', headers, body })).json();
    };
    expect(await leave('287010112345')).toEqual({ url: `http://localhost:${port}/redirector/home` });
    // The failure is told in the body.
    expect(await leave('1')).toEqual({ status: 'FAIL' });
  });
});
