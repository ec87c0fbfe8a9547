import { Component, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ContactVerification } from '@app/stores/trading/user/contact-verification';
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
    <p>
      <app-verification-status [status]="verification().status()" [text]="task()" />
      {{ verification().lockText() }}
    </p>
  `,
  styles: `
    p {
      flex-basis: 100%;
      color: var(--text-3);
      font-size: var(--fs-small);
    }
  `,
})
export class ContactProofComponent {
  readonly verification = input.required<ContactVerification>();
  /** What the customer has to do, in place of the state. */
  readonly task = input('');
  readonly verify = output();

  protected readonly texts = injectTexts();
}
