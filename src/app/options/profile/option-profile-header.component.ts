/*
 * Derives what the header of an option profile shows from two inputs, the contract and its share,
 * and passes the user's choices on to tickets, watchlists and popups. The derived values are
 * computed signals, so they are worked out again when an input or another signal they read
 * changes. The share is optional, and whatever needs it has to cope with `undefined`.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatMenuTrigger } from '@angular/material/menu';
import { OrderSides } from '@protocol/codes/orders';
import { symbolKey } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SymbolPopups, SymbolView } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';
import { moneynessText } from './moneyness';

/** Where a contract stands against its share, whether the customer has it, and what he can do with it. */
@Component({
  selector: 'app-option-profile-header',
  imports: [IconButtonComponent, MatMenuTrigger, MenuPanelComponent],
  templateUrl: './option-profile-header.component.html',
  styleUrl: './option-profile-header.component.scss',
})
export class OptionProfileHeaderComponent {
  /**
   * Angular throws when a required input is read before it is bound. The computed values below are
   * lazy, so they don't touch it while the component is being created.
   */
  readonly symbol = input.required<StockEntity>();
  readonly underlyingsymbol = input<StockEntity>();

  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly orderTickets = inject(OrderTickets);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  protected readonly texts = injectTexts();

  /**
   * Without a share, or without its last price, 0 goes in as the share price. `moneynessText`
   * answers that with `NO_NUMBER` and never divides by it.
   */
  readonly moneyness = computed(() =>
    moneynessText(this.symbol().live(), this.underlyingsymbol()?.live().lastTradePrice ?? 0, this.texts),
  );
  /** Bought or written, in any portfolio. */
  readonly isPosition = computed(() => {
    const { exchangeCode, symbolCode } = this.symbol();
    // The list is searched for a key, not for an entity, so exchange and symbol code have to be
    // joined by `symbolKey` first.
    return this.portfolioDataStore.getPortfolioSymbolList(AllOption.All).includes(symbolKey(exchangeCode, symbolCode));
  });
  protected readonly watchlists = computed(() => this.addToWatchlist.getSubmenuItems(this.symbol()));
  protected readonly canTrade = computed(() => this.orderTickets.takesOption(this.symbol().live()));
  /**
   * False as long as no share is known, so a view is never offered without a symbol to show in it.
   */
  protected readonly canShowUnderlying = computed(() => {
    const stock = this.underlyingsymbol();
    const view: SymbolView = this.isPhone ? WidgetTypes.DetailQuote : WidgetTypes.StockProfile;
    return !!stock && this.symbolPopups.canOpen(view, stock);
  });

  invokeUnderlyingStockProfile(): void {
    const stock = this.underlyingsymbol();
    if (stock) this.symbolPopups.openView(WidgetTypes.StockProfile, stock);
  }

  /**
   * The ticket starts on the buying side. `void` marks that nothing here waits for it to open.
   */
  invokeOptionOrderTicket(): void {
    void this.orderTickets.openOptionTicket(this.symbol(), { orderSide: OrderSides.Buy });
  }
}
