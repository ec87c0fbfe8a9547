import { computed, inject, signal } from '@angular/core';
import { VerificationChannels } from '@protocol/codes/passwords';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConfigService } from '@app/core/configuration/config.service';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ResendLock } from '@app/core/session/resend-lock';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { VerificationStatus } from '@app/stores/trading/user/email-verification';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

const { NotVerified, Pending, Verified } = VerificationStatus;

/** The mobile number of the customer, and the code by which he confirms that it is his. */
export class MobileVerification {
  readonly number = signal('');
  readonly pin = signal('');
  /** It belongs to the number: another one has a state of its own. */
  readonly status = computed(() => this.statuses()[this.number()] ?? NotVerified);
  readonly lock = new ResendLock();
  readonly lockText = computed(() =>
    this.status() === Verified ? '' : this.lock.waitText(this.texts.SMS_CODE_NOT_RECEIVED),
  );
  /** A code was sent to this number, and can be typed. */
  readonly isOtpReceived = computed(() => this.status() === Pending && this.sentTo() === this.number());
  readonly isChecking = signal(false);
  /** What he has to do. */
  readonly task = computed(() => {
    if (!this.isOtpReceived() || this.isChecking()) return '';
    return this.isWrong() ? this.texts.INVALID_CODE : this.texts.ENTER_VERIFICATION_CODE;
  });
  /** A code that got lost can be sent again. */
  readonly canVerify = computed(() => {
    const isUnderWay = this.status() === Pending && this.lock.isLocked();
    return this.status() !== Verified && !isUnderWay;
  });

  private readonly configService = inject(ConfigService);
  private readonly notificationService = inject(NotificationService);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly texts = injectTexts();

  private readonly statuses = signal<Readonly<Partial<Record<string, VerificationStatus>>>>({});
  private readonly sentTo = signal('');
  private readonly isWrong = signal(false);

  take({ primaryMobile, isMobileVerified }: TradeRecord): void {
    const number = typeof primaryMobile === 'string' ? primaryMobile : '';
    this.number.set(number);
    // A code that was sent to the number can still be typed when the record is loaded again.
    if (Number(isMobileVerified) === Number(Verified)) this.setStatus(number, Verified);
    else if (!this.isOtpReceived()) this.setStatus(number, NotVerified);
  }

  /** Has a code sent to the number. */
  async verify(): Promise<void> {
    const mobile = this.number();
    if (this.lock.isLocked()) return;
    const { mobileVerifyTimeout = 0 } = this.userEntity.institutionalData;
    this.pin.set('');
    this.isWrong.set(false);
    this.setStatus(mobile, Pending);
    this.lock.start(Math.floor(mobileVerifyTimeout / TimeIntervals.OneSecond));
    const request = { type: VerificationChannels.SMS, mobile, mobileUrl: this.linkFor(mobile) };
    this.takeSending(mobile, await this.tradeInquiries.ask(TradeRequests.VerifyContactDetails, request));
  }

  /** Shows the typed code to the back end. */
  async confirm(): Promise<void> {
    const [mobile, pinNumber] = [this.number(), this.pin().trim()];
    if (!pinNumber || this.isChecking()) return;
    this.isChecking.set(true);
    const request = { type: VerificationChannels.OTP, mobile, pinNumber };
    const outcome = await this.tradeInquiries.ask(TradeRequests.VerifyContactDetails, request);
    this.isChecking.set(false);
    this.takeCheck(mobile, outcome);
  }

  private takeCheck(mobile: string, outcome: InquiryOutcome | undefined): void {
    this.isWrong.set(outcome?.kind === 'refused');
    if (outcome?.kind === 'answered') this.setStatus(mobile, Verified);
    if (outcome?.kind !== 'silent') return;
    this.tell(outcome.reason, 'snack-warning');
    void outcome.late.then(late => {
      this.takeCheck(mobile, late);
    });
  }

  private takeSending(mobile: string, outcome: InquiryOutcome | undefined): void {
    if (!outcome) return;
    this.setStatus(mobile, outcome.kind === 'answered' ? Pending : NotVerified);
    if (outcome.kind === 'answered') {
      this.sentTo.set(mobile);
      this.tell(`${this.texts.OTP_SENT} ${mobile}`, 'snack-info');
    } else if (outcome.kind === 'refused') {
      this.lock.release();
      this.tell(outcome.reason, 'snack-fail');
    } else {
      this.tell(outcome.reason, 'snack-warning');
      void outcome.late.then(late => {
        this.takeSending(mobile, late);
      });
    }
  }

  private setStatus(number: string, status: VerificationStatus): void {
    this.statuses.update(statuses => ({ ...statuses, [number]: status }));
  }

  /** The back end writes the code behind its end. */
  private linkFor(mobile: string): string {
    const values = `type=${VerificationChannels.SMS}&k1=${this.userEntity.userId}&k3=${mobile}`;
    return `${this.configService.getDeploymentUrl()}/verifyDetails?origin=velta&${values}&k2=`;
  }

  private tell(data: string, panelClass: SnackBarPanelClass): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass });
  }
}
