import { Component, computed, inject, input } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { isolatePercentages } from '@app/core/formatting/isolate';
import { injectTexts } from '@app/core/localization/inject-texts';
import { BondProfileEntity } from '@app/stores/market-data/profiles/bond-profile-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PartsMarkComponent } from '@app/widget-framework/small-screens/parts-mark.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';
import { ListWindows } from '@app/widget-framework/watchlist-menu/list-windows.service';
import { UserState } from '@auth/user-state';
import { FixedIncomeInquiryComponent } from './fixed-income-inquiry.component';

/** Names a bond and its issuer, and offers what can be done with it. */
@Component({
  selector: 'app-fixed-income-profile-header',
  imports: [IconButtonComponent, MatMenuTrigger, MenuPanelComponent, PartsMarkComponent, WidgetSymbolSearchComponent],
  templateUrl: './fixed-income-profile-header.component.html',
  styleUrl: './fixed-income-profile-header.component.scss',
})
export class FixedIncomeProfileHeaderComponent {
  readonly storeObj = input.required<BondProfileEntity>();
  readonly stock = input.required<StockEntity>();
  /** On a page of its own another bond can be looked for. */
  readonly hasSearch = input(false);
  /** On paper nothing can be done with it. */
  readonly isPreviewMode = input(false);

  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly listedProducts = inject(StoreWatchListDataStore);
  private readonly listWindows = inject(ListWindows);
  protected readonly texts = injectTexts();

  protected readonly showInquiryButton = !inject(EntitlementService).isRefused('storeBondProfileInq');
  protected readonly exchangeList = UserState.getInstance().fixedIncomeExchangeList;
  protected readonly allowedTclTypes = [InstrumentTypeKey.FixedIncome];
  protected readonly names = computed(() => {
    const { bondName, dispCode, issuer } = this.storeObj().live();
    return {
      title: isolatePercentages(bondName || dispCode),
      note: [issuer, bondName && dispCode].filter(Boolean).join(' · '),
    };
  });
  /** Told by the lists of the store alone. */
  protected readonly isFractional = computed(() => !!this.listedProducts.find(this.storeObj().key)?.live().fractional);
  protected readonly fixedIncomeWatchLists = computed((): readonly MenuEntry[] => {
    const stock = this.stock().live();
    const lists = this.addToWatchlist.listsForBond(stock);
    const entries = this.addToWatchlist.getSubmenuItems(stock, lists);
    return lists.some(({ isStoreWL }) => !isStoreWL) ? entries : [...entries, this.newList()];
  });

  protected onInquiryClick(): void {
    const data = { mainTitle: 'INQUIRY', storeObj: this.storeObj() };
    this.dialogRenderService.open(FixedIncomeInquiryComponent, data, 'settings', { isForm: true });
  }

  private newList(): MenuEntry {
    return {
      name: this.texts.NEW_WATCHLIST,
      action: () => {
        this.listWindows.openNewForBonds();
      },
    };
  }
}
