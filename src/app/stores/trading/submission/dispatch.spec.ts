import { TestBed } from '@angular/core/testing';
import { ReplaySubject } from 'rxjs';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { SessionEndService } from '@app/core/events/session-end.service';
import { OpenRequests } from '@app/core/trade/open-requests';
import { TradeResponse } from '@app/core/trade/trade-response';
import { Dispatch } from './dispatch';
import { OrderOutcome, SettledOutcome } from './order-outcome';
import { TradingDesk } from './testing';

const PATIENCE_MS = 10_000;
const FIVE_MINUTES = 300_000;
const accepted = { kind: 'accepted' } as const;
const refused = { kind: 'refused', reason: 'No cash' } as const;
const notSent = { kind: 'notSent', reason: 'No line' } as const;
const absent = { kind: 'notSent', reason: 'Not listed' } as const;

describe('Dispatch', () => {
  let dispatch: Dispatch;
  let windows: FakeWindows;
  /** What the customer says when he is asked whether he means both. */
  let reply: DialogBoxResult;
  let ids: string[];
  let answers: ReplaySubject<SettledOutcome>[];
  let listed: SettledOutcome;
  let looks: number;
  let told: (string | undefined)[];

  beforeEach(() => {
    vi.useFakeTimers();
    windows = new FakeWindows(() => reply);
    TestBed.configureTestingModule({ providers: [windows.provider] });
    new TradingDesk();
    dispatch = TestBed.runInInjectionContext(() => new Dispatch('order'));
    [reply, ids, answers, listed, looks, told] = [DialogBoxResult.First, [], [], absent, 0, []];
  });

  afterEach(() => vi.useRealTimers());

  const request = {
    key: 'Buy 500',
    send: (formerId?: string) => {
      const answer = new ReplaySubject<SettledOutcome>(1);
      const id = formerId ?? `id-${answers.push(answer)}`;
      if (formerId) answers.push(answer);
      ids.push(id);
      return { id, answer };
    },
    find: () => {
      looks++;
      return Promise.resolve(listed);
    },
    tell: (outcome: OrderOutcome) => {
      told.push('reason' in outcome ? outcome.reason : outcome.kind);
    },
  };

  /** As the services do it: the customer gives it, and is asked where a former one may still arrive. */
  function send(): Promise<OrderOutcome | undefined> {
    const former = dispatch.missing.find(request.key);
    return dispatch.ifMeant(former, () => dispatch.send(request, former));
  }

  const wait = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

  /** Nobody has answered, and no list holds it. */
  async function lose(): Promise<void> {
    void send();
    await wait(PATIENCE_MS);
  }

  it.each([
    ['leaves', accepted, 'id-2'],
    ['does not leave', refused, undefined],
  ])('%s the next answer without an id to the next request when a list says %o', async (_, outcome, id) => {
    const openRequests = TestBed.inject(OpenRequests);
    openRequests.note({ messageGroup: 4, messageType: 2, clientRequestId: 'id-1' });
    listed = outcome;
    await lose();
    openRequests.note({ messageGroup: 4, messageType: 2, clientRequestId: 'id-2' });
    const answer = new TradeResponse({ header: { messageGroup: 4, messageType: 102 }, data: {} });
    expect(openRequests.identify(answer).header.clientRequestId).toBe(id);
  });

  it.each([
    ['accepted', accepted, ['accepted']],
    ['refused', refused, ['No cash']],
    ['not sent', notSent, ['No line']],
  ])('tells once that it was %s, in time and late', async (_, answer, words) => {
    const outcome = send();
    answers[0]?.next(answer);
    expect([await outcome, told, looks]).toEqual([answer, words, 0]);

    listed = answer;
    const late = send();
    await wait(PATIENCE_MS);
    answers[1]?.next(answer);
    const unknown = await late;
    expect(unknown?.kind === 'unknown' && (await unknown.settled)).toEqual(answer);
    expect(told).toEqual([...words, 'unknown', ...words]);
  });

  it('believes an answer that comes while the list is awaited', async () => {
    let show: (outcome: SettledOutcome) => void = () => undefined;
    const find = () => new Promise<SettledOutcome>(resolve => (show = resolve));
    void dispatch.send({ ...request, find });
    await wait(PATIENCE_MS);
    answers[0]?.next(accepted);
    show(absent);
    await wait(PATIENCE_MS);
    expect([told, dispatch.missing.find(request.key)]).toEqual([['unknown', 'accepted'], undefined]);
  });

  it.each([
    ['the list holds it by then', () => (listed = accepted), 2],
    ['it has been answered', () => answers[0]?.next(accepted), 1],
  ])('looks a second time for what was not in the list, unless or until %s', async (_, arrive, count) => {
    await lose();
    expect(told).toEqual(['unknown', 'Not listed']);
    arrive();
    await wait(PATIENCE_MS);
    expect([told, looks]).toEqual([['unknown', 'Not listed', 'accepted'], count]);
  });

  it('tells also of one that was not in the list what its late answer says', async () => {
    await lose();
    answers[0]?.next({ kind: 'notSent', reason: 'Carried out before' });
    expect(told).toEqual(['unknown', 'Not listed', 'Carried out before']);
  });

  it('sends what may still arrive again only to whoever takes both, and under its id', async () => {
    await lose();
    reply = DialogBoxResult.Second;
    expect([await send(), ids]).toEqual([{ kind: 'notSent', reason: undefined }, ['id-1']]);
    expect(windows.opened[0]?.data['content']).toBe('ORDER_MAY_COUNT_TWICE');
    reply = DialogBoxResult.First;
    const again = send();
    await wait();
    expect(ids).toEqual(['id-1', 'id-1']);
    for (const answer of answers) answer.next(accepted);
    expect([await again, told]).toEqual([accepted, ['unknown', 'Not listed', 'accepted']]);
    void send(); // another one
    expect([ids.at(-1), windows.opened.length]).toEqual(['id-3', 2]);
  });

  it('asks once, too, for another one about the same, which leaves under an id of its own', async () => {
    const [first, other] = ['Buy 500 at 10', 'Buy 500 at 11'].map(key => ({ ...request, key, subject: 'Buy' }));
    if (!first || !other) throw new Error();
    void dispatch.send(first);
    await wait(PATIENCE_MS);
    for (const count of [1, 1]) {
      void dispatch.ifMeant(dispatch.missing.find(other.key), () => dispatch.send(other), 'Buy');
      await wait();
      expect(windows.opened).toHaveLength(count);
    }
    void dispatch.ifMeant(undefined, () => dispatch.send(other), 'Sell');
    expect([ids, windows.opened.length]).toEqual([['id-1', 'id-2', 'id-3', 'id-4'], 1]);
  });

  it('sends nothing when the first one arrives while the customer is asked', async () => {
    await lose();
    const former = dispatch.missing.find(request.key);
    const outcome = dispatch.ifMeant(former, () => {
      answers[0]?.next(accepted);
      return dispatch.send(request, former);
    });
    expect([await outcome, ids, told.at(-1)]).toEqual([accepted, ['id-1'], 'accepted']);
  });

  it('tells whoever gives it once more that it has arrived, and sends the next one', async () => {
    await lose();
    answers[0]?.next(accepted);
    expect([await send(), ids]).toEqual([{ kind: 'notSent', reason: 'ORDER_ARRIVED_LATE' }, ['id-1']]);
    void send();
    expect([ids, windows.opened]).toEqual([['id-1', 'id-2'], []]);
  });

  it('goes on asking while repetitions never leave', async () => {
    await lose();
    for (const place of [1, 2]) {
      const outcome = send();
      await wait();
      answers[place]?.next(notSent);
      expect(await outcome).toEqual(notSent);
    }
    expect([ids, windows.opened.length]).toEqual([['id-1', 'id-1', 'id-1'], 2]);
  });

  it.each([
    ['was refused after all', () => answers[0]?.next(refused)],
    ['is long ago', () => wait(FIVE_MINUTES)],
    ['was that of another customer', () => TestBed.inject(SessionEndService).endSession()],
  ])('takes the next one for another one when the former %s', async (_, happen) => {
    await lose();
    await happen();
    void send();
    expect([ids, windows.opened]).toEqual([['id-1', 'id-2'], []]);
  });

  it('tells the next customer nothing', async () => {
    const outcome = send();
    await wait(PATIENCE_MS - 1);
    await TestBed.inject(SessionEndService).endSession();
    await wait(PATIENCE_MS);
    expect([await outcome, told]).toEqual([undefined, []]);
  });
});
