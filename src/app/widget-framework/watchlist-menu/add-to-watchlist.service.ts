import { Injectable, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { WatchlistKind } from '@app/constants/watchlists';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { SharedWatchlist, SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { StoreWatchlists } from '@app/core/preferences/store-watchlists.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { MenuEntry } from '../grid/grid-owner';

type ChosenList = Pick<SharedWatchlist, 'id' | 'isStoreWL'>;
type ProductCodes = Pick<StockEntity, 'tcl1' | 'tcl2'>;
type WatchedSymbol = Pick<StockEntity, 'exgStock'> & { readonly assetClass?: number };

/** The one way to add a symbol to a list of the customer: from rows, tiles, holdings and the header of a symbol. */
@Injectable({ providedIn: 'root' })
export class AddToWatchlist {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly notificationService = inject(NotificationService);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly storeMenu = inject(StoreMenu);
  private readonly storeWatchlists = inject(StoreWatchlists);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);

  /** Those that take the symbol; of a product the list of the investment store comes first. */
  listsFor(product: ProductCodes): readonly SharedWatchlist[] {
    const isProduct = this.tradeHelperService.getVisibilityLevelFromSymbolTcl(product.tcl1, product.tcl2) > 0;
    const ofStore = isProduct && this.storeMenu.isActivated() ? [this.storeWatchlists.offered()] : [];
    return [...ofStore, ...this.sharedWatchlists.getGeneralLists()];
  }

  /** Where a bond goes: into lists of bonds, which the menus of rows leave out. */
  listsForBond(bond: ProductCodes): readonly SharedWatchlist[] {
    const ofStore = this.listsFor(bond).filter(({ isStoreWL }) => isStoreWL);
    const ofBonds = this.sharedWatchlists.lists().filter(({ type }) => type === String(WatchlistKind.FixedIncome));
    return [...ofStore, ...ofBonds];
  }

  /** The same as a submenu. */
  getSubmenuItems(stock: WatchedSymbol & ProductCodes, lists = this.listsFor(stock)): readonly MenuEntry[] {
    return lists.map(list => ({
      name: list.watchListName,
      action: () => {
        this.addToCustomWatchlist(list, stock);
      },
    }));
  }

  addToCustomWatchlist(list: ChosenList, stock: WatchedSymbol): void {
    const { MESSAGE, BTN_OK } = this.texts;
    const content = this.texts[this.add(list, stock)];
    this.dialogRenderService.open('dialogBox', { title: MESSAGE, content, btnLabel1: BTN_OK });
  }

  /** The same with a message that needs no click, for who goes on typing. */
  addQuietly(list: ChosenList, stock: WatchedSymbol): void {
    const outcome = this.add(list, stock);
    const panelClass = outcome === 'SYMBOL_ADDED_TO_WATCHLIST' ? 'snack-success' : 'snack-info';
    this.notificationService.notify(NotificationTypes.SnackBar, { data: this.texts[outcome], panelClass });
  }

  /** Finds the list by its id: since the menu was made, another screen may have moved or deleted it. */
  private add({ id, isStoreWL }: ChosenList, { assetClass, exgStock }: WatchedSymbol): TranslationKey {
    if (isStoreWL) {
      return this.storeWatchlists.add(exgStock) ? 'SYMBOL_ADDED_TO_WATCHLIST' : 'SYMBOL_ALREADY_EXISTS_IN_WL';
    }
    const isCrypto = assetClass === Number(AssetClassTypes.Crypto);
    if (this.sharedWatchlists.pathOf(id) === undefined) return 'WATCHLIST_IS_GONE';
    const isAdded = this.sharedWatchlists.addToSharedWatchlist(id, exgStock, isCrypto);
    return isAdded ? 'SYMBOL_ADDED_TO_WATCHLIST' : 'SYMBOL_ALREADY_EXISTS_IN_WL';
  }
}
