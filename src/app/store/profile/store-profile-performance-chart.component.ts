/*
 * Shows the returns of a product and its benchmark as two lines over a chosen period, with a table
 * of annualized returns. Choosing a period sets a signal and then requests the data; the points
 * are computed from that signal and the live profile, so the lines, the state and the date of the
 * last update follow without further calls. Data for one year comes from the profile store's
 * items, other periods from a request of their own, and both the request and the state shown make
 * that distinction.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { ChartPeriod } from '@protocol/codes/market-data';
import { StorePerformanceRecord } from '@protocol/price/store-records';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { DayLine, returnsForm } from '@app/widget-framework/charts/day-lines';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { DataState, emptyState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { returnPerformanceDurations } from './performance-periods';

/**
 * Dates of the records are whole days, whereas the chart and the date texts take milliseconds. Day
 * 10 becomes 864,000,000.
 */
const DAY_MS = 86_400_000;

/** What a product has returned over a period, beside the index by which it is measured. */
@Component({
  selector: 'app-store-profile-performance-chart',
  imports: [ChoiceFieldComponent, DataStateComponent, DayLinesComponent, ExplainedNameComponent, SelectFieldComponent],
  templateUrl: './store-profile-performance-chart.component.html',
  styleUrl: './store-profile-performance-chart.component.scss',
})
export class StoreProfilePerformanceChartComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  private readonly dateTexts = inject(DateTexts);
  private readonly storeProfileDataStore = inject(StoreProfileDataStore);
  protected readonly texts = injectTexts();
  protected readonly isPhone = inject(DeviceInformationService).isMobileDevice;

  /**
   * The starting period is the one that arrives with the profile, so the first view needs no
   * separate performance request.
   */
  protected readonly chartPeriod = signal(ChartPeriod.OneYear);
  protected readonly chartDurationOptions = computed(() =>
    returnPerformanceDurations.map(({ label, period }) => ({ value: period, viewValue: this.texts[label] })),
  );
  /**
   * The shared source for lines, state and date. It may be undefined while nothing is held for the
   * period, hence the optional access in its readers.
   */
  private readonly points = computed(() => this.storeObj().live().performanceOver(this.chartPeriod()));
  protected readonly form = returnsForm;
  /**
   * Two lines are returned even when there are no points or no names, with empty lists and texts
   * instead. The product comes first, the benchmark second, and only the first benchmark is drawn.
   */
  protected readonly lines = computed((): readonly DayLine[] => {
    const { headerData, benchmark } = this.storeObj().live();
    const pointsOf = (field: 'strategy' | 'benchmark') => returnsOf(this.points() ?? [], field);
    return [
      { name: headerData?.shortDesc ?? '', points: pointsOf('strategy'), colour: 'var(--ch-portfolio)' },
      { name: benchmark?.[0]?.description ?? '', points: pointsOf('benchmark'), colour: 'var(--ch-benchmark)' },
    ];
  });
  protected readonly state = computed((): DataState => {
    // Points that are held win over the state of any request, so a chart stays visible while
    // something is being loaded. An empty list counts as no points.
    if (this.points()?.length) return 'there';
    const { performances, products } = this.storeProfileDataStore;
    const isYear = this.chartPeriod() === ChartPeriod.OneYear;
    // The state must come from the same source that was asked for the period: the product's item
    // for one year, the performances for the others. Otherwise the wait or failure of one would be
    // shown for the other.
    return emptyState(isYear ? products.stateOf(this.storeObj().exchangeSymbol) : performances.state());
  });
  protected readonly lastUpdatedDate = computed(() => {
    // The last point is taken as the latest, which relies on the records being in ascending order
    // of date.
    const { date } = this.points()?.at(-1) ?? {};
    // Without points the date is undefined and is passed on as it is, so no text is made from a
    // missing day.
    return date && this.dateTexts.convertMillisecondsToDate(date * DAY_MS);
  });
  protected readonly yearlyReturns = computed(() =>
    (this.storeObj().live().annualizedReturn ?? []).map(({ years, strategy, benchmark }) => ({
      years: this.dateTexts.writeYears(years),
      strategy: percentText(strategy),
      benchmark: percentText(benchmark),
    })),
  );

  protected onDurationChange(period: ChartPeriod): void {
    // The period has to be set before asking, because the request reads it back from the signal.
    this.chartPeriod.set(period);
    this.ask();
  }

  /** The year comes with the rest of the profile. */
  protected ask(): void {
    const [product, period] = [this.storeObj().exchangeSymbol, this.chartPeriod()];
    if (period === ChartPeriod.OneYear) this.storeProfileDataStore.getOrAddItem(product);
    else this.storeProfileDataStore.requestPerformance(product, period);
  }
}

/** Either may have begun later than the period, and has an empty text until then. */
function returnsOf(points: readonly StorePerformanceRecord[], field: 'strategy' | 'benchmark'): DayLine['points'] {
  // This filter must come before the conversion: Number('') is 0, so a benchmark that began late
  // would otherwise be drawn as a flat line at zero.
  const known = points.filter(point => String(point[field]) !== '');
  // The field may hold text, so it becomes a number here. A record for day 10 with "2.5" gives the
  // pair 864,000,000 and 2.5.
  return known.map(point => [point.date * DAY_MS, Number(point[field])]);
}
