import { inject } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { isBond } from '@app/stores/market-data/quotes/instrument-kind';
import { HoldingConversions } from '@app/stores/trading/portfolio/holding-conversions.service';

/** What a row of a report takes from its instrument. */
export interface ShownInstrument {
  readonly name: string;
  /** In full, where there is room. */
  readonly description: string;
  /** Of its prices, as the holdings have them. */
  readonly decimalPlaces: number;
  readonly isInPercent: boolean;
}

/** Describes instruments as soon as they are known, with prices in the currency. To be called in a field initialiser. */
export function shownInstruments(currency: () => string): (symbol: SymbolPair) => ShownInstrument {
  const conversions = inject(HoldingConversions);
  const exchangeDataStore = inject(ExchangeDataStore);
  return symbol => {
    const stock = exchangeDataStore.getOrAddStock(symbol).live();
    const name = symbolName(stock);
    const description = isKnownText(stock.longDesc) ? stock.longDesc : name;
    const isInPercent = isBond(stock);
    const decimalPlaces = conversions.priceDecimals(stock, isInPercent ? undefined : currency());
    return { name, description, decimalPlaces, isInPercent };
  };
}
