/*
 * Shows the lowest, average and highest price target as figures and as levels in a chart of daily
 * prices. Both come from the one array `targets`, so they cannot differ. The targets are part of
 * the followed profile, while the followed stock only gives the decimals for their texts.
 */
import { Component, computed, input } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ChartContainerId } from '@app/constants/charts';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { isolate } from '@app/core/formatting/isolate';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { LightChartComponent } from '@app/widget-framework/charts/light-chart.component';
import { PriceLevel } from '@app/widget-framework/charts/price-levels';
import { dateText } from '@app/widget-framework/texts/cell-texts';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { followProfile } from '../profile/follow-profile';

/** Where analysts expect the price within a year, beside its way of the last one. */
@Component({
  selector: 'app-price-targets',
  imports: [AnalysisCardComponent, LightChartComponent],
  template: `
    <app-analysis-card
      [title]="texts.PRICE_TARGETS"
      [state]="state()"
      [emptyText]="texts.NO_ANALYSTS"
      (retry)="profile.retry()"
    >
      <span cardTool class="muted">{{ asOf() }}</span>
      <ng-template>
        <dl>
          @for (target of targets(); track target.name) {
            <div>
              <dt class="muted">{{ target.name }}</dt>
              <dd class="num strong">{{ target.text }}</dd>
            </div>
          }
        </dl>
        <app-light-chart
          [exgStock]="exgStock()"
          [chartID]="chartID"
          [showHeader]="false"
          chartType="mountain"
          periodicity="1D"
          [customChartLoadingDelay]="0"
          [levels]="targets()"
        />
      </ng-template>
    </app-analysis-card>
  `,
  styles: `
    dl {
      display: flex;
      justify-content: space-between;
      gap: var(--sp-2);
      margin-bottom: var(--sp-2);
    }
    app-light-chart {
      flex: 1 0 260px;
    }
  `,
})
export class PriceTargetsComponent {
  /**
   * Goes to the chart alone; profile and stock are followed without it.
   */
  readonly exgStock = input<SymbolPair>();

  protected readonly texts = injectTexts();
  protected readonly profile = followProfile();
  /**
   * Asks for no feeds, since nothing but `decimalPlaces` is read from the stock here.
   */
  private readonly stock = followSymbol({ feeds: () => [] });
  protected readonly chartID = ChartContainerId.LightUsStockPriceTargetChart;
  private readonly target = computed(() => this.profile.item()?.priceTarget);
  /**
   * `price` stays a number for the chart's levels, and `text` is for the list above it. Until the
   * stock is known the decimals are undefined; the texts are computed again once it is there.
   * Without a target the array is empty.
   */
  protected readonly targets = computed((): readonly (PriceLevel & { readonly text: string })[] => {
    const target = this.target();
    const { LOWEST_TARGET, AVERAGE_TARGET, HIGHEST_TARGET } = this.texts;
    const level = (name: string, price: number) => ({
      name,
      price,
      text: formatPriceValue(price, this.stock()?.live().decimalPlaces),
    });
    return target
      ? [level(LOWEST_TARGET, target.low), level(AVERAGE_TARGET, target.average), level(HIGHEST_TARGET, target.high)]
      : [];
  });
  /**
   * Tests for the target itself and not for its prices, so a price of 0 does not make the card
   * empty.
   */
  protected readonly state = stateOfPart(this.profile, () => !!this.target());
  protected readonly asOf = computed(() => {
    // The first eight characters are the day: "20250604093000" becomes "20250604". Without a date
    // the whole text is left out, so that no label stands alone.
    const day = this.target()?.lastUpdatedDate?.slice(0, 8);
    return day ? `${this.texts.AS_OF} ${isolate(dateText(day))}` : '';
  });
}
