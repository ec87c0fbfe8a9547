import { inject } from '@angular/core';
import { VerificationChannels } from '@protocol/codes/passwords';
import { TradeRecord } from '@protocol/trade/data';
import { ContactKind, ContactVerification, VerificationStatus } from './contact-verification';
import { CustomerProfile } from './customer-profile.service';

/** The mail address of the customer, and the mail by which he confirms that it is his. */
export class EmailVerification extends ContactVerification {
  protected override readonly kind: ContactKind = {
    type: VerificationChannels.Email,
    name: 'email',
    sent: 'VERIFICATION_SENT',
    notReceived: 'EMAIL_CODE_NOT_RECEIVED',
  };
  private readonly profile = inject(CustomerProfile);

  /** Asks for the customer's record and gives it to screens that show more of it; nothing when it didn't come. */
  async load(): Promise<TradeRecord | undefined> {
    const { customerRecord } = (await this.profile.load()) ?? {};
    if (customerRecord) this.take(customerRecord);
    return customerRecord;
  }

  take({ email, isEmailVerified }: TradeRecord): void {
    const address = typeof email === 'string' ? email : '';
    const status = Number(isEmailVerified);
    const { NotVerified, Pending } = VerificationStatus;
    this.contact.set(address);
    const isUnderWay = !!address && this.sentTo() === address; // the record may know nothing of the mail
    this.setStatus(address, (status in VerificationStatus && status) || (isUnderWay ? Pending : NotVerified));
  }

  override async verify(): Promise<void> {
    if (this.isSound()) await super.verify();
    else this.tell(this.texts.ENTER_VALID_EMAIL, 'snack-fail');
  }

  isSound(): boolean {
    return isMailAddress(this.contact().trim());
  }

  /** Some addresses have a "+" or "&". */
  protected override writeInLink(address: string): string {
    return encodeURIComponent(address).replace('%40', '@');
  }
}

export function isMailAddress(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@.]+$/.test(text);
}
