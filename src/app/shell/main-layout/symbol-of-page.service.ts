import { Injectable, computed, effect, inject, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { CentralizedConfigDataService, PageOfSymbol } from '@app/core/navigation/centralized-config-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShownPage } from '@app/core/navigation/shown-page.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { nameSymbol, symbolOf } from '@app/widget-framework/widget/symbol-of';

/** Their heading is the name of the symbol. */
const NAMED_AFTER_SYMBOL: ReadonlySet<ViewId | undefined> = new Set([
  WidgetTypes.QuoteAndChart,
  WidgetTypes.StockProfileMobile,
]);

/** The symbol that the page in view is about: content, heading, address and what the header opens name the same one. */
@Injectable()
export class SymbolOfPage {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly navigationService = inject(NavigationService);
  private readonly router = inject(Router);
  private readonly shownPage = inject(ShownPage);
  private readonly page = signal<BaseWidgetComponent | undefined>(undefined);

  private readonly pair = computed(() => (this.shownPage.followsSymbol() ? this.page()?.exgStock : undefined), {
    equal: isSameSymbol,
  });
  /** Empty where the page is about none. */
  readonly symbolName = computed(() => {
    const pair = this.pair();
    return pair ? symbolName(this.exchangeDataStore.getOrAddStock(pair).live()) : '';
  });
  /** Empty where the page has a name of its own. */
  readonly heading = computed(() => (NAMED_AFTER_SYMBOL.has(this.shownPage.id()) ? this.symbolName() : ''));

  constructor() {
    const page = computed(
      (): PageOfSymbol => {
        const [exchangeCode, symbolCode] = this.pair() ?? [];
        const symbol = exchangeCode && symbolCode ? { exchangeCode, symbolCode } : null;
        return { place: this.shownPage.id() ?? '', symbol };
      },
      { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
    );
    inject(CentralizedConfigDataService).followPage(page);
    effect(() => {
      const pair = this.pair();
      untracked(() => {
        if (pair && symbolOf(this.router.parseUrl(this.router.url).queryParams)) this.lead(pair);
      });
    });
  }

  setPage(page: unknown): void {
    this.page.set(page instanceof BaseWidgetComponent ? page : undefined);
  }

  /** The page goes on with another symbol: it takes it from its address, as it will when the customer comes back to it. */
  lead(pair: SymbolPair): void {
    const address = this.router.parseUrl(this.router.url);
    const [exchangeCode, symbolCode] = pair;
    if (isSameSymbol(symbolOf(address.queryParams), pair)) return;
    this.navigationService.updateParentData({ exchangeCode, symbolCode });
    address.queryParams = nameSymbol(address.queryParams, pair);
    void this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
