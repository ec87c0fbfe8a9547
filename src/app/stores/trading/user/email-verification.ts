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
import { InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { TradeUserDataStore } from './trade-user-data-store';

/** Whether the customer has shown that a mail address or a number is his; the values are those of his record. */
export enum VerificationStatus {
  NotVerified = 0,
  Verified = 1,
  /** Something was sent to him, which he has yet to confirm. */
  Pending = 2,
}

/** The mail address of the customer on one screen, and the mail by which he confirms that it is his. */
export class EmailVerification {
  readonly email = signal('');
  readonly status = signal(VerificationStatus.NotVerified);
  readonly lock = new ResendLock();
  /** Nobody can miss a mail in the first second. */
  readonly lockText = computed(() => {
    const secondsLeft = this.lock.secondsLeft();
    if (secondsLeft === 0 || secondsLeft === this.lockSeconds()) return '';
    return this.texts.EMAIL_CODE_NOT_RECEIVED.replace('|SECONDS|', String(secondsLeft));
  });

  private readonly configService = inject(ConfigService);
  private readonly notificationService = inject(NotificationService);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly texts = injectTexts();

  private readonly lockSeconds = computed(() => {
    const { emailVerifyTimeout = 0 } = this.tradeUserDataStore.userEntity.institutionalData;
    return Math.floor(emailVerifyTimeout / TimeIntervals.OneSecond);
  });

  /** Asks for the customer's record and gives it to screens that show more of it; nothing when it didn't come. */
  async load(): Promise<TradeRecord | undefined> {
    const outcome = await this.tradeInquiries.ask(TradeRequests.InquireUserProfile);
    const answer = outcome?.kind === 'silent' ? await outcome.late : outcome;
    if (answer?.kind !== 'answered') return undefined;
    const record = (answer.data['customerRecord'] ?? {}) as TradeRecord;
    const { email, isEmailVerified } = record;
    this.email.set(typeof email === 'string' ? email : '');
    const status = Number(isEmailVerified);
    this.status.set(status in VerificationStatus ? status : VerificationStatus.NotVerified);
    return record;
  }

  /** Has a link mailed to the address, and tells the user what became of it. */
  async verify(): Promise<void> {
    const email = this.email().trim();
    if (this.lock.isLocked()) return;
    if (!isMailAddress(email)) {
      this.tell(this.texts.ENTER_VALID_EMAIL, 'snack-fail');
      return;
    }
    this.status.set(VerificationStatus.Pending);
    this.lock.start(this.lockSeconds());
    const request = { type: VerificationChannels.Email, email, emailUrl: this.linkFor(email) };
    this.takeOutcome(email, await this.tradeInquiries.ask(TradeRequests.VerifyContactDetails, request));
  }

  private takeOutcome(email: string, outcome: InquiryOutcome | undefined): void {
    if (!outcome) return;
    this.status.set(outcome.kind === 'answered' ? VerificationStatus.Pending : VerificationStatus.NotVerified);
    switch (outcome.kind) {
      case 'answered':
        this.tell(`${this.texts.VERIFICATION_SENT} ${email}`, 'snack-info');
        break;
      case 'refused':
        this.lock.release();
        this.tell(outcome.reason, 'snack-fail');
        break;
      case 'silent':
        this.tell(outcome.reason, 'snack-warning');
        void outcome.late.then(late => {
          this.takeOutcome(email, late);
        });
    }
  }

  /** The back end writes the code behind its end. */
  private linkFor(email: string): string {
    const { userId = '' } = this.tradeUserDataStore.userEntity;
    const values = `type=${VerificationChannels.Email}&k1=${encodeURIComponent(userId)}&k3=${encodeURIComponent(email)}`;
    return `${this.configService.getDeploymentUrl()}/verifyDetails?origin=velta&${values}&k2=`;
  }

  private tell(data: string, panelClass: SnackBarPanelClass): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass });
  }
}

function isMailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(text);
}
