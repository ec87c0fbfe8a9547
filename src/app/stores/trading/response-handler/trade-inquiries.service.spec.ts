import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { TradeRequests } from '@protocol/trade/requests';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeResponse, TradeResponseHeader } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { InquiryOutcome, TradeInquiries } from './trade-inquiries.service';
import { TradeStreamingResponseHandler } from './trade-streaming-response-handler';

describe('TradeInquiries', () => {
  let responses: Subject<TradeResponse>;
  let ids: string[];

  beforeEach(() => {
    vi.useFakeTimers();
    [responses, ids] = [new Subject(), []];
    const sendInquiry = (_type: TradeRequests, id: string) => ids.push(id);
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: TradeService, useValue: { sendInquiry } },
        { provide: TradeStreamingResponseHandler, useValue: { getTradeResponseStream: () => responses } },
      ],
    });
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it.each([
    ['a status of its own', { responseStatus: 5 }, {}, 'answered', 'answered'],
    ['a status in the place of the error code', { responseStatus: 1, errorCode: 1 }, {}, 'answered', 'answered'],
    ['nothing but data', {}, { recurringPaymentId: '7' }, 'answered', 'refused'],
    ['a status among its data', {}, { status: 1 }, 'answered', 'answered'],
    ['a reason', { rejectReason: 'Not now' }, {}, 'refused', 'refused'],
    ['another status', { responseStatus: 2 }, {}, 'refused', 'refused'],
  ])('reads an answer with %s, and takes silence for a success only where that is enough', async (...row) => {
    const [, header, data, question, creation] = row;
    const outcomes = [ask(), TestBed.inject(TradeInquiries).ask(TradeRequests.RecurringPaymentCreation, {} as never)];
    for (const place of [0, 1]) answer(place, header, data);
    expect((await Promise.all(outcomes)).map(outcome => outcome?.kind)).toEqual([question, creation]);
  });

  function ask(): Promise<InquiryOutcome | undefined> {
    return TestBed.inject(TradeInquiries).ask(TradeRequests.CashTransferRate, 'KWD', 'USD');
  }

  function answer(place: number, header: TradeResponseHeader = {}, data: object = {}): void {
    responses.next(new TradeResponse({ header: { clientRequestId: ids[place], ...header }, data: { ...data } }));
  }

  it('gives each question its own answer', async () => {
    const [first, second] = [ask(), ask()];
    answer(1, { responseStatus: 1 }, { rate: 2 });
    answer(0, { responseStatus: 0, errorCode: 14, rejectReason: 'Wrong trading password' });
    expect(await second).toEqual({ kind: 'answered', data: { rate: 2 } });
    expect(await first).toMatchObject({ kind: 'refused', reason: 'Wrong trading password', errorCode: 14 });
  });

  it('says that nobody has answered, also when the server itself has waited in vain, and takes what comes late', async () => {
    const question = ask();
    answer(0, { responseStatus: 0, errorCode: 5 });
    await vi.advanceTimersByTimeAsync(10_000);
    const outcome = await question;
    answer(0, { responseStatus: 1 }, { rate: 2 });
    expect(outcome?.kind === 'silent' && (await outcome.late)).toEqual({ kind: 'answered', data: { rate: 2 } });
  });

  it('ends with the session', async () => {
    const question = ask();
    await TestBed.inject(SessionEndService).endSession();
    answer(0, { responseStatus: 1 });
    expect(await question).toBeUndefined();
  });
});
