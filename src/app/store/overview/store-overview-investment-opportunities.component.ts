/*
 * Shows two lists of products, the most traded and the newest, with price and change from live
 * quotes. When the view appears both lists are requested; as the store fills them, lists is
 * computed anew and followSymbols learns which symbols to follow. Each list has a state of its
 * own, so one can show products while the other has none. A click on a name opens the profile, and
 * a right click the menu of the product.
 */
import { Component, computed, inject } from '@angular/core';
import { CommonDataTokens } from '@protocol/codes/common-data';
import { symbolPair } from '@protocol/price/symbol-key';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatSigned, signedPercentText } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { StoreOverviewDataStore } from '@app/stores/store-lists/store-overview-data-store';
import { DataState, emptyState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { ProductActions } from '../actions/product-actions';
import { ProductMenuComponent } from '../actions/product-menu.component';

/** What others buy most, and what the store has taken up last, with live prices. */
@Component({
  selector: 'app-store-overview-investment-opportunities',
  imports: [DataStateComponent, ProductMenuComponent, WIDGET_FRAME],
  template: `
    <widget-holder [addCard]="true">
      <widget-body>
        @for (list of lists(); track list.title) {
          <section>
            <h2 class="widget-title">{{ list.title }}</h2>
            @for (product of list.products; track product.exgStock) {
              @let quote = product.live();
              <div class="product" (contextmenu)="menu.open($event)">
                <button type="button" class="cut grow" [title]="nameOf(quote)" (click)="actions.openProfile(quote)">
                  {{ nameOf(quote) }}
                </button>
                <span class="price">
                  <span class="num">{{ priceHelperService.priceText(quote.lastTradePrice, quote) }}</span>
                  <span class="num" [class]="colourOf(quote.change)">{{ changeOf(quote) }}</span>
                </span>
                <app-product-menu #menu [product]="quote" />
              </div>
            } @empty {
              <app-data-state [state]="list.state" (retry)="load()" />
            }
          </section>
        }
      </widget-body>
    </widget-holder>
  `,
  styleUrl: './store-overview-investment-opportunities.component.scss',
})
export class StoreOverviewInvestmentOpportunitiesComponent extends BaseWidgetComponent {
  private readonly store = inject(StoreOverviewDataStore);
  protected readonly actions = inject(ProductActions);
  protected readonly priceHelperService = inject(PriceHelperService);

  protected readonly lists = computed(() => {
    // The template shows this state only in place of an empty list, so it plays no part once a
    // list has products.
    const stateOf = (
      list: typeof CommonDataTokens.NewstAddedSymbols | typeof CommonDataTokens.TopTradedSymbols,
    ): DataState => emptyState(this.store.lists.stateOf(list));
    // The order here is the order on the screen. The template tracks the sections by title, so the
    // two titles have to differ.
    return [
      {
        title: this.texts.MOST_TRADED_PRODUCTS,
        products: this.store.topTradedSymbols,
        state: stateOf(CommonDataTokens.TopTradedSymbols),
      },
      {
        title: this.texts.NEW_PRODUCTS,
        products: this.store.newestAddedSymbols,
        state: stateOf(CommonDataTokens.NewstAddedSymbols),
      },
    ];
  });

  constructor() {
    super();
    // A function is passed and not a list, because the products may not have arrived when the
    // constructor runs. What is followed can thus change along with lists.
    followSymbols(() => this.lists().flatMap(({ products }) => products.map(symbolPair)));
  }

  protected override onViewAppear(): void {
    // The constructor only sets up the following of symbols; the lists themselves are requested
    // from here.
    this.load();
  }

  protected load(): void {
    // Both requests belong together: a retry below either list repeats the two of them.
    this.store.requestTopTradedSymbols();
    this.store.requestNewestAddedSymbols();
  }

  protected nameOf(stock: StockEntity): string {
    // The short description is used only if it counts as a known text; otherwise the name is made
    // from the symbol.
    return isKnownText(stock.shortDesc) ? stock.shortDesc : symbolName(stock);
  }

  protected changeOf({ change, perChange }: StockEntity): string {
    // The change in price comes first, with two decimals, and the relative one follows in
    // brackets. Here perChange is passed on without a factor, unlike the returns in the summary,
    // which arrive as fractions.
    return `${formatSigned(change, 2)} (${signedPercentText(perChange)})`;
  }

  protected colourOf(change: number): string {
    return conditionalClasses(change, 'green-text', 'red-text');
  }
}
