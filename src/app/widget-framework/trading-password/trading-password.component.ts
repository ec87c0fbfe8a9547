import { Component, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradingPassword } from './trading-password';

/** The field for the trading password, where the customer must type it: for orders, money and settings. */
@Component({
  selector: 'app-trading-password',
  imports: [MatInputModule, ReactiveFormsModule],
  template: `
    @if (password().isTyped) {
      <form class="field" [formGroup]="password().form" (submit)="$event.preventDefault()">
        <label [for]="fieldId()">{{ texts.TRADING_PASSWORD }}</label>
        <mat-form-field>
          <input
            matInput
            cdkFocusInitial
            type="password"
            autocomplete="off"
            formControlName="password"
            [id]="fieldId()"
            [readonly]="isLocked()"
            (keydown.enter)="entered.emit()"
          />
          @if (password().isHintShown) {
            <mat-hint>{{ texts.PASSWORD_VALID_FOR_SESSION }}</mat-hint>
          }
        </mat-form-field>
      </form>
    }
  `,
})
export class TradingPasswordComponent {
  readonly password = input.required<TradingPassword>();
  /** What is sent with it is on the way. */
  readonly isLocked = input(false);
  readonly fieldId = input.required<string>();
  readonly entered = output();

  protected readonly texts = injectTexts();
}
