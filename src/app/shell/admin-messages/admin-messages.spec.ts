import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Subject } from 'rxjs';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { CLOCK } from '@app/core/platform/browser';
import { TradeResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { AdminMessagesComponent } from './admin-messages.component';
import { partInLanguage } from './message-parts';

const MESSAGE_LOG = 113;

describe('AdminMessagesComponent', () => {
  afterEach(() => vi.useRealTimers());

  it('asks for one day and shows the answer of its own kind, even a late one, the newest message first', () => {
    vi.useFakeTimers();
    const responses = new Subject<TradeResponse>();
    const sendToTrade = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        { provide: CLOCK, useValue: { now: () => Date.UTC(2026, 2, 5, 10, 15) } },
        { provide: TradeService, useValue: { sendToTrade } },
        {
          provide: TradeStreamingResponseHandler,
          useValue: { getTradeResponseStream: () => responses, registerModelUpdater: () => undefined },
        },
      ],
    });
    const fixture = TestBed.createComponent(AdminMessagesComponent);
    const page = fixture.nativeElement as HTMLElement;
    const answer = (messageGroup: TradeMetaGroups, ...subjects: string[]) => {
      const messageLog = subjects.map(subject => ({ messageSubject: subject, date: '20260305' }));
      responses.next({ header: { messageGroup, messageType: MESSAGE_LOG }, data: { messageLog } });
      TestBed.tick();
    };
    TestBed.tick();
    expect(page.querySelector('[aria-busy="true"]')).not.toBeNull();
    vi.advanceTimersByTime(15_000);
    TestBed.tick();
    expect(page.querySelector('[aria-busy="true"]')).toBeNull();
    expect(page.querySelector('app-no-data-available')).not.toBeNull();
    expect(sendToTrade.mock.lastCall?.[2]).toEqual({ fromDate: '20260304101500', toDate: '20260305101500' });

    answer(TradeMetaGroups.AdminService, 'A', 'B', 'C');
    answer(TradeMetaGroups.Inquiry, 'another');
    expect([...page.querySelectorAll('.row__subject')].map(row => row.textContent)).toEqual(['C', 'B', 'A']);
    expect(page.querySelector('article h3')?.textContent).toBe('C');
  });

  it.each([
    ['Closed today | مغلق اليوم', 'Closed today', 'مغلق اليوم'],
    ['Closed\nAll day\nمغلق', 'Closed\nAll day', 'مغلق'],
    ['Buy | Sell', 'Buy | Sell', 'Buy | Sell'],
  ])('reads of "%s" what is in the language of the page', (text, english, arabic) => {
    expect([partInLanguage(text, false), partInLanguage(text, true)]).toEqual([english, arabic]);
  });
});
