import { AssetClassTypes } from '@protocol/codes/instruments';
import { textField } from '../../accounts/instrument-kind';
import { SeededRandom } from '../../clock/random';
import type { Instrument } from '../../market/instrument';
import type { Market, Quote } from '../../market/market';
import { changesOf, growthOf, yearlyRisk } from '../../market/returns';
import { levelThreeTypes, levelTwoTypes } from '../../reference-data/tables/asset-types';
import { inLanguage, type BilingualRecord, type Language } from '../../reference-data/text';

const SEED = 2718;
const TRADING_DAYS = { quarter: 63, year: 252 } as const;
/** Yearly return without risk. */
const SAFE_RETURN = 0.04;
const ACCOUNT_CURRENCY = 'USD';

const productClasses: readonly number[] = [
  AssetClassTypes.ETF,
  AssetClassTypes.InvestmentStrategy,
  AssetClassTypes.MutualFund,
  AssetClassTypes.FixedIncome,
];

/** Funds, managed strategies, exchange traded funds and bonds: what the investment store offers. */
export function isStoreProduct({ assetClass }: Instrument): boolean {
  return productClasses.includes(assetClass);
}

export interface StoreProduct {
  readonly instrument: Instrument;
  readonly quote: Readonly<Quote>;
  readonly language: Language;
  readonly market: Market;
}

/** What the store knows of a product beside its prices: 1 low risk to 5 high, region, goal, size. */
interface ProductTerms {
  readonly riskClass: number;
  readonly region: string;
  readonly goal: string;
  readonly style: string;
  readonly manager: string;
  readonly assets: number;
}

const random = new SeededRandom(SEED);
const regionCodes = ['GCC', 'GLOBAL', 'NAM', 'EUR', 'ASIA', 'EM'];
const managers = ['WEINVEST', 'DUNES', 'NORTHLINE'];

export function termsOf({ key, extra }: Instrument): ProductTerms {
  const drawn = random.fork(key);
  return {
    riskClass: Number(extra['rating'] ?? drawn.integer(1, 5)),
    region: drawn.pick(regionCodes),
    goal: String(drawn.integer(1, 3)),
    style: String(drawn.integer(1, 3)),
    manager: drawn.pick(managers),
    assets: drawn.integer(20, 4000) * 1_000_000,
  };
}

type Field = (product: StoreProduct) => unknown;

const extra =
  (name: string): Field =>
  ({ instrument }) =>
    instrument.extra[name];

const dayField =
  (name: string): Field =>
  ({ instrument }) => {
    const date = textField(instrument, name);
    return date && Number(`${date}000000`);
  };

/** Fields of the store's rules and rows. Returns are fractions, other rates per cent, dates numbers of 14 digits. */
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
  _return1Y: product => returnOver(product, TRADING_DAYS.year),
  _perChg3M: product => round(returnOver(product, TRADING_DAYS.quarter) * 100, 2),
  _stdDev1Y: product => deviation(product),
  _sharpe: product => round((returnOver(product, TRADING_DAYS.year) - SAFE_RETURN) / (deviation(product) || 1), 2),
  _riskClass: ({ instrument }) => termsOf(instrument).riskClass,
  _goal: ({ instrument }) => termsOf(instrument).goal,
  _strategyStyle: ({ instrument }) => termsOf(instrument).style,
  _manager: ({ instrument }) => termsOf(instrument).manager,
  _aum: ({ instrument }) => termsOf(instrument).assets,
  _minInvest: ({ instrument, quote, market }) => smallestInvestment(instrument, quote, market),
  _avgTurnover20d: ({ instrument, quote, market }) => {
    const value = (quote.avgVolume30D * quote.lastTradePrice * instrument.multiplier) / instrument.priceFactor;
    return Math.round(value * market.rate(instrument.settlementCurrency, ACCOUNT_CURRENCY));
  },
  _fractional: ({ instrument }) => Number(instrument.exchangeCode === 'NSDQ'),
  _devYield: ({ quote }) => Number(quote.dividendYield) || 0,
  _buySettle: () => 'T+2',
  _sellSettle: () => 'T+2',
  _ytm: ({ instrument, quote, market }) => round(market.bondYield(instrument.key, quote.lastTradePrice), 2),
  _couponRate: extra('couponRate'),
  _couponFrequency: extra('couponFrequency'),
  _couponType: ({ instrument }) => instrument.extra['couponFrequency'] && 'Fixed',
  _bondType: ({ instrument, language }) => describe(levelTwoTypes, instrument.tcl2, language),
  _issuer: extra('issuer'),
  _issuertype: extra('issuerType'),
  _issuerCountry: ({ instrument }) => instrument.country,
  _ultimateIssuerCountry: ({ instrument }) => instrument.country,
  _issueSize: ({ instrument }) => termsOf(instrument).assets,
  _rating: extra('rating'),
  _maturity: dayField('maturityDate'),
  _nextCallDate: dayField('nextCallDate'),
};

export function isStoreField(name: string): boolean {
  return Object.hasOwn(fields, name);
}

export function readStoreField(product: StoreProduct, name: string): unknown {
  return isStoreField(name) ? fields[name]?.(product) : undefined;
}

function describe(types: readonly BilingualRecord[], id: number, language: Language): unknown {
  const type = types.find(record => record['id'] === String(id));
  return type && inLanguage(type, language)['description'];
}

function closes({ instrument, market }: StoreProduct, days: number): readonly number[] {
  return market
    .dayBars(instrument.key)
    .slice(-days - 1)
    .map(bar => bar.close);
}

function returnOver(product: StoreProduct, days: number): number {
  return round(growthOf(changesOf(closes(product, days))), 4);
}

function deviation(product: StoreProduct): number {
  return round(yearlyRisk(changesOf(closes(product, TRADING_DAYS.year))), 4);
}

function smallestInvestment(instrument: Instrument, quote: Readonly<Quote>, market: Market): number {
  const { equityMinQty, multiplier, priceFactor, settlementCurrency } = instrument;
  const value = (equityMinQty * multiplier * quote.lastTradePrice) / priceFactor;
  return Math.ceil(value * market.rate(settlementCurrency, ACCOUNT_CURRENCY));
}

function round(value: number, decimals: number): number {
  return Number(value.toFixed(decimals));
}
