/*
 * Puts the first rows of each kind of market above a chart of top stocks. The tables are computed
 * from the data in PriceMasterDataStore and are left out while they have no rows. The measure of
 * the chart goes round in a circle: a saved one is restored into the ranking signal, which feeds
 * the chart, and a new choice comes back through typeChange to be set and saved.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MarketOverviewTab } from '@protocol/codes/market-data';
import { TopStockType } from '@app/constants/market-screens';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { marketKinds } from './gms-view';
import { topStockTypes } from './rankings';
import { TopStocksChartComponent } from './top-stocks-chart.component';
import { WorldMarketTableComponent } from './world-market-table.component';

const ROWS = 3;

/** Kept on the device. */
interface SummaryState {
  readonly selectedType: TopStockType;
}

/** The heads of all lists of the world's markets, and below them the best stocks of an exchange. */
@Component({
  selector: 'app-markets-summary',
  imports: [TopStocksChartComponent, WIDGET_FRAME, WorldMarketTableComponent],
  template: `
    <widget-holder>
      <widget-body>
        <div class="parts">
          @for (part of parts(); track part.label) {
            <section>
              <h2 class="label">{{ texts[part.label] }}</h2>
              <app-world-market-table [isPart]="true" [rows]="part.rows" />
            </section>
          }
          <app-top-stocks-chart
            class="rankings"
            [multiTopStockMode]="true"
            [type]="ranking()"
            (typeChange)="keepRanking($event)"
          />
        </div>
      </widget-body>
    </widget-holder>
  `,
  styles: `
    .parts {
      display: grid;
      /* Four of them stand two by two, however wide the page is. */
      grid-template-columns: repeat(auto-fit, minmax(min(max(340px, 34%), 100%), 1fr));
      gap: var(--sp-3) var(--sp-4);
      padding: var(--sp-3);
    }
    .rankings {
      grid-column: 1 / -1;
    }
  `,
})
export class MarketsSummaryComponent extends BaseWidgetComponent {
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  /**
   * Stands as long as no valid measure has been saved or chosen.
   */
  protected readonly ranking = signal(TopStockType.TopActiveByVolume);
  protected readonly parts = computed(() => {
    const markets = this.priceMasterDataStore.getGMSData();
    const summary = markets[MarketOverviewTab.Summary] ?? {};
    // The fallback counts only when the summary has no entry for a tab; an empty list there stays
    // empty, and the part is dropped below. Five rows are cut to three, whichever source they come
    // from.
    const parts = Object.values(marketKinds).map(({ tab, label }) => ({
      label,
      // Who gets no prices of the chosen ones sees the first of the others.
      rows: (summary[tab] ?? Object.values(markets[tab] ?? {}).flat()).slice(0, ROWS),
    }));
    return parts.filter(({ rows }) => rows.length > 0);
  });

  /**
   * Saving in keepRanking uses the same key, so a change of it has to be made in both places.
   */
  protected override onInit(): void {
    void this.loadState<SummaryState>(CacheKeys.topStocksChartNormal);
  }

  protected override onLayoutUpdate(saved?: SummaryState): void {
    // Looked up among the rankings on offer, so a saved id that is not one of them leaves the
    // default. The entry found is tested and not its id, so even a falsy id would count.
    const ranking = topStockTypes.find(({ id }) => id === saved?.selectedType);
    if (ranking) this.ranking.set(ranking.id);
  }

  protected keepRanking(selectedType: TopStockType): void {
    this.ranking.set(selectedType);
    this.saveState({ component: CacheKeys.topStocksChartNormal, values: { selectedType } satisfies SummaryState });
  }
}
