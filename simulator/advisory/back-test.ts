import { monthsLater } from '@protocol/months';
import type { AdvisoryChart, PortfolioDraftAnswer } from '@protocol/services/advisory-records';
import type { SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { changesOf, valuesSince, YEAR, yearlyRisk, type DayValue } from '../market/returns';
import type { Mix } from './models';

const DAY_MS = 86_400_000;

/** Months of the periods that the market's history covers. */
const PERIODS = { '1MO': 1, '3MO': 3, '6MO': 6, '1YR': YEAR, '2YR': 2 * YEAR };

interface Day {
  /** Days since 1970. */
  readonly date: number;
  readonly value: number;
  readonly benchmark: number;
}

/** How a mix would have done: worth 100 on the first day, as its benchmark. Periods count as everywhere else, in months. */
export class BackTest {
  constructor(private readonly market: Market) {}

  days(mix: Mix, months: number): readonly Day[] {
    const benchmark = this.values(mix.benchmark, months);
    const members = Object.entries(mix.weights).map(([key, weight]) => ({ weight, closes: this.values(key, months) }));
    const cash = 100 - members.reduce((sum, { weight }) => sum + weight, 0);
    return benchmark.map(({ time }, index) => {
      const value = members.reduce((sum, { weight, closes }) => sum + weight * grown(closes, index), cash);
      return { date: Math.floor(time / DAY_MS), value: tidy(value), benchmark: tidy(100 * grown(benchmark, index)) };
    });
  }

  chart(mix: Mix, months: number, column = 'value'): AdvisoryChart {
    const data = this.days(mix, months).map(day => ({
      date: day.date,
      [column]: day.value,
      [mix.benchmark]: day.benchmark,
    }));
    return { head: ['date', column, mix.benchmark], data };
  }

  /** Of each part from the first to the last day: 0.01 is 1 %. */
  growthOfEach({ benchmark, weights }: Mix, months: number): Readonly<Record<SymbolKey, number>> {
    const lastDay = this.values(benchmark, months).length - 1;
    return Object.fromEntries(
      Object.keys(weights).map(key => [key, grown(this.values(key, months), lastDay) - 1] as const),
    );
  }

  charts(mix: Mix): Readonly<Record<string, AdvisoryChart>> {
    return Object.fromEntries(Object.entries(PERIODS).map(([period, months]) => [period, this.chart(mix, months)]));
  }

  summary(mix: Mix): PortfolioDraftAnswer['summary'] {
    const values = this.days(mix, YEAR).map(({ value }) => value);
    const [first = 100, last = 100] = [values[0], values.at(-1)];
    return [
      { label: 'ANNUAL_RETURN', value: percent((last / first - 1) * 100), tooltip: '' },
      { label: 'VOLATILITY', value: percent(yearlyRisk(changesOf(values)) * 100), tooltip: '' },
      { label: 'MAX_LOSS', value: percent(deepestFall(values)), tooltip: '' },
    ];
  }

  /** With the dividends since the first day. */
  private values(key: SymbolKey, months: number): readonly DayValue[] {
    return valuesSince(this.market, key, today => monthsLater(today, -months));
  }
}

/** Until a day, or until the last one that is known. */
function grown(closes: readonly DayValue[], index: number): number {
  const [first, day] = [closes[0], closes[Math.min(index, closes.length - 1)]];
  return first && day ? day.close / first.close : 1;
}

/** From a highest value to the lowest one after it, in per cent. */
function deepestFall(values: readonly number[]): number {
  let [highest, deepest] = [0, 0];
  for (const value of values) {
    highest = Math.max(highest, value);
    deepest = Math.min(deepest, (value / highest - 1) * 100);
  }
  return deepest;
}

function percent(value: number): string {
  return `${value.toFixed(1)} %`;
}

function tidy(value: number): number {
  return Number(value.toFixed(4));
}
