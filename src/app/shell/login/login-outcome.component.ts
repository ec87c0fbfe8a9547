import { Component, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NewerVersion } from '@app/core/navigation/newer-version.service';

/** What became of the last attempt, below the form of a login card. */
@Component({
  selector: 'app-login-outcome',
  template: `
    @if (newerVersion.isNeeded()) {
      <p class="login__message" role="status">{{ texts.VERSION_UPDATE_RELOAD }}</p>
      <p class="login__message">
        <button type="button" class="btn" (click)="newerVersion.load()">{{ texts.USE_NEWER_VERSION }}</button>
      </p>
    } @else if (text()) {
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

  protected readonly newerVersion = inject(NewerVersion);
  protected readonly texts = injectTexts();
}
