/*
 * Heads a stock page with the symbol, its change in price and the actions open to the user. One
 * followed symbol feeds the derived signals, which are undefined until there is a symbol, while
 * the click handlers read it at the moment of the click and do nothing without one. Orders for
 * options go straight to the order tickets and other orders through the product purchases. A
 * symbol found by the search is not set here directly: it becomes the default symbol and is
 * announced by a notification.
 */
import { Component, Signal, computed, inject, linkedSignal, signal } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ImageSize } from '@protocol/codes/market-data';
import { OrderSides } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { formatSigned, signedPercentText } from '@app/core/formatting/number-text';
import { ValidateEmptyPipe } from '@app/core/formatting/text-pipes';
import { SharedWatchlist } from '@app/core/preferences/shared-watchlists.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { IconComponent } from '../icon/icon.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { NewOrder, OrderTickets } from '../order-tickets/order-tickets.service';
import { ProductPurchases } from '../order-tickets/product-purchases.service';
import { RecurringPaymentActions } from '../order-tickets/recurring-payment-actions.service';
import { DelayedChipComponent } from '../price-age/delayed-chip.component';
import { WidgetSymbolSearchComponent } from '../symbol-search-field/widget-symbol-search.component';
import { AddToWatchlist } from '../watchlist-menu/add-to-watchlist.service';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { followSymbol } from '../widget/follow-symbol';

/** The edition whose prices come from Asian exchanges. */
const ASIAN_EDITION = 'DUZUZUZ';

