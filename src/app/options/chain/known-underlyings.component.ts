/*
 * Offers up to four underlyings as buttons, drawn from the portfolio and the general watchlists.
 * The two lists are boiled down to distinct underlyings on exchanges with option chains, an effect
 * asks for the expiries of those still awaited, and a button appears once an answer with dates is
 * there. A click hands the stock to the parent.
 */
import { Component, computed, effect, inject, output, untracked } from '@angular/core';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { SymbolPair, readSymbolKeys, symbolKey } from '@protocol/price/symbol-key';
import { AllOption } from '@app/constants/filters';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { OptionDataStore } from '@app/stores/market-data/options/option-data-store';
import { chainSymbolOf } from '@app/stores/market-data/options/underlying';
import { readStrategyKey } from '@app/stores/market-data/quotes/watched-strategy';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';

/**
 * Counts candidates before their chains are known, so fewer buttons remain when one of the four
 * turns out to have no expiries.
 */
const MOST = 4;

/** Shares with options that the customer holds or watches, for whose symbol there are none. */
@Component({
  selector: 'app-known-underlyings',
  template: `
    @for (stock of stocks(); track stock) {
      <button type="button" class="btn" (click)="chosen.emit(stock)">{{ name(stock.live()) }}</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--sp-2);
    }
  `,
})
export class KnownUnderlyingsComponent {
  readonly chosen = output<StockEntity>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly expiries = inject(OptionDataStore).expiries;
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  protected readonly name = symbolName;

  /**
   * Reading live stocks makes this run again whenever one of them changes. The comparison by text
   * keeps the old array while the pairs are the same, so the effect and the buttons rest.
   */
  private readonly candidates = computed(
    (): readonly SymbolPair[] => {
      const held = this.portfolioDataStore.getPortfolioSymbolTupleList(AllOption.All);
      const watched = this.sharedWatchlists.getGeneralLists().flatMap(({ symbols = [] }) => symbols);
      // Keys that read as a strategy are left out, as only single symbols can be turned into pairs
      // below.
      const single = watched.filter(key => !readStrategyKey(key));
      const known = [...held, ...readSymbolKeys(single)];
      const underlyings = known.map(pair => chainSymbolOf(this.exchangeDataStore.getOrAddStock(pair).live()));
      // A set keeps the order of insertion: a share that is both held and watched counts once, and
      // holdings take the four places before watched symbols do.
      const keys = new Set(underlyings.filter(pair => this.mayHaveOptions(pair)).map(pair => symbolKey(...pair)));
      return readSymbolKeys([...keys].slice(0, MOST));
    },
    { equal: (one, other) => String(one) === String(other) },
  );
  /** Only the chain itself tells whether there is one. */
  protected readonly stocks = computed(() =>
    this.candidates()
      .filter(underlying => {
        const isThere = this.expiries.stateOf({ underlying }) === 'there';
        // An answer with an empty list of dates gives 0 here, which drops the underlying just as a
        // missing answer does.
        return isThere && this.expiries.find({ underlying })?.live().expDatesList.length;
      })
      .map(pair => this.exchangeDataStore.getOrAddStock(pair)),
  );

  constructor() {
    // Once each: what has failed or has no options is not asked for again with every price.
    effect(() => {
      // Read outside untracked, so a new list of candidates is all that starts this effect again;
      // the states read below do not.
      const candidates = this.candidates();
      untracked(() => {
        for (const underlying of candidates) {
          if (this.expiries.stateOf({ underlying }) === 'awaited') this.expiries.get({ underlying });
        }
      });
    });
  }

  private mayHaveOptions([exchange]: SymbolPair): boolean {
    return this.priceHelperService.isFeatureEnabledForExchange(exchange, ExchangeFeature.OptionChain);
  }
}
