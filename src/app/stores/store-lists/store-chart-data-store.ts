import { Injectable, inject, signal } from '@angular/core';
import { LoggerService } from '@app/core/logging/logger.service';
import { SessionEndService } from '@app/core/events/session-end.service';

/** Values are indexed: 100 on the first day. `date` counts days since 1970. */
export type ChartRow = Readonly<Record<string, number>> & { readonly date: number };

export interface SeriesMapping {
  /** The name of the series in the rows. */
  readonly id: string;
  /** Whose series it is. */
  readonly value: string;
}

export interface OverviewChart {
  readonly mappings: readonly SeriesMapping[];
  readonly data: readonly ChartRow[];
}

export interface SymbolSeries {
  readonly symbol: string;
  readonly data: readonly ChartRow[];
}

const emptyChart: OverviewChart = { mappings: [], data: [] };

/** How the products of the store overview have done beside the user's holdings. */
@Injectable({ providedIn: 'root' })
export class StoreChartDataStore {
  private readonly loggerService = inject(LoggerService);
  private readonly chart = signal(emptyChart);
  private readonly added = signal<readonly SymbolSeries[]>([]);

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.clear();
    });
  }

  get overviewPerfChartData(): OverviewChart {
    return this.chart();
  }

  /** The products that the user has added. */
  get overviewPerfChartDataSymbol(): readonly SymbolSeries[] {
    return this.added();
  }

  processOverviewPerfChart(data: unknown, mappings: unknown, symbol?: string): void {
    try {
      const rows = listOf<ChartRow>(data);
      if (symbol)
        this.added.update(known => [...known.filter(other => other.symbol !== symbol), { symbol, data: rows }]);
      else this.chart.set({ mappings: listOf<SeriesMapping>(mappings).map(withTextCode), data: rows });
    } catch (error) {
      this.loggerService.logError('Error occurred while processing response', 'StoreChartDataStore', error);
    }
  }

  clear(): void {
    this.chart.set(emptyChart);
    this.added.set([]);
  }
}

function listOf<T>(value: unknown): readonly T[] {
  if (!Array.isArray(value)) throw new TypeError('A chart needs a list');
  return value as readonly T[];
}

/** Most values are numbers. */
function withTextCode({ id, value }: SeriesMapping): SeriesMapping {
  return { id, value: String(value) };
}
