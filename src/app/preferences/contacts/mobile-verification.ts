import { computed, signal } from '@angular/core';
import { VerificationChannels } from '@protocol/codes/passwords';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { typedCode } from '@app/core/formatting/values';
import { InquiryOutcome } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { ContactKind, ContactVerification, VerificationStatus } from '@app/stores/trading/user/contact-verification';

const { NotVerified, Pending, Verified } = VerificationStatus;

/** The mobile number of the customer, and the code by which he confirms that it is his. */
export class MobileVerification extends ContactVerification {
  readonly pin = signal('');
  /** A code was sent to this number, and can be typed. */
  readonly isOtpReceived = computed(() => this.status() === Pending && this.sentTo() === this.contact());
  readonly isChecking = signal(false);
  /** What he has to do. */
  readonly task = computed(() => {
    if (!this.isOtpReceived() || this.isChecking()) return '';
    return this.isWrong() ? this.texts.INVALID_CODE : this.texts.ENTER_VERIFICATION_CODE;
  });

  protected override readonly kind: ContactKind = {
    type: VerificationChannels.SMS,
    name: 'mobile',
    sent: 'OTP_SENT',
    notReceived: 'SMS_CODE_NOT_RECEIVED',
  };
  private readonly isWrong = signal(false);

  take({ primaryMobile, isMobileVerified }: TradeRecord): void {
    const number = typeof primaryMobile === 'string' ? primaryMobile : '';
    this.contact.set(number);
    // A code that was sent to the number can still be typed when the record is loaded again.
    if (Number(isMobileVerified) === Number(Verified)) this.setStatus(number, Verified);
    else if (!this.isOtpReceived()) this.setStatus(number, NotVerified);
  }

  override async verify(): Promise<void> {
    this.pin.set('');
    this.isWrong.set(false);
    await super.verify();
  }

  /** Shows the typed code to the back end. */
  async confirm(): Promise<void> {
    const [mobile, pinNumber] = [this.contact(), typedCode(this.pin())];
    if (!pinNumber || this.isChecking()) return;
    this.isChecking.set(true);
    const request = { type: VerificationChannels.OTP, mobile, pinNumber };
    const outcome = await this.tradeInquiries.ask(TradeRequests.VerifyContactDetails, request);
    this.isChecking.set(false);
    this.takeCheck(mobile, outcome);
  }

  private takeCheck(mobile: string, outcome: InquiryOutcome | undefined): void {
    // Without a line nobody has looked at the code.
    const isUnsent = outcome?.kind === 'refused' && !!outcome.isUnsent;
    this.isWrong.set(outcome?.kind === 'refused' && !isUnsent);
    if (outcome?.kind === 'answered') this.setStatus(mobile, Verified);
    if (isUnsent) this.tell(outcome.reason, 'snack-fail');
    if (outcome?.kind !== 'silent') return;
    this.tell(outcome.reason, 'snack-warning');
    void outcome.late.then(late => {
      this.takeCheck(mobile, late);
    });
  }
}
