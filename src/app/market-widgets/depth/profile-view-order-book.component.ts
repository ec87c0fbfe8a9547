/*
 * Draws the order book of the followed symbol as a depth chart and opens an order ticket when one
 * of its two areas is clicked. Messages from the depth store are narrowed to the current symbol,
 * throttled, and turned into a rising counter. That counter makes the points be read from the book
 * again, and the chart options and the markers of the customer's own position follow from these
 * points. Colours depend in turn on the markers, so one beat refreshes the whole view.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { filter, throttleTime } from 'rxjs';
import { DepthSide } from '@protocol/codes/market-data';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { DepthDataStore } from '@app/stores/market-data/depth/depth-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { LinearGaugeComponent } from '@app/widget-framework/charts/linear-gauge.component';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { depthChart, depthPoints } from './depth-chart';
import { DepthLook } from './depth-lines';
import { DepthSideComponent } from './depth-side.component';
import { FollowedBook } from './followed-book';
import { MissingBookComponent } from './missing-book.component';
import { OwnMarkers } from './own-markers';

/** A click on the bids buys, one on the asks sells. */
const sidesOfAreas = [OrderSides.Buy, OrderSides.Sell];

/** The order book as a chart, with what the customer holds and has ordered under their prices. */
@Component({
  selector: 'app-profile-view-order-book',
  imports: [
    ChartComponent,
    DelayedChipComponent,
    DepthSideComponent,
    LinearGaugeComponent,
    MissingBookComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  templateUrl: './profile-view-order-book.component.html',
  styleUrl: './profile-view-order-book.component.scss',
})
export class ProfileViewOrderBookComponent extends WidgetModeComponent {
  private readonly depthDataStore = inject(DepthDataStore);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly tradeHelperService = inject(TradeHelperService);

  protected readonly sides = [DepthSide.Bid, DepthSide.Ask];
  protected readonly book = new FollowedBook();
  /** Goes on with the messages of the book, but not more than once a second. */
  private readonly beat = signal(0);
  protected readonly points = computed(() => {
    // The count itself is not used. Reading it ties this computation to the counter, so each
    // throttled message makes the points be taken from the table again.
    this.beat();
    const table = this.book.table();
    // Without a table, or with one that has no rows, the points are undefined, and the options
    // below are undefined with them.
    return table && this.book.hasRows() ? depthPoints(table) : undefined;
  });
  protected readonly own = new OwnMarkers(this.book.stock, this.points);

  protected readonly decimals = computed(() => this.book.stock()?.live().decimalPlaces ?? 0);
  protected readonly look = computed((): DepthLook => ({
    isByPrice: true,
    showsMarketCentre: false,
    isAugmented: false,
    decimals: this.decimals(),
  }));
  protected readonly options = computed(() => {
    const points = this.points();
    return points && depthChart({ points, decimals: this.decimals(), texts: this.texts });
  });
  /** Where the price lies beyond what was paid, the position gains. */
  protected readonly colours = computed(() => {
    // With no cost to compare with, both parts get the same neutral colour. A short position gains
    // when the price falls, so its pair is the reverse of that of a long one.
    if (this.own.costPlace() === undefined) return ['var(--line-2)', 'var(--line-2)'] as const;
    return this.own.isShort() ? (['var(--up)', 'var(--down)'] as const) : (['var(--down)', 'var(--up)'] as const);
  });

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected override onViewAppear(): void {
    this.book.readLevel();
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    // The leading edge shows the first message without delay, the trailing edge the last one of a
    // burst. Without the trailing edge the chart would keep an outdated state until another
    // message came.
    const everySecond = throttleTime(TimeIntervals.OneSecond, undefined, { leading: true, trailing: true });
    // The filter has to stand before the throttle. The other way round, a message of another
    // symbol could be the one kept for the end of the second, and the update of this symbol would
    // be lost.
    const messages = this.depthDataStore.dataStoreUpdateNotify.pipe(
      filter(({ exgSym }) => isSameSymbol(exgSym, current)),
      everySecond,
    );
    // The filter is bound to the symbol passed in, so a change of symbol needs a new subscription.
    this.untilNextSymbol(
      messages.subscribe(() => {
        this.beat.update(count => count + 1);
      }),
    );
  }

  protected invokeOrderTicket(area: number): void {
    // Area 0 gives Buy and area 1 gives Sell. Another index gives undefined and ends at the check
    // below, as does a click before there is a stock or on one that cannot be traded.
    const [stock, orderSide] = [this.book.stock(), sidesOfAreas[area]];
    if (!stock || orderSide === undefined || !this.tradeHelperService.isTradeEnabledStock(stock)) return;
    const { exchangeCode, symbolCode } = stock;
    void this.productPurchases.trade({ exchangeCode, symbolCode, orderSide });
  }
}
