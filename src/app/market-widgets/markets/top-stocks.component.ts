/*
 * Shows a chart for each ranking that has data, group by group, for the exchanges chosen in the
 * header. The page owns that choice and hands its codes to the charts, which ask the same store,
 * so all of them rank the same stocks. Below them one data state sums up both sets of lists,
 * topStocks and signals.
 */
import { Component, computed, inject } from '@angular/core';
import { TopStockType } from '@app/constants/market-screens';
import { TopStockDataStore } from '@app/stores/market-data/top-stocks/top-stock-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { rankingGroups, topStockTypes } from './rankings';
import { TopStockExchanges } from './top-stock-exchanges';
import { TopStocksChartComponent } from './top-stocks-chart.component';

/** All rankings of the stocks of an exchange, without those that have nobody in them. */
@Component({
  selector: 'app-top-stocks',
  imports: [DataStateComponent, SelectFieldComponent, TopStocksChartComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header>
        <app-select-field
          class="exchange"
          [aria-label]="texts.EXCHANGE"
          [options]="choice.exchangeList()"
          [value]="choice.topStockExchange()"
          (valueChange)="choice.choose($event)"
        />
      </widget-header>
      <widget-body>
        @for (group of groups(); track group.label) {
          <section>
            <h2 class="label">{{ texts[group.label] }}</h2>
            <div class="charts">
              @for (type of group.types; track type) {
                <app-top-stocks-chart [type]="type" [exchanges]="choice.codes()" />
              }
            </div>
          </section>
        }
        <app-data-state [state]="state()" [isLine]="!!groups().length" (retry)="askAgain()" />
      </widget-body>
    </widget-holder>
  `,
  styles: `
    .exchange {
      width: 200px;
    }
    section {
      padding: var(--sp-2) var(--sp-3) var(--sp-3);
    }
    .charts {
      display: grid;
      --quarter: calc((100% - 3 * var(--sp-5)) / 4); /* no group has more than four */
      grid-template-columns: repeat(auto-fill, minmax(max(var(--quarter), min(260px, 100%)), 1fr));
      gap: var(--sp-2) var(--sp-5);
    }
  `,
})
export class TopStocksComponent extends BaseWidgetComponent {
  private readonly store = inject(TopStockDataStore);
  protected readonly choice = new TopStockExchanges();

  protected readonly groups = computed(() => {
    const available = this.store.availableData(this.choice.codes());
    // The groups know a ranking by its id and the store by the name of its list; topStockTypes
    // joins the two.
    const isShown = (type: TopStockType) => topStockTypes.some(({ id, list }) => id === type && available[list]);
    const groups = rankingGroups.map(({ label, types }) => ({ label, types: types.filter(isShown) }));
    // A group that has lost all its types would leave a bare heading on the page.
    return groups.filter(({ types }) => types.length > 0);
  });
  /** Nothing is said to be missing before both answers are there. */
  protected readonly state = computed(() => {
    const states = [this.store.topStocks, this.store.signals].map(lists => lists.stateOf(this.choice.codes()));
    // The order decides which state wins when the two sets differ: none with awaited gives
    // awaited, there with failed gives failed, there with none gives there. The last resort is
    // none, when neither set is in one of the three.
    const first = (['failed', 'awaited', 'there'] as const).find(state => states.includes(state)) ?? 'none';
    // Lists can be there with nobody in those that the page shows; without this the page would
    // stay blank and give no reason.
    return first === 'there' && !this.groups().length ? 'none' : first;
  });

  /**
   * Asks for both sets, whichever of them has failed, because the state shown doesn't tell them
   * apart.
   */
  protected askAgain(): void {
    this.store.topStocks.get(this.choice.codes());
    this.store.signals.get(this.choice.codes());
  }
}
