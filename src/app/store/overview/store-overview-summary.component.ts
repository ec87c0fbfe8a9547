/*
 * Shows for one kind of product how many there are and how the best and the weakest did over a
 * year, each with a bar on a common scale. The required key selects the linked list, the title and
 * the matching part of the overview data. That part goes through ranked, which makes percentages
 * and texts of it, and through placeOf, which positions the bars. Without products the template
 * shows the state instead, and its retry asks for the whole overview again.
 */
import { Component, computed, inject, input } from '@angular/core';
import { StoreProfileType } from '@protocol/codes/instruments';
import { StoreInstrumentInfo } from '@protocol/price/store-records';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { signedPercentText } from '@app/core/formatting/number-text';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { DataState, shownState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { ProductActions } from '../actions/product-actions';
import { ProductMenuComponent } from '../actions/product-menu.component';
import { SectionLinkComponent } from '@app/widget-framework/small-screens/section-link.component';
import { followOverview } from './follow-overview';

/**
 * Each type leads to the list that the header links to, and the title is taken from the entry of
 * that list in viewList. SummarisedType is derived from these keys, so a type added here is
 * accepted as key at once and needs its figures in instrumentInfo under the same key.
 */
const lists = {
  [StoreProfileType.exchangeTradedFunds]: WidgetTypes.StoreETFs,
  [StoreProfileType.investmentStrategy]: WidgetTypes.StoreStrategies,
  [StoreProfileType.mutualFunds]: WidgetTypes.StoreFunds,
} as const;

export type SummarisedType = keyof typeof lists;

/** The best and the weakest product of one kind over a year, and how many of them there are. */
@Component({
  selector: 'app-store-overview-summary',
  imports: [DataStateComponent, ProductMenuComponent, SectionLinkComponent, WIDGET_FRAME],
  template: `
    <widget-holder [addCard]="true">
      <widget-header>
        <h2 class="widget-title">{{ title() }}</h2>
        @if (info(); as info) {
          <span class="muted">{{ texts.NUMBER_OF_PRODUCTS.replace('|COUNT|', '' + info.count) }}</span>
        }
        <span class="grow"></span>
        <app-section-link [section]="list()" />
      </widget-header>
      <widget-body>
        @for (product of products(); track product.title) {
          <div class="product" (contextmenu)="menu.open($event)">
            <div class="muted">{{ product.title }}</div>
            <div class="line">
              <button type="button" class="cut strong" [title]="product.name" (click)="actions.openProfile(product)">
                {{ product.name }}
              </button>
              <span class="grow"></span>
              <span class="num value" [class]="product.colour">{{ product.text }}</span>
              <app-product-menu #menu [product]="product" />
            </div>
            <div class="scale" aria-hidden="true">
              <i [class.is-loss]="product.value < 0" [style.left.%]="product.start" [style.width.%]="product.width"></i>
            </div>
          </div>
        } @empty {
          <app-data-state [state]="state()" (retry)="overview.load()" />
        }
      </widget-body>
    </widget-holder>
  `,
  styleUrl: './store-overview-summary.component.scss',
})
export class StoreOverviewSummaryComponent extends BaseWidgetComponent {
  readonly key = input.required<SummarisedType>();

  protected readonly actions = inject(ProductActions);
  protected readonly overview = followOverview();

  protected readonly list = computed(() => lists[this.key()]);
  protected readonly title = computed(() => this.texts[viewList[this.list()].tooltip]);
  protected readonly info = computed(() => this.overview.data().instrumentInfo?.[this.key()]);
  /**
   * This is read only while there are no products. If the overview has arrived without figures for
   * this kind, 'there' would be misleading in an empty widget, so it becomes 'none'.
   */
  protected readonly state = computed((): DataState => {
    const state = this.overview.state();
    return shownState(state) === 'there' ? 'none' : state;
  });
  protected readonly products = computed(() => {
    const info = this.info();
    if (!info) return [];
    const { BEST_ONE_YEAR_PERCENTAGE, OVER_ONE_YEAR, WORST_ONE_YEAR_PERCENTAGE } = this.texts;
    const codes = codesOf(this.key());
    // The best product comes first and the weakest second. The titles below are matched to them by
    // index, so both orders have to agree.
    const both = ranked(info).map(product => ({ ...product, ...codes, ...placeOf(product.value, info) }));
    // A single product is the best and the weakest at once. It is then shown one time, under a
    // title that doesn't rank it.
    const titles = info.count > 1 ? [BEST_ONE_YEAR_PERCENTAGE, WORST_ONE_YEAR_PERCENTAGE] : [OVER_ONE_YEAR];
    return titles.flatMap((title, index) => {
      const product = both[index];
      return product ? { ...product, title } : [];
    });
  });
}

/** Funds are told by the first level of their kind, other products by the second. */
function codesOf(type: SummarisedType) {
  return type === StoreProfileType.mutualFunds ? { level1Type: type } : { level2Type: type };
}

function ranked(info: StoreInstrumentInfo) {
  const product = (exchangeCode: string, symbolCode: string, name: string, fraction: number) => {
    // Returns arrive as fractions, so 0.125 stands for 12.5 percent. Multiplying can leave a tiny
    // remainder, as 0.07 * 100 gives 7.000000000000001, hence the call of tidyAmount before the
    // value is written and placed.
    const value = tidyAmount(fraction * 100);
    const colour = conditionalClasses(value, 'green-text', 'red-text', 'blue-text');
    return { exchangeCode, symbolCode, name, value, text: signedPercentText(value), colour };
  };
  return [
    product(info.bestExchange, info.bestSymbol, info.bestDescription, info.bestReturn),
    product(info.worstExchange, info.worstSymbol, info.worstDescription, info.worstReturn),
  ];
}

/** On a scale with 0 in its middle, which is as long as the greater of both returns needs it. */
export function placeOf(
  value: number,
  { bestReturn, worstReturn }: Pick<StoreInstrumentInfo, 'bestReturn' | 'worstReturn'>,
) {
  // The returns are fractions and value is a percentage, so the factor brings them to one unit.
  // With returns of 0.2 and -0.1 the greatest is 20: the value 20 gets width 50, and -10 gets
  // width 25.
  const greatest = Math.max(Math.abs(bestReturn), Math.abs(worstReturn)) * 100;
  // If both returns are 0 the width is 0, which avoids a division by zero.
  const width = greatest ? tidyAmount((Math.abs(value) / greatest) * 50) : 0;
  // A gain starts in the middle and grows to the right. A loss has to end in the middle, so it
  // starts further left by its width: -10 from the example above starts at 25.
  return { start: value < 0 ? 50 - width : 50, width };
}
