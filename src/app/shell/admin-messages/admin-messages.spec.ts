import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Subject, firstValueFrom } from 'rxjs';
import { CLOCK } from '@app/core/platform/browser';
import { InquiryAnswer, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { AdminMessagesComponent } from './admin-messages.component';
import { partInLanguage } from './message-parts';

describe('AdminMessagesComponent', () => {
  it('asks for one day, also on a slow device, and shows the answer, even a late one, the newest message first', async () => {
    const answers = new Subject<InquiryAnswer>();
    const ask = vi.fn().mockResolvedValue({ kind: 'silent', reason: '', late: firstValueFrom(answers) });
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        { provide: CLOCK, useValue: { now: () => Date.UTC(2026, 2, 5, 10, 15) } },
        { provide: TradeInquiries, useValue: { ask } },
      ],
    });
    const fixture = TestBed.createComponent(AdminMessagesComponent);
    const page = fixture.nativeElement as HTMLElement;
    TestBed.tick();
    expect(page.querySelector('[aria-busy="true"]')).not.toBeNull();
    expect(ask.mock.lastCall?.[1]).toEqual({ fromDate: '20260304101500', toDate: '20260306101500' });

    const messageLog = ['A', 'B', 'C'].map(messageSubject => ({ messageSubject, date: '20260305' }));
    answers.next({ kind: 'answered', data: { messageLog } });
    await vi.waitFor(() => {
      expect([...page.querySelectorAll('.row__subject')].map(row => row.textContent)).toEqual(['C', 'B', 'A']);
    });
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
