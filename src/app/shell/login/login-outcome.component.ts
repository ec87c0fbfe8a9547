import { Component, input } from '@angular/core';

/** What became of the last attempt, below the form of a login card. */
@Component({
  selector: 'app-login-outcome',
  template: `
    @if (text()) {
      <p
        class="login__message"
        role="status"
        [class.login_success_msg]="isSuccess()"
        [class.login_error_msg]="!isSuccess()"
      >
        {{ text() }}
      </p>
    }
  `,
  styles: ':host { display: contents; }',
})
export class LoginOutcomeComponent {
  readonly text = input<string | null>();
  readonly isSuccess = input(false);
}
