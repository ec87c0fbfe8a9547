/*
 * Shows how an exchange's turnover or volume is spread over its most active stocks, with the
 * remainder as one further share. The chosen measure decides both which ranking is read from the
 * store and which total of the exchange it is set against. The state of the same request is shown
 * beside the chart, and a retry asks for the same exchange again.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeEntity } from '@app/stores/market-data/quotes/exchange-entity';
import { TopStockDataStore } from '@app/stores/market-data/top-stocks/top-stock-data-store';
import { SharesComponent } from '@app/widget-framework/charts/shares.component';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { autoFormatToLongScaleNumber } from '@app/core/formatting/long-scale';

/** Which stocks the exchange's turnover, or its volume, falls on: the most active ones, and all others together. */
@Component({
  selector: 'app-market-overview-pie-chart',
  imports: [ChoiceFieldComponent, DataStateComponent, SharesComponent],
  template: `
    <app-choice-field
      [aria-label]="texts.MOST_ACTIVE_STOCKS"
      [options]="measures"
      [value]="isTurnover()"
      (valueChange)="onRadioChange($event)"
    />
    @if (chartData().length) {
      <app-shares [name]="texts.MOST_ACTIVE_STOCKS" [shares]="chartData()" />
    }
    <app-data-state [state]="state()" [isLine]="!!chartData().length" (retry)="store.topStocks.get(exchanges())" />
  `,
  styles: `
    :host {
      display: grid;
      align-content: start;
      gap: var(--sp-2);
    }
    app-choice-field {
      justify-self: start;
    }
  `,
})
export class MarketOverviewPieChartComponent {
  readonly exchange = input.required<ExchangeEntity>();

  protected readonly store = inject(TopStockDataStore);
  protected readonly texts = injectTexts();
  protected readonly isTurnover = signal(true);
  /**
   * Uses texts while the fields are being initialised, so it has to stay below that field.
   */
  protected readonly measures = [
    { value: true, viewValue: this.texts.TURNOVER },
    { value: false, viewValue: this.texts.VOLUME },
  ];
  protected readonly exchanges = computed(() => [this.exchange().exchangeCode]);
  protected readonly state = computed(() => this.store.topStocks.stateOf(this.exchanges()));
  protected readonly chartData = computed(() => {
    const exchange = this.exchange().live();
    // Ranking and total are picked together, because a remainder of volume against turnover would
    // mean nothing.
    const [stocks, total] = this.isTurnover()
      ? [this.store.getTopActiveByTurnover(this.exchanges()), exchange.turnover]
      : [this.store.getTopActiveByVolume(this.exchanges()), exchange.volume];
    const parts = stocks.map(({ stockLabel, stockDescription, value }) => ({
      label: `${stockLabel} ${stockDescription}`,
      value: Number(value),
    }));
    // With a total of 100 and stocks of 40 and 25, the remainder is 35.
    const rest = total - parts.reduce((sum, { value }) => sum + value, 0);
    // Without stocks there is no remainder either, so the list stays empty and the template leaves
    // out the chart instead of drawing one full share of others. A remainder of zero or less, as
    // when the total is behind the ranking, is dropped too.
    const all = parts.length && rest > 0 ? [...parts, { label: this.texts.OTHERS, value: rest, isRest: true }] : parts;
    // The texts are added last, so that the remainder is formatted like the stocks.
    return all.map(part => ({ ...part, text: autoFormatToLongScaleNumber(part.value) }));
  });

  protected onRadioChange(isTurnover: boolean): void {
    this.isTurnover.set(isTurnover);
  }
}
