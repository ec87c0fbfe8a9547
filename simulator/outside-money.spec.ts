/*
 * Runs a whole brokerage behind a real port and pays money in and out of it as one logged-in
 * customer, over the partner's interface, the card pages and the trading line. The tests share one
 * brokerage, so balances carry over from one to the next and are compared with a value read
 * beforehand. Its clock has speed 0, and advance moves it where a payment needs time. The books
 * are audited after each test, whichever way the money took.
 */
import type { TradeRecord } from './accounts/accounts';
import { Brokerage, createBrokerage } from './brokerage';
import { customerBanks } from './seed/customer-banks';
import { auditBooks } from './testing/books-audit';
import { TestAnswer, TestLine, tradingPasswordFields } from './testing/test-line';

const CLIENT = 'http://localhost:4200';
const SARA = '700123';

/** Money that comes from outside, or leaves, by every way that customers have. */
describe('money from outside', () => {
  let brokerage: Brokerage;
  let address: string;
  let line: TestLine;

  beforeAll(async () => {
    brokerage = createBrokerage({ start: Date.UTC(2025, 5, 4, 8), speed: 0, control: true, alwaysOpen: true });
    brokerage.world.market.setRate(0);
    // Port 0 asks the system for a free port, so the address can be put together only after listen
    // has resolved.
    const port = await brokerage.listen(0);
    address = `http://localhost:${port}`;
    line = await TestLine.loggedIn(port, 'sara');
  });

  afterEach(() => {
    const [live] = brokerage.world.environments;
    // Without an environment the left side is undefined, which does not equal an empty list, so
    // the check cannot pass by having nothing to audit.
    expect(live && auditBooks(live)).toEqual([]);
  });

  afterAll(() => brokerage.close());

  const advance = (ms: number): void => brokerage.world.clock.advance(ms);
  // The password fields are spread last and win over fields of the same name in data. The request
  // id is sent only when a test gives one.
  const pay = (type: string, data: TradeRecord, clientRequestId?: string): Promise<TestAnswer> =>
    line.request(type, { ...data, ...tradingPasswordFields }, clientRequestId ? { clientRequestId } : {});

  async function balance(account: string): Promise<number> {
    const { data } = await line.request('3/53', { securityAccountList: [account] });
    return Number((data['buyingPowerList'] as TradeRecord[])[0]?.['balance']);
  }

  async function askPartner(endpoint: string, fields: object, customer = SARA): Promise<Record<string, unknown>> {
    const body = JSON.stringify({ customer_number: customer, ...fields });
    const response = await fetch(`${address}/pravo/${endpoint}`, { method: 'POST', body });
    return (await response.json()) as Record<string, unknown>;
  }

  /** Presses a button on a page, and gives where it leads. */
  async function choose(page: string, fields: Record<string, string>): Promise<string | null> {
    // By default fetch would follow the redirect to the client's address. Handling it manually
    // keeps the answer whose location header is wanted.
    const response = await fetch(page, { method: 'POST', body: new URLSearchParams(fields), redirect: 'manual' });
    return response.headers.get('location');
  }

  it('links an account for the customer who began it, and takes a deposit from the partner', async () => {
    const { url } = await askPartner('setupSession', {});
    // The address comes with the English locale; swapping it shows that the page itself picks the
    // language and the writing direction.
    expect(await (await fetch(String(url).replace('locale=en', 'locale=ar'))).text()).toContain('dir="rtl"');
    const session = new URL(String(url)).searchParams.get('session') ?? '';
    expect(await choose(String(url), { session, choice: 'confirm' })).toBe(`${CLIENT}/?pravoSetupSession=${session}`);
    // The session belongs to SARA, so another customer who names its id learns nothing about it.
    expect(await askPartner('getSetupSession', { id: session }, '700126')).toMatchObject({ status: 'FAIL' });
    const { state, customer_id } = await askPartner('getSetupSession', { id: session });
    expect(state).toBe('succeeded');

    const before = await balance('S1001');
    const transfer = { amount: 25, customer_id, reference_number: 'pravo_wd_1' };
    // A wrong customer_id is refused before a transfer begins, so the same reference is still free
    // for the real request that follows.
    expect(await askPartner('collection', { ...transfer, customer_id: 'cus-1' })).toMatchObject({ status: 'FAIL' });
    const { id, redirect_url } = await askPartner('collection', transfer);
    expect(await choose(String(redirect_url), { id: String(id), choice: 'confirm' })).toBe(CLIENT);
    // The partner needs these 3 seconds to take the money. Only then does naming S1001 count as a
    // claim, and the credit takes another 3 seconds.
    advance(3000);
    await askPartner('getCollection', { id, security_account_number: 'S1001' });
    advance(3000);
    // This inquiry names no portfolio: the claim has been made already, and it only reads the
    // final states.
    expect(await askPartner('getCollection', { id })).toEqual({
      id,
      pravo_state: 'succeeded',
      oms_state: 'succeeded',
      amount: 25,
    });
    expect(await balance('S1001')).toBe(before + 25);
  });

  it('takes each card payment once, in the currency of the account, and leads back to the client alone', async () => {
    const before = await balance('S1002');
    const form = { alias: 'DEMO', amount: '25.000', portfolio: 'S1002', reference: 'card-1' };
    const page = `${address}/knet/pay`;
    const open = async (fields: Record<string, string>) =>
      (await fetch(page, { method: 'POST', body: new URLSearchParams(fields) })).status;
    expect(await open({ ...form, returnUrl: 'https://evil.example/knet' })).toBe(200);
    // The second round decides the same reference again. It leads to the same place, but the
    // balance below may have grown by one payment only.
    for (let times = 0; times < 2; times++) {
      expect(await choose(`${address}/knet/decide`, { reference: 'card-1', choice: 'pay' })).toBe(`${CLIENT}/knet`);
    }
    const { data } = await line.request('3/54', { fromCurrency: 'KWD', toCurrency: 'USD' });
    // The 25 dinars arrive converted to dollars. One digit of precision allows a difference below
    // 0.05, which leaves room for rounding.
    expect((await balance('S1002')) - before).toBeCloseTo(25 * Number(data['conversionRate']), 1);
    expect(await open({ ...form, amount: '4', reference: 'card-2' })).toBe(400);
  });

  it('pays out to the customer’s own bank accounts alone, and once for each request', async () => {
    const [bank, foreign] = [SARA, '700126'].map(userId => customerBanks(userId)[0]);
    const withdrawal = {
      paymentMethod: '1',
      portfolioID: 'S1001',
      currency: 'KWD',
      amount: 10,
      bankCode: bank?.bankCode,
    };
    // Both requests differ in nothing but the bank account number, so the refusal of the first can
    // only come from whose account it is.
    const to = (account: typeof bank) => ({ ...withdrawal, bankAccountNumber: account?.bankAccount[0]?.bankAccNum });
    expect((await pay('4/2', to(foreign))).header.errorCode).toBe(9);
    // The answers are awaited one after the other, so the second request with the id 'once' is
    // sent when the first is already settled.
    const answers = [await pay('4/2', to(bank), 'once'), await pay('4/2', to(bank), 'once')];
    expect(answers[0]?.data).toMatchObject({ status: 1 });
    expect(answers[1]?.data).toEqual(answers[0]?.data);
    const { data } = await line.request('4/6', { type: 2 });
    // Equal answers alone would not prove a single payout; the history must also hold just one
    // request for 10.
    expect((data['requestList'] as TradeRecord[]).filter(({ amount }) => amount === 10)).toHaveLength(1);
  });

  it('holds back what a choice among new shares costs', async () => {
    const { data } = await line.request('3/60', { exchangeCode: 'NSDQ', symbolCode: 'ACME' });
    // With an empty list the default keeps the destructuring below from throwing, and the
    // expectation on the dates reports the failure instead.
    const [event = {}] = data['corporateActionsRecordList'] as TradeRecord[];
    expect(event).toMatchObject({ exDividendDate: '2025-06-10', paymentDate: '2025-06-13' });
    const { corporateActionEventReference, securityAccountNumber } = event;
    const choice = { corporateActionEventReference, securityAccountNumber, corporateActionOptionEventID: '2' };
    expect((await line.request('4/17', { ...choice, electedAmount: 1 })).data).toEqual({ status: 1 });
  });
});
