import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryOutcome, TradeInquiries } from './trade-inquiries.service';
import { LatestInquiry } from './latest-inquiry';

describe('LatestInquiry', () => {
  it('takes the answer to the latest question only, also when it comes late', async () => {
    const answers: ((outcome: InquiryOutcome) => void)[] = [];
    const ask = () => new Promise<InquiryOutcome>(resolve => answers.push(resolve));
    TestBed.configureTestingModule({ providers: [{ provide: TradeInquiries, useValue: { ask } }] });
    const inquiry = TestBed.runInInjectionContext(() => new LatestInquiry());

    const [former, latest] = [1, 2].map(() => inquiry.ask(TradeRequests.OldFilledOrder));
    answers[0]?.({ kind: 'refused', reason: 'Too many days', errorCode: undefined, data: {} });
    expect(await former).toBeUndefined();
    expect(inquiry.state()).toBe('awaited');
    const late = Promise.resolve({ kind: 'answered', data: { filledOrderList: [] } } as const);
    answers[1]?.({ kind: 'silent', reason: '', late });
    expect(await latest).toEqual({ filledOrderList: [] });
    expect(inquiry.state()).toMatchObject({ kind: 'answered' });
  });
});
