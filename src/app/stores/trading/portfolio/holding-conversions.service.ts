import { Injectable, inject } from '@angular/core';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { HoldingEntity } from '../holdings/holding-entity';
import { isBond, unitOf } from '../../market-data/quotes/instrument-kind';
import { Conversion } from '../money/amounts';
import { ExchangeRateDataStore } from '../rates/exchange-rate-data-store';
import { isHeld } from './holding-sums';

/** A conversion that says both how a price becomes an amount and what the amount is in another currency. */
export type FullConversion = Required<Conversion>;

/** Holdings know the unit of their instrument. */
export type HoldingConversion = Omit<FullConversion, 'unit'>;

/** How prices of instruments, and what is held of them, become amounts in the currency that is asked for. */
@Injectable({ providedIn: 'root' })
export class HoldingConversions {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly priceHelperService = inject(PriceHelperService);

  /** Buying rate between two currencies; 1 while one of them isn't known. */
  rate(toCurrency: string, fromCurrency: string | undefined): number {
    if (!isKnownText(toCurrency) || !isKnownText(fromCurrency)) return 1;
    return this.exchangeRateDataStore.getCurrencyRate(toCurrency, fromCurrency);
  }

  /** Whether the worth of all that is held can be told in the currency. */
  canConvert(holdings: readonly HoldingEntity[], currency: string): boolean {
    return this.currenciesWithoutRate(holdings, currency).length === 0;
  }

  /** Dollars that can't be converted are no dinars. Before a currency is known, its amounts count as they came. */
  hasRate(toCurrency: string, fromCurrency: string | undefined): boolean {
    const areKnown = isKnownText(toCurrency) && isKnownText(fromCurrency);
    return !areKnown || this.exchangeRateDataStore.hasRate(toCurrency, fromCurrency);
  }

  /** Those of the currencies, each once, whose amounts have no worth in the one that is asked for. */
  withoutRate(currencies: readonly (string | undefined)[], toCurrency: string): readonly string[] {
    const unknown = currencies.filter(from => from !== undefined && !this.hasRate(toCurrency, from));
    return [...new Set(unknown as readonly string[])];
  }

  /** In which holdings have no worth in the one that is asked for, each once. */
  currenciesWithoutRate(holdings: readonly HoldingEntity[], currency: string): readonly string[] {
    const held = holdings.filter(isHeld).map(({ currency: from }) => from);
    return this.withoutRate(held, currency);
  }

  /** For the valuations of the holding. */
  ofHolding({ currency: from, stockObject: stock }: HoldingEntity, currency: string): HoldingConversion {
    const quoted = stock && this.priceHelperService.getQuotedCurrency(stock);
    const isMajor = !isKnownText(quoted) || quoted === from;
    return {
      rate: this.rate(currency, from),
      priceFactor: isMajor ? 1 : this.priceHelperService.getPriceFactor(quoted, from),
    };
  }

  /** For a price as the market quotes it. */
  ofPrice(stock: StockEntity, currency: string): FullConversion {
    const isInPercent = isBond(stock) || this.priceHelperService.isUnifiedFIExchange(stock.exchangeCode);
    return {
      unit: unitOf(stock, isInPercent),
      priceFactor: this.priceFactor(stock),
      rate: this.rate(currency, this.majorCurrency(stock)),
    };
  }

  /**
   * Of prices in a currency, or in the major one of the instrument: those of the quote, and those that its smaller unit adds.
   * A price in other money than it was quoted in is no round one: with fewer decimals it wouldn't give the value.
   */
  priceDecimals(stock: StockEntity, currency?: string): number {
    const { decimalPlaces } = stock.isMetaLoaded ? stock : this.exchangeDataStore.getOrAddExchange(stock.exchangeCode);
    const quoted = decimalPlaces + Math.round(Math.log10(this.priceFactor(stock)));
    if (currency === undefined || currency === this.majorCurrency(stock)) return quoted;
    return Math.max(quoted, this.priceHelperService.getDecimalPlacesFromCurrency(currency) + 1);
  }

  /** In which amounts in the instrument are kept. */
  majorCurrency(stock: StockEntity): string {
    return this.priceHelperService.getMajorCurrencyFromSymbolCurrency(this.priceHelperService.getQuotedCurrency(stock));
  }

  private priceFactor(stock: StockEntity): number {
    return this.priceHelperService.getPriceFactorFromSymbolCurrency(this.priceHelperService.getQuotedCurrency(stock));
  }
}
