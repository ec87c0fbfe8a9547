import {
  Component,
  ElementRef,
  InjectionToken,
  computed,
  effect,
  inject,
  input,
  output,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import type { EChartsInitOpts, EChartsType } from 'echarts/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { ThemeService } from '@app/core/theme/theme.service';
import { DataStateComponent } from '../data-state/data-state.component';
import { ChartColours, chartTheme, readColours } from './chart-colours';
import { ChartOptions, withSafeTooltip } from './chart-options';
import { stepTo } from './point-steps';

export const CHART_LIBRARY = new InjectionToken('Loads the library that draws charts', {
  providedIn: 'root',
  factory: () => () => import('./chart-library'),
});

/**
 * With new options everything is drawn anew, but a chart that can be zoomed, and changes with each price, keeps its part in
 * sight and what the pointer rests on: a new axis or tooltip would take that away.
 */
const REPLACED = ['dataZoom', 'legend', 'series'];

interface Drawing {
  readonly chart: EChartsType;
  readonly colours: ChartColours;
}

/** The points of a chart, from left to right. */
export interface ChartPoints {
  readonly count: number;
  readonly textOf: (index: number) => string;
  /** Where there is more than one series, and some lack a point. */
  readonly placeOf?: (index: number) => PointPlace | undefined;
}

export interface PointPlace {
  readonly seriesIndex: number;
  readonly dataIndex: number;
}

/** Draws a chart as large as its place: `<app-chart [options]="allocation()" [label]="texts.ALLOCATION" />`. */
@Component({
  selector: 'app-chart',
  imports: [DataStateComponent],
  template: `
    <div
      #place
      class="place"
      [attr.role]="points() ? 'application' : 'img'"
      [attr.tabindex]="points() && 0"
      [attr.aria-label]="label()"
      (keydown)="point($event)"
      (blur)="leavePoint()"
    ></div>
    <div class="spoken" aria-live="polite">{{ spoken() }}</div>
    @if (library.status() !== 'resolved') {
      <app-data-state [state]="library.error() ? 'failed' : 'awaited'" (retry)="library.reload()" />
    }
  `,
  // Also in Arabic time runs from left to right.
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100%;
      min-height: 0;
      direction: ltr;
    }
    .place,
    app-data-state {
      position: absolute;
      inset: 0;
    }
    .place:focus-visible {
      box-shadow: var(--focus-ring-inset);
    }
  `,
})
export class ChartComponent {
  readonly options = input.required<ChartOptions>();
  /** Says to screen readers what the chart shows, with the figures that matter. */
  readonly label = input.required<string>();

  /** With them the arrow keys lead from one to the next, and each is spoken. */
  readonly points = input<ChartPoints>();

  /** The customer has clicked on a series with `triggerEvent`: its place among them. */
  readonly picked = output<number>();

  private readonly loadLibrary = inject(CHART_LIBRARY);
  private readonly logger = inject(LoggerService);
  private readonly texts = injectTexts();
  private readonly themeService = inject(ThemeService);
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');
  private readonly drawing = signal<Drawing | undefined>(undefined);
  private readonly pointed = signal<number | undefined>(undefined);
  protected readonly spoken = computed(() => {
    const index = this.pointed();
    return index === undefined ? '' : this.points()?.textOf(index);
  });

  protected readonly library = resource({
    loader: () =>
      this.loadLibrary().catch((error: unknown) => {
        this.logger.logError('The library for charts can’t be loaded', 'ChartComponent', error);
        throw error;
      }),
  });

  constructor() {
    effect(onCleanup => {
      if (!this.library.hasValue()) return;
      const place = this.place().nativeElement;
      this.themeService.isDarkTheme(); // the page has other colours then, and a chart takes them only when it is made
      const colours = readColours(place);
      const theme = chartTheme(colours, getComputedStyle(place).fontFamily);
      const size = () => ({ width: place.clientWidth || 1, height: place.clientHeight || 1 }); // none while hidden
      const chart = this.library.value().init(place, theme, { locale: this.months(), ...size() });
      chart.on('click', ({ seriesIndex }) => {
        if (seriesIndex !== undefined) this.picked.emit(seriesIndex);
      });
      const observer = new ResizeObserver(() => {
        chart.resize(size());
      });
      observer.observe(place);
      this.drawing.set({ chart, colours });
      onCleanup(() => {
        observer.disconnect();
        chart.dispose();
      });
    });
    effect(() => {
      const drawing = this.drawing();
      const option = drawing && this.options()(drawing.colours);
      if (!option) return;
      drawing.chart.setOption(
        withSafeTooltip(option),
        option.dataZoom ? { replaceMerge: REPLACED } : { notMerge: true },
      );
    });
  }

  protected point(event: KeyboardEvent): void {
    const index = stepTo(event.key, this.pointed(), this.points()?.count ?? 0);
    if (index === undefined) return;
    event.preventDefault();
    this.pointed.set(index);
    const { seriesIndex, dataIndex } = this.points()?.placeOf?.(index) ?? { seriesIndex: 0, dataIndex: index };
    this.drawing()?.chart.dispatchAction({ type: 'showTip', seriesIndex, dataIndex });
  }

  protected leavePoint(): void {
    if (this.pointed() === undefined) return;
    this.pointed.set(undefined);
    this.drawing()?.chart.dispatchAction({ type: 'hideTip' });
  }

  /** Their names are all that charts write themselves. */
  private months(): EChartsInitOpts['locale'] {
    const { JAN, FEB, MAR, APR, MAY, JUN, JUL, AUG, SEP, OCT, NOV, DEC } = this.texts;
    const monthAbbr = [JAN, FEB, MAR, APR, MAY, JUN, JUL, AUG, SEP, OCT, NOV, DEC];
    return { time: { monthAbbr } } as EChartsInitOpts['locale'];
  }
}
