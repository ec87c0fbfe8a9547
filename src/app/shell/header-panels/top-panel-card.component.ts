import { Component, computed, input } from '@angular/core';
import { ConditionalClassesPipe, FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

/** These two have a picture of their own. */
const pictures: Readonly<Record<string, string | undefined>> = {
  'EWTIUSDBR.SP': 'oil',
  'SXAUUSDOZ.SP': 'gold',
};

/** An index with its last value and the change of the day. */
@Component({
  selector: 'app-top-panel-card',
  imports: [ConditionalClassesPipe, FormatNumberFilterPipe],
  template: `
    @let shown = index().live();
    <span class="name" [title]="shown.longDesc">
      @if (picture(); as name) {
        <img [src]="'assets/images/commodities/' + name + '.svg'" alt="" width="12" height="12" />
      }
      {{ shown.shortDesc }}
    </span>
    <b class="num">{{ shown.lastTradePrice | formatNumberFilter: decimals }}</b>
    <span class="num" [class]="shown.perChange | conditionalClasses: 'green-text' : 'red-text' : 'blue-text'">
      {{ shown.perChange | formatNumberFilter: decimals : undefined : true }}%
    </span>
  `,
  styles: '.name { max-width: 132px; overflow: hidden; text-align: start; text-overflow: ellipsis; }',
  host: { class: 'index' },
})
export class TopPanelCardComponent {
  readonly index = input.required<StockEntity>();

  protected readonly decimals = 2;
  protected readonly picture = computed(() => pictures[this.index().symbolCode]);
}
