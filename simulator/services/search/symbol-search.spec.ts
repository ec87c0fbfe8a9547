/*
 * Runs findSymbols over seven invented instruments and compares the codes it returns, including
 * their order. Each row of the table overrides a few fields of a query that restricts nothing, so
 * a failure points at the criterion named in that row. The market is a stub whose one exchange
 * returns the same list for whatever code it is asked.
 */
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { findSymbols, SymbolQuery } from './symbol-search';

/**
 * The Arabic text is the name with one more letter, so a search for "Parts ع" can succeed only
 * through the Arabic fields.
 */
function symbol(symbolCode: string, name: string, more: Partial<Instrument> = {}): Instrument {
  const text = { EN: name, AR: `${name} ع` };
  const base = { symbolCode, dispCode: symbolCode, shortDesc: text, longDesc: text, isin: `US00${symbolCode}` };
  return {
    ...base,
    assetClass: 1,
    tcl1: 3,
    tcl2: 18,
    tcl3: 0,
    currency: 'USD',
    isSharia: false,
    ...more,
  } as Instrument;
}

/**
 * The order matters, because equal ranks keep it: ZED, ODD and FUND all match "acme" by name.
 * BACME stands first so that ranking has to move it behind ACME and ACMEX.
 */
const symbols = [
  symbol('BACME', 'Bolt'),
  symbol('ACMEX', 'Acme Extra'),
  symbol('ZED', 'Acme Parts', { isSharia: true }),
  symbol('ACME', 'Anvils'),
  symbol('ODD', 'Acme Rest', { tcl1: 0, tcl2: 0, tcl3: 0 }),
  symbol('GATE', 'بوابة الأرز', { tcl1: 9 }),
  symbol('FUND', 'Acme World', { assetClass: 16, tcl1: 8, tcl2: 51, tcl3: 511, currency: 'EUR' }),
];
const market = { exchangeCodes: ['NSDQ'], symbolsOf: () => symbols } as unknown as Market;
const everything: SymbolQuery = {
  text: '',
  exchangeCodes: [],
  assetClasses: [],
  types: [],
  ignoreOthers: false,
  isShariaOnly: false,
  currency: '',
  riskClasses: [],
};

describe('findSymbols', () => {
  // The key 8~51~0 finds FUND although its third level is 511, as a 0 there matches any. ODD has
  // no classification and comes along until ignoreOthers is set.
  it.each<[string, Partial<SymbolQuery>, string[]]>([
    [
      'exact codes first, then beginnings, then the rest',
      { text: 'acme' },
      ['ACME', 'ACMEX', 'BACME', 'ZED', 'ODD', 'FUND'],
    ],
    ['by ISIN', { text: 'us00zed' }, ['ZED']],
    ['by Arabic name', { text: 'Parts ع' }, ['ZED']],
    ['Arabic names by the letters that readers write', { text: 'بوابه  الارز' }, ['GATE']],
    ['Arabic names by letters with their marks', { text: 'الأَرزِ' }, ['GATE']],
    ['by asset class', { text: 'acme', assetClasses: [16] }, ['FUND']],
    ['by type with any lower level', { types: ['8~51~0'], ignoreOthers: true }, ['FUND']],
    ['by type with others', { types: ['8~51~0'] }, ['ODD', 'FUND']],
    ['only others', { types: ['0~0~0'] }, ['ODD']],
    ['sharia', { isShariaOnly: true }, ['ZED']],
    ['by currency', { currency: 'EUR' }, ['FUND']],
    ['nothing', { text: 'nowhere' }, []],
  ])('finds %s', (_name, query, expected) => {
    expect(findSymbols(market, { ...everything, ...query }).map(each => each.symbolCode)).toEqual(expected);
  });
});
