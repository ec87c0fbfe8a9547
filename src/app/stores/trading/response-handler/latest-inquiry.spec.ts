import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { TradeRequests } from '@protocol/trade/requests';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { SessionEndService } from '@app/core/events/session-end.service';
import { InquiryOutcome, TradeInquiries } from './trade-inquiries.service';
import { LatestInquiry } from './latest-inquiry';

describe('LatestInquiry', () => {
  const unsent = { kind: 'refused', reason: 'No line', errorCode: undefined, data: {}, isUnsent: true } as const;
  let answers: ((outcome: InquiryOutcome) => void)[];
  let inquiry: LatestInquiry;

  beforeEach(() => {
    answers = [];
    const ask = () => new Promise<InquiryOutcome>(resolve => answers.push(resolve));
    TestBed.configureTestingModule({ providers: [{ provide: TradeInquiries, useValue: { ask } }] });
    inquiry = TestBed.runInInjectionContext(() => new LatestInquiry());
  });

  const bringLineBack = () => {
    TestBed.inject(AcceptedLogins).channels.next(Channels.Trade);
  };

  it('takes the answer to the latest question only, also when it comes late', async () => {
    const [former, latest] = [1, 2].map(() => inquiry.ask(TradeRequests.OldFilledOrder));
    answers[0]?.({ kind: 'refused', reason: 'Too many days', errorCode: undefined, data: {} });
    expect(await former).toBeUndefined();
    expect(inquiry.state()).toBe('awaited');
    const late = Promise.resolve({ kind: 'answered', data: { filledOrderList: [] } } as const);
    answers[1]?.({ kind: 'silent', reason: '', late });
    expect(await latest).toEqual({ filledOrderList: [] });
    expect(inquiry.state()).toMatchObject({ kind: 'answered' });
  });

  it('asks again when the line is back, whether the question could not leave or its answer was lost', async () => {
    const answer = inquiry.ask(TradeRequests.OldFilledOrder);
    answers[0]?.(unsent);
    await vi.waitFor(() => {
      expect(inquiry.state()).toMatchObject({ reason: 'No line' });
    });
    bringLineBack();
    expect(inquiry.state()).toBe('awaited');
    bringLineBack();
    answers[2]?.({ kind: 'answered', data: { filledOrderList: [] } });
    expect(await answer).toEqual({ filledOrderList: [] });
    bringLineBack();
    expect(answers).toHaveLength(3);
  });

  it('asks until somebody answers when what it asks for is shown as true meanwhile', async () => {
    const insistent = TestBed.runInInjectionContext(() => new LatestInquiry(true));
    const answer = insistent.ask(TradeRequests.OldFilledOrder);
    const late = new Promise<undefined>(() => undefined);
    answers[0]?.({ kind: 'silent', reason: '', late });
    await vi.waitFor(() => {
      expect(answers).toHaveLength(2);
    });
    answers[1]?.({ kind: 'answered', data: { filledOrderList: [] } });
    expect(await answer).toEqual({ filledOrderList: [] });
  });

  it('asks no more for a screen that was left', async () => {
    const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const insistent = screen.runInContext(() => new LatestInquiry(true));
    void insistent.ask(TradeRequests.OldFilledOrder);
    screen.destroy();
    answers[0]?.({ kind: 'silent', reason: '', late: new Promise<undefined>(() => undefined) });
    await new Promise(resolve => setTimeout(resolve));
    expect(answers).toHaveLength(1);
  });

  it('asks nothing for a customer who has left, and tells the next one nothing of him', async () => {
    const answer = inquiry.ask(TradeRequests.OldFilledOrder);
    answers[0]?.(unsent);
    await vi.waitFor(() => {
      expect(inquiry.state()).toMatchObject({ reason: 'No line' });
    });
    TestBed.inject(SessionEndService).ended.next();
    expect(inquiry.state()).toBe('awaited');
    bringLineBack();
    expect(await answer).toBeUndefined();
    expect(answers).toHaveLength(1);
  });
});
