/*
 * Tests the customer services of the trade server from outside: a whole brokerage runs on a local
 * port, and test clients talk to it over sockets. Each test starts with a fresh brokerage and one
 * logged-in line. Time is moved by hand, so approvals, splits and recurring orders come at known
 * moments. Where a client could not see a value, such as a code that was sent, the tests read it
 * from the brokerage itself.
 */
import { CashTransferType } from '@protocol/codes/cash';
import { answerTypeOf, tradeMessages } from '@protocol/trade/request-messages';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeMetaGroups } from '@protocol/trade/groups';
import type { TradeRecord } from '../accounts/accounts';
import { Brokerage, createBrokerage } from '../brokerage';
import { ofType, TestAnswer, TestLine, tradingPasswordFields } from '../testing/test-line';

/**
 * Months count from zero here, so this is 4 June 2025, 08:00 UTC. The dates in the requests below,
 * such as 20250604, depend on it.
 */
const START = Date.UTC(2025, 5, 4, 8);
const DAY_MS = 86_400_000;
/**
 * Codes that show that a request has no working handler. Other errors are acceptable for requests
 * sent without data.
 */
const UNANSWERED: readonly unknown[] = [TradeErrorCodes.MessageTypeNotSupported, TradeErrorCodes.SystemError];

describe('the service to customers', () => {
  let brokerage: Brokerage;
  let port: number;
  let line: TestLine;

  beforeEach(async () => {
    brokerage = createBrokerage({ start: START, speed: 0, control: true, alwaysOpen: true });
    brokerage.world.market.setRate(0);
    // Port 0 lets the system pick a free one, so parallel runs do not collide; the tests must use
    // the port that comes back.
    port = await brokerage.listen(0);
    line = await TestLine.loggedIn(port, 'sara');
  });

  afterEach(() => brokerage.close());

  const advance = (ms: number): void => brokerage.world.clock.advance(ms);
  /** Jumps from day to day, with a minute to live through on each. */
  const passDays = (count: number): void => {
    // Each round moves a day and a minute, so seven rounds add seven minutes to the time of day.
    // The minute is lived through so that work that has come due can run.
    for (let day = 0; day < count; day++) {
      brokerage.world.clock.shift(DAY_MS);
      advance(60_000);
    }
  };
  // Gives the data alone; tests that look at error codes or the response status use line.request
  // instead.
  const ask = async (type: string, data: TradeRecord = {}): Promise<TradeRecord> =>
    (await line.request(type, data)).data;
  // For requests that ask for the trading password. Its fields are spread last and would replace
  // fields of the same name.
  const pay = (type: string, data: TradeRecord): Promise<TestAnswer> =>
    line.request(type, { ...data, ...tradingPasswordFields });
  const balance = async (account: string): Promise<number> => {
    const { buyingPowerList } = await ask('3/53', { securityAccountList: [account] });
    // The amount is read from the first entry, so this helper is for one account at a time. An
    // empty list gives NaN.
    return Number((buyingPowerList as TradeRecord[])[0]?.['balance']);
  };

  it('answers every request that clients know, each with its own type', async () => {
    // Goes through the protocol's own list of messages, so a request added there is tested without
    // a change here.
    for (const { group, type } of Object.values(tradeMessages)) {
      // Logins and password requests are left out here; this loop sends its requests on a line
      // that is already logged in.
      if (group === TradeMetaGroups.Authentication) continue;
      // Sent without any data, so a handler must also cope with missing fields.
      const { header } = await line.request(`${group}/${type}`);
      // Group and type stand on both sides only so that a failure names the request.
      expect({ group, type, answer: header.messageType }).toEqual({ group, type, answer: answerTypeOf(group, type) });
      expect(UNANSWERED, `${group}/${type}`).not.toContain(header.errorCode);
    }
  });

  // The line belongs to customer 700123, while S1101, C511 and 700124 are somebody else's. The
  // first case mixes an own account with a foreign one: a single foreign entry is enough for a
  // refusal.
  it.each([
    ['3/76', { cashAccounts: 'C501,C511' }],
    ['3/59', { securityAccountList: ['S1101'] }],
    ['4/4', { fromCashAccount: 'C501', toCashAccount: 'C511', amount: 1 }],
    ['4/1', { portfolioID: 'S1101', amount: 1 }],
    ['2/32', { userId: '700124' }],
    ['11/24', { exchange: 'NSDQ', customerNumber: '700124', agreedExchangeTermsAndCond: 1 }],
  ])('refuses %s when it names what belongs to somebody else', async (type, data) => {
    // The trading password is sent along, so the refusal cannot come from its absence.
    expect((await pay(type, data)).header.errorCode).toBe(TradeErrorCodes.InvalidRequestParams);
  });

  it('takes a deposit once the back office has approved it, and tells the customer', async () => {
    const before = await balance('S1001');
    const deposit = { paymentMethod: '1', portfolioID: 'S1001', currency: 'KWD', amount: 100 };
    // The same deposit without the trading password is refused first, which shows that the next
    // one passes because of it.
    expect((await line.request('4/1', deposit)).header.errorCode).toBe(TradeErrorCodes.InvalidTradingPassword);
    const { data } = await pay('4/1', deposit);
    expect(data).toMatchObject({ status: 1, paymentMethod: '1' });
    // An accepted request moves no money yet; the balance changes only with the approval.
    expect(await balance('S1001')).toBe(before);
    // Twenty seconds are enough for the back office to approve.
    advance(20_000);
    expect(await balance('S1001')).toBe(before + 100);
    // The notice comes unasked, so the test waits for it on the line instead of requesting it.
    expect((await line.next(ofType('15/150'))).data).toEqual({ shouldPopup: 0 });
    const { requestList } = await ask('4/6', { fromDate: '20250604', toDate: '20250604', type: 1 });
    // The referenceId of the first answer is the requestId in the history; the status has gone
    // from 1 to 3.
    expect(requestList).toMatchObject([{ requestId: data['referenceId'], status: 3, amount: 100 }]);
  });

  it('moves money between accounts at the rate that it names, with the code it has sent', async () => {
    const [kwd, usd] = [await balance('S1001'), await balance('S1002')];
    const { conversionRate } = await ask('3/54', { fromCurrency: 'USD', toCurrency: 'KWD' });
    // This request sends a code to the customer and returns its otpId; the code itself goes only
    // to the outbox.
    const { otpId } = await ask('15/44');
    const [live] = brokerage.world.environments;
    // The newest message to the customer is the code, as nothing else has been sent since.
    const pinNumber = live?.access.outbox.list('700123').at(-1)?.text;
    const transfer = {
      fromCashAccount: 'C502',
      toCashAccount: 'C501',
      amount: 1000,
      transferPurpose: 'Savings',
      transferType: CashTransferType.GlobalToLocal,
      otpId,
    };
    // A wrong pin is refused without using up the code: the next line succeeds with the same
    // otpId.
    expect((await pay('4/4', { ...transfer, pinNumber: '0' })).data).toEqual({ status: 0 });
    expect((await pay('4/4', { ...transfer, pinNumber })).data).toMatchObject({ status: 1 });
    expect(await balance('S1002')).toBe(usd - 1000);
    // The target account gets 1000 times the rate that was named before, compared to within half a
    // hundredth because of rounding.
    expect(await balance('S1001')).toBeCloseTo(kwd + 1000 * Number(conversionRate), 2);
  });

  it('gives prices of a higher level only after the agreement, and not too often a day', async () => {
    const omar = await TestLine.loggedIn(port, 'omar');
    const change = (defaultFeedLevel: number): Promise<TestAnswer> => {
      const exchangeAccountList = [{ exchange: 'NSDQ', defaultFeedLevel }];
      return omar.request('11/9', { subscriptionPackageList: [{ exchangeAccountList }], ...tradingPasswordFields });
    };
    // Read from the books and not from an answer, so the test sees what really holds.
    const levels = (): unknown => brokerage.world.environments[0]?.accounts.customer('700124')?.feedLevels['NSDQ'];
    // Without the agreement the change is refused in the data, with a reason, and not by an error
    // code.
    expect((await change(1)).data).toMatchObject({ status: 0, rejectReason: expect.stringContaining('agreement') });
    await omar.request('11/24', { exchange: 'NSDQ', customerNumber: '700124', agreedExchangeTermsAndCond: 1 });
    expect([(await change(1)).data['status'], levels()]).toEqual([1, 1]);
    // These nine changes run 0, 1, 0 and so on, and end with 0. Together with the accepted change
    // before them they use up the day's allowance.
    for (let count = 0; count < 9; count++) await change(count % 2);
    expect((await change(2)).header.errorCode).toBe(TradeErrorCodes.TooManySubscriptions);
    // Still the level of the last accepted change; the refused step to 2 has left no trace.
    expect(levels()).toBe(0);
  });

  it('takes the order books of all US exchanges by their own agreement, and delays everything when asked', async () => {
    const omar = await TestLine.loggedIn(port, 'omar');
    const levels = (): unknown => brokerage.world.environments[0]?.accounts.customer('700124')?.feedLevels;
    const subscribe = async () => (await omar.request('11/25', tradingPasswordFields)).data['status'];
    // Refused at first, because the agreement that covers the order books is still missing.
    expect(await subscribe()).toBe(0);
    await omar.request('11/24', { exchange: 'TOTAL_VIEW', agreedExchangeTermsAndCond: 1 });
    expect(await subscribe()).toBe(1);
    // One agreement and one subscription raise three exchanges to level 2.
    expect(levels()).toMatchObject({ NSDQ: 2, NYSE: 2, AMEX: 2 });
    const exchangeAccountList = ['NSDQ', 'TOTAL_VIEW'].map(exchange => ({ exchange, defaultFeedLevel: 0 }));
    await omar.request('11/9', { subscriptionPackageList: [{ exchangeAccountList }], ...tradingPasswordFields });
    // NSDQ is named itself and drops to 0. The other two lose only their order books with
    // TOTAL_VIEW and go from 2 back to 1.
    expect(levels()).toMatchObject({ NSDQ: 0, NYSE: 1, AMEX: 1 });
  });

  it('signs out the devices that the customer names, with the code it has sent', async () => {
    const phone = await TestLine.open(port);
    // A second line of the same customer. It names a device, which the sign-out below needs as its
    // target.
    await phone.login('sara', undefined, { deviceId: 'd1', deviceName: 'Phone' });
    const device = { customerNumber: '700123', userDeviceId: 'd1', userDeviceName: 'Phone' };
    // Only the login that named a device is listed, not the line that asks.
    expect(await ask('15/45')).toEqual({ deviceList: [device] });
    const { otpId } = await ask('15/44');
    const pinNumber = brokerage.world.environments[0]?.access.outbox.list('700123').at(-1)?.text;
    // As with transfers, a wrong pin leaves the code valid for the next try.
    expect(await ask('15/46', { userDeviceId: 'd1', otpId, pinNumber: '0' })).toEqual({ status: 0 });
    expect(await ask('15/46', { userDeviceId: 'd1', otpId, pinNumber })).toEqual({ status: 1 });
    // The device learns of its sign-out by a message on its own line.
    expect((await phone.next(ofType('5/104'))).header.messageType).toBe(104);
    expect(await ask('15/45')).toEqual({ deviceList: [] });
  });

  it('splits shares with everything that hangs on them', async () => {
    const held = async (): Promise<TradeRecord> => {
      const { holdingList } = await ask('3/52', { securityAccountList: ['S1001'] });
      // An empty record stands in for a missing holding, so a failure shows as a wrong value and
      // not as an exception.
      return (holdingList as TradeRecord[]).find(({ symbol }) => symbol === '1011') ?? {};
    };
    const order = {
      securityAccountNumber: 'S1001',
      exchangeCode: 'GLF',
      symbolCode: '1011',
      side: '2',
      orderType: '2',
    };
    const purchase = async (): Promise<TradeRecord> => {
      const { portfolioTradeContent } = await ask('3/79', { startDate: '2020-01-01' });
      return (portfolioTradeContent as TradeRecord[]).find(({ symbol }) => symbol === '1011') ?? {};
    };
    // Taken before the order is placed and before the split, as the basis for every comparison
    // below.
    const [before, wealth, bought] = [await held(), await ask('3/65'), await purchase()];
    // An order that is still open when the split comes; its fate is checked further down.
    const { data } = await pay('1/1', { ...order, tifType: 1, orderQuantity: 100, orderPrice: 270 });
    // The split falls within these seven days.
    passDays(7);
    const after = await held();
    // Two shares for one: the quantity doubles and the average cost halves, so the cost of the
    // whole position stays the same.
    expect(after['qty']).toBe(Number(before['qty']) * 2);
    expect(after['avgCost']).toBeCloseTo(Number(before['avgCost']) / 2, 6);
    // A precision of -1 allows a difference below 5, since the price may also move during the
    // week.
    expect(after['mktPrice']).toBeCloseTo(Number(before['mktPrice']) / 2, -1);
    // Nothing is reserved for sale any more, which fits the order status '4' that is expected
    // below.
    expect(after['sellPending']).toBe(0);
    const { qty, orderPrice } = bought; // readers compare them with the price of now
    expect(await purchase()).toMatchObject({ qty: Number(qty) * 2, orderPrice: Number(orderPrice) / 2 });
    const { clientOrderId } = data['orderDetail'] as TradeRecord;
    expect(await ask('2/2', { clientOrderId })).toMatchObject({ orderList: [{ orderStatus: '4' }] });
    // The split must not change the customer's wealth; a precision of -4 leaves room for
    // differences below 5000.
    expect(Number((await ask('3/65'))['currentWealth'])).toBeCloseTo(Number(wealth['currentWealth']), -4);
  });

  it('gives holders what they have chosen of a corporate action, and the others their money', async () => {
    const upcoming = await ask('3/60', { exchangeCode: 'GLF', symbolCode: '1010', corporateActionEvent: '*' });
    const [event = {}] = upcoming['corporateActionsRecordList'] as TradeRecord[];
    expect(event).toMatchObject({ corporateActionType: 2, status: 0 });
    const { corporateActionEventReference, eligibleHoldings } = event;
    const choice = { corporateActionEventReference, securityAccountNumber: 'S1001', corporateActionOptionEventID: '2' };
    // 5 fils are 0.005 KWD, so 1000 eligible shares would bring 5.000 KWD.
    const money = Number(eligibleHoldings) * 0.005;
    expect((await ask('3/58', choice))['corporateActionOptionsList']).toMatchObject([
      { isDefault: 1, corporateActionOptionEventName: `Cash, 5 fils a share: ${money.toFixed(3)} KWD` },
      { optionRate: 0.02 },
    ]);
    // The other option gives 0.02 new shares for each one held: at most 20 for 1000.
    const most = Number(eligibleHoldings) * 0.02;
    // One share more than the holding allows is refused.
    expect(await ask('4/17', { ...choice, electedAmount: most + 1 })).toMatchObject({ status: 0 });
    expect(await ask('4/17', { ...choice, electedAmount: most / 2 })).toEqual({ status: 1 });
    passDays(4); // to the day that is named as deadline
    // A choice can still be made again on the day of the deadline itself.
    expect(await ask('4/17', { ...choice, electedAmount: most / 2 })).toEqual({ status: 1 });
    // Read after the last choice and before the payout, so that the difference is the payout
    // alone.
    const cash = await balance('S1001');
    passDays(9);
    const { holdingList } = await ask('3/52', { securityAccountList: ['S1001'] });
    const holding = (holdingList as TradeRecord[]).find(({ symbol }) => symbol === '1010');
    // With 1000 eligible shares, electing 10 of 20 gives 1010 in the end.
    expect(holding?.['qty']).toBe(Number(eligibleHoldings) + most / 2);
    // The half that took no shares is paid in cash: for 1000 shares that is 500 times 0.005, or
    // 2.5 KWD.
    expect((await balance('S1001')) - cash).toBeCloseTo((Number(eligibleHoldings) / 2) * 0.005, 3);
    // Nine days later the deadline has passed, and even a small choice is turned down.
    expect((await ask('4/17', { ...choice, electedAmount: 1 }))['response']).toContain('over');
  });

  it('invests again and again as a recurring payment says', async () => {
    const payment = { exchangeCode: 'NSDQ', symbolCode: 'WRLD', portfolioID: 'S1002', amount: 200, frequency: 1 };
    const { recurringPaymentId } = await ask('15/35', payment);
    // A second payment with the same terms is refused while the first one runs.
    expect((await line.request('15/35', payment)).header.responseStatus).toBe(0);
    const orders = async (): Promise<readonly TradeRecord[]> => {
      // Starts on the day after the start of the test, so only orders from then on are counted.
      const filter = { exchangeCode: 'NSDQ', symbolCode: 'WRLD', fromDate: '20250605' };
      return (await ask('2/11', filter))['orderList'] as TradeRecord[];
    };
    passDays(15);
    const placed = await orders();
    // Fifteen days bring two orders, and both have the same final status.
    expect(placed.map(({ orderStatus }) => orderStatus)).toEqual(['2', '2']);
    // The payment fixes the amount, not the number of shares; the filled value must come within
    // 0.5 of 200.
    expect(Number(placed[0]?.['filledValue'])).toBeCloseTo(200, 0);
    expect(await ask('15/36', { recurringPaymentId })).toEqual({ status: 1 });
    passDays(15);
    // Another fifteen days add no order, so the cancellation has stopped the payment.
    expect(await orders()).toHaveLength(2);
  });

  it('believes an address or number only after the code that was sent there', async () => {
    const flags = async (): Promise<unknown> => (await ask('10/1'))['customerRecord'];
    // For this contact type the e-mail address travels in contactHomePhone.
    const contactList = [{ contactType: 3, contactHomePhone: 'new@velta.example' }];
    await ask('15/1', { contactList });
    // The new address is stored at once but counts as unverified, while the flag of the mobile
    // number is untouched.
    expect(await flags()).toMatchObject({ email: 'new@velta.example', isEmailVerified: 0, isMobileVerified: 1 });
    const verify = { type: 1, email: 'new@velta.example' };
    // The client supplies the address for the link in the mail; one on a foreign host must be
    // refused, or the customer would be sent there with his code.
    const foreign = await line.request('15/18', { ...verify, emailUrl: 'https://evil.example/verifyDetails?type=1' });
    expect(foreign.header.errorCode).toBe(TradeErrorCodes.InvalidRequestParams);
    const emailUrl = `http://localhost:${port}/verifyDetails?origin=velta&type=1&k1=700123&k3=new@velta.example&k2=`;
    expect(await ask('15/18', { ...verify, emailUrl })).toEqual({ contactType: 1 });
    // The link is the second word of the message, so this line depends on the wording of that
    // text.
    const link = brokerage.world.environments[0]?.access.outbox.list('700123').at(-1)?.text.split(' ')[1] ?? '';
    // Opening the link is all that the customer does; the flag changes without another request on
    // the line.
    expect((await fetch(link)).status).toBe(200);
    expect(await flags()).toMatchObject({ isEmailVerified: 1 });
  });
});
