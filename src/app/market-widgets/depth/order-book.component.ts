/*
 * Derives from a followed book what is needed to draw its two sides: their look, the title of the
 * first column, the unit of the prices and the share of the bids. The user's choices of type and
 * level go into the book, and its stock and table come back as signals on which the computed
 * values rest. A change of symbol resets the market centres to what the exchange has. Once the
 * dialog for the levels has been opened, each change of preferences makes the book read its level
 * again.
 */
import { Component, EventEmitter, Output, computed, inject, signal } from '@angular/core';
import { MatCheckboxModule } from '@angular/material/checkbox';
import { Subscription } from 'rxjs';
import { DepthSide } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { OpenWindow } from '@app/core/dialogs/dialog-render.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { DepthLook } from './depth-lines';
import { DepthSideComponent } from './depth-side.component';
import { DepthType, FollowedBook } from './followed-book';
import { MissingBookComponent } from './missing-book.component';
import { OrderBookEvent, OrderBookEventType } from './order-book-events';

/** What is bid and asked for a symbol, price by price or order by order. */
@Component({
  selector: 'app-order-book',
  imports: [
    DelayedChipComponent,
    DepthSideComponent,
    IconButtonComponent,
    IconComponent,
    MatCheckboxModule,
    MissingBookComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './order-book.component.html',
  styleUrl: './order-book.component.scss',
})
export class OrderBookComponent extends WidgetModeComponent {
  @Output() readonly eventEmitter = new EventEmitter<OrderBookEvent>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  /**
   * The empty subscription is already closed, so onDestroy and the first opening of the dialog can
   * unsubscribe without a check.
   */
  private prefSubscription = Subscription.EMPTY;
  private levelsDialog: OpenWindow | undefined;

  protected readonly sides = [DepthSide.Bid, DepthSide.Ask];
  /**
   * Looks only for the key, so asking doesn't load the dialog.
   */
  protected readonly hasLevelsDialog = 'marketDepthLevels' in inject(VIEW_LOADERS);
  protected readonly book = new FollowedBook();
  /**
   * What the exchange has, whereas the next signal holds what the user wants to see. A new symbol
   * sets both, the box only the second.
   */
  protected readonly isMarketCenterAvailable = signal(false);
  protected readonly showMarketCenterIfAvailable = signal(false);

  protected readonly isUSExchange = computed(() =>
    this.priceHelperService.isUSStock(this.book.stock()?.exchangeCode ?? ''),
  );
  /** What the prices count, where that isn't the currency in which they are paid. */
  protected readonly priceUnit = computed(() => {
    // Reading live() ties the unit to later changes of the stock's values, not only to a change of
    // stock.
    const stock = this.book.stock()?.live();
    return stock && this.priceHelperService.getPriceUnit(stock);
  });
  /**
   * One object for both sides, so they can't differ in look. On exchanges of the United States the
   * rows are augmented with the best price of all of them. Until a stock is known, prices have no
   * decimals.
   */
  protected readonly look = computed((): DepthLook => ({
    isByPrice: this.book.isByPrice(),
    showsMarketCentre: this.showMarketCenterIfAvailable(),
    isAugmented: this.isUSExchange(),
    decimals: this.book.stock()?.live().decimalPlaces ?? 0,
  }));
  /** Some books name who stands behind a row: there is a choice only where there is something to show. */
  protected readonly hasCentres = computed(
    () =>
      this.isMarketCenterAvailable() &&
      !!this.book
        .table()
        ?.live()
        .displayPoints.some(row => row.some(({ mmId }) => mmId)),
  );
  protected readonly firstTitle = computed(() => {
    // A tick alone isn't enough: it is set from the flag of the exchange, also while the rows name
    // nobody. The title then stays '#'.
    if (!this.showMarketCenterIfAvailable() || !this.hasCentres()) return '#';
    return this.isUSExchange() ? 'MPID' : this.texts.EXCH;
  });
  /** Share of the bids in everything that stands in the book. */
  protected readonly bidShare = computed(() => {
    const { totalBidQty = 0, totalAskQty = 0 } = this.book.table()?.live() ?? {};
    const total = totalBidQty + totalAskQty;
    // An empty book gives undefined, which spares a division by zero and tells it apart from a
    // book of asks only, where the share is 0. Bids of 800 against asks of 200 give 80.
    return total ? (100 * totalBidQty) / total : undefined;
  });

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected override onViewAppear(): void {
    // Preferences are listened to only after the dialog was opened from here. A level chosen
    // before that is picked up when the view appears.
    this.book.readLevel();
  }

  /**
   * The flag of the exchange overrules what the user ticked for the symbol before. It goes through
   * the handler of the box, so it is saved as the preference as well.
   */
  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    const { showMarketCenter } = this.exchangeDataStore.getOrAddExchange(current[0]);
    this.isMarketCenterAvailable.set(showMarketCenter);
    this.onClickMarketCenter(showMarketCenter);
  }

  protected override onDestroy(): void {
    this.prefSubscription.unsubscribe();
  }

  /**
   * Accepts the type itself or an object that carries it as value. The types are strings, so
   * typeof tells the two apart.
   */
  onDepthTypeChanged(type: DepthType | { readonly value: DepthType }): void {
    this.book.chosenType.set(typeof type === 'string' ? type : type.value);
  }

  onClickMarketCenter(isShown: boolean): void {
    this.showMarketCenterIfAvailable.set(isShown);
    // The preference has to be set before the save, which is to include it.
    this.preferencesService.setBoolPref(Preferences.MarketDepthCenterAvalebility, isShown);
    this.preferencesService.savePreferences(false);
  }

  /** The levels may be chosen anywhere from then on: each save of preferences is looked at. */
  openMarketDepthEdit(): void {
    this.levelsDialog = this.dialog.open('marketDepthLevels', {}, 'choice');
    // Ends the subscription of an earlier opening. Otherwise each opening would add one, and a
    // single save would emit the event several times.
    this.prefSubscription.unsubscribe();
    this.prefSubscription = this.preferencesService.preferencesChanged.subscribe(() => {
      // The level is read before the event goes out, so that whoever listens finds the book
      // already changed.
      this.book.readLevel();
      this.eventEmitter.emit({ type: OrderBookEventType.PrefUpdated });
      this.levelsDialog?.close();
    });
  }
}
