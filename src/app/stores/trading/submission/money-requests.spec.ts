import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { SessionEndService } from '@app/core/events/session-end.service';
import { describeMoney } from './describe-money';
import { MoneyRequests } from './money-requests.service';
import { OrderOutcome } from './order-outcome';
import { TradingDesk } from './testing';

const PATIENCE_MS = 10_000;
const { CashTransfer, RequestHistory, Withdraw } = TradeRequests;

/** As the brokerage lists a transfer. */
const transfer = { type: 4, status: 3, amount: 100, currency: 'KWD', fromCashAccount: 'C1', toCashAccount: 'C2' };
const former = { ...transfer, requestId: 'R1' };

describe('MoneyRequests', () => {
  let desk: TradingDesk;
  let moneyRequests: MoneyRequests;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [new FakeWindows(() => DialogBoxResult.First).provider] });
    desk = new TradingDesk();
    moneyRequests = TestBed.inject(MoneyRequests);
  });

  afterEach(() => vi.useRealTimers());

  const plain = () => desk.messages.map(text => text.replace(/[\u2068\u2069]/g, ''));
  const settle = () => vi.advanceTimersByTimeAsync(0);
  const listRequests = async (requestList: readonly object[]) => {
    await settle();
    desk.answer(desk.requests(RequestHistory).at(-1), { requestList });
    return settle();
  };

  function ask(amount = 100): Promise<OrderOutcome | undefined> {
    const name = describeMoney('|AMOUNT| from |FROM_ACCOUNT|', { AMOUNT: `${amount} KWD`, FROM_ACCOUNT: 'C1' });
    const texts = { name, accepted: 'done |REQUEST|', refused: 'no |REQUEST|:' };
    const accounts = { fromCashAccount: 'C1', toCashAccount: 'C2', fromSecurityAccount: 'S1', toSecurityAccount: 'S2' };
    return moneyRequests.send(texts, CashTransfer, { userId: '700123', amount, ...accounts }, 'hash');
  }

  async function send(amount?: number): Promise<Promise<OrderOutcome | undefined>[]> {
    const outcome = ask(amount);
    await listRequests([former]);
    return [outcome]; // not to be awaited yet
  }

  it('asks who has loaded the page anew, and says that the request of before was carried out once', async () => {
    UserState.getInstance().setTadeValues({ userId: '700123' });
    void (await send());
    const [id] = desk.requests(CashTransfer).map(({ clientRequestId }) => clientRequestId);
    TestBed.resetTestingModule(); // nobody has answered when the page goes away
    const windows = new FakeWindows(() => DialogBoxResult.First);
    TestBed.configureTestingModule({ providers: [windows.provider] });
    desk = new TradingDesk();
    moneyRequests = TestBed.inject(MoneyRequests);
    const again = ask();
    await listRequests([former, { ...transfer, requestId: 'R2' }]);
    const [repeated] = desk.requests(CashTransfer);
    expect([windows.opened.length, repeated?.clientRequestId]).toEqual([1, id]);
    desk.answer(repeated, { status: 1, referenceId: 'R2' });
    expect(await again).toEqual({ kind: 'notSent', reason: 'MONEY_ARRIVED_LATE' });
    UserState.getInstance().clearSessionData();
    sessionStorage.clear();
  });

  it('tells what the brokerage has said, and sends once for a double click', async () => {
    const outcomes = [ask(), ask()];
    await listRequests([former]);
    expect(desk.requests(CashTransfer)).toHaveLength(1);
    desk.answer(desk.requests(CashTransfer)[0], { status: 1, referenceId: 'R2' });
    const accepted = { kind: 'accepted', referenceId: 'R2' };
    expect(await Promise.all(outcomes)).toEqual([accepted, accepted]);
    const [unnamed] = await send(300);
    desk.answer(desk.requests(CashTransfer)[1], { status: 1 });
    expect(await unnamed).toEqual({ kind: 'accepted' });
    const [refused] = await send(200);
    desk.answer(desk.requests(CashTransfer)[2], { status: 0 }, { responseStatus: 0, rejectReason: 'Not enough cash' });
    expect(await refused).toEqual({ kind: 'refused', reason: 'Not enough cash' });
    expect(plain().at(-1)).toBe('done 100 KWD from C1 | done 300 KWD from C1 | no 200 KWD from C1: Not enough cash');
  });

  it.each([
    ['it is in the list', [{ ...transfer, requestId: 'R2' }, former], { kind: 'accepted', referenceId: 'R2' }],
    ['only others are there', [{ ...transfer, requestId: 'R2', amount: 7 }, former], { kind: 'notSent' }],
    ['nothing is new', [former], { kind: 'notSent' }],
    ['it is there beside one without an id', [transfer, { ...transfer, requestId: 'R2' }], { kind: 'accepted' }],
    ['nobody can tell them apart', [transfer, former], { kind: 'notSent', reason: 'MONEY_UNCONFIRMED' }],
  ])('finds out after silence whether it has arrived: %s', async (_case, list, expected) => {
    const [outcome] = await send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    const unknown = await outcome;
    expect([unknown?.kind, moneyRequests.awaitsRequestList()]).toEqual(['unknown', true]);
    const [second] = await send(200); // the list that this one asks for comes first, but tells nothing of the other
    expect(await second).toMatchObject({ kind: 'notSent', reason: 'MONEY_REQUEST_AWAITED' });
    desk.answer(desk.requests(RequestHistory).at(-2), { requestList: list });
    await settle();
    expect(unknown?.kind === 'unknown' && (await unknown.settled)).toMatchObject(expected);
    expect([desk.requests(CashTransfer).length, moneyRequests.awaitsRequestList()]).toEqual([1, false]);
  });

  it('sends what was not in the list again under its id, so that a slow brokerage carries it out once', async () => {
    const [outcome] = await send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    await outcome;
    await listRequests([former]);
    for (const referenceId of ['R2', 'R3']) {
      const [next] = await send();
      desk.answer(desk.requests(CashTransfer).at(-1), { status: 1, referenceId });
      expect((await next)?.kind).toBe('accepted');
    }
    const [first, second, third] = desk.requests(CashTransfer).map(({ clientRequestId }) => clientRequestId);
    expect([second === first, third === first]).toEqual([true, false]);
  });

  describe('with two withdrawals of the same amount', () => {
    const withdrawal = { userId: '700123', paymentMethod: 1, portfolioID: 'S1', currency: 'KWD', amount: 100 };
    const place = { withdrawType: 1, bankCode: 'GFB', bankAccountNumber: 'B1', withdrawDate: '20250604' };

    const withdraw = async (other: object = {}) => {
      const texts = { name: 'A withdrawal', accepted: 'done |REQUEST|', refused: 'no |REQUEST|:' };
      const outcome = moneyRequests.send(texts, Withdraw, { ...withdrawal, ...place, ...other } as never);
      await listRequests([former]);
      return [outcome]; // not to be awaited yet
    };
    /** Nobody answers it, and no list holds it. */
    const lose = async (other?: object) => {
      const [outcome] = await withdraw(other);
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
      await outcome;
      await listRequests([former]);
    };

    it.each([
      ['the same', {}, true],
      ['one to another bank account', { bankAccountNumber: 'B2' }, false],
      ['one from another portfolio', { portfolioID: 'S2' }, false],
    ])('takes only the same one for a repeated one: %s', async (_case, changes, isRepeated) => {
      await lose();
      await lose(changes);
      const [first, second] = desk.requests(Withdraw).map(({ clientRequestId }) => clientRequestId);
      expect([!!second, second === first]).toEqual([true, isRepeated]);
    });

    it('does not take the one that was accepted for the one that is missing', async () => {
      await lose();
      const [outcome] = await withdraw({ bankAccountNumber: 'B2' });
      desk.answer(desk.requests(Withdraw)[1], { referenceId: 'R2' });
      expect((await outcome)?.kind).toBe('accepted');
      const told = plain();
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10); // the missing one is looked for again
      await listRequests([{ ...former, type: 2, requestId: 'R2' }]);
      expect(plain()).toEqual(told);
    });

    it('tells what a late acceptance means, and sends the next one as a new one', async () => {
      const texts = { name: 'A withdrawal', accepted: 'done', acceptedLate: 'too late |REQUEST|', refused: 'no' };
      const payOut = async () => {
        const outcome = moneyRequests.send(texts, Withdraw, { ...withdrawal, ...place } as never);
        await listRequests([former]);
        return [outcome];
      };
      const [outcome] = await payOut();
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
      await outcome;
      await listRequests([former]); // where it isn't yet
      desk.answer(desk.requests(Withdraw)[0], { referenceId: 'R2' });
      await settle();
      expect(plain().at(-1)).toBe('too late A withdrawal');
      const [next] = await payOut();
      desk.answer(desk.requests(Withdraw)[1], { referenceId: 'R3' });
      expect(await next).toEqual({ kind: 'accepted', referenceId: 'R3' });
      expect(plain().at(-1)).toBe('A withdrawal: done');
    });

    it('does not take the late answer to the one for that to the other', async () => {
      const [first] = await withdraw();
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
      await first;
      await listRequests([{ ...former, type: 2, requestId: 'R2' }]);
      const [second] = await withdraw({ bankAccountNumber: 'B2' });
      desk.answer(desk.requests(Withdraw)[1], { referenceId: 'R2' });
      await vi.advanceTimersByTimeAsync(PATIENCE_MS);
      expect((await second)?.kind).toBe('unknown');
    });
  });

  describe('when one that was not in the list is given again', () => {
    const received = { status: 1, referenceId: 'R2' };

    beforeEach(async () => {
      const [outcome] = await send();
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
      await outcome;
      await listRequests([former]);
      moneyRequests.begin();
    });

    it.each(['the password', 'the list'])('sends nothing if the answer comes while %s is awaited', async awaited => {
      const answer = () => {
        desk.answer(desk.requests(CashTransfer)[0], received);
      };
      if (awaited === 'the password') answer();
      await settle();
      const outcome = ask();
      if (awaited === 'the list') answer();
      await settle();
      await listRequests([former, { ...transfer, requestId: 'R2' }]);
      expect(await outcome).toEqual({ kind: 'accepted', referenceId: 'R2' });
      expect([desk.requests(CashTransfer).length, plain().at(-1)]).toEqual([1, 'done 100 KWD from C1']);
    });

    it('sends nothing if it has arrived by the time when the form is opened again', async () => {
      const list = [{ ...transfer, requestId: 'R2' }, former];
      void moneyRequests.lookAround();
      await listRequests(list);
      void ask();
      await listRequests(list);
      expect([desk.requests(CashTransfer).length, plain().at(-1)]).toEqual([1, '100 KWD from C1: MONEY_ARRIVED_LATE']);
    });

    it('tells once that it was received', async () => {
      const [outcome] = await send();
      const told = plain().length;
      for (const request of desk.requests(CashTransfer)) desk.answer(request, received);
      expect((await outcome)?.kind).toBe('accepted');
      expect(plain().slice(told)).toEqual(['done 100 KWD from C1']);
    });
  });

  it('believes the brokerage rather than the list, and tells nobody else', async () => {
    const [outcome] = await send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    await outcome;
    desk.answer(desk.requests(CashTransfer)[0], { status: 1, referenceId: 'R2' });
    await settle();
    await listRequests([former]);
    expect(plain()).toEqual(['100 KWD from C1: MONEY_OUTCOME_UNKNOWN', 'done 100 KWD from C1']);
    const late = ask();
    await TestBed.inject(SessionEndService).endSession();
    expect(await late).toBeUndefined();
  });

  it('sends nothing at first when another window has just sent the same', async () => {
    void moneyRequests.lookAround();
    await listRequests([former]);
    const twin = { ...transfer, requestId: 'R2' };
    const [first] = await send();
    desk.answer(desk.requests(CashTransfer)[0], { status: 1, referenceId: 'R2' });
    expect((await first)?.kind).toBe('accepted');
    const sendAgain = async (...list: object[]) => {
      const outcome = ask();
      await listRequests([...list, twin, former]);
      const sent = desk.requests(CashTransfer);
      desk.answer(sent.at(-1), { status: 1, referenceId: `R${sent.length + 1}` });
      return (await outcome)?.kind;
    };
    expect(await sendAgain()).toBe('accepted'); // the customer's own second one
    const foreign = { ...transfer, requestId: 'R9' };
    const own = { ...transfer, requestId: 'R3' };
    expect([await sendAgain(foreign, own), await sendAgain(foreign, own)]).toEqual(['notSent', 'accepted']);
    expect(desk.requests(CashTransfer)).toHaveLength(3);
  });

  describe.each([
    ['refused', { status: 0 }, { responseStatus: 0 }, { ...transfer, requestId: 'R2', status: 4 }],
    ['accepted without a number', { status: 1 }, {}, { ...transfer, requestId: 'R2' }],
  ])('when the list shows only later what was %s', (_case, answer, header, listed) => {
    beforeEach(async () => {
      void moneyRequests.lookAround();
      await listRequests([former]);
      void (await send());
      desk.answer(desk.requests(CashTransfer)[0], answer, header);
      await settle();
    });

    it('takes it for none of another window', async () => {
      void ask();
      await listRequests([listed, former]);
      expect(desk.requests(CashTransfer)).toHaveLength(2);
    });

    it('takes it for none that nobody has answered', async () => {
      void (await send());
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
      await listRequests([listed, former]);
      expect(plain().at(-1)).toContain('100 KWD from C1: MONEY_NOT_ARRIVED');
    });
  });

  it.each([
    ['another was accepted without a number', { status: 1 }, {}, [{ ...transfer, requestId: 'R2' }]],
    ['another was refused and never listed', { status: 0 }, { responseStatus: 0 }, []],
  ])('tells that it was refused though nobody has answered, after %s', async (_case, answer, header, others) => {
    void (await send());
    desk.answer(desk.requests(CashTransfer)[0], answer, header);
    await vi.advanceTimersByTimeAsync(300_000);
    void (await send());
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    await listRequests([{ ...transfer, requestId: 'R3', status: 4, rejectReason: 'No cash' }, ...others, former]);
    expect(plain().at(-1)).toBe('no 100 KWD from C1: No cash');
  });

  it('notices another window also after its own request was listed before it was accepted without a number', async () => {
    void (await send());
    void moneyRequests.lookAround(); // another form is opened meanwhile
    const own = { ...transfer, requestId: 'R2' };
    await listRequests([own, former]);
    desk.answer(desk.requests(CashTransfer)[0], { status: 1 });
    await settle();
    void ask();
    await listRequests([{ ...transfer, requestId: 'R9' }, own, former]);
    expect(desk.requests(CashTransfer)).toHaveLength(1);
  });

  it('sends without the list where the brokerage refuses it, and tells what it can when nobody answers', async () => {
    const outcome = ask();
    await settle();
    desk.answer(desk.requests(RequestHistory)[0], {}, { responseStatus: 0 });
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    const unknown = await outcome;
    expect(unknown?.kind === 'unknown' && (await unknown.settled)).toMatchObject({ kind: 'notSent' });
    expect(plain().at(-1)).toBe('100 KWD from C1: MONEY_UNCONFIRMED');
    expect([desk.requests(CashTransfer).length, moneyRequests.awaitsRequestList()]).toEqual([1, false]);
  });

  it.each([
    ['a transfer', CashTransfer, 'refused'],
    ['a withdrawal', Withdraw, 'accepted'],
    ['a deposit', TradeRequests.Deposit, 'accepted'],
  ] as const)('reads an answer to %s that has its status in the header alone', async (_case, request, kind) => {
    const texts = { name: 'Money', accepted: 'done', refused: 'no' };
    const outcome = moneyRequests.send(texts, request as TradeRequests.Deposit, { amount: 100 } as never);
    await listRequests([former]);
    desk.answer(desk.requests(request)[0], {}, { responseStatus: 1 });
    expect((await outcome)?.kind).toBe(kind);
  });

  it('sends nothing while the brokerage is silent', async () => {
    const outcome = ask();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    expect(await outcome).toEqual({ kind: 'notSent', reason: undefined });
    expect([desk.requests(CashTransfer), plain()]).toEqual([[], ['100 KWD from C1: MONEY_NOT_SENT']]);
  });
});
