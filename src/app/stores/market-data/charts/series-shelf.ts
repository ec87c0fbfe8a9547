import { ChartSeries } from './chart-series';

const MOST_SERIES = 50;

/** Series by the number of their request. The least recently used make room, but none that a chart still shows. */
export class SeriesShelf {
  private readonly series = new Map<string, ChartSeries>();

  /** An answer to an earlier request for the same series counts no longer. */
  put(id: string, series: ChartSeries): void {
    for (const [earlier, each] of this.series) if (each === series) this.series.delete(earlier);
    for (const [old, { isObserved }] of this.series) {
      if (this.series.size < MOST_SERIES) break;
      if (!isObserved) this.series.delete(old);
    }
    this.series.set(id, series);
  }

  /** An answer without a number is for the newest request of its key. */
  findForAnswer(key: string, id: string | undefined): ChartSeries | undefined {
    return id === undefined ? this.findLast(series => series.key === key) : this.series.get(id);
  }

  find(key: string, variant: string): ChartSeries | undefined {
    return this.findLast(series => series.key === key && series.variant === variant);
  }

  clear(): void {
    this.series.clear();
  }

  private findLast(matches: (series: ChartSeries) => boolean): ChartSeries | undefined {
    return [...this.series.values()].findLast(matches);
  }
}
