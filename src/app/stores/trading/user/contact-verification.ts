import { computed, inject, signal } from '@angular/core';
import { VerificationChannels } from '@protocol/codes/passwords';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConfigService } from '@app/core/configuration/config.service';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { ResendLock } from '@app/core/session/resend-lock';
import { InquiryOutcome, TradeInquiries } from '../response-handler/trade-inquiries.service';
import { isolate } from '@app/core/formatting/isolate';
import { TradeUserDataStore } from './trade-user-data-store';

/** Whether the customer has shown that a mail address or a number is his; the values are those of his record. */
export enum VerificationStatus {
  NotVerified = 0,
  Verified = 1,
  /** Something was sent to him, which he has yet to confirm. */
  Pending = 2,
}

/** How one kind of contact is confirmed. */
export interface ContactKind {
  readonly type: VerificationChannels;
  /** Its name in the request and in the parameters of the institution. */
  readonly name: 'email' | 'mobile';
  readonly sent: TranslationKey;
  readonly notReceived: TranslationKey;
}

const { NotVerified, Pending, Verified } = VerificationStatus;

/** A mail address or number of the customer on one screen, and what is sent there for him to confirm that it is his. */
export abstract class ContactVerification {
  readonly contact = signal('');
  /** It belongs to the contact: another one has a state of its own. */
  readonly status = computed(() => this.statuses()[this.contact().trim()] ?? NotVerified);
  readonly lock = new ResendLock();
  readonly lockText = computed(() =>
    this.status() === Verified ? '' : this.lock.waitText(this.texts[this.kind.notReceived]),
  );
  /** What got lost can be sent again. */
  readonly canVerify = computed(() => {
    const isUnderWay = this.status() === Pending && this.lock.isLocked();
    return this.status() !== Verified && !isUnderWay;
  });

  protected abstract readonly kind: ContactKind;
  protected readonly tradeInquiries = inject(TradeInquiries);
  protected readonly texts = injectTexts();
  /** The contact that was sent something last. */
  protected readonly sentTo = signal('');

  private readonly configService = inject(ConfigService);
  private readonly notificationService = inject(NotificationService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly statuses = signal<Readonly<Partial<Record<string, VerificationStatus>>>>({});

  /** Has a link or a code sent to the contact, and tells the customer what became of it. */
  async verify(): Promise<void> {
    const contact = this.contact().trim();
    if (this.lock.isLocked()) return;
    const { name, type } = this.kind;
    const { [`${name}VerifyTimeout` as const]: timeout = 0 } = this.userEntity.institutionalData;
    this.setStatus(contact, Pending);
    this.lock.start(Math.floor(timeout / TimeIntervals.OneSecond));
    const request = { type, [name]: contact, [`${name}Url`]: this.linkFor(contact) };
    this.takeSending(contact, await this.tradeInquiries.ask(TradeRequests.VerifyContactDetails, request));
  }

  protected setStatus(contact: string, status: VerificationStatus): void {
    this.statuses.update(statuses => ({ ...statuses, [contact]: status }));
  }

  /** How the contact stands in the link: the back end takes a number as it is. */
  protected writeInLink(contact: string): string {
    return contact;
  }

  protected tell(data: string, panelClass: SnackBarPanelClass): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass });
  }

  private takeSending(contact: string, outcome: InquiryOutcome | undefined): void {
    if (!outcome) return;
    this.setStatus(contact, outcome.kind === 'answered' ? Pending : NotVerified);
    if (outcome.kind === 'answered') {
      this.sentTo.set(contact);
      this.tell(`${this.texts[this.kind.sent]} ${isolate(contact)}`, 'snack-info');
    } else if (outcome.kind === 'refused') {
      this.lock.release();
      this.tell(outcome.reason, 'snack-fail');
    } else {
      this.tell(outcome.reason, 'snack-warning');
      void outcome.late.then(late => {
        this.takeSending(contact, late);
      });
    }
  }

  /** The back end writes the code behind its end. */
  private linkFor(contact: string): string {
    const user = encodeURIComponent(this.userEntity.userId);
    const values = `type=${this.kind.type}&k1=${user}&k3=${this.writeInLink(contact)}`;
    return `${this.configService.getDeploymentUrl()}/verifyDetails?origin=velta&${values}&k2=`;
  }
}
