import { DestroyRef, Injectable, effect, inject } from '@angular/core';
import { Directionality } from '@angular/cdk/bidi';
import { Observable, of } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { WatchlistSettings } from '@app/widget-framework/cells/symbols/stored-watchlists';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { WatchlistColumn } from '@app/constants/watchlists';
import { SAMPLE_STOCKS } from '../sample-stocks';

const EXCHANGE = 'SMPL';
const TICK_MS = 700;

/** What makes each symbol different at a glance. */
const marks: readonly object[] = [
  { isSharia: true, high52: 42.6, country: 'SA' },
  { isDelayed: true, delayTime: 15, country: 'AE' },
  { isSharia: true, symbolFlag: 2, low52: 26.9, country: 'KW' },
  { symbolFlag: 10, country: 'US' },
  { isOverNightTradeSession: true, country: 'US' },
];

/** Symbols whose prices move while the section is shown. */
@Injectable()
export class SampleMarket {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly directionality = inject(Directionality);

  readonly quotes: readonly StockEntity[] = SAMPLE_STOCKS.map(({ symbol, last, change, volume }, index) => {
    const quote = this.exchangeDataStore.getOrAddStock([EXCHANGE, symbol]);
    const day = { openPrice: last - change / 2, lowPrice: last * 0.99, highPrice: last * 1.006 };
    quote.setReferenceData({
      dispCode: symbol,
      assetClass: AssetClassTypes.Equity,
      tcl1: 3,
      decimalPlaces: 2,
      low52: last * 0.8,
      high52: last * 1.2,
      ...day,
      ...marks[index],
    });
    quote.setValues({ lastTradePrice: last, change, perChange: (100 * change) / (last - change), volume });
    return quote;
  });

  constructor() {
    effect(() => {
      const language = this.directionality.valueSignal() === 'rtl' ? 'ar' : 'en';
      for (const [index, stock] of SAMPLE_STOCKS.entries()) {
        this.quotes[index]?.setValues({ shortDesc: stock[language], longDesc: stock[language] });
      }
    });
    let moves = 0;
    const timer = setInterval(() => {
      this.move(moves++);
    }, TICK_MS);
    inject(DestroyRef).onDestroy(() => {
      clearInterval(timer);
    });
  }

  private move(count: number): void {
    const quote = this.quotes[(count * 3) % this.quotes.length];
    if (!quote) return;
    const step = ((count % 5) - 2) / 100 || 0.05;
    const previous = quote.lastTradePrice - quote.change;
    const lastTradePrice = quote.lastTradePrice + step;
    const change = lastTradePrice - previous;
    quote.setValues({ lastTradePrice, change, perChange: (100 * change) / previous });
  }
}

/** A day of prices for each symbol. */
export class SampleCharts {
  getChartData([, symbol]: SymbolPair): Observable<readonly Pick<Candle, 'close'>[]> {
    let seed = symbol.charCodeAt(0) + symbol.charCodeAt(1);
    let close = 50;
    const next = () => (seed = (seed * 16807) % 2147483647) / 2147483647 - 0.48;
    return of(Array.from({ length: 26 }, () => ({ close: (close += next()) })));
  }
}

/** Each area of the section shows its symbols by other settings. */
export class SampleWatchlists {
  getSettings({ outletId }: GridOwner): WatchlistSettings {
    const stickyColumn = outletId === 'names' ? WatchlistColumn.SymbolDescription : WatchlistColumn.Symbol;
    return { stickyColumn, flagMode: outletId === 'names' ? LogoFlagMode.None : LogoFlagMode.CountryFlag };
  }
}
