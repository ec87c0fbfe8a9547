import { Injectable, inject } from '@angular/core';
import { SymbolKey } from '@protocol/price/symbol-key';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StoreWatchlists } from '@app/core/preferences/store-watchlists.service';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';

/** How products leave the customer's own list in the store: entries for the menu of each of them. */
@Injectable({ providedIn: 'root' })
export class OwnListEntries {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly storeWatchlists = inject(StoreWatchlists);
  private readonly texts = injectTexts();

  entriesFor({ exgStock }: { readonly exgStock: SymbolKey }): readonly MenuEntry[] {
    const remove = () => {
      this.storeWatchlists.remove(exgStock);
    };
    return [
      { name: this.texts.REMOVE_FROM_WATCHLIST, icon: 'minus', action: remove },
      { name: this.texts.REMOVE_ALL_PRODUCTS, icon: 'fa-trash', action: () => void this.removeAll() },
    ];
  }

  private async removeAll(): Promise<void> {
    const { BTN_CANCEL, REMOVE_ALL_PRODUCTS, REMOVE_ALL_PRODUCTS_QUESTION } = this.texts;
    const { watchListName, displayWLName = watchListName } = this.storeWatchlists.offered();
    const isMeant = await this.dialogRenderService.ask({
      title: REMOVE_ALL_PRODUCTS,
      content: REMOVE_ALL_PRODUCTS_QUESTION.replace('|NAME|', () => displayWLName),
      btnLabel1: REMOVE_ALL_PRODUCTS,
      btnLabel2: BTN_CANCEL,
    });
    if (isMeant) this.storeWatchlists.removeAll();
  }
}
