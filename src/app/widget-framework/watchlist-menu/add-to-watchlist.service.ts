import { Injectable, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { SharedWatchlist, SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { MenuEntry } from '../grid/grid-owner';

type WatchedSymbol = Pick<StockEntity, 'exgStock'> & { readonly assetClass?: number };

/** The one way to add a symbol to a list of the customer: from rows, tiles, holdings and the header of a symbol. */
@Injectable({ providedIn: 'root' })
export class AddToWatchlist {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly notificationService = inject(NotificationService);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly texts = injectTexts();

  /** The lists that take the symbol, as a submenu. */
  getSubmenuItems(stock: StockEntity): readonly MenuEntry[] {
    return this.sharedWatchlists.getGeneralLists().map(list => ({
      name: list.watchListName,
      action: () => {
        this.addToCustomWatchlist(list, stock);
      },
    }));
  }

  addToCustomWatchlist(list: Pick<SharedWatchlist, 'id'>, stock: WatchedSymbol): void {
    const { MESSAGE, BTN_OK } = this.texts;
    const content = this.texts[this.add(list, stock)];
    this.dialogRenderService.open('dialogBox', { title: MESSAGE, content, btnLabel1: BTN_OK });
  }

  /** The same with a message that needs no click, for who goes on typing. */
  addQuietly(list: Pick<SharedWatchlist, 'id'>, stock: WatchedSymbol): void {
    const outcome = this.add(list, stock);
    const panelClass = outcome === 'SYMBOL_ADDED_TO_WATCHLIST' ? 'snack-success' : 'snack-info';
    this.notificationService.notify(NotificationTypes.SnackBar, { data: this.texts[outcome], panelClass });
  }

  /** Finds the list by its id: since the menu was made, another screen may have moved or deleted it. */
  private add({ id }: Pick<SharedWatchlist, 'id'>, { assetClass, exgStock }: WatchedSymbol): TranslationKey {
    const isCrypto = assetClass === Number(AssetClassTypes.Crypto);
    if (this.sharedWatchlists.pathOf(id) === undefined) return 'WATCHLIST_IS_GONE';
    const isAdded = this.sharedWatchlists.addToSharedWatchlist(id, exgStock, isCrypto);
    return isAdded ? 'SYMBOL_ADDED_TO_WATCHLIST' : 'SYMBOL_ALREADY_EXISTS_IN_WL';
  }
}
