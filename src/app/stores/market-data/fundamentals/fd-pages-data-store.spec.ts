/*
 * Drives the store end to end: answers go in through the price surroundings, and what the store
 * sends is read back from their list of requests. The loaded stream is recorded from the first
 * subscription on, so its expected lists show the order of changes as well as the last state. The
 * first cases cover opening symbols, late and failed answers and the choice of segments. The later
 * ones feed raw records and check the charts, tables and advice that an opened entity then holds.
 */
import { TestBed } from '@angular/core/testing';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { UserState } from '@auth/user-state';
import { PriceSurroundings } from '../testing';
import { FdPagesDataStore } from './fd-pages-data-store';

/**
 * Spread into the records, because most segments are filed under the symbol in the record itself
 * and not under the one in the token.
 */
const A = { exchangeCode: 'GLF', symbolCode: 'A' };

describe('FdPagesDataStore', () => {
  let surroundings: PriceSurroundings;
  let store: FdPagesDataStore;
  let loaded: boolean[];

  // The clock has to be faked before a symbol is opened, since a known symbol is reported as
  // loaded by a timer. Subscribing to the stream yields its current value at once, so each list in
  // "loaded" begins with false.
  beforeEach(() => {
    vi.useFakeTimers();
    surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    store = TestBed.inject(FdPagesDataStore);
    loaded = [];
    store.dataLoadedObserver.subscribe(isLoaded => loaded.push(isLoaded));
  });

  // The user state is a single instance that outlives the test bed, so a flag left on would change
  // the segments asked for in later cases.
  afterEach(() => {
    UserState.getInstance().priceRestApiEnabled = false;
    vi.useRealTimers();
  });

  const open = (symbol: string) => store.getOrAddStock(['GLF', symbol]);
  // The second part of the token names the symbol. The third holds no real segment code here, so
  // an advice is cleared only if the answer has an RTA section.
  const answer = (symbol: string, sections: object = {}) => {
    surroundings.receive({ MT: 42, TKN: `fd|GLF~${symbol}|SEGMENTS|0`, ...sections });
  };
  /** Symbols whose pages were asked for, and quotes taken (+) and let go (-). */
  const sent = () =>
    surroundings.requests.splice(0).map(({ type, subscribe, parameters: { exgSym, exgSyms } }) => {
      // Requests for pages carry one pair, those for quotes a list of pairs. Splicing empties the
      // list, so each call returns what was sent since the one before.
      if (type === PriceMessageTypes.FDPages) return `pages ${exgSym?.[1]}`;
      return `${subscribe ? '+' : '-'}${exgSyms?.[0]?.[1]}`;
    });

  // The new quote is taken before the former is let go. On the way back to A no pages are asked
  // for, and the second opening of A sends nothing more.
  it('asks for the pages of a symbol once and follows the quote of the open one', () => {
    const first = open('A');
    expect(sent()).toEqual(['pages A', '+A']);
    open('B');
    expect(sent()).toEqual(['pages B', '+B', '-A']);
    expect(open('A')).toBe(first);
    open('A');
    expect(sent()).toEqual(['+A', '-B']);
    expect(loaded).toEqual([false]);
    vi.advanceTimersByTime(10);
    expect(loaded).toEqual([false, true]);
  });

  // Filing by symbol must neither move the open symbol nor touch the loaded stream. The share
  // count of 6,000,000,000 is held in millions, hence 6000.
  it('files a late answer without opening its symbol', () => {
    open('A');
    open('B');
    surroundings.requests.length = 0;
    answer('A', { KEY_STAT: [{ ...A, share: 6_000_000_000 }] });
    expect(store.currentSymbol).toBe('GLF~B');
    expect(sent()).toEqual([]);
    expect(loaded).toEqual([false]);
    expect(open('A').keyStatData?.share).toBe(6000);
  });

  // The second false comes from the failed answer, true from the good one, and the last false from
  // asking for B. Reopening A after the failure sends its pages again but not its quote, as A is
  // still open.
  it('says when the data of the open symbol is there, and asks again after a failure', () => {
    open('A');
    answer('A', { STC: -1 });
    open('A');
    answer('A', { BSHEET: [] });
    open('B');
    expect(loaded).toEqual([false, false, true, false]);
    expect(sent()).toEqual(['pages A', '+A', 'pages A', 'pages B', '+B', '-A']);
  });

  it('leaves out corporate actions where they come from elsewhere', () => {
    open('A');
    UserState.getInstance().priceRestApiEnabled = true;
    open('B');
    store.getOrAddStock(['GLF', 'C'], ['RTA']);
    // Quote requests have no segments and drop out here.
    const asked = surroundings.requests.flatMap(({ parameters }) => (parameters.segs ? [parameters.segs] : []));
    expect(asked.map(segs => [segs.length, segs.includes('CA')])).toEqual([
      [13, true],
      [12, false],
      [1, false],
    ]);
  });

  // Quarter 2 comes first in the records and last in the series. A debt ratio of 0 turns into a
  // gap like a missing figure, and the loss of 1,240,000 needs five decimals to survive as
  // -0.00124.
  it('runs series from the oldest quarter on, with a gap for each missing ratio', () => {
    const quarter = (quater: number, values: object) => ({ ...A, year: 2024, quater, ...values });
    answer('A', {
      BSHEET: [
        quarter(2, { totalAssets: 3_868_500_000, totalLiabilities: 1_000_000_000, debtToAsset: 0.84 }),
        quarter(1, { totalAssets: 2e9, debtToAsset: 0 }),
      ],
      INSTMT: [quarter(2, { revenue: 5e8, netIncome: -1_240_000, profitMargin: 3 }), quarter(1, {})],
    });
    // The answer came before the symbol was opened; opening it returns the entity that was already
    // filled.
    const entity = open('A');
    expect(entity.balanceSheetData).toEqual({
      labels: ['2024-Q1', '2024-Q2'],
      totalAssets: [2, 3.8685],
      totalLiabilities: [null, 1],
      debtToAssets: [null, 0.84],
    });
    expect(entity.incomeStatementData).toEqual({
      labels: ['2024-Q1', '2024-Q2'],
      revenue: [null, 0.5],
      netIncome: [null, -0.00124],
      profitMargin: [null, 3],
    });
  });

  // Unlike a ratio, earnings of 0 stay 0.
  it('puts earnings under their year, whatever the order', () => {
    const year = (year: number, q1: number) => ({ ...A, year, q1, q2: 0, q3: 0, q4: 1e6 });
    answer('A', { EARN: [year(2022, 1e6), year(2023, 20_500_000)] });
    answer('A', { EARN: [year(2023, 20_500_000), year(2022, 1e6)] });
    expect(open('A').earningsData).toEqual({
      years: [2022, 2023],
      qData: [
        [1, 20.5],
        [0, 0],
        [0, 0],
        [1, 1],
      ],
    });
  });

  it('writes statements as a table with a column a period', () => {
    // Three decimals for the currency make 0.0125 appear as 0.013 in the EPS line.
    surroundings.loadSegments({ CD: [{ currency: 'KWD', decimalPlaces: 3 }] });
    const statement = { ...A, year: 2025, currency: 'KWD', netIncome: 20_500_000, eps: 0.0125, assets: 3.8685e9 };
    answer('A', {
      FNSTMT: [
        { ...statement, quater: 1 },
        { ...A, year: 2024, quater: 4 },
      ],
    });
    const rows = open('A').financeStmtData.map(({ lanKey, v0, v1 }) => [lanKey, v0, v1]);
    expect(rows).toEqual([
      ['PERIOD', '2025 Q1', '2024 Q4'],
      ['NET_INCOME', '21', '--'],
      ['EPS', '0.013', '--'],
      ['ASSETS', '3,869', '--'],
      ['LIABILITIES', '--', '--'],
      ['SHAREHOLDERS_EQUITY', '--', '--'],
    ]);
    expect([open('A').currency, store.currencyValue]).toEqual(['KWD', 'KWD']);
  });

  it('tells how far the limits of an advice lie from its entry price', () => {
    const advice = { title: 'Buy', action: 'BUY', entryPrice: 200, takeProfit: 250, stopLoss: 190 };
    answer('A', { RTA: [{ ...A, ...advice, startDate: '20250603080000' }], SCORE: [{ total: 5 }] });
    const { rtaData, otherSegments } = open('A');
    expect(rtaData).toMatchObject({ ...advice, takeProfitPercentage: 25, stopLossPercentage: -5 });
    expect(rtaData?.date).toBe('03-06-2025 08:00');
    expect(otherSegments).toEqual({ SCORE: [{ total: 5 }] });
    // Neither the sections nor the token mention RTA, so the same advice object stays.
    answer('A', { SCORE: [] });
    expect(open('A').rtaData).toBe(rtaData);
    answer('A', { RTA: [] });
    expect(open('A').rtaData).toBeUndefined();

    // For a sale the signs turn: a fall from 200 to 150 wins 25 per cent, a rise to 210 loses 5.
    answer('A', { RTA: [{ ...A, action: 'SELL', entryPrice: 200, takeProfit: 150, stopLoss: 210 }] });
    expect(open('A').rtaData).toMatchObject({ takeProfitPercentage: 25, stopLossPercentage: -5 });
    surroundings.receive({ MT: 42, TKN: 'fd|GLF~A|SCORE,RTA|0' }); // what is empty may be left out
    expect(open('A').rtaData).toBeUndefined();
    // An action of null counts as a purchase, and prices sent as text still give percentages.
    answer('A', { RTA: [{ ...A, action: null, entryPrice: '200', takeProfit: '250', stopLoss: '190' }] });
    expect(open('A').rtaData).toMatchObject({ takeProfitPercentage: 25, stopLossPercentage: -5 });
    answer('A', { RTA: [{ ...A, action: 'SELL', entryPrice: 200, takeProfit: 0 }] });
    expect(open('A').rtaData).toMatchObject({ takeProfit: undefined, stopLossPercentage: undefined });
  });
});
