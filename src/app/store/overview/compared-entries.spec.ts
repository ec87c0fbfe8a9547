/*
 * Checks how products are classified and how the records of a comparison become coloured lines.
 * The fixtures combine both sets of own holdings, an index and two products with a chart that
 * covers only some of them, so entries without a line are tested too. Added products bring their
 * own series, as they do in the store.
 */
import { comparedEntries, levelsOf } from './compared-entries';

const figures = { return: 0.05, risk: 0.1 };
const own = (dispCode: string) => ({ dispCode, ...figures });
const product = (symbolCode: string, tcl2 = 51) => ({
  exchangeCode: 'NSDQ',
  symbolCode,
  dispCode: symbolCode,
  tcl2,
  ...figures,
});
const records = [own('ALL_HOLDINGS'), own('EQUITY_ONLY'), product('SPX5', 36), product('WRLD'), product('GOLD')];
/**
 * WRLD has 0 on its first day, which stands for a day without a price. SPX5 and GOLD have no
 * mapping and so no line.
 */
const overview = {
  mappings: [
    { id: 'S1', value: 'ALL_HOLDINGS' },
    { id: 'S2', value: 'WRLD' },
  ],
  data: [
    { date: 1, S1: 100, S2: 0 },
    { date: 2, S1: 103, S2: 98 },
  ],
};
/**
 * The symbol must equal the key made from exchange and code, or the added line is not found.
 */
const series = (symbol: string, last: number) => ({
  symbol: `NSDQ~${symbol}`,
  data: [
    { date: 1, S1: 100 },
    { date: 2, S1: last },
  ],
});
const DAY_MS = 86_400_000;

describe('What the store compares', () => {
  it.each([
    ['a share', { tcl2: 18, tcl3: 181 }, false, {}],
    ['a fund', { tcl2: 31, tcl3: 1 }, false, { level1Type: 5, level2Type: 31 }],
    ['an ETF', { tcl2: 51, tcl3: 511 }, false, { level1Type: 0, level2Type: 51 }],
    ['a bond', { tcl2: 21, tcl3: 1 }, true, { level1Type: 4, level2Type: 21 }],
  ])('says what kind of product %s is', (_, codes, isBond, levels) => {
    expect(levelsOf({ dispCode: 'A', ...figures, ...codes }, isBond)).toEqual(levels);
  });

  it.each(['ALL_HOLDINGS', 'EQUITY_ONLY'] as const)('shows %s of the own holdings alone', chosen => {
    const entries = comparedEntries(records, { overview, added: [] }, chosen);
    expect(entries.map(({ kind, record }) => [kind, record.dispCode])).toEqual([
      ['holdings', chosen],
      ['index', 'SPX5'],
      ['product', 'WRLD'],
      ['product', 'GOLD'],
    ]);
  });

  it('keeps the line and the colour of each entry when others are added', () => {
    const compare = (...added: readonly string[]) =>
      comparedEntries(
        [...records, ...added.map(code => product(code, code === 'ACME' ? 18 : 51))],
        { overview, added: added.map((code, index) => series(code, 110 + index)) },
        'ALL_HOLDINGS',
      );
    const before = compare('BNDX');
    const after = compare('BNDX', 'ACME');
    expect(after.slice(0, before.length)).toEqual(before);
    expect(new Set(after.map(({ colour }) => colour)).size).toBe(after.length);
    expect(after.map(({ kind }) => kind).slice(-2)).toEqual(['product', 'share']);
    // Each value is the last one less 100: 103 gives 3, 98 gives -2, and the added 110 and 111
    // give 10 and 11. The gaps are SPX5 and GOLD.
    expect(after.map(({ line }) => line.at(-1)?.[1])).toEqual([3, undefined, -2, undefined, 10, 11]);
    expect(after[2]?.line).toEqual([[2 * DAY_MS, -2]]);
  });
});
