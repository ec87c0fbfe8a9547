/*
 * Sends a new name for the portfolio that was passed in as dialog data. The input writes to
 * `name`, submitting the form calls `rename`, and the result either closes the dialog or puts a
 * message below the field. `isSending` locks the button in the meantime.
 */
import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { ManagedPortfolioRecord } from '@protocol/services/advisory-records';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AdvisoryRequests } from '../advisory-requests.service';

/** Gives a built portfolio another name. */
@Component({
  selector: 'app-rename-portfolio',
  imports: [FIELD],
  template: `
    <form class="dialog__body" (submit)="$event.preventDefault(); rename()">
      <app-field [label]="texts.NAME" [error]="errorMessage()">
        <input appInput cdkFocusInitial autocomplete="off" maxlength="50" [(appText)]="name" />
      </app-field>
      <button type="submit" class="btn btn--primary" [disabled]="isSending() || !name().trim()">
        {{ texts.SAVE }}
      </button>
    </form>
  `,
  styles: '.btn { margin-top: var(--sp-3); }',
})
export class RenamePortfolioComponent extends BaseWidgetComponent {
  protected readonly portfolio = inject<ManagedPortfolioRecord>(MAT_DIALOG_DATA);
  private readonly advisoryRequests = inject(AdvisoryRequests);
  /**
   * A copy for editing; the portfolio record itself is not changed here.
   */
  protected readonly name = signal(this.portfolio.name);
  protected readonly isSending = signal(false);
  protected readonly errorMessage = signal('');

  protected async rename(): Promise<void> {
    const name = this.name().trim();
    // The same condition as on the button, so that the method doesn't rely on the template: a name
    // of blanks, or a second call during the first, sends nothing.
    if (!name || this.isSending()) return;
    this.isSending.set(true);
    const request = { portfolioId: this.portfolio.portfolioId, name };
    const result = await this.advisoryRequests.change(RovoRequestTypes.PortfolioRename, request);
    // Released before the result is looked at, so that the customer can try again after a failure.
    this.isSending.set(false);
    const { ERROR_SENDING_RESPONSE_RETRY_LATER: failed, REQUEST_NOT_ANSWERED } = this.texts;
    // An `unknown` result gets its own text. Any other failure shows its reason, or the general
    // message if the reason is empty.
    if (result.kind === 'done') this.closeDialog();
    else this.errorMessage.set(result.kind === 'unknown' ? REQUEST_NOT_ANSWERED : result.reason || failed);
  }
}
