/*
 * Answers rules and columns that ask for a value of a symbol by name. A table maps each field name
 * to a reader that takes what it needs from the instrument, the quote, the market or the company
 * book; `isSymbolField` tells whether a name is known, and `readSymbolField` calls the reader,
 * with undefined for unknown names. Nothing is stored here between calls, so a value is worked out
 * anew each time it is asked for.
 */
import type { Instrument } from '../../market/instrument';
import type { Bar, Market, Quote } from '../../market/market';
import type { Language } from '../../reference-data/text';
import type { CompanyBook } from '../company-figures';

const YEAR_OF_TRADING_DAYS = 252;
const MONTH_OF_TRADING_DAYS = 21;
const ACCOUNT_CURRENCY = 'USD';

/** A symbol under test: everything that a rule or a column may ask of it. */
export interface ScreenedSymbol {
  readonly instrument: Instrument;
  readonly quote: Readonly<Quote>;
  readonly language: Language;
  readonly market: Market;
  readonly companies: CompanyBook;
}

type Field = (symbol: ScreenedSymbol) => unknown;

/** Fields of the screener's rules and rows. */
const fields: Readonly<Record<string, Field>> = {
  _symbol: ({ instrument }) => instrument.symbolCode,
  _exchange: ({ instrument }) => instrument.exchangeCode,
  _companyDesc: ({ instrument, language }) => instrument.shortDesc[language],
  _companyDescEN: ({ instrument }) => instrument.shortDesc.EN,
  _companyDescAR: ({ instrument }) => instrument.shortDesc.AR,
  _price: ({ quote }) => quote.lastTradePrice,
  _change: ({ quote }) => quote.change,
  _pctChange: ({ quote }) => quote.perChange,
  _wk52High: ({ quote }) => quote.high52,
  _wk52Low: ({ quote }) => quote.low52,
  _marketCapUSD: symbol => marketValue(symbol),
  _gics: ({ instrument }) => instrument.sectorCode,
  _sector: ({ instrument }) => instrument.sectorCode,
  _currency: ({ instrument }) => instrument.currency,
  _volume: ({ quote }) => quote.volume,
  _country: ({ instrument }) => instrument.country,
  _decimals: ({ instrument }) => instrument.decimalPlaces,
  _pe: symbol => aboveZero(ratios(symbol)?.priceEarnings),
  _pb: symbol => ratios(symbol)?.priceBook,
  _divYield: symbol => ratios(symbol)?.dividendYield,
  _perf1M: symbol => performance(symbol, MONTH_OF_TRADING_DAYS),
  _perf1Y: symbol => performance(symbol, YEAR_OF_TRADING_DAYS),
  _avgVolume30D: ({ quote }) => quote.avgVolume30D,
};

export function isSymbolField(name: string): boolean {
  // Looks at own keys only, so that inherited names such as `toString` do not count as fields.
  return Object.hasOwn(fields, name);
}

export function readSymbolField(symbol: ScreenedSymbol, name: string): unknown {
  return isSymbolField(name) ? fields[name]?.(symbol) : undefined;
}

function ratios({ companies, instrument }: ScreenedSymbol) {
  return companies.ratiosOf(instrument);
}

/** A company that makes losses is not cheap: no rule on its price for earnings finds it. */
function aboveZero(value: number | undefined): number | undefined {
  return value !== undefined && value > 0 ? value : undefined;
}

function marketValue(symbol: ScreenedSymbol): number | undefined {
  const value = ratios(symbol)?.marketValue;
  const rate = symbol.market.rate(symbol.instrument.settlementCurrency, ACCOUNT_CURRENCY);
  // Whole dollars, and undefined rather than 0 where the book has no value.
  return value === undefined ? undefined : Math.round(value * rate);
}

/** Change over some trading days, in per cent. */
function performance({ market, instrument, quote }: ScreenedSymbol, days: number): number | undefined {
  const bars: readonly Bar[] = market.dayBars(instrument.key);
  // Counts back from the newest bar: with 300 bars and 21 days, the bar at index 278 is taken. A
  // shorter history starts at its first bar, so the span can be less than asked; no bars, or a
  // close of 0, give undefined instead of a division.
  const start = bars[Math.max(0, bars.length - 1 - days)]?.close;
  return start ? Number(((quote.lastTradePrice / start - 1) * 100).toFixed(2)) : undefined;
}
