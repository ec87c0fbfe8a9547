/*
 * Puts a chart above a table with one row for each indicator that has a signal. The answer
 * followed in `signals` goes through `lastSignals`, which settles which signal counts, and
 * `signalList` adds names and words for the eye. When no rows come out, the template shows the
 * data state instead, whose retry goes back to the same followed answer.
 */
import { Component, computed, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { SignalDataStore } from '@app/stores/market-data/signals/signal-data-store';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followAnswer } from '@app/widget-framework/widget/follow-answer';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { SignalCellComponent } from './signal-cell.component';
import { isBullish, lastSignals } from './signal-strength';

/** The chart of a share, and below it what each indicator has said of it last. */
@Component({
  selector: 'app-indicator-signals',
  imports: [DataStateComponent, SignalCellComponent, ViewSlotComponent, WIDGET_FRAME],
  template: `
    <app-view-slot [view]="chartView" [inputs]="chart()" />
    <widget-holder [addCard]="true">
      <widget-body>
        @if (signalList(); as list) {
          <table class="grid">
            <thead>
              <tr>
                <th>{{ texts.INDICATOR }}</th>
                <th>{{ texts.LAST_SIGNAL }}</th>
              </tr>
            </thead>
            <tbody>
              @for (signal of list; track signal.longDesc) {
                <tr>
                  <td [title]="signal.longDesc">{{ signal.longDesc }}</td>
                  <td><app-signal-cell [text]="signal.direction" [type]="signal.value" /></td>
                </tr>
              }
            </tbody>
          </table>
        } @else {
          <app-data-state [state]="state()" [message]="texts.NO_SIGNALS_FOR_SYMBOL" (retry)="signals.retry()" />
        }
      </widget-body>
    </widget-holder>
  `,
  styles: `
    :host {
      gap: var(--sp-2);
    }
    app-view-slot {
      flex: 1 1 0;
      min-height: 240px;
    }
    widget-holder {
      flex: 0 0 auto;
      max-height: 45%;
    }
    .grid {
      --row: 30px;
      max-width: 560px;
    }
    td:last-child {
      padding-inline: 0;
    }
  `,
})
export class IndicatorSignalsComponent extends BaseWidgetComponent {
  private readonly masterData = inject(PriceMasterDataStore);
  protected readonly signals = followAnswer(inject(SignalDataStore).stocks, pair => pair);

  /**
   * A template sees only members of its class, hence the field for an enum value.
   */
  protected readonly chartView = WidgetTypes.Chart;
  /**
   * A computed hands out the same object until something it has read changes, so the slot is not
   * given new inputs on each check of the view.
   */
  protected readonly chart = computed(() => ({ exgStock: this.exgStock, chartID: 'profile-technical-chart' }));
  /**
   * Strength and word travel side by side: `direction` tells only the side, while `value` keeps
   * the session for the shade of the cell. An RSI with `BearishD2` reads as bearish and is painted
   * light red.
   */
  protected readonly signalList = computed(() => {
    const item = this.signals.item();
    // As long as there is no answer the list is empty, which ends as undefined below.
    const found = item ? lastSignals(item) : [];
    const list = found.map(({ indicator, value }) => ({
      longDesc: this.masterData.getIndicatorName(indicator) ?? indicator,
      direction: isBullish(value) ? this.texts.BULLISH : this.texts.BEARISH,
      value,
    }));
    // An empty array is truthy and would draw a table with nothing but its head; undefined leads
    // the template to the data state.
    return list.length ? list : undefined;
  });
  protected readonly state = computed(() => emptyState(this.signals.state()));
}
