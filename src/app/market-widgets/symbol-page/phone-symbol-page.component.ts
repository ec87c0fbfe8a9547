import { Component, inject, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { LayoutBaseComponent } from '@app/widget-framework/layouts/layout-base.component';
import { WidgetSymbolDetailsHeaderComponent } from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { ExgStock } from '@app/widget-framework/widget/widget-fields';

/** On phones everything about one symbol: its price, and below it the tabs with the rest. */
@Component({
  selector: 'app-phone-symbol-page',
  imports: [RouterOutlet, WidgetSymbolDetailsHeaderComponent],
  template: `
    <app-widget-symbol-details-header
      class="head"
      [stockObj]="stock()"
      [widgetId]="widgetId"
      [outletId]="outletId"
      [showNotifications]="false"
    />
    <router-outlet
      (activate)="onActivate($event)"
      (deactivate)="onDeactivate()"
      (attach)="onAttach($event)"
      (detach)="onDetach($event)"
    />
  `,
  styles: '.head { padding: var(--sp-2) var(--sp-3); }',
})
export class PhoneSymbolPageComponent extends LayoutBaseComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly feeds = new PriceHold(inject(PriceService));

  protected readonly stock = signal<StockEntity | undefined>(undefined);

  protected override onSymbolChange(_previous: ExgStock | undefined, current: ExgStock): void {
    this.feeds.set(PriceMessageTypes.SnapshotSymbol, [current]);
    this.stock.set(this.exchangeDataStore.getOrAddStock(current));
    const [exchangeCode, symbolCode] = current;
    // so that the way back from a ticket leads to this symbol
    this.navigationService.updateParentData({ exchangeCode, symbolCode, headerTitle: symbolCode });
  }

  protected override onViewDisappear(): void {
    this.feeds.clear();
  }
}
