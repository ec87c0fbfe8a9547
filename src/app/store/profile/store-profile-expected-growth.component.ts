/*
 * Turns the expected growth records of a profile into a line chart and a list of the figures for
 * the final year. The inputs flow one way: the computed values read the live profile, and the
 * title, the list and the chart options are derived from them, so they follow when the profile
 * changes. The three outcomes are described once, in a table that both the list and the chart run
 * through, which keeps their order, names and colours in step. Amounts in the title, list and
 * tooltip go through one formatter and so look alike.
 */
import { Component, computed, input } from '@angular/core';
import { StoreGrowthRecord } from '@protocol/price/store-records';
import { isolate } from '@app/core/formatting/isolate';
import { formatNumber, withUnit } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';

/**
 * The numeric columns of a growth record. Leaving out the year lets the names be typed as one text
 * for each outcome.
 */
type Outcome = Exclude<keyof StoreGrowthRecord, 'year'>;

/**
 * The order here is the order of the list and of the chart series. The colour is a bare key
 * because it is used in two ways: as part of a CSS variable in the list, and as an index into the
 * palette that the chart hands over.
 */
const outcomes = [
  { field: 'high', text: 'GROWTH_HIGH', colour: 'gain' },
  { field: 'average', text: 'GROWTH_AVERAGE', colour: 'portfolio' },
  { field: 'low', text: 'GROWTH_LOW', colour: 'loss' },
] as const;

/** What 100 may become with the years; it says that nobody knows. */
@Component({
  selector: 'app-store-profile-expected-growth',
  imports: [ChartComponent],
  template: `
    <h2>{{ title() }}</h2>
    <p class="muted">{{ texts.EXPECTED_GROWTH_NOTE }}</p>
    <div class="drawing">
      <app-chart [options]="options()" [label]="title()" />
      <dl>
        @for (outcome of last(); track outcome.name) {
          <div>
            <dt><i [style.background]="outcome.colour"></i>{{ outcome.name }}</dt>
            <dd class="num">{{ outcome.value }}</dd>
          </div>
        }
      </dl>
    </div>
  `,
  styleUrl: './store-profile-expected-growth.component.scss',
})
export class StoreProfileExpectedGrowthComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  protected readonly texts = injectTexts();

  /**
   * A profile without estimates gives an empty list, so the readers below need no check of their
   * own beyond optional access to its first or last record.
   */
  private readonly years = computed(() => this.storeObj().live().expectedGrowth ?? []);
  private readonly currency = computed(() => this.storeObj().live().tickerData?.currency ?? '');
  /**
   * The amount is the average of the first record and the years are those of the last. With
   * records for years 0 to 10 that start at an average of 100, the texts receive 100 and 10.
   */
  protected readonly title = computed(() =>
    this.texts.EXPECTED_GROWTH_OF.replace('|AMOUNT|', isolate(this.amountText(this.years()[0]?.average))).replace(
      '|YEARS|',
      String(this.years().at(-1)?.year ?? ''),
    ),
  );
  /**
   * With no records the three names still appear, and their values are whatever the formatter
   * writes for an undefined amount.
   */
  protected readonly last = computed(() =>
    outcomes.map(({ field, text, colour }) => ({
      name: this.texts[text],
      value: this.amountText(this.years().at(-1)?.[field]),
      colour: `var(--ch-${colour})`,
    })),
  );
  protected readonly options = computed((): ChartOptions => {
    // Chart values arrive as unknown, hence the conversion to a number before formatting.
    const [years, amountText] = [this.years(), (value: unknown) => this.amountText(Number(value))];
    const names = Object.fromEntries(outcomes.map(({ field, text }) => [field, this.texts[text]]));
    // The cast is needed because Object.fromEntries types its keys as plain strings; the table
    // above supplies each outcome.
    return growthLines(years, names as Readonly<Record<Outcome, string>>, amountText);
  });

  /** An estimate has no cents. */
  private amountText(amount: number | undefined): string {
    return withUnit(formatNumber(amount, 0), this.currency());
  }
}

/**
 * Returns a function of the colours instead of finished options, so the series take their colours
 * from the palette passed at that time. Solid marks the average, dashes the two outer outcomes.
 */
function growthLines(
  years: readonly StoreGrowthRecord[],
  names: Readonly<Record<Outcome, string>>,
  amountText: (value: unknown) => string,
): ChartOptions {
  return colours => ({
    grid: { left: 8, right: 12, top: 8, bottom: 4, containLabel: true },
    tooltip: { trigger: 'axis', valueFormatter: amountText },
    xAxis: { type: 'category', boundaryGap: false, data: years.map(({ year }) => String(year)) },
    yAxis: { type: 'value', splitNumber: 4 },
    series: outcomes.map(({ field, colour }) => ({
      type: 'line' as const,
      name: names[field],
      data: years.map(year => year[field]),
      color: colours[colour],
      smooth: true,
      showSymbol: false,
      lineStyle: { width: 1.5, type: field === 'average' ? 'solid' : 'dashed' },
    })),
  });
}
