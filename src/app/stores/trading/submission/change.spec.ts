import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradingDesk } from './testing';
import { Change, settledChange } from './change';

const { BracketOrderConfig } = TradeRequests;
const PATIENCE_MS = 10_000;
const refusal = { responseStatus: 0, rejectReason: 'Not now' };

describe('Change', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    vi.useFakeTimers();
    desk = new TradingDesk();
  });

  afterEach(() => vi.useRealTimers());

  /** Each screen has its own. */
  const openScreen = () =>
    TestBed.runInInjectionContext(() => new Change({ accepted: 'SETTINGS_SAVED', refused: 'SAVED_FILURE' }));
  const send = (takeProfitLimit = 5, change = openScreen()) => change.send(BracketOrderConfig, { takeProfitLimit });
  const answer = (place: number, data = {}, header = {}) => {
    desk.answer(desk.requests(BracketOrderConfig)[place], data, header);
    return vi.advanceTimersByTimeAsync(0);
  };

  it.each([
    ['done', {}, {}, 'accepted', 'SETTINGS_SAVED'],
    ['refused', {}, refusal, 'refused', 'SAVED_FILURE Not now'],
    ['refused without a reason', {}, { responseStatus: 0 }, 'refused', 'SAVED_FILURE'],
    ['refused by an answer that looks good', { status: 0 }, {}, 'refused', 'SAVED_FILURE'],
    ['not sent', {}, { ...refusal, rejectReason: 'No line', isUnsent: true }, 'notSent', 'No line'],
  ])('tells once that it was %s, in time and late', async (_case, data, header, kind, message) => {
    const change = openScreen();
    const outcomes = [send(5, change), send(5, change)]; // the second is a double click
    expect(change.isSending()).toBe(true);
    await answer(0, data, header);
    expect([(await outcomes[0])?.kind, await outcomes[1], change.isSending()]).toEqual([kind, undefined, false]);
    expect([desk.messages, desk.requests(BracketOrderConfig).length]).toEqual([[message], 1]);

    const late = send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    expect([(await late)?.kind, desk.messages.at(-1)]).toEqual(['unknown', 'REQUEST_NOT_ANSWERED']);
    await answer(1, data, header);
    expect([(await settledChange(await late))?.kind, desk.messages.at(-1)]).toEqual([kind, message]);
  });

  it('tells that it was done once a list shows it', async () => {
    let show: () => void = () => undefined;
    const found = () => new Promise<void>(resolve => (show = resolve));
    const texts = { accepted: 'SETTINGS_SAVED', refused: 'SAVED_FILURE', found } as const;
    const outcome = send(
      5,
      TestBed.runInInjectionContext(() => new Change(texts)),
    );
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    show();
    expect([(await settledChange(await outcome))?.kind, desk.messages.at(-1)]).toEqual(['accepted', 'SETTINGS_SAVED']);
    await answer(0);
    expect(desk.messages).toHaveLength(2);
  });

  it('lets an answer that was overtaken by another change tell and change nothing', async () => {
    const former = send(5);
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    const latest = send(7);
    await answer(1);
    await answer(0, {}, refusal);
    expect([(await latest)?.kind, await settledChange(await former)]).toEqual(['accepted', undefined]);
    expect(desk.messages.at(-1)).toBe('SETTINGS_SAVED');
  });

  it('sends two changes of one list beside each other, and tells of both', async () => {
    let name = 'Phone';
    const list = TestBed.runInInjectionContext(
      () => new Change({ name: () => name, accepted: 'DEVICE_REMOVED', refused: 'DEVICE_NOT_REMOVED' }),
    );
    const first = send(5, list);
    name = 'Tablet';
    const second = send(7, list);
    await answer(1);
    expect([(await second)?.kind, list.isSending()]).toEqual(['accepted', true]);
    expect(desk.messages.at(-1)).toContain('Tablet');
    await answer(0, {}, refusal);
    expect([(await first)?.kind, list.isSending()]).toEqual(['refused', false]);
    expect(desk.messages.at(-1)).toContain('Phone');
  });

  it('tells the next customer nothing', async () => {
    const outcome = send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    await TestBed.inject(SessionEndService).endSession();
    await answer(0);
    expect([await settledChange(await outcome), desk.messages.at(-1)]).toEqual([undefined, 'REQUEST_NOT_ANSWERED']);
  });
});
