/*
 * Computes the values of the investment store's underscore-named fields for one product. A caller
 * bundles instrument, quote, language and market in a `StoreProduct` and asks `readStoreField` for
 * one name at a time. The matching entry of the table then reads the instrument, the quote or the
 * market, or goes through `product-terms`. Nothing is kept here between reads. Bonds share the
 * table with the other products, and some fields give undefined for the kind they don't fit.
 */
import { kindOf, textField } from '../../accounts/instrument-kind';
import type { Instrument } from '../../market/instrument';
import type { Market, Quote } from '../../market/market';
import { figuresOver, sharpeRatio, yearFigures, YearFigures } from '../../market/returns';
import { levelThreeTypes, levelTwoTypes } from '../../reference-data/tables/asset-types';
import { inLanguage, type BilingualRecord, type Language } from '../../reference-data/text';
import { riskClassOf, smallestInvestment, termsOf } from './product-terms';

/** Months of the shorter change. */
const QUARTER = 3;
/** Of `CMP_TYPE`. */
const GOVERNMENT = 4;

export interface StoreProduct {
  readonly instrument: Instrument;
  readonly quote: Readonly<Quote>;
  readonly language: Language;
  readonly market: Market;
}

type Field = (product: StoreProduct) => unknown;

const extra =
  (name: string): Field =>
  ({ instrument }) =>
    instrument.extra[name];

const dayField =
  (name: string): Field =>
  ({ instrument }) => {
    // Six zeros for the time of day turn a day into midnight: "20300615" becomes 20300615000000,
    // small enough to be an exact number. An empty or missing text skips the conversion and is
    // returned as it is.
    const date = textField(instrument, name);
    return date && Number(`${date}000000`);
  };

/**
 * Fields of the store's rules and rows. Returns and dividend yields are fractions, other rates per cent, amounts in the currency of the product,
 * dates numbers of 14 digits.
 */
const fields: Readonly<Record<string, Field>> = {
  _exchange: ({ instrument }) => instrument.exchangeCode,
  _symbol: ({ instrument }) => instrument.symbolCode,
  _symbolDesc: ({ instrument, language }) => instrument.shortDesc[language],
  _description: ({ instrument, language }) => instrument.longDesc[language],
  _isin: ({ instrument }) => instrument.isin,
  _currency: ({ instrument }) => instrument.settlementCurrency,
  _decimals: ({ instrument }) => instrument.decimalPlaces,
  _tcl1: ({ instrument }) => instrument.tcl1,
  _tcl2: ({ instrument }) => instrument.tcl2,
  _tcl3: ({ instrument }) => instrument.tcl3,
  _tcl2Desc: ({ instrument, language }) => describe(levelTwoTypes, instrument.tcl2, language),
  _tcl3Desc: ({ instrument, language }) => describe(levelThreeTypes, instrument.tcl3, language),
  _price: ({ quote }) => quote.lastTradePrice,
  _return1Y: product => yearOf(product).return,
  _perChg3M: quarterlyChange,
  _stdDev1Y: product => yearOf(product).risk,
  _sharpe: product => sharpeRatio(yearOf(product)),
  _riskClass: ({ instrument, market }) => riskClassOf(market, instrument),
  _goal: ({ instrument }) => termsOf(instrument).goal,
  _strategyStyle: ({ instrument }) => termsOf(instrument).style,
  _manager: ({ instrument }) => termsOf(instrument).manager,
  // `termsOf` draws one amount per product. It is read as the assets here and as `_issueSize` for
  // bonds, so a product has a value in just one of the two fields.
  _aum: ({ instrument }) => (isBond(instrument) ? undefined : termsOf(instrument).assets),
  _minInvest: ({ instrument, quote }) => smallestInvestment(instrument, quote.lastTradePrice),
  // Dividing by the price factor brings a price quoted for several units back to one: 1,000 units
  // at 98 with multiplier 1 and factor 100 make 980.
  _avgTurnover20d: ({ instrument, quote }) =>
    Math.round((quote.avgVolume30D * quote.lastTradePrice * instrument.multiplier) / instrument.priceFactor),
  // Of bonds the house sells parts where a state has issued them.
  _fractional: ({ instrument }) =>
    Number(instrument.exchangeCode === 'NSDQ' || instrument.extra['issuerType'] === GOVERNMENT),
  // `Number` gives NaN for undefined, which `|| 0` turns into a yield of 0.
  _devYield: ({ quote }) => Number(quote.dividendYield) || 0,
  _buySettle: () => 'T+2',
  _sellSettle: () => 'T+2',
  // `toFixed` rounds but gives a text, hence the outer `Number`: 4.256 becomes 4.26.
  _ytm: ({ instrument, quote, market }) =>
    isBond(instrument) ? Number(market.bondYield(instrument.key, quote.lastTradePrice).toFixed(2)) : undefined,
  _couponRate: extra('couponRate'),
  _couponFrequency: extra('couponFrequency'),
  // Without a coupon frequency the falsy value itself comes back instead of "Fixed".
  _couponType: ({ instrument }) => instrument.extra['couponFrequency'] && 'Fixed',
  _bondType: ({ instrument, language }) => describe(levelTwoTypes, instrument.tcl2, language),
  _issuer: extra('issuer'),
  _issuertype: extra('issuerType'),
  _issuerCountry: ({ instrument }) => instrument.country,
  _ultimateIssuerCountry: ({ instrument }) => instrument.country,
  _issueSize: ({ instrument }) => (isBond(instrument) ? termsOf(instrument).assets : undefined),
  _rating: extra('rating'),
  _maturity: dayField('maturityDate'),
  _nextCallDate: dayField('nextCallDate'),
};

export function isStoreField(name: string): boolean {
  // `hasOwn` keeps inherited names such as "toString" from passing as fields.
  return Object.hasOwn(fields, name);
}

export function readStoreField(product: StoreProduct, name: string): unknown {
  return isStoreField(name) ? fields[name]?.(product) : undefined;
}

function describe(types: readonly BilingualRecord[], id: number, language: Language): unknown {
  // The ids in the tables are texts, so the number is converted before comparing. An id without a
  // record gives undefined.
  const type = types.find(record => record['id'] === String(id));
  return type && inLanguage(type, language)['description'];
}

function isBond(instrument: Instrument): boolean {
  return kindOf(instrument) === 'bond';
}

function yearOf({ instrument, market }: StoreProduct): YearFigures {
  return yearFigures(market, instrument.key);
}

/** In per cent. */
function quarterlyChange({ instrument, market }: StoreProduct): number {
  // A return of 0.04567 becomes 4.57, whereas `_return1Y` stays a fraction.
  return Number((figuresOver(market, instrument.key, QUARTER).return * 100).toFixed(2));
}
