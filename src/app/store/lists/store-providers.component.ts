/*
 * Shows the providers of the store's products as rows of buttons, built from the price master
 * data. Country codes become names while the list is computed, so the template needs no lookup of
 * its own. A click hands the provider's id to a list page as the manager parameter, and that page
 * narrows its products to it. Which list opens depends on the pages of the store menu.
 */
import { Component, computed, inject } from '@angular/core';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { listOfView } from './product-list';

/** Who manages the products of the store. Each one leads to all of his products. */
@Component({
  selector: 'app-store-providers',
  imports: [DataStateComponent, IconComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header>
        <h1 class="widget-title">{{ texts.PROVIDERS }}</h1>
      </widget-header>
      <widget-body>
        @for (provider of providers(); track provider.id) {
          <button type="button" (click)="showProducts(provider.id)">
            <b class="grow">{{ provider.shortDesc }}</b>
            <span class="muted">{{ provider.countryName }}</span>
            <app-icon name="uni-angle-right icon--small" />
          </button>
        } @empty {
          <app-data-state state="none" />
        }
      </widget-body>
    </widget-holder>
  `,
  styles: `
    button {
      display: flex;
      align-items: center;
      gap: var(--sp-2);
      width: 100%;
      min-height: var(--row-two-line);
      padding-inline: var(--sp-3);
      border-bottom: 1px solid var(--line-1);
    }
    button:hover {
      background: var(--hover);
    }
    b {
      font-weight: var(--fw-strong);
    }
  `,
})
export class StoreProvidersComponent extends BaseWidgetComponent {
  private readonly masterDataStore = inject(PriceMasterDataStore);
  private readonly storeMenu = inject(StoreMenu);

  /**
   * While the country names are absent, or when a code is not among them, the row shows the code
   * itself. Each provider is spread into a new object, so the records of the store stay unchanged.
   */
  protected readonly providers = computed(() => {
    const countries = this.masterDataStore.getCountryMeta();
    const providers = this.masterDataStore.metaSegments.get(MasterDataSegment.StoreProviders);
    return providers.map(provider => ({ ...provider, countryName: countries?.[provider.country] ?? provider.country }));
  });

  protected showProducts(manager: string): void {
    // There is no list of all where one kind is sold.
    const list = this.storeMenu.pages().find(view => view === WidgetTypes.StoreList || listOfView(view).kind);
    // The first page of the menu that is the full list or has a kind is taken, so the order of the
    // menu decides. With no such page the full list is opened.
    void this.navigationService.navigateToChildView(list ?? WidgetTypes.StoreList, { manager });
  }
}
