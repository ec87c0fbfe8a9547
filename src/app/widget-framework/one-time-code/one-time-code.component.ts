/*
 * Draws the field for the code and the button that sends another, while all state lives in the
 * `OneTimeCode` passed in. Typing goes into its form, and the button calls its `ask` and is
 * disabled as long as its lock holds. Confirming and sending are left to the parent, which learns
 * of the Enter key through `entered`.
 */
import { Component, computed, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { switchMap } from 'rxjs';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FIELD } from '../shared-controls/field.component';
import { OneTimeCode } from './one-time-code';

/** The field for a code that the customer was sent, and the way to another one. */
@Component({
  selector: 'app-one-time-code',
  imports: [FIELD, ReactiveFormsModule],
  template: `
    <form class="field" [formGroup]="code().form" (submit)="$event.preventDefault()">
      <app-field [label]="texts.ENTER_OTP" [describedBy]="describedBy()" [error]="problem()">
        <input
          appInput
          cdkFocusInitial
          class="num"
          inputmode="numeric"
          autocomplete="one-time-code"
          maxlength="20"
          formControlName="pinNumber"
          [id]="fieldId()"
          [readonly]="isLocked()"
          (keydown.enter)="entered.emit()"
        />
      </app-field>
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
  /** Id of what it confirms, which screen readers tell with it. */
  readonly describedBy = input<string>();
  readonly entered = output();

  protected readonly texts = injectTexts();
  /**
   * `touched` and `invalid` of a form are plain properties that no signal follows, so the events
   * of the form are turned into one. `switchMap` changes over to the new form when another `code`
   * is passed in.
   */
  private readonly formEvent = toSignal(toObservable(this.code).pipe(switchMap(({ form }) => form.events)));
  protected readonly problem = computed(() => {
    // Read only to depend on it: without this call the result would not be computed anew when
    // `confirm` marks an empty field as touched.
    this.formEvent();
    const { touched, invalid } = this.code().form;
    return touched && invalid ? this.texts.ENTER_VERIFICATION_CODE : undefined;
  });
}
