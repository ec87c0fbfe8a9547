import { Component, Injector, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { readFacts } from '@app/widget-framework/grid/columns';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { requestFacts } from './request-columns';

const messages = { answered: 'snack-success', refused: 'snack-fail', silent: 'snack-warning' } as const;

/** The last look at a request for money before it is cancelled. */
@Component({
  selector: 'app-cancel-request-dialog',
  imports: [MatButton, TradingPasswordComponent],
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
  private readonly tradeInquiries = inject(TradeInquiries);
  protected readonly password = new TradingPassword('CancelRequestDialogComponent');
  protected readonly isSending = signal(false);
  protected readonly facts = computed(() => readFacts(requestFacts, this.popupData, this.injector));

  async onClickCancelRequest(): Promise<void> {
    if (this.isSending()) return;
    this.isSending.set(true);
    const given = await this.password.confirm();
    if (given) await this.send(given.hash);
    this.isSending.set(false);
  }

  private async send(passwordHash: string | undefined): Promise<void> {
    const { requestId, type } = this.popupData;
    const outcome = await this.tradeInquiries.ask(TradeRequests.CancelTradeRequest, { requestId, type }, passwordHash);
    this.password.settle(outcome);
    this.tell(outcome);
    if (outcome?.kind === 'silent') void outcome.late.then(answer => this.tell(answer));
    this.closeDialog();
  }

  private tell(outcome: InquiryOutcome | undefined): void {
    if (!outcome) return;
    const text = outcome.kind === 'answered' ? this.texts.REQUEST_CANCELLED : outcome.reason;
    this.showSnackBar(text, messages[outcome.kind]);
  }
}
