import { Component, ElementRef, afterRenderEffect, inject, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FIELD } from '../shared-controls/field.component';
import { TradingPassword } from './trading-password';

/** The field for the trading password, where the customer must type it: for orders, money and settings. */
@Component({
  selector: 'app-trading-password',
  imports: [FIELD, ReactiveFormsModule],
  template: `
    @if (password().isTyped) {
      <form [formGroup]="password().form" (submit)="$event.preventDefault()">
        <app-field
          [label]="texts.TRADING_PASSWORD"
          [describedBy]="describedBy()"
          [error]="password().refusal()?.reason"
          [hint]="password().isHintShown ? texts.PASSWORD_VALID_FOR_SESSION : undefined"
        >
          <input
            appInput
            cdkFocusInitial
            type="password"
            autocomplete="off"
            formControlName="password"
            [id]="fieldId()"
            [readonly]="isLocked()"
            (keydown.enter)="entered.emit()"
          />
        </app-field>
      </form>
    }
  `,
})
export class TradingPasswordComponent {
  readonly password = input.required<TradingPassword>();
  /** What is sent with it is on the way. */
  readonly isLocked = input(false);
  readonly fieldId = input.required<string>();
  /** Id of what it confirms, which screen readers tell with it. */
  readonly describedBy = input<string>();
  readonly entered = output();

  protected readonly texts = injectTexts();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      if (this.password().refusal()) element.querySelector('input')?.focus();
    });
  }
}
