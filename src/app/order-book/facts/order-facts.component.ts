import { Component, Injector, computed, inject, input } from '@angular/core';
import { isMissing } from '@app/core/formatting/number-display';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { NO_DATE } from '@app/widget-framework/grid/cell-texts';
import { readCell } from '@app/widget-framework/grid/columns';
import { OrderFact } from './order-facts';

/** The named values of an order as it is now, without those that it doesn't have. */
@Component({
  selector: 'app-order-facts',
  template: `
    <dl class="sums">
      @for (fact of shown(); track fact.name) {
        <div>
          <dt>{{ fact.name }}</dt>
          <dd class="num" [class]="fact.classes">{{ fact.text }}</dd>
        </div>
      }
    </dl>
  `,
  styles: `
    .sums dt,
    .sums dd {
      line-height: 22px;
    }
  `,
})
export class OrderFactsComponent {
  readonly order = input.required<ReportedOrderEntity>();
  readonly facts = input.required<readonly OrderFact[]>();

  private readonly injector = inject(Injector);
  private readonly texts = injectTexts();

  protected readonly shown = computed(() => {
    const order = this.order().live();
    return this.facts()
      .map(fact => ({ name: this.texts[fact.lanKey ?? ''], ...readCell(fact, order, this.injector) }))
      .filter(({ text }) => !isMissing(text) && text !== NO_DATE);
  });
}
