/*
 * Renders a list of facts about an order as names and texts, read anew when the order or the list
 * changes.
 */
import { Component, Injector, computed, inject, input } from '@angular/core';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { readFacts } from '@app/widget-framework/grid/columns';
import { OrderFact } from './order-facts';

/** The named values of an order as it is now, without those that it doesn't have. */
@Component({
  selector: 'app-order-facts',
  imports: [FactComponent],
  template: `
    <dl class="sums">
      @for (fact of shown(); track fact.name) {
        <div [appFact]="fact.name" [class]="fact.classes">{{ fact.text }}</div>
      }
    </dl>
  `,
  styles: `
    .sums {
      --fact-height: 22px;
    }
  `,
})
export class OrderFactsComponent {
  readonly order = input.required<ReportedOrderEntity>();
  /**
   * The template tracks by name, so the facts that are shown together need different names.
   */
  readonly facts = input.required<readonly OrderFact[]>();

  /**
   * Passed on because some facts look up services while they are read.
   */
  private readonly injector = inject(Injector);

  /**
   * live() is what ties this to the order's values; the entity itself stays the same object when
   * they change.
   */
  protected readonly shown = computed(() => readFacts(this.facts(), this.order().live(), this.injector));
}
