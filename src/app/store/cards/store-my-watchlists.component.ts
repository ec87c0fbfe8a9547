import { Component, computed, inject, untracked } from '@angular/core';
import { SymbolKey, readSymbolKeys, symbolKey, symbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { StoreWatchlists } from '@app/core/preferences/store-watchlists.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { longSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { SectionLinkComponent } from '@app/widget-framework/small-screens/section-link.component';
import { StoreItemCardComponent } from './store-item-card.component';

/** The products that the customer keeps in his own list of the store. */
@Component({
  selector: 'app-store-my-watchlists',
  imports: [DataStateComponent, SectionLinkComponent, StoreItemCardComponent],
  template: `
    <div class="head">
      <h2 #heading class="widget-title" tabindex="-1">{{ name() }}</h2>
    </div>
    @if (symbols().length) {
      @if (withdrawn().length) {
        <p class="empty" role="status">{{ texts.REMOVE_INVALID_SYMBOLS }}</p>
        <ul class="empty">
          @for (stock of withdrawn(); track stock.exgStock) {
            @let productName = nameOf(stock.live());
            <li>
              {{ productName }}
              <button
                type="button"
                class="btn btn--small"
                [attr.aria-label]="texts.REMOVE + ': ' + productName"
                (click)="watchlists.remove(stock.exgStock); heading.focus()"
              >
                {{ texts.REMOVE }}
              </button>
            </li>
          }
        </ul>
      } @else if (missing().length) {
        @if (store.myProducts.state(); as state) {
          <app-data-state [state]="state" [isLine]="rowData().length > 0" (retry)="store.myProducts.askAgain()" />
        }
      }
      <div class="cards">
        @for (product of rowData(); track product.exgStock) {
          <app-store-item-card [stockEntity]="product" [displayHalfCard]="true" [invokeFromWatchlist]="true" />
        }
      </div>
    } @else {
      <p class="empty">
        {{ texts.STORE_WATCHLIST_MSG }}
        @if (watchlists.selected()) {
          <app-section-link [section]="StoreList" [text]="texts.SEE_PRODUCTS" />
        } @else {
          <button type="button" class="btn btn--small" (click)="createWatchlist()">{{ texts.CREATE_WATCHLIST }}</button>
        }
      </p>
    }
  `,
  styleUrl: './card-row.scss',
})
export class StoreMyWatchlistsComponent extends BaseWidgetComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly store = inject(StoreWatchListDataStore);
  protected readonly watchlists = inject(StoreWatchlists);

  protected readonly StoreList = WidgetTypes.StoreList;
  protected readonly name = computed(() => {
    const { watchListName, displayWLName } = this.watchlists.selected() ?? {};
    return displayWLName ?? watchListName ?? this.texts.WATCHLIST;
  });
  /** Each product once, also where an older version has kept it twice. */
  protected readonly symbols = computed((): readonly SymbolKey[] =>
    readSymbolKeys(new Set(this.watchlists.selected()?.symbols)).map(pair => symbolKey(...pair)),
  );
  protected readonly rowData = computed(() => {
    this.store.myProducts.state(); // its answer brings them
    return this.symbols().flatMap(key => this.store.find(key) ?? []);
  });
  protected readonly missing = computed(() => {
    const known = new Set(this.rowData().map(({ exgStock }) => exgStock));
    return this.symbols().filter(key => !known.has(key));
  });
  /** The store has answered, and no longer offers them. */
  protected readonly withdrawn = computed(() => {
    const state = this.store.myProducts.state();
    const keys = state === 'there' || state === 'none' ? this.missing() : [];
    return readSymbolKeys(keys).map(pair => this.exchangeDataStore.getOrAddStock(pair));
  });
  protected readonly nameOf = longSymbolName;

  /** Nobody asks anew for the others when a product leaves the list. */
  private asked: readonly SymbolKey[] = [];

  constructor() {
    super();
    followSymbols(() => this.withdrawn().map(symbolPair), {
      feeds: () => [], // their names do
    });
    whileInView(() => {
      const symbols = this.symbols();
      untracked(() => {
        if (symbols.every(key => this.asked.includes(key) || this.store.find(key))) return;
        this.asked = symbols;
        this.store.myProducts.ask(symbols);
      });
    });
  }

  protected createWatchlist(): void {
    const view = WidgetTypes.CreateNewWatchlist;
    if (this.isMobileDevice) void this.navigationService.navigateToChildView(view, { invokeFromStore: true });
    else this.dialog.open(view, { mainTitle: 'NEW_WATCHLIST', invokeFromStore: true }, 'panel');
  }
}
