import { Component, computed, inject, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { WatchlistKind } from '@app/constants/watchlists';
import { NotificationTypes } from '@app/core/events/notification-types';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { StoreWatchlists } from '@app/core/preferences/store-watchlists.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WatchlistLibrary } from '../lists/watchlist-library.service';
import '../page/watchlist-messages';

/** Makes a list, which the watchlist that has asked for it shows then; with `invokeFromStore` one of the investment store. */
@Component({
  selector: 'app-create-watchlist',
  imports: [FIELD, SelectFieldComponent],
  templateUrl: './create-watchlist.component.html',
  styleUrl: './create-watchlist.component.scss',
  host: { class: 'window-view' },
})
export class CreateWatchlistComponent extends BaseWidgetComponent {
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly tradeHelperService = inject(TradeHelperService);

  private readonly storeWatchlists = inject(StoreWatchlists);
  private readonly libraryLists = inject(WatchlistLibrary).ownLists;

  private readonly opening: Readonly<Record<string, unknown>> = { ...this.queryParams, ...this.popupData };
  protected readonly invokeFromStore = String(this.opening['invokeFromStore']) === 'true';
  protected readonly ownLists = this.invokeFromStore ? this.storeWatchlists.lists : this.libraryLists;
  protected readonly newWatchlistName = signal(this.invokeFromStore ? this.texts.STORE_WATCHLIST : '');
  /** As lists store it. */
  protected readonly selectedWLType = signal(
    this.opening['selectedWLType'] === WatchlistKind.FixedIncome ? String(WatchlistKind.FixedIncome) : '',
  );
  protected readonly watchlistTypes = computed(() => [
    { value: '', viewValue: this.texts.GENERAL },
    { value: String(WatchlistKind.FixedIncome), viewValue: this.texts.FIXED_INCOME },
  ]);

  protected get isFixedIncomeEnabled(): boolean {
    return !this.invokeFromStore && this.tradeHelperService.isFixedIncomeEnabled();
  }

  protected createWatchlist(): void {
    const [watchlistName, selectedWLType] = [this.newWatchlistName().trim(), this.selectedWLType()];
    if (!watchlistName) {
      this.showSnackBar(this.texts.WATCHLIST_NAME_CANNOT_BE_EMPTY, 'snack-warning');
      return;
    }
    const watchlist = this.invokeFromStore
      ? this.storeWatchlists.create(watchlistName)
      : this.sharedWatchlists.create(watchlistName, selectedWLType);
    if (!watchlist) {
      this.showSnackBar(this.texts.DUPLICATE_NAME, 'snack-fail');
      return;
    }
    if (!this.invokeFromStore) {
      this.notificationService.notify(NotificationTypes.CreateEditWatchlist, {
        isCreateMode: true,
        watchlist,
        watchlistName,
        selectedWLType,
        invokedOutletId: this.outletId,
      });
    }
    this.showSnackBar(this.texts.WATCHLIST_CREATE_SUCCESS, 'snack-success');
    if (this.dialogPlace.dialogRef) this.closeDialog();
    else this.navigationService.navigateToRootView(this.invokeFromStore ? WidgetTypes.Store : WidgetTypes.WatchList);
  }
}
