import type { AdvisoryChart, PortfolioDraftAnswer } from '@protocol/services/advisory-records';
import type { SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { yearlyRisk, changesOf } from '../market/returns';
import type { Mix } from './models';

const DAY_MS = 86_400_000;

/** Trading days of the periods that the market's history covers. */
const PERIODS = { '1MO': 21, '3MO': 63, '6MO': 126, '1YR': 252, '2YR': 499 };

interface Day {
  /** Days since 1970. */
  readonly date: number;
  readonly value: number;
  readonly benchmark: number;
}

/** How a mix would have done: worth 100 on the first day, as its benchmark. */
export class BackTest {
  constructor(private readonly market: Market) {}

  days(mix: Mix, count: number): readonly Day[] {
    const benchmark = this.closes(mix.benchmark, count);
    const members = Object.entries(mix.weights).map(([key, weight]) => ({ weight, closes: this.closes(key, count) }));
    const cash = 100 - members.reduce((sum, { weight }) => sum + weight, 0);
    const grown = (closes: readonly Close[], index: number) => {
      const [first, day] = [closes[0], closes[Math.min(index, closes.length - 1)]];
      return first && day ? day.close / first.close : 1;
    };
    return benchmark.map(({ date }, index) => {
      const value = members.reduce((sum, { weight, closes }) => sum + weight * grown(closes, index), cash);
      return { date, value: tidy(value), benchmark: tidy(100 * grown(benchmark, index)) };
    });
  }

  chart(mix: Mix, count: number, column = 'value'): AdvisoryChart {
    const data = this.days(mix, count).map(day => ({
      date: day.date,
      [column]: day.value,
      [mix.benchmark]: day.benchmark,
    }));
    return { head: ['date', column, mix.benchmark], data };
  }

  charts(mix: Mix): Readonly<Record<string, AdvisoryChart>> {
    return Object.fromEntries(Object.entries(PERIODS).map(([period, count]) => [period, this.chart(mix, count)]));
  }

  summary(mix: Mix): PortfolioDraftAnswer['summary'] {
    const values = this.days(mix, 252).map(({ value }) => value);
    const [first = 100, last = 100] = [values[0], values.at(-1)];
    return [
      { label: 'ANNUAL_RETURN', value: percent((last / first - 1) * 100), tooltip: '' },
      { label: 'VOLATILITY', value: percent(yearlyRisk(changesOf(values)) * 100), tooltip: '' },
      { label: 'MAX_LOSS', value: percent(deepestFall(values)), tooltip: '' },
    ];
  }

  private closes(key: SymbolKey, count: number): readonly Close[] {
    const bars = this.market.dayBars(key).slice(-count);
    return bars.map(({ time, close }) => ({ date: Math.floor(time / DAY_MS), close }));
  }
}

interface Close {
  readonly date: number;
  readonly close: number;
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
