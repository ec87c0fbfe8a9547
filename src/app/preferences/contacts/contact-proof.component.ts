import { Component, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ContactVerification, VerificationStatus } from '@app/stores/trading/user/contact-verification';
import { VerificationStatusComponent } from '@app/widget-framework/verification-status/verification-status.component';

/** The field of a contact with the button that has it confirmed, and below it how far that is. */
@Component({
  selector: 'app-contact-proof',
  imports: [VerificationStatusComponent],
  template: `
    <ng-content />
    @if (verification().canVerify()) {
      <button type="button" class="btn" [disabled]="verification().lock.isLocked()" (click)="verify.emit()">
        {{ texts.BTN_VERIFY }}
      </button>
    }
    <p [class.is-pending]="verification().status() === Pending">
      <app-verification-status [status]="verification().status()" [text]="task()" />
      {{ verification().lockText() }}
      @if (isUnsaved() && verification().status() !== NotVerified) {
        <span class="orange-text">{{ texts.CONTACT_UNSAVED }}</span>
      }
    </p>
  `,
  styles: `
    p {
      flex-basis: 100%;
      color: var(--text-3);
      font-size: var(--fs-small);
    }
    /* Another code is offered a second later: the button below must not move away from under the hand. */
    .is-pending {
      min-height: 2lh;
    }
  `,
})
export class ContactProofComponent {
  readonly verification = input.required<ContactVerification>();
  /** What the customer has to do, in place of the state. */
  readonly task = input('');
  /** Confirmed or not, it is lost unless the customer saves it. */
  readonly isUnsaved = input(false);
  readonly verify = output();

  protected readonly NotVerified = VerificationStatus.NotVerified;
  protected readonly Pending = VerificationStatus.Pending;
  protected readonly texts = injectTexts();
}
