import { AssetCategory } from '@protocol/codes/instruments';

/** What the store's screener is asked for; the caller adds his institution as `INST`. */
export interface StoreScreenerCriteria {
  readonly TYPE: string;
  readonly FNC: string;
  readonly OUT: readonly string[];
  readonly SCL: string;
  readonly ORD: string;
  readonly SHARIA: string;
  readonly REG: readonly string[];
  INST?: string;
}

const columns = [
  '_exchange',
  '_symbol',
  '_symbolDesc',
  '_isin',
  '_tcl1',
  '_tcl2',
  '_currency',
  '_decimals',
  '_price',
  '_couponRate',
  '_ytm',
  '_maturity',
  '_rating',
  '_issuer',
  '_minInvest',
];

/** Asks for the fixed-income products of the exchanges, or for single ones by their symbols. */
export function fixedIncomeCriteria(exchanges: readonly string[], symbols: readonly string[]): StoreScreenerCriteria {
  const terms = [`(_tcl1 == ${AssetCategory.FixedIncome})`, anyOf('_exchange', exchanges), anyOf('_symbol', symbols)];
  return {
    TYPE: 'STORE',
    FNC: terms.filter(term => term !== '').join(' && '),
    OUT: columns,
    SCL: '_symbol',
    ORD: '1',
    SHARIA: '0',
    REG: [],
  };
}

/** A quotation mark would end the text early; no code holds one. */
function anyOf(field: string, codes: readonly string[]): string {
  const choices = codes.map(code => `${field} == "${code.replaceAll('"', '')}"`);
  return choices.length ? `(${choices.join(' || ')})` : '';
}
