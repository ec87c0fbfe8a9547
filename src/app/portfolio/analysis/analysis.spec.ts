/*
 * Checks the calculations behind the analysis cards without rendering a component. The first group
 * runs positions through attributionSteps and waterfall, the second compares returns with an index
 * over days that do not quite match, and the third orders the parts of an allocation. The expected
 * values can be followed by hand from the small lists at the top of the groups.
 */
import { HoldingType } from '@protocol/codes/accounts';
import { AttributionEntry } from '@app/stores/trading/portfolio/attribution';
import { allocate } from '@app/stores/trading/portfolio/allocation';
import { waterfall } from '@app/widget-framework/charts/waterfall';
import { DisplayMode } from '../shares/display-mode';
import { attributionSteps } from './attribution-steps';
import { compareReturns, returnSince } from './compared-returns';
import { allocationOrder } from './portfolio-allocation-chart.component';

/**
 * Entries hold their date as a number of days and the compared lines hold milliseconds; dividing
 * by this brings the days back.
 */
const DAY_MS = 86_400_000;

describe('The waterfall of gains and losses', () => {
  const position = (displaySymbol: string, profitLoss: number, profitLossPer = 0, holdingType = HoldingType.Long) => ({
    symbol: displaySymbol,
    exchange: 'GLF',
    displaySymbol,
    holdingType,
    profitLoss,
    profitLossPer,
  });
  const total = { label: 'Portfolio', name: 'All' };
  const nameOf = ({ symbol }: AttributionEntry) => symbol;
  // By percentage alone C with -3 would come before A with 1, so the order B, A, C tells sorting
  // by amount from sorting by per cent.
  const positions = [position('A', 300, 1), position('B', -500, 5, HoldingType.Short), position('C', 100, -3)];
  const columnsIn = (mode: DisplayMode) =>
    waterfall(attributionSteps(positions, mode, nameOf), total).map(({ label, start, end, amount }) => [
      label,
      start,
      end,
      amount,
    ]);

  it('begins with what moves the result most, and ends with a column back to zero', () => {
    // A column starts where the one before ended: -500, then -500 + 300 = -200, then -200 + 100 =
    // -100. The last one leads from there back to 0.
    expect(columnsIn(DisplayMode.ByValue)).toEqual([
      ['B-S', 0, -500, -500],
      ['A', -500, -200, 300],
      ['C', -200, -100, 100],
      ['Portfolio', -100, 0, -100],
    ]);
  });

  it('keeps that order in per cent, and the list of the store as it is', () => {
    // The ends add up the percentages: 5, then 5 + 1 = 6, then 6 - 3 = 3.
    expect(columnsIn(DisplayMode.ByPercentage).map(([label, , end]) => [label, end])).toEqual([
      ['B-S', 5],
      ['A', 6],
      ['C', 3],
      ['Portfolio', 0],
    ]);
    // Would fail if the steps were sorted in place, since the list belongs to the caller.
    expect(positions.map(({ symbol }) => symbol)).toEqual(['A', 'B', 'C']);
  });
});

describe('Returns beside an index', () => {
  // Returns of 0, 10, 20 and 30 per cent; day 13 is left out, like a day without trading.
  const index = [10, 11, 12, 14].map((date, step) => ({ date, value: step * 10 }));

  it('count from the first day of the portfolio, whose own return stays as it was told', () => {
    const portfolio = [11, 12, 13, 14].map((date, step) => ({ date, value: step + 1 }));
    const compared = compareReturns(portfolio, index.slice(1));
    // The line starts at 0 on the day before the first entry, and day 13 drops out because the
    // index has none.
    expect(compared.portfolio.map(([time, value]) => [time / DAY_MS, value])).toEqual([
      [10, 0],
      [11, 1],
      [12, 2],
      [14, 4],
    ]);
    expect(compareReturns(portfolio, index.slice(2)).portfolio.map(([, value]) => value)).toEqual([0, 2, 4]);
    const later = compareReturns(portfolio.slice(1), index);
    // Measured from day 11, the day before the portfolio begins: 1.20 / 1.10 gives 9.09 per cent
    // and 1.30 / 1.10 gives 18.18.
    expect(later.index.map(([time, value]) => [time / DAY_MS, Number(value.toFixed(2))])).toEqual([
      [11, 0],
      [12, 9.09],
      [14, 18.18],
    ]);
    expect(returnSince(index, 12 * DAY_MS)).toBeCloseTo(18.18, 2);
  });

  it('reach today while the market of the index is closed', () => {
    const portfolio = [13, 14, 15].map(date => ({ date, value: date - 12 }));
    const compared = compareReturns(portfolio, index);
    const ends = [compared.portfolio, compared.index].map(line => line.slice(-2).map(([time]) => time / DAY_MS));
    expect(ends).toEqual([
      [14, 15],
      [14, 15],
    ]);
    // The index has no entry for day 15, so its value of day 14 is carried on.
    expect(compared.index.at(-1)?.[1]).toBe(compared.index.at(-2)?.[1]);
  });

  it('are none without a common day', () => {
    expect(compareReturns([{ date: 9, value: 1 }], index)).toEqual({ portfolio: [], index: [] });
    // Day 15 lies after the last entry, which gives 0 and not an error.
    expect(returnSince(index, 15 * DAY_MS)).toBe(0);
  });
});

describe('The bars of an allocation', () => {
  const part = (description: string, allocationValue: number) => ({ description, allocationValue });
  const orderOf = (...parts: ReturnType<typeof part>[]) =>
    allocationOrder(allocate(parts), 'Other').map(({ description }) => description);

  it('end with what is left over, however large it is', () => {
    // The rest comes last although 80 is the largest value; the named parts before it run from
    // large to small.
    expect(orderOf(part('Other', 80), part('Banks', 5), part('Energy', 15))).toEqual(['Energy', 'Banks', 'Other']);
  });

  it('are none where nothing is worth anything', () => {
    expect(orderOf(part('Banks', 0))).toEqual([]);
  });
});
