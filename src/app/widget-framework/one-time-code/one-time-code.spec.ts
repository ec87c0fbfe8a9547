/*
 * Tests `OneTimeCode` together with its real component. The server is a script: each `ask` takes
 * the next entry of `outcomes`, and `undefined` once they have run out. Messages to the user are
 * gathered in `messages`, and the wait before a resend passes by moving a fake clock.
 */
import { Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import {
  InquiryAnswer,
  InquiryOutcome,
  TradeInquiries,
} from '@app/stores/trading/response-handler/trade-inquiries.service';
import { OneTimeCode } from './one-time-code';
import { OneTimeCodeComponent } from './one-time-code.component';

const DONE: InquiryAnswer = { kind: 'answered', data: {} };
const REFUSED: InquiryAnswer = { kind: 'refused', reason: 'Wrong code', errorCode: undefined, data: {} };
/**
 * Each text is its own key, so messages can be compared by key. Only the countdown needs a real
 * pattern, in which the seconds replace `|RETRY_TIME|`.
 */
const language = new Proxy({}, { get: (_, key) => (key === 'RESEND_CODE_IN' ? 'in |RETRY_TIME| s' : String(key)) });

@Component({
  imports: [OneTimeCodeComponent],
  template: '<app-one-time-code fieldId="code" [code]="code" />',
})
class Screen {
  /**
   * Made in a field initializer because `OneTimeCode` calls `inject`, which works only in an
   * injection context.
   */
  readonly code = new OneTimeCode();
}

describe('OneTimeCode', () => {
  let outcomes: (InquiryOutcome | undefined)[];
  let messages: unknown[];
  let fixture: ComponentFixture<Screen>;
  let code: OneTimeCode;

  beforeEach(() => {
    vi.useFakeTimers();
    [outcomes, messages] = [[], []];
    TestBed.configureTestingModule({
      providers: [
        { provide: LocalizationService, useValue: { language } },
        { provide: TradeInquiries, useValue: { ask: () => Promise.resolve(outcomes.shift()) } },
      ],
    });
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => {
      if (message) messages.push(message.data);
    });
    fixture = TestBed.createComponent(Screen);
    ({ code } = fixture.componentInstance);
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  const sent = (otpId: string, retryTime?: number): InquiryAnswer => ({ kind: 'answered', data: { otpId, retryTime } });

  function resendButton(): HTMLButtonElement | null {
    fixture.detectChanges();
    return (fixture.nativeElement as HTMLElement).querySelector('button');
  }

  function type(text: string): void {
    fixture.detectChanges();
    const field = (fixture.nativeElement as HTMLElement).querySelector('input');
    if (field) field.value = text;
    // Setting `value` from code fires no event; this one carries the text into the form control.
    field?.dispatchEvent(new Event('input'));
  }

  it('is sent, typed back, and counts once', async () => {
    outcomes = [sent('o1'), sent('o2')];
    await code.ask();
    // The code was sent but nothing is typed, which gives the first of the two messages checked
    // below.
    expect(code.confirm()).toBeUndefined();
    type(' 123456 ');
    expect(code.confirm()).toEqual({ otpId: 'o1', pinNumber: '123456' });
    // A refusal empties the field but keeps the id, so the next `confirm` still answers with `o1`.
    code.settle(REFUSED);
    // A right-to-left mark, three Arabic and three Persian digits with a space between them have
    // to come out as `654321`.
    type('\u200f٦٥٤ ۳۲۱'); // as Arabic and Persian keyboards write it, and messages bring it
    expect(code.confirm()).toEqual({ otpId: 'o1', pinNumber: '654321' });
    code.settle(DONE);
    // After success the id is forgotten too, hence the second message, `CODE_NOT_SENT`.
    expect(code.confirm()).toBeUndefined();
    expect(messages).toEqual(['ENTER_VERIFICATION_CODE', 'CODE_NOT_SENT']);
    // No time has passed since the first code: this goes through only because `settle` released
    // the lock.
    await code.ask();
    type('1');
    expect(code.confirm()?.otpId).toBe('o2');
  });

  it.each([
    [undefined, 30],
    [5, 5],
  ])('can be sent anew once the wait is over (%s: %s s)', async (retryTime, seconds) => {
    // Without a `retryTime` the wait falls back to `RESEND_SECONDS`, which the first row expects
    // to be 30; the second row takes the 5 that the server names.
    outcomes = [sent('o1', retryTime), sent('o2')];
    await code.ask();
    expect([resendButton()?.disabled, resendButton()?.textContent.trim()]).toEqual([true, `in ${seconds} s`]);
    vi.advanceTimersByTime(seconds * 1000);
    resendButton()?.click();
    // The click doesn't wait for `ask`; advancing by nothing lets its promises settle, so that
    // `o2` is taken before the test types.
    await vi.advanceTimersByTimeAsync(0);
    type('1');
    expect(code.confirm()).toEqual({ otpId: 'o2', pinNumber: '1' });
  });

  it('says why none was sent, and takes one that comes late', async () => {
    // The refusal starts no lock, so the second `ask` is sent at once. Its silence is reported
    // first, and the late answer is then taken as if it had come in time.
    outcomes = [REFUSED, { kind: 'silent', reason: 'Nobody answers', late: Promise.resolve(sent('o1')) }];
    await code.ask();
    await code.ask();
    expect(messages).toEqual(['Wrong code', 'Nobody answers']);
    await vi.advanceTimersByTimeAsync(0);
    type('1');
    expect(code.confirm()).toEqual({ otpId: 'o1', pinNumber: '1' });
  });
});
