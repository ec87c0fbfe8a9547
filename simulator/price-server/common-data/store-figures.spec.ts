/*
 * Checks that each product of the store has the same figures wherever they are told. The list from
 * the screener is read once as the reference; profiles, comparisons, bond data and a report on the
 * holdings of one customer are then held against it. The later tests check the filters of the
 * screener, the bounds and the counts against the rows they describe.
 */
import { InquiryRequestTypes } from '@protocol/trade/message-types';
import type {
  StoreComparisonRecord,
  StoreCountRecord,
  StorePerformanceRecord,
  StoreRangeRecord,
} from '@protocol/price/store-records';
import { Message, TestWorld } from '../testing/test-world';

/**
 * The shape of a row as the columns below ask for it.
 */
interface Row {
  readonly _exchange: string;
  readonly _symbol: string;
  readonly _tcl1: number;
  readonly _price: number;
  readonly _return1Y: number;
  readonly _stdDev1Y: number;
  readonly _riskClass: number;
  readonly _minInvest: number;
}

/**
 * Must name every field of the row type. The answer is cast to that type, so the compiler would
 * not notice a missing column.
 */
const OUT = ['_exchange', '_symbol', '_tcl1', '_price', '_return1Y', '_stdDev1Y', '_riskClass', '_minInvest'];
/**
 * The connection and the report on holdings must use the same customer, or their figures could not
 * agree.
 */
const SARA = '700123';
const FIXED_INCOME = 4;

