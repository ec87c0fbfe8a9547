/*
 * Shows a message in green or red with a button that leads back to the login. Both inputs are
 * plain fields with defaults, and the colour is worked out from the status each time the template
 * reads it.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { LoginCardComponent } from '../login/login-card.component';

/** Says how something ended that began before the login. Whoever leads here hands the message over as route data. */
@Component({
  selector: 'app-status-message',
  imports: [LoginCardComponent],
  template: `
    <app-login-card>
      <p class="login__text" role="status" [class]="isSuccess ? 'green-text' : 'red-text'">{{ statusMessage }}</p>
      <p class="login__text">
        <button type="button" class="btn btn--large btn--wide" (click)="onClickGoBack()">
          {{ texts.BTN_GO_BACK }}
        </button>
      </p>
    </app-login-card>
  `,
})
export class StatusMessageComponent extends BaseWidgetComponent {
  statusMessage = '';
  /**
   * With the default of 0 a message that comes without a status shows in red.
   */
  isSuccessStatus: number | boolean = 0;

  private readonly router = inject(Router);

  protected get isSuccess(): boolean {
    // Number brings both types to one scale: true and 1 give 1 and mean success, while false, 0 or
    // a number such as 2 don't.
    return Number(this.isSuccessStatus) === 1;
  }

  protected onClickGoBack(): void {
    void this.router.navigate(['login']);
  }
}
