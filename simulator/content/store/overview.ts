import { StoreProfileType } from '@protocol/codes/instruments';
import type {
  StoreComparisonRecord,
  StoreCountRecord,
  StoreInstrumentInfo,
  StoreRangeRecord,
} from '@protocol/price/store-records';
import { changesOf, growthOf, yearlyRisk } from '../../market/returns';
import type { DayValue } from './holdings-history';
import { readStoreField, StoreProduct, termsOf } from './store-fields';

/** Columns of the filters that have a lower and an upper bound. */
const rangeColumns = [
  '_minInvest',
  '_avgTurnover20d',
  '_aum',
  '_sharpe',
  '_return1Y',
  '_devYield',
  '_ytm',
  '_couponRate',
  '_maturity',
];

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
    const values = products.map(product => Number(readStoreField(product, id) ?? NaN)).filter(Number.isFinite);
    return values.length ? [{ id, min: Math.min(...values), max: Math.max(...values) }] : [];
  });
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

/** An entry of the comparison with the days behind its figures. */
export interface Compared {
  readonly record: StoreComparisonRecord;
  readonly bars: readonly DayValue[];
}

export function compare(identity: Omit<StoreComparisonRecord, 'return' | 'risk'>, bars: readonly DayValue[]): Compared {
  const changes = changesOf(bars.map(({ close }) => close));
  const figures = { return: rounded(growthOf(changes)), risk: rounded(yearlyRisk(changes)) };
  return { record: { ...identity, ...figures }, bars };
}

export function identityOf({ instrument, language }: StoreProduct): Omit<StoreComparisonRecord, 'return' | 'risk'> {
  const { exchangeCode, symbolCode, dispCode, shortDesc, tcl2, tcl3, decimalPlaces } = instrument;
  const { riskClass } = termsOf(instrument);
  return { exchangeCode, symbolCode, dispCode, description: shortDesc[language], tcl2, tcl3, decimalPlaces, riskClass };
}

function rounded(value: number): number {
  return Number(value.toFixed(4));
}