describe('the figures of the products of the store', () => {
  const world = new TestWorld();
  afterAll(() => world.close());
  const line = world.connect('/meta', SARA);
  const ask = (TYP: number, request: Message): Message => line.ask({ MT: 99, TYP, TKN: '1', LAN: 'EN', ...request });
  // The page size of 500 lies well above the 145 products, so no row is cut off. An answer without
  // a list counts as no rows.
  const screen = (FNC = '', more: Message = {}) =>
    (ask(12, { PGS: 500, APM: { TYPE: 'STORE', FNC, OUT, ...more } })['WATCHLIST'] ?? []) as readonly Row[];
  // Read while the tests are being set up, before the first of them runs; all of them share this
  // list.
  const products = screen();
  const keyOf = ({ _exchange, _symbol }: Row) => `${_exchange}~${_symbol}`;

  it('are those of 40 ETFs, 15 strategies, 30 funds and 60 bonds', () => {
    const terms = ['(_tcl2 == 51)', '(_tcl2 == 52)', '(_tcl1 == 5)', '(_tcl1 == 4)'];
    // The four groups add up to the whole, 40 + 15 + 30 + 60 = 145, so a product in none of them
    // or in two would show.
    expect([products, ...terms.map(term => screen(term))].map(({ length }) => length)).toEqual([145, 40, 15, 30, 60]);
    expect(screen('(_return1Y >= 0)').every(({ _return1Y }) => _return1Y >= 0)).toBe(true);
  });

  it('are the same in every answer', () => {
    // Collects for each product what the profile and the comparison say, in the same shape as the
    // expectation below.
    const told = products.map(row => {
      const SYM = keyOf(row);
      const CAT = ['REAL_TIME', 'RISK_OVERVIEW', 'PERFORMANCE', 'ANNUALIZED_RETURN'];
      const profile = ask(11, { SYM, PRD: '1YR', APM: { CAT } });
      const [compared] = ask(11, { TKN: 'store_overview', SYM })['COMPARISON'] as StoreComparisonRecord[];
      const { lastTradePrice, percentageChange1Year } = profile['REAL_TIME'] as Record<string, number>;
      const [annualized] = profile['ANNUALIZED_RETURN'] as readonly { readonly strategy: number }[];
      // The comparison gives its return as a fraction and the profile in per cent, so the latter
      // is divided: 12.34 becomes 0.1234. A missing figure turns into NaN, which equals no return
      // in the list.
      return {
        SYM,
        price: lastTradePrice,
        returns: [
          compared?.return,
          ...[
            percentageChange1Year,
            (profile['PERFORMANCE'] as StorePerformanceRecord[]).at(-1)?.strategy,
            annualized?.strategy,
          ].map(value => Number(((value ?? NaN) / 100).toFixed(4))),
        ],
        risk: compared?.risk,
        classes: [compared?.riskClass, (profile['RISK_OVERVIEW'] as Message)['riskClass']],
        minInvest: (profile['RISK_OVERVIEW'] as Message)['minInvest'],
      };
    });
    // Four returns are expected to be one number: that of the comparison and the three converted
    // from the profile.
    expect(told).toEqual(
      products.map(row => ({
        SYM: keyOf(row),
        price: row._price,
        returns: Array(4).fill(row._return1Y) as number[],
        risk: row._stdDev1Y,
        classes: [row._riskClass, row._riskClass],
        minInvest: row._minInvest,
      })),
    );
    // Bonds have a further profile under another request type, which has to repeat the price and
    // the least investment.
    for (const bond of products.filter(({ _tcl1 }) => _tcl1 === FIXED_INCOME)) {
      const profile = ask(13, { TKN: keyOf(bond), SYM: keyOf(bond) })['PROFILE'];
      expect(profile).toMatchObject({ lastPercentage: bond._price, minInvest: bond._minInvest });
    }
  });

  it('are those of the holdings too', () => {
    const { inquiry } = world.environment.accounts.reports;
    // Calls the report directly instead of sending a request over the line.
    const report = inquiry[InquiryRequestTypes.WealthGrowthChartData]?.(SARA, {});
    // The first row stands for all holdings together, the others for one holding each.
    const [all, ...held] = report?.['allRiskReturnData'] as readonly StoreComparisonRecord[];
    const compared = ask(11, { TKN: 'store_overview' })['COMPARISON'] as readonly StoreComparisonRecord[];
    expect(compared[0]).toMatchObject({ dispCode: 'ALL_HOLDINGS', return: all?.return, risk: all?.risk });
    // Holdings that the store does not offer are left out, as there is no row to compare them
    // with.
    const rows = held.flatMap(holding => {
      const row = products.find(({ _symbol }) => _symbol === holding.symbolCode);
      return row ? [{ holding, row }] : [];
    });
    // Without this the loop below could pass with nothing to compare.
    expect(rows.length).toBeGreaterThan(3);
    for (const { holding, row } of rows) {
      expect(holding).toMatchObject({ return: row._return1Y, risk: row._stdDev1Y });
    }
  });

  it('follow from what the product invests in', () => {
    // An unknown symbol gives class 0, which fails the first check below.
    const classOf = (symbol: string) => products.find(({ _symbol }) => _symbol === symbol)?._riskClass ?? 0;
    expect(classOf('FASIAA')).toBeGreaterThan(2);
    expect(classOf('FGOVTA')).toBeLessThan(classOf('FTECHA'));
    expect(screen('(_rating == 2)').every(({ _riskClass }) => _riskClass >= 4)).toBe(true);
    // Five different classes have to occur, so the figures may not crowd into a few.
    expect(new Set(products.map(({ _riskClass }) => _riskClass)).size).toBe(5);
    expect(screen('(_tcl1 == 5)', { SHARIA: '1' }).map(({ _symbol }) => _symbol)).toEqual(['FGOLDA', 'FSUKKA']);
    const sections = ask(11, { SYM: 'CFSFUNDS~FGOLDA', APM: { CAT: ['TOP_HOLDINGS', 'ASSET_BY_CLASS'] } });
    // The empty objects accept any second entry, yet the lists must have exactly two.
    expect(sections).toMatchObject({
      TOP_HOLDINGS: [{ symbolCode: 'XAU' }, {}],
      ASSET_BY_CLASS: [{ assetClass: '10' }, {}],
    });
  });

  it('have bounds that no product of the list lies beyond', () => {
    const APM = { CAT: ['MIN_MAX'], FNC: '(_tcl1 == 5)' };
    const ranges = ask(11, { TKN: 'store_overview', APM })['MIN_MAX'] as readonly StoreRangeRecord[];
    expect(ranges.find(({ id }) => id === '_minInvest')).toEqual({ id: '_minInvest', min: 100, max: 10_000 });
    // A column of yields gets no bounds when the filter leaves only funds.
    expect(ranges.map(({ id }) => id)).not.toContain('_ytm');
    // Feeds the bounds back as a filter, with both ends included. A bound rounded inwards would
    // shut out the product that set it, and fewer than 30 funds would return.
    const terms = ranges.map(({ id, min, max }) => `(${id} >= ${min} && ${id} <= ${max})`);
    expect(screen(['(_tcl1 == 5)', ...terms].join(' && '))).toHaveLength(30);
  });

  it('tell in which currencies there are products', () => {
    const APM = { CAT: ['COUNTS'], FNC: '(_tcl1 == 4)' };
    const counts = ask(11, { TKN: 'store_overview', APM })['COUNTS'] as readonly StoreCountRecord[];
    const currencies = counts.filter(({ type }) => type === '_currency');
    // Makes sure that the loop compares several currencies.
    expect(currencies.length).toBeGreaterThan(1);
    for (const { id, count } of currencies) {
      // Each count must equal the number of rows that the screener finds for the same currency.
      expect(screen(`(_tcl1 == 4) && (_currency == "${id}")`)).toHaveLength(count);
    }
  });
});
