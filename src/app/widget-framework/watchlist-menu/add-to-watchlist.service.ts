import { Injectable, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { SharedWatchlist, SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { MenuEntry } from '../grid/grid-owner';

/** The one way to add a symbol to a list of the customer: from rows, tiles, holdings and the header of a symbol. */
@Injectable({ providedIn: 'root' })
export class AddToWatchlist {
  private readonly dialogRenderService = inject(DialogRenderService);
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

  /** Finds the list by its id: since the menu was made, another screen may have moved or deleted it. */
  addToCustomWatchlist({ id }: Pick<SharedWatchlist, 'id'>, { assetClass, exgStock }: StockEntity): void {
    const isCrypto = assetClass === Number(AssetClassTypes.Crypto);
    const isThere = this.sharedWatchlists.pathOf(id) !== undefined;
    const isAdded = isThere && this.sharedWatchlists.addToSharedWatchlist(id, exgStock, isCrypto);
    this.tell(isThere ? (isAdded ? 'SYMBOL_ADDED_TO_WATCHLIST' : 'SYMBOL_ALREADY_EXISTS_IN_WL') : 'WATCHLIST_IS_GONE');
  }

  private tell(outcome: TranslationKey): void {
    const { MESSAGE, BTN_OK } = this.texts;
    this.dialogRenderService.open('dialogBox', { title: MESSAGE, content: this.texts[outcome], btnLabel1: BTN_OK });
  }
}
