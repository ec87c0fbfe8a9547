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
import { LatestInquiry } from '../response-handler/latest-inquiry';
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
  /** It belongs to the address: another one has a state of its own. */
  readonly status = computed(() => this.statuses()[this.email().trim()] ?? VerificationStatus.NotVerified);
  readonly lock = new ResendLock();
  readonly lockText = computed(() =>
    this.status() === VerificationStatus.Verified ? '' : this.lock.waitText(this.texts.EMAIL_CODE_NOT_RECEIVED),
  );
  /** A mail that got lost can be repeated. */
  readonly canVerify = computed(() => {
    const isUnderWay = this.status() === VerificationStatus.Pending && this.lock.isLocked();
    return this.status() !== VerificationStatus.Verified && !isUnderWay;
  });

  private readonly configService = inject(ConfigService);
  private readonly notificationService = inject(NotificationService);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly texts = injectTexts();

  private readonly profile = new LatestInquiry();
  private readonly statuses = signal<Readonly<Partial<Record<string, VerificationStatus>>>>({});

  /** Asks for the customer's record and gives it to screens that show more of it; nothing when it didn't come. */
  async load(): Promise<TradeRecord | undefined> {
    const data = await this.profile.ask(TradeRequests.InquireUserProfile);
    if (!data) return undefined;
    const record = (data['customerRecord'] ?? {}) as TradeRecord;
    this.take(record);
    return record;
  }

  take({ email, isEmailVerified }: TradeRecord): void {
    const address = typeof email === 'string' ? email : '';
    const status = Number(isEmailVerified);
    this.email.set(address);
    this.setStatus(address, status in VerificationStatus ? status : VerificationStatus.NotVerified);
  }

  /** Has a link mailed to the address, and tells the user what became of it. */
  async verify(): Promise<void> {
    const email = this.email().trim();
    if (this.lock.isLocked()) return;
    if (!this.isSound()) {
      this.tell(this.texts.ENTER_VALID_EMAIL, 'snack-fail');
      return;
    }
    const { emailVerifyTimeout = 0 } = this.tradeUserDataStore.userEntity.institutionalData;
    this.setStatus(email, VerificationStatus.Pending);
    this.lock.start(Math.floor(emailVerifyTimeout / TimeIntervals.OneSecond));
    const request = { type: VerificationChannels.Email, email, emailUrl: this.linkFor(email) };
    this.takeOutcome(email, await this.tradeInquiries.ask(TradeRequests.VerifyContactDetails, request));
  }

  /** It reads like a mail address. */
  isSound(): boolean {
    return /^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(this.email().trim());
  }

  private setStatus(email: string, status: VerificationStatus): void {
    this.statuses.update(statuses => ({ ...statuses, [email]: status }));
  }

  private takeOutcome(email: string, outcome: InquiryOutcome | undefined): void {
    if (!outcome) return;
    this.setStatus(email, outcome.kind === 'answered' ? VerificationStatus.Pending : VerificationStatus.NotVerified);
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
    const values = `type=${VerificationChannels.Email}&k1=${encodeURIComponent(userId)}&k3=${encodeURIComponent(email).replace('%40', '@')}`;
    return `${this.configService.getDeploymentUrl()}/verifyDetails?origin=velta&${values}&k2=`;
  }

  private tell(data: string, panelClass: SnackBarPanelClass): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass });
  }
}
