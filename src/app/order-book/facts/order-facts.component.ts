import { Component, Injector, computed, inject, input } from '@angular/core';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { readFacts } from '@app/widget-framework/grid/columns';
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

  protected readonly shown = computed(() => readFacts(this.facts(), this.order().live(), this.injector));
}
