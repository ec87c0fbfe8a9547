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
