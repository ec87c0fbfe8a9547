import { StoreProfileType } from '@protocol/codes/instruments';
import type {
  StoreComparisonRecord,
  StoreCountRecord,
  StoreInstrumentInfo,
  StoreRangeRecord,
} from '@protocol/price/store-records';
import { DayValue, figuresOf, valuesSince } from '../../market/returns';
import { isStoreProduct, riskClassOf } from './product-terms';
import { readStoreField, StoreProduct } from './store-fields';

/** Their bounds are told in one currency, whatever that of the products. */
const amountColumns = ['_minInvest', '_avgTurnover20d', '_aum'];
const AMOUNT_CURRENCY = 'USD';

/** Columns of the filters that have a lower and an upper bound. */
const rangeColumns = [...amountColumns, '_sharpe', '_return1Y', '_devYield', '_ytm', '_couponRate', '_maturity'];

/** Options of the bond filter: the type text as clients compare it, blanks included, the id and the rule. */
const bondCounts: readonly (readonly [type: string, id: string, column: string])[] = [
  ['_couponFreqency_Annual', '1', '_couponFrequency'],
  ['_couponFreqency_semiAnnual', '2', '_couponFrequency'],
  ['_couponFreqency_quarterly', '3', '_couponFrequency'],
  ['_couponFrequency_zeroCoupon ', '5', '_couponFrequency'],
  ['_issuerType_governmental', '4', '_issuertype'],
  ['_issuerType_corporate ', '19', '_issuertype'],
  ['_rating_investmentGrade', '1', '_rating'],
  ['_rating_belowInvestmentGrade', '2', '_rating'],
];

const yearlyReturn = (product: StoreProduct) => Number(readStoreField(product, '_return1Y'));

/** The best and the worst product of each kind, by the code that marks the kind. */
export function instrumentInfo(products: readonly StoreProduct[]): Readonly<Record<string, StoreInstrumentInfo>> {
  const { exchangeTradedFunds, investmentStrategy, mutualFunds } = StoreProfileType;
  const entries = [exchangeTradedFunds, investmentStrategy, mutualFunds].flatMap(type => {
    const ofType = products.filter(({ instrument }) => [instrument.tcl1, instrument.tcl2].includes(type));
    const ranked = ofType.toSorted((one, other) => yearlyReturn(other) - yearlyReturn(one));
    const [best] = ranked;
    const worst = ranked.at(-1);
    return best && worst ? [[String(type), describe(best, worst, String(type), ranked.length)] as const] : [];
  });
  return Object.fromEntries(entries);
}

function describe(best: StoreProduct, worst: StoreProduct, type: string, count: number): StoreInstrumentInfo {
  return {
    bestReturn: yearlyReturn(best),
    worstReturn: yearlyReturn(worst),
    bestDescription: best.instrument.shortDesc[best.language],
    worstDescription: worst.instrument.shortDesc[worst.language],
    bestExchange: best.instrument.exchangeCode,
    bestSymbol: best.instrument.symbolCode,
    worstExchange: worst.instrument.exchangeCode,
    worstSymbol: worst.instrument.symbolCode,
    type,
    count,
  };
}

export function ranges(products: readonly StoreProduct[]): readonly StoreRangeRecord[] {
  return rangeColumns.flatMap(id => {
    const values = products.map(product => boundOf(product, id)).filter(Number.isFinite);
    return values.length ? [{ id, min: Math.min(...values), max: Math.max(...values) }] : [];
  });
}

/** No number for products without such a value. */
function boundOf(product: StoreProduct, id: string): number {
  const value = Number(readStoreField(product, id) ?? NaN);
  if (!amountColumns.includes(id)) return value;
  const amount = value * product.market.rate(product.instrument.settlementCurrency, AMOUNT_CURRENCY);
  return Number(amount.toFixed(2));
}

export function countBonds(products: readonly StoreProduct[]): readonly StoreCountRecord[] {
  const bonds = products.filter(({ instrument }) => instrument.tcl1 === Number(StoreProfileType.fixedIncome));
  const counts = bondCounts.map(([type, id, column]) => ({
    type,
    id,
    count: bonds.filter(bond => String(readStoreField(bond, column)) === id).length,
  }));
  const sukuk = bonds.filter(({ instrument }) => instrument.isSharia).length;
  return [
    ...counts,
    { type: '_sharia_sukukSharia ', id: '1', count: sukuk },
    { type: '_maturity_perpetual ', id: '1', count: 0 },
  ];
}

/** How many products there are in each currency. */
export function countCurrencies(products: readonly StoreProduct[]): readonly StoreCountRecord[] {
  const currencies = products.map(({ instrument }) => instrument.settlementCurrency);
  const countOf = (id: string) => currencies.filter(currency => currency === id).length;
  return [...new Set(currencies)].map(id => ({ type: '_currency', id, count: countOf(id) }));
}

/** An entry of the comparison with the days behind its figures. */
export interface Compared {
  readonly record: StoreComparisonRecord;
  readonly values: readonly DayValue[];
}

export function compare(
  identity: Omit<StoreComparisonRecord, 'return' | 'risk'>,
  values: readonly DayValue[],
): Compared {
  return { record: { ...identity, ...figuresOf(values) }, values };
}

/** Shares have no class of risk. */
export function compareProduct({ instrument, language, market }: StoreProduct): Compared {
  const { exchangeCode, symbolCode, dispCode, shortDesc, tcl2, tcl3, decimalPlaces, key } = instrument;
  const description = shortDesc[language];
  const identity = { exchangeCode, symbolCode, dispCode, description, tcl2, tcl3, decimalPlaces };
  const risk = isStoreProduct(instrument) && { riskClass: riskClassOf(market, instrument) };
  return compare({ ...identity, ...risk }, valuesSince(market, key));
}
