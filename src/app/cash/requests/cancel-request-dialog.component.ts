/*
 * Shows the facts of a cash request a last time, takes the trading password and sends the
 * cancellation. onClickCancelRequest() guards against a second click and gets the password
 * confirmed; only then does send() pass on its hash, hand the outcome back to the password and
 * close the dialog. The request comes in as popupData, from whoever opens the dialog.
 */
import { Component, Injector, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { TradeRequests } from '@protocol/trade/requests';
import { Change } from '@app/stores/trading/submission/change';
import { isolate } from '@app/core/formatting/isolate';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { readFacts } from '@app/widget-framework/grid/columns';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { requestFacts } from './request-columns';

/** The last look at a request for money before it is cancelled. */
@Component({
  selector: 'app-cancel-request-dialog',
  imports: [FactComponent, MatButton, TradingPasswordComponent],
  templateUrl: './cancel-request-dialog.component.html',
  styles: `
    app-trading-password {
      display: block;
      margin-top: var(--sp-3);
    }
  `,
})
export class CancelRequestDialogComponent extends BaseWidgetComponent {
  declare readonly popupData: CashRequestRecord;

  private readonly injector = inject(Injector);
  protected readonly password = new TradingPassword('CancelRequestDialogComponent');
  protected readonly isSending = signal(false);
  /**
   * A computed runs after construction, when inject() has no context to work in, so the injector
   * is caught in a field and handed over.
   */
  protected readonly facts = computed(() => readFacts(requestFacts, this.popupData, this.injector));
  private readonly change = new Change({
    // Relies on the order of requestFacts: date, type, then amount and currency, which are joined
    // into one piece. Facts reading "1 May", "Deposit", "1,500" and "KWD" become the three pieces
    // "1 May", "Deposit" and "1,500 KWD". A column put in elsewhere would shift them.
    name: () => {
      const [date = '', type = '', ...money] = this.facts().map(({ text }) => text);
      return [date, type, money.join(' ')].map(isolate).join(' ');
    },
    accepted: 'REQUEST_CANCELLED',
    refused: 'REQUEST_NOT_CANCELLED',
  });

  async onClickCancelRequest(): Promise<void> {
    if (this.isSending()) return;
    // Set before the first await, so a second click in the same moment already finds it true and
    // sends nothing.
    this.isSending.set(true);
    const given = await this.password.confirm();
    // Without a confirmed password nothing is sent and the dialog stays open, ready for another
    // try.
    if (given) await this.send(given.hash);
    this.isSending.set(false);
  }

  private async send(passwordHash: string | undefined): Promise<void> {
    const { requestId, type } = this.popupData;
    // The request is named by its id and type alone. The dialog closes after a refusal too, so the
    // customer learns of that from the message of the Change.
    this.password.settle(await this.change.send(TradeRequests.CancelTradeRequest, { requestId, type }, passwordHash));
    this.closeDialog();
  }
}
