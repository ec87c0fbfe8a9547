import { Component, inject, output, signal } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogTitle, MatDialogRef } from '@angular/material/dialog';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { LocalizationService } from '@app/core/localization/localization.service';
import { TradeService } from '@app/core/trade/trade.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SingleClickDirective } from '../ticket/single-click.directive';

/** Says before a market order that the prices on screen are late. Its dialog closes with true when he goes on. */
@Component({
  selector: 'app-delayed-feed-disclaimer-content',
  imports: [MatButtonModule, MatCheckbox, MatDialogTitle, SingleClickDirective],
  template: `
    @if (isDialog) {
      <h2 mat-dialog-title>{{ texts.DISCLAIMER }}</h2>
    } @else {
      <h3 class="title">{{ texts.DISCLAIMER }}</h3>
    }
    <div class="step">
      <p>{{ texts.DELAYED_ORDER_CONFIRM_DISCLAIMER_TXT }}</p>
      <mat-checkbox [checked]="isHidden()" (change)="isHidden.set($event.checked)">
        {{ texts.DONT_SHOW_THIS_MSG }}
      </mat-checkbox>
      <div class="actions">
        <button matButton="outlined" type="button" (appSingleClick)="onResetClick()">{{ texts.EDIT }}</button>
        <button matButton="filled" type="button" (appSingleClick)="proceed()">{{ texts.PROCEED }}</button>
      </div>
    </div>
  `,
  styleUrl: '../confirmation/order-confirmation.component.scss',
})
export class DelayedFeedDisclaimerContentComponent {
  /** Inside a ticket: true when the customer goes on. */
  readonly answered = output<boolean>();

  protected readonly isHidden = signal(false);
  private readonly dialogRef = inject(MatDialogRef, { optional: true });
  private readonly localizationService = inject(LocalizationService);
  private readonly tradeService = inject(TradeService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  /** A ticket in a dialog has no such data for its parts. */
  protected readonly isDialog = !!inject<{ isDisclaimer?: boolean } | null>(MAT_DIALOG_DATA, { optional: true })
    ?.isDisclaimer;

  protected get texts() {
    return this.localizationService.language;
  }

  onResetClick(): void {
    this.leave(false);
  }

  protected proceed(): void {
    if (this.isHidden()) {
      const disclaimerVisibilityStatus = 0;
      this.tradeUserDataStore.disclaimerVisibilityStatus = disclaimerVisibilityStatus;
      this.tradeService.sendToTrade(TradeRequests.DisclaimerVisibilityUpdate, TradeBackends.TRS, {
        disclaimerVisibilityStatus,
      });
    }
    this.leave(true);
  }

  private leave(goesOn: boolean): void {
    if (this.isDialog) this.dialogRef?.close(goesOn);
    else this.answered.emit(goesOn);
  }
}