/** Names the symbol of the page below, changes it, and offers what can be done with it. */
@Component({
  selector: 'app-us-stock-header-page',
  imports: [
    DelayedChipComponent,
    FormatNumberFilterPipe,
    IconButtonComponent,
    IconComponent,
    MatMenuModule,
    ValidateEmptyPipe,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './us-stock-header-page.component.html',
  styleUrl: './us-stock-header-page.component.scss',
  host: { '[class.phone]': 'isMobileDevice' },
})
export class UsStockHeaderPageComponent extends BaseWidgetComponent {
  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly orderTickets = inject(OrderTickets);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly recurringPaymentDataStore = inject(RecurringPaymentDataStore);
  private readonly recurringPayments = inject(RecurringPaymentActions);
  private readonly tradeHelperService = inject(TradeHelperService);

  readonly symbol = followSymbol();
  /** Emptied when there is no image at the address. */
  readonly companyImageUrl = linkedSignal(() => {
    // Reading the symbol here ties the address to it: once emptied for one symbol, it is worked
    // out afresh for the next. Without a symbol, or with either code empty, there is no address.
    const { exchangeCode, symbolCode } = this.symbol() ?? {};
    if (!exchangeCode || !symbolCode) return undefined;
    return this.priceHelperService.getCompanyLogoUrl(ImageSize.Large, exchangeCode, symbolCode);
  });
  readonly sharedWatchlistArray = signal<readonly SharedWatchlist[]>([]);

  readonly assetClassIcon = this.ofSymbol(stock => {
    return `assets/images/${this.priceHelperService.getAssetClassIconFromTCL(stock)}.svg`;
  });
  /**
   * A symbol marked as unknown gives false without the trade helper being asked.
   */
  readonly isTradeEnabled = this.ofSymbol(stock => {
    return !stock.isUnknown && this.tradeHelperService.isTradeEnabledStock(stock);
  });
  readonly isRecurringPaymentEnabled = this.ofSymbol(stock => this.recurringPayments.canSetUp(stock));
  readonly isRecurringTabEntitled = this.ofSymbol(stock => this.recurringPayments.canShow(stock));
  /**
   * The strict comparison is between numbers, so an asset class held as a string would never
   * match.
   */
  protected readonly isOption = this.ofSymbol(({ assetClass }) => assetClass === Number(AssetClassTypes.Options));

  /**
   * Amount and percentage share one text with an en space between them, which HTML does not
   * collapse as it does ordinary spaces.
   */
  protected readonly change = this.ofSymbol(({ change, perChange, decimalPlaces }) => ({
    text: `${formatSigned(change, decimalPlaces)}\u2002${signedPercentText(perChange)}`,
    colour: conditionalClasses(change, 'green-text', 'red-text', 'blue-text', decimalPlaces),
  }));

  /**
   * Asked once, while the component is being created, so orderTickets has to be injected in a
   * field above this one. A later change of symbol does not ask again.
   */
  protected readonly hasOptionTicket = this.orderTickets.canOpen(WidgetTypes.OptionOrderTicket);

  /**
   * Any edition other than the Asian one gets the ME_DISCLAIMER text.
   */
  get disclaimerTooltipText(): string {
    return this.userState.buildFlavour === ASIAN_EDITION ? this.texts.ASIA_DISCLAIMER : this.texts.ME_DISCLAIMER;
  }

  loadOrderTicketPopup(order: NewOrder): Promise<void> {
    return this.productPurchases.trade(order);
  }

  invokeOptionsOrderTicket(side: OrderSides, stock: StockEntity): Promise<void> {
    return this.orderTickets.openOptionTicket(stock, { orderSide: side });
  }

  /** The whole page turns to the symbol, and in the workstation its tab takes the name. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    // Set before the notification goes out, so that a receiver that reads the default symbol
    // already finds the new one. Only the two codes are taken over, whatever else the reference
    // carries.
    this.userState.defaultSymbol = { exchangeCode, symbolCode };
    const change = { exchangeCode, symbolCode, noUpdateNeeded: true };
    this.notificationService.notify(NotificationTypes.SymbolChange, change);
  }

  protected onBuyClick(): void {
    this.trade(OrderSides.Buy);
  }

  protected onSellClick(): void {
    this.trade(OrderSides.Sell);
  }

  /**
   * Opens the option ticket on the buy side. There is no selling counterpart that leads to this
   * ticket.
   */
  protected onTradeClick(): void {
    const stock = this.symbol();
    if (stock) void this.invokeOptionsOrderTicket(OrderSides.Buy, stock);
  }

  protected navigateRecurringPaymentList(): void {
    this.recurringPayments.showList();
  }

  protected recurringPaymentDialog(): void {
    const stock = this.symbol();
    if (stock) void this.recurringPayments.setUp(stock);
  }

  /**
   * Takes the lists for the symbol of this moment. The signal does not follow the symbol by
   * itself, so this must be called again after a change, or the lists still belong to the previous
   * symbol.
   */
  protected readWatchlists(): void {
    const stock = this.symbol();
    this.sharedWatchlistArray.set(stock ? this.addToWatchlist.listsFor(stock) : []);
  }

  protected onAddToWatchlist(list: SharedWatchlist): void {
    const stock = this.symbol();
    if (stock) this.addToWatchlist.addToCustomWatchlist(list, stock);
  }

  protected override onInit(): void {
    this.readWatchlists();
    // The subscriptions are requested only for users entitled to them.
    if (this.recurringPaymentDataStore.isEntitled) this.recurringPaymentDataStore.getRecurringSubscriptionData();
  }

  /**
   * Shared by the buy and sell buttons. The order carries the two codes and the side, not the
   * stock itself, and the promise is deliberately left unawaited, so a click returns at once.
   */
  private trade(orderSide: OrderSides): void {
    const stock = this.symbol();
    if (!stock) return;
    const { exchangeCode, symbolCode } = stock;
    void this.loadOrderTicketPopup({ exchangeCode, symbolCode, orderSide });
  }

  /** Worked out again when the symbol changes or more is known of it. */
  private ofSymbol<T>(workOut: (stock: StockEntity) => T): Signal<T | undefined> {
    // The call of live() and the work itself both run inside the computed, so any signal they read
    // triggers a new result. Fields can use this method in their initialisers because the function
    // given runs only when the signal is first read.
    return computed(() => {
      const stock = this.symbol()?.live();
      return stock && workOut(stock);
    });
  }
}
