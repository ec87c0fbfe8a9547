import { Component, inject, output, signal } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';

/** Says before a market order that the prices on screen are late.  */
@Component({
  selector: 'app-delayed-feed-disclaimer-content',
  imports: [MatButtonModule, MatCheckbox, SingleClickDirective],
  template: `
    <div class="step">
      <p role="alert">{{ texts.DELAYED_ORDER_CONFIRM_DISCLAIMER_TXT }}</p>
      <mat-checkbox [checked]="isHidden()" (change)="isHidden.set($event.checked)">
        {{ texts.DONT_SHOW_THIS_MSG }}
      </mat-checkbox>
      <div class="actions">
        <button matButton="outlined" type="button" (appSingleClick)="answered.emit(false)">{{ texts.EDIT }}</button>
        <button matButton="filled" type="button" cdkFocusInitial (appSingleClick)="proceed()">
          {{ texts.PROCEED }}
        </button>
      </div>
    </div>
  `,
  styleUrl: './order-confirmation.component.scss',
})
export class DelayedFeedDisclaimerContentComponent {
  /** True when the customer goes on. */
  readonly answered = output<boolean>();

  protected readonly isHidden = signal(false);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly texts = injectTexts();

  protected proceed(): void {
    if (this.isHidden()) {
      const disclaimerVisibilityStatus = 0;
      this.tradeUserDataStore.disclaimerVisibilityStatus = disclaimerVisibilityStatus;
      this.tradeService.sendToTrade(TradeRequests.DisclaimerVisibilityUpdate, TradeBackends.TRS, {
        disclaimerVisibilityStatus,
      });
    }
    this.answered.emit(true);
  }
}
