/*
 * Runs the verification of a mail address against a stubbed inquiry service and a faked clock.
 * Each test sets the outcome that the next inquiry gives, then compares the contact's status, the
 * resend lock, the requests made and the snack bar messages. The cases go from an answered request
 * through refusal and silence to a bad address and the loading of the customer's record.
 */
import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { ConfigService } from '@app/core/configuration/config.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { InquiryAnswer, InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { VerificationStatus } from './contact-verification';
import { EmailVerification } from './email-verification';
import { TradeUserDataStore } from './trade-user-data-store';

const SENT: InquiryAnswer = { kind: 'answered', data: { contactType: 1 } };
const REFUSED: InquiryAnswer = { kind: 'refused', reason: 'Blocked', errorCode: undefined, data: {} };
const { NotVerified, Pending, Verified } = VerificationStatus;

describe('EmailVerification', () => {
  let outcome: InquiryOutcome | undefined;
  let asked: unknown[][];
  let messages: unknown[];
  let verification: EmailVerification;

  beforeEach(() => {
    // Comes before the verification is created, so that its lock counts on the faked clock.
    vi.useFakeTimers();
    [outcome, asked, messages] = [SENT, [], []];
    // Reads the outcome at the moment of the call, so a test can change it between two requests.
    const ask = (...request: unknown[]) => {
      asked.push(request);
      return Promise.resolve(outcome);
    };
    // The "&" in the user id shows whether the link encodes it. The timeout is in milliseconds:
    // 30,000 make a lock of 30 seconds.
    const userEntity = { userId: '7&8', institutionalData: { emailVerifyTimeout: 30_000 } };
    const language = { EMAIL_CODE_NOT_RECEIVED: '|SECONDS| s', VERIFICATION_SENT: 'Sent to', ENTER_VALID_EMAIL: 'Bad' };
    TestBed.configureTestingModule({
      providers: [
        { provide: ConfigService, useValue: { getDeploymentUrl: () => 'https://velta.example' } },
        { provide: LocalizationService, useValue: { language } },
        { provide: TradeInquiries, useValue: { ask } },
        { provide: TradeUserDataStore, useValue: { userEntity } },
      ],
    });
    // The class calls inject() in its field initialisers, which needs an injection context.
    verification = TestBed.runInInjectionContext(() => new EmailVerification());
    verification.contact.set('a+b@c.example');
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => {
      if (message) messages.push(message.data);
    });
  });

  // Gives the real clock back, so the faked one doesn't reach later tests.
  afterEach(() => {
    vi.useRealTimers();
  });

  it('mails a link that keeps the address as it is, and lets the user wait for it', async () => {
    await verification.verify();
    // "&" becomes %26 and "+" becomes %2B, which a query would otherwise read as a separator and a
    // space, while "@" stays. The link ends in an empty k2, to which the code is appended.
    const emailUrl = 'https://velta.example/verifyDetails?origin=velta&type=1&k1=7%268&k3=a%2Bb@c.example&k2=';
    expect(asked).toEqual([[TradeRequests.VerifyContactDetails, { type: 1, email: 'a+b@c.example', emailUrl }]]);
    // The two escapes are Unicode direction isolates, which keep the address in order inside
    // right-to-left text.
    expect([verification.status(), messages]).toEqual([Pending, ['Sent to \u2068a+b@c.example\u2069']]);
    // The index is the number of seconds gone by: texts[1] reads 30 - 1 = 29. The text is empty
    // before the first tick and again after the thirtieth.
    const texts = [verification.lockText()];
    for (let second = 1; second <= 30; second++) {
      // Checked before each tick, so the lock has to hold through second 29 and be open after
      // second 30.
      expect(verification.lock.isLocked()).toBe(true);
      vi.advanceTimersByTime(1000);
      texts.push(verification.lockText());
    }
    expect([texts[0], texts[1], texts[29], texts[30]]).toEqual(['', '29 s', '1 s', '']);
    expect(verification.lock.isLocked()).toBe(false);
  });

  it('waits on for the answer to a mail of which the record says nothing', async () => {
    await verification.verify();
    // A record that still says 0 must not undo Pending; the 1 below does replace it.
    verification.take({ email: 'a+b@c.example', isEmailVerified: 0 });
    expect(verification.status()).toBe(Pending);
    verification.take({ email: 'a+b@c.example', isEmailVerified: 1 });
    expect(verification.status()).toBe(Verified);
  });

  it('gives the reason of a refusal, and can be tried again at once', async () => {
    outcome = REFUSED;
    await verification.verify();
    // The refusal releases the lock at once, though the clock hasn't moved.
    expect([verification.status(), messages, verification.lock.isLocked()]).toEqual([NotVerified, ['Blocked'], false]);
  });

  it('calls nothing sent until somebody says so', async () => {
    // A placeholder until the promise below is built; its executor runs at once and puts the
    // resolver here.
    let answer = (_: InquiryAnswer): void => undefined;
    outcome = { kind: 'silent', reason: 'Nobody answers', late: new Promise(resolve => (answer = resolve)) };
    // Not awaited yet, because Pending is visible just until the silent outcome has been taken.
    const verified = verification.verify();
    expect(verification.status()).toBe(Pending);
    await verified;
    expect([verification.status(), messages]).toEqual([NotVerified, ['Nobody answers']]);
    answer(SENT);
    // Lets the callbacks waiting on the late answer run before the status is read.
    await vi.advanceTimersByTimeAsync(0);
    expect([verification.status(), messages.at(-1)]).toEqual([Pending, 'Sent to \u2068a+b@c.example\u2069']);
  });

  it('sends nothing to what is no mail address', async () => {
    // The space makes the address invalid, so the user gets a message and no request goes out.
    verification.contact.set('a b@c.example');
    await verification.verify();
    expect([asked, messages]).toEqual([[], ['Bad']]);
  });

  it('knows the address and its state from the customer’s record', async () => {
    const customerRecord = { email: 'sara@velta.example', isEmailVerified: 1, jobTitle: 'Baker' };
    outcome = { kind: 'answered', data: { customerRecord } };
    expect(await verification.load()).toEqual(customerRecord);
    expect([verification.contact(), verification.status()]).toEqual(['sara@velta.example', Verified]);
    // A refused load gives undefined and leaves the status from the earlier record untouched.
    outcome = REFUSED;
    expect(await verification.load()).toBeUndefined();
    expect(verification.status()).toBe(Verified);
  });
});
