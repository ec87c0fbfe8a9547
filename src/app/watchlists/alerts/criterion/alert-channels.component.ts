/*
 * Lets the customer choose the channels of an alert and confirm the address for mails. The ticks
 * live in the parent's AlertForm, the address and its status in EmailVerification, and an effect
 * copies the status to the alerts store, where the channel icons read it. The address is loaded
 * once, on creation.
 */
import { Component, computed, effect, inject, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { VerificationStatus } from '@app/stores/trading/user/contact-verification';
import { EmailVerification } from '@app/stores/trading/user/email-verification';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { VerificationStatusComponent } from '@app/widget-framework/verification-status/verification-status.component';
import { AlertForm } from './alert-form';

/** How an alert reaches the customer. Mails go to an address that he has confirmed. */
@Component({
  selector: 'app-alert-channels',
  imports: [FIELD, MatCheckbox, VerificationStatusComponent],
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
  protected readonly isVerified = computed(() => this.verification.status() === VerificationStatus.Verified);

  constructor() {
    // It runs again whenever the status changes, so an address that is typed or confirmed here
    // also counts for the icons in the list.
    effect(() => {
      this.alertDataStore.isEmailVerified = this.isVerified();
    });
    void this.load();
  }

  /** An address is confirmed as it stands in the customer's record, and no other. */
  protected typeAddress(text: string): void {
    // The text goes in before the status is read, so that the question is about the new address.
    // Typing the confirmed one again doesn't bring the tick back.
    this.verification.contact.set(text);
    if (!this.isVerified()) this.form().email.set(false);
  }

  /** Whoever has typed an address means that one, not yet the alert. */
  protected confirmAddress(event: Event): void {
    // With nothing to verify, the event keeps its usual effect.
    if (!this.verification.canVerify()) return;
    event.preventDefault();
    void this.verification.verify();
  }

  private async load(): Promise<void> {
    // The form is read only after this wait: while the constructor runs, the required input has no
    // value yet.
    if (!(await this.verification.load())) return;
    // A new alert gets mail as soon as the address proves confirmed; a stored one keeps the
    // channels it has.
    if (this.isVerified() && !this.form().editAlert) this.form().email.set(true);
  }
}
