/*
 * Checks how a list of trades becomes key figures, chart points and titles. The statistics and the
 * points share one list of five trades, which is out of date order on purpose of the sorting
 * check, so their expected numbers can be worked out from it. The titles get rows of their own.
 */
import { PortfolioAnalysisOption } from '@app/constants/portfolio';
import { TradeRow } from '@app/stores/trading/advanced-portfolio/trade-rows';
import { withTitles } from './trade-filters';
import { tradePoints, tradeStatistics } from './trade-statistics';

const { ChartPNL, ChartTradeCount, FreqAccumilated, FreqDaily, FreqMonthly, FreqWeekly } = PortfolioAnalysisOption;
/**
 * A result other than 0 counts as a closing unless told otherwise, so a closing at 0 must pass
 * true itself.
 */
const trade = (dateTime: string, realizedPL: number, isClosed = realizedPL !== 0) => ({
  ...({ dateTime, realizedPL } as TradeRow),
  isClosed,
});
const trades = [
  trade('2026-12-01', 30),
  trade('2026-12-01', -10),
  trade('2026-12-04', 0),
  trade('2026-12-07', 20),
  trade('2026-11-30', -5),
];

it('counts what was closed, also without gain or loss, and the results; a purchase has none', () => {
  expect(tradeStatistics(trades, 14)).toEqual({
    totalTradeCount: 4,
    winTradeCount: 2,
    lossTradeCount: 2,
    hitRate: 50,
    grossProfit: 50,
    grossLoss: -15,
    netProfit: 35,
    profitFactor: 50 / 15,
    weeklyTradeRate: 2,
  });
  // The closing at 0 raises the total to 5, while the hit rate stays at 2 wins out of 4 results.
  expect(tradeStatistics([...trades, trade('2026-12-08', 0, true)], 14)).toMatchObject({
    totalTradeCount: 5,
    hitRate: 50,
  });
  expect(tradeStatistics([], 0)).toMatchObject({ hitRate: 0, profitFactor: 0, weeklyTradeRate: 0 });
});

// 2026-11-30 is a Monday, so its week begins on 11-29 and takes in the trades up to 12-04.
it.each([
  [ChartPNL, FreqDaily, ['11-30 -5', '12-01 20', '12-04 0', '12-07 20']],
  [ChartTradeCount, FreqWeekly, ['11-29 4', '12-06 1']],
  [ChartPNL, FreqMonthly, ['11-01 -5', '12-01 40']],
  [ChartPNL, FreqAccumilated, ['11-30 -5', '12-01 15', '12-04 15', '12-07 35']],
])('draws %s by %s', (content, frequency, expected) => {
  const points = tradePoints(trades, content, frequency);
  expect(points.map(([time, value]) => `${new Date(time).toISOString().slice(5, 10)} ${value}`)).toEqual(expected);
});

it('keeps the trades of a company apart that is listed twice', () => {
  const traded = [
    ['Acme', 'ACME'],
    ['Acme', 'ACM1'],
    ['Bolt', 'BOLT'],
    ['Bolt', 'BOLT'],
  ] as const;
  const rows = traded.map(([description, name]) => ({
    ...trade('2026-12-01', 0),
    description,
    name,
    decimalPlaces: 2,
    isInPercent: false,
  }));
  // Bolt was traded twice under one name, so its description needs no addition.
  expect(withTitles(rows).map(({ title }) => title)).toEqual(['Acme ACME', 'Acme ACM1', 'Bolt', 'Bolt']);
});
