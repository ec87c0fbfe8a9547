import { Component, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, map, switchMap, timer } from 'rxjs';
import { SymbolPair } from '@protocol/price/symbol-key';
import { chartIQDurations } from '@app/config/chart-resolutions';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { generateKey } from '@app/core/formatting/keys';
import { ChartDataStore } from '@app/stores/market-data/charts/chart-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { linePath } from './line-path';

export interface LineChartOptions {
  readonly exgSym: SymbolPair;
  /** The short name of a span, such as "1D". */
  readonly period: string;
  /** A `ChartPeriod`: the step between two points. */
  readonly frequency: string;
}

/** Rows that are scrolled past ask for nothing. */
const ASK_AFTER_MS = 150;
/** The day goes on: a new point of the line each time. */
const RENEW_AFTER_MS = 15 * 60_000;
const WIDTH = 100;
const HEIGHT = 20;

/** The prices of a symbol as a small line in the colour of its change: `<app-line-chart-top-panel [options]="…" />`. */
@Component({
  selector: 'app-line-chart-top-panel',
  template: `
    <svg [attr.viewBox]="'0 0 ' + width + ' ' + height" preserveAspectRatio="none" aria-hidden="true">
      <path [class]="isFalling() ? 'fall' : 'rise'" [attr.d]="path()" />
    </svg>
  `,
  styleUrl: './line-chart-top-panel.component.scss',
})
export class LineChartTopPanelComponent {
  private readonly chartDataStore = inject(ChartDataStore);
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  readonly options = input.required<LineChartOptions>();

  protected readonly width = WIDTH;
  protected readonly height = HEIGHT;
  private readonly prices = toSignal(
    toObservable(this.options).pipe(
      // Grids hand over the same options anew at each tick of their row.
      distinctUntilChanged((one, other) => nameOf(one) === nameOf(other)),
      switchMap(({ exgSym, period, frequency }) => {
        const span = chartIQDurations[period] ?? period;
        const ask = () => this.chartDataStore.getChartData(exgSym, span, frequency, ChartTimeWindowMode.TimeWindow);
        return timer(ASK_AFTER_MS, RENEW_AFTER_MS).pipe(switchMap(ask));
      }),
      map(candles => candles.map(({ close }) => close)),
    ),
    { initialValue: [] },
  );
  protected readonly path = computed(() => linePath(this.prices(), WIDTH, HEIGHT));
  /** As the change beside it says, which also counts what has happened before the first trade. */
  protected readonly isFalling = computed(
    () => this.exchangeDataStore.getOrAddStock(this.options().exgSym).live().change < 0,
  );
}

function nameOf({ exgSym, period, frequency }: LineChartOptions): string {
  return generateKey(...exgSym, period, frequency);
}
