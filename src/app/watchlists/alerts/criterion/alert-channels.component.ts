import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { EmailVerification, VerificationStatus } from '@app/stores/trading/user/email-verification';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { AlertForm } from './alert-form';

const looks = {
  [VerificationStatus.NotVerified]: { lanKey: 'NOT_VERIFIED', colour: 'red-text' },
  [VerificationStatus.Verified]: { lanKey: 'VERIFIED', colour: 'green-text' },
  [VerificationStatus.Pending]: { lanKey: 'PENDING', colour: 'orange-text' },
} as const;

/** How an alert reaches the customer. Mails go to an address that he has confirmed. */
@Component({
  selector: 'app-alert-channels',
  imports: [FIELD, MatCheckbox],
  templateUrl: './alert-channels.component.html',
  styles: `
    :host {
      display: grid;
      gap: var(--sp-2);
    }
    .ways {
      display: flex;
      gap: var(--sp-3);
    }
    .status {
      font-size: var(--fs-small);
    }
    .status::before {
      content: '';
      display: inline-block;
      width: 6px;
      height: 6px;
      margin-inline-end: var(--sp-1);
      border-radius: 50%;
      background: currentcolor;
      vertical-align: middle;
    }
    .address {
      display: flex;
      align-items: end;
      gap: var(--sp-2);
    }
  `,
})
export class AlertChannelsComponent {
  readonly form = input.required<AlertForm>();

  private readonly alertDataStore = inject(AlertsDataStore);
  protected readonly texts = injectTexts();
  protected readonly verification = new EmailVerification();
  protected readonly look = computed(() => looks[this.verification.status()]);
  protected readonly canVerify = computed(() => this.verification.status() === VerificationStatus.NotVerified);
  protected readonly isVerified = computed(() => this.verification.status() === VerificationStatus.Verified);
  /** The address of the customer's record, once it has come. */
  private readonly known = signal({ email: '', status: VerificationStatus.NotVerified });

  constructor() {
    effect(() => {
      this.alertDataStore.isEmailVerified = this.isVerified();
    });
    void this.load();
  }

  /** An address is confirmed as it stands in the customer's record, and no other. */
  protected typeAddress(text: string): void {
    const { email, status } = this.known();
    this.verification.email.set(text);
    this.verification.status.set(text.trim() === email ? status : VerificationStatus.NotVerified);
    if (!this.isVerified()) this.form().email.set(false);
  }

  /** Whoever has typed an address means that one, not yet the alert. */
  protected confirmAddress(event: Event): void {
    if (!this.canVerify()) return;
    event.preventDefault();
    void this.verification.verify();
  }

  private async load(): Promise<void> {
    if (!(await this.verification.load())) return;
    this.known.set({ email: this.verification.email(), status: this.verification.status() });
    if (this.isVerified() && !this.form().editAlert) this.form().email.set(true);
  }
}
