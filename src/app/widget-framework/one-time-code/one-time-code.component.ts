import { Component, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OneTimeCode } from './one-time-code';

/** The field for a code that the customer was sent, and the way to another one. */
@Component({
  selector: 'app-one-time-code',
  imports: [MatInputModule, ReactiveFormsModule],
  template: `
    <form class="field" [formGroup]="code().form" (submit)="$event.preventDefault()">
      <label [for]="fieldId()">{{ texts.ENTER_OTP }}</label>
      <mat-form-field>
        <input
          matInput
          class="num"
          inputmode="numeric"
          autocomplete="one-time-code"
          maxlength="10"
          formControlName="pinNumber"
          [id]="fieldId()"
          [readonly]="isLocked()"
          (keydown.enter)="entered.emit()"
        />
        <mat-error>{{ texts.ENTER_VERIFICATION_CODE }}</mat-error>
      </mat-form-field>
      <button
        type="button"
        class="link"
        [disabled]="isLocked() || code().isAsking() || code().lock.isLocked()"
        (click)="code().ask()"
      >
        {{ code().lock.resendText() }}
      </button>
    </form>
  `,
})
export class OneTimeCodeComponent {
  readonly code = input.required<OneTimeCode>();
  /** What is sent with it is on the way. */
  readonly isLocked = input(false);
  readonly fieldId = input.required<string>();
  readonly entered = output();

  protected readonly texts = injectTexts();
}
