import { Component, booleanAttribute, computed, input } from '@angular/core';
import { ConditionalClassesPipe, FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { NO_NUMBER, signedPercentText } from '@app/core/formatting/number-text';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

/** These two have a picture of their own. */
const pictures: Readonly<Record<string, string | undefined>> = {
  'EWTIUSDBR.SP': 'oil',
  'SXAUUSDOZ.SP': 'gold',
};

const DECIMALS = 2;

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
    <b class="num">{{ shown.lastTradePrice | formatNumberFilter: decimals : missing }}</b>
    @if (shown.lastTradePrice) {
      <span class="num" [class]="shown.perChange | conditionalClasses: 'green-text' : 'red-text' : 'blue-text'">
        {{ change() }}
      </span>
    }
  `,
  styleUrl: './top-panel-card.component.scss',
  host: { class: 'index', '[class.is-row]': 'isRow()' },
})
export class TopPanelCardComponent {
  readonly index = input.required<StockEntity>();
  /** In a list: everything on one line. */
  readonly isRow = input(false, { transform: booleanAttribute });

  protected readonly decimals = DECIMALS;
  /** No index stands at 0: its value has not arrived, or the user doesn't get that market. */
  protected readonly missing = NO_NUMBER;
  protected readonly change = computed(() => {
    const { perChange } = this.index().live();
    return signedPercentText(perChange);
  });
  protected readonly picture = computed(() => pictures[this.index().symbolCode]);
}
