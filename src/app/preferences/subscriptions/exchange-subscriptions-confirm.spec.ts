/*
 * Checks the confirmation window for changed subscriptions against a faked brokerage and a faked
 * dialog. One plan is built up front and handed to the window as dialog data. The helper opens the
 * window, presses its confirm button once and leaves three records for the tests to read: the
 * requests sent, the snack bar messages and the values the dialog was closed with. The tests
 * differ in how the brokerage answers each request: accepted, refused, or silent at first and
 * accepted later. What counts as accepted is read back from RequestedLevels.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { provideRouter } from '@angular/router';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TradeRequests } from '@protocol/trade/requests';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import {
  InquiryAnswer,
  InquiryOutcome,
  TradeInquiries,
} from '@app/stores/trading/response-handler/trade-inquiries.service';
import { RequestedLevels } from '@app/stores/trading/user/requested-levels.service';
import { speakEnglish } from '../../../testing/speak-english';
import { ExchangeSubscriptionsConfirm } from './exchange-subscriptions-confirm.component';
import { planSubscriptions } from './subscription-plan';

const { Delayed, LevelOne, LevelTwo, Subscribe, Unsubscribe } = PriceSubscriptionLevels;
const { SubscriptionDataSavings, TotalViewSubscription } = TradeRequests;

const accepted: InquiryAnswer = { kind: 'answered', data: { status: 1 } };
const refused: InquiryAnswer = { kind: 'refused', reason: 'Too late', errorCode: undefined, data: { status: 0 } };

/**
 * Each exchange costs 4 at level one and 40 at level two, so a sum shows at a glance which level
 * went into it.
 */
const offers = ['GLF', 'NSDQ', 'NYSE', 'AMEX', 'TOTAL_VIEW'].map(exchange => ({
  exchange,
  levelOfFeedSupported: 2,
  realTimeLevelOneFee: 4,
  realTimeLevelTwoFee: 40,
}));
/**
 * Two choices lead to more than two changes: GLF goes to level one, and TotalView also lifts NSDQ,
 * NYSE and AMEX to level two.
 */
const plan = planSubscriptions(
  offers,
  exchange => (exchange === 'TOTAL_VIEW' ? Unsubscribe : Delayed),
  new Map([
    ['GLF', LevelOne],
    ['TOTAL_VIEW', Subscribe],
  ]),
);

describe('ExchangeSubscriptionsConfirm', () => {
  let sent: [TradeRequests, string][];
  let said: unknown[];
  let closed: unknown[];

  // Outcomes are keyed by request, because one confirmation can send several. A request without an
  // entry resolves to undefined, so each test has to name an outcome for the requests it expects.
  async function send(outcomes: Partial<Record<TradeRequests, InquiryOutcome>>) {
    // Fresh arrays for each call, since the variables are shared by the whole suite.
    [sent, said, closed] = [[], [], []];
    const ask = (request: TradeRequests, record: object) => {
      // The record is kept as text, which preserves its state at the time of sending even if the
      // object changed afterwards.
      sent.push([request, JSON.stringify(record)]);
      return Promise.resolve(outcomes[request]);
    };
    const data = { agreedExchangeList: plan.changes, originalPackageFee: 0, packageID: '1', selectedCurrency: 'USD' };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([]),
        { provide: TradeInquiries, useValue: { ask } },
        { provide: MAT_DIALOG_DATA, useValue: data },
        { provide: MatDialogRef, useValue: { close: (result: unknown) => closed.push(result) } },
      ],
    });
    speakEnglish();
    // The listener is registered before the window exists, so no message of the first confirmation
    // can be missed.
    const hear = (message: { readonly data?: unknown } | null) => said.push(message?.data);
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, hear, true);
    const fixture = TestBed.createComponent(ExchangeSubscriptionsConfirm);
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    // Returned to the tests for a second press. A missing button would click nothing and raise no
    // error here; it shows only in the expectations that follow.
    const confirm = async () => {
      element.querySelector<HTMLButtonElement>('.preference-item-footer button:last-of-type')?.click();
      await fixture.whenStable();
    };
    await confirm();
    return { confirm, element };
  }

  it('sends TotalView for its exchanges and all else together, and keeps what was accepted', async () => {
    await send({ [TotalViewSubscription]: accepted, [SubscriptionDataSavings]: accepted });
    // The order matters: TotalView goes first, the remaining changes follow in a single request.
    expect(sent.map(([request]) => request)).toEqual([TotalViewSubscription, SubscriptionDataSavings]);
    expect(sent[1]?.[1]).toContain('"exchangeAccountList":[{"exchange":"GLF","defaultFeedLevel":1}]');
    expect([said.length, closed]).toEqual([1, [true]]);
    const levels = TestBed.inject(RequestedLevels);
    // NYSE was never chosen by itself. Its level two is recorded because accepting TotalView
    // brings it.
    expect(['GLF', 'NYSE', 'TOTAL_VIEW'].map(exchange => levels.levelOf(exchange))).toEqual([
      LevelOne,
      LevelTwo,
      Subscribe,
    ]);
  });

  it('stays open with what was refused, and sends only that again', async () => {
    const { confirm, element } = await send({ [TotalViewSubscription]: accepted, [SubscriptionDataSavings]: refused });
    expect(closed).toEqual([]);
    expect(element.querySelector('[role=alert]')?.textContent).toContain('Too late');
    expect(element.querySelectorAll('tbody tr').length).toBe(1);
    // TotalView's 40 was accepted and now belongs to the present sum. GLF's 4 is still open, which
    // makes 44.
    expect(element.querySelector('.sums')?.textContent.match(/[\d.]+/g)).toEqual(['40.00', '4.00', '44.00']);
    await confirm();
    expect(sent.slice(2).map(([request]) => request)).toEqual([SubscriptionDataSavings]);
  });

  it('calls it unknown when nobody answers, and tells what comes late', async () => {
    // The promise's executor runs at once, so the placeholder is replaced by the real resolver
    // before anything is sent.
    let answer: (late: InquiryAnswer) => void = () => undefined;
    const late = new Promise<InquiryAnswer>(resolve => (answer = resolve));
    await send({ [TotalViewSubscription]: accepted, [SubscriptionDataSavings]: { kind: 'silent', reason: '', late } });
    expect([said, closed]).toEqual([[expect.stringMatching(/has been sent.*may have changed or not/)], [true]]);
    const levels = TestBed.inject(RequestedLevels);
    // -1 stands for no known level: silence must not be recorded as acceptance, though the window
    // has closed.
    expect(levels.levelOf('GLF')).toBe(-1);
    answer(accepted);
    // The late answer is handled after the window is done, so the test polls for the second
    // message instead of waiting for the fixture.
    await vi.waitFor(() => {
      expect(said.length).toBe(2);
    });
    expect(levels.levelOf('GLF')).toBe(LevelOne);
  });
});
