import { Component, computed, inject, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { conditionText } from '@app/stores/trading/submission/describe-order';
import { hasCondition } from '@app/stores/trading/tickets/order-terms';
import { FactComponent } from '@app/widget-framework/fact/fact.component';

/** What an order waits for while it is amended: that can't be changed. */
@Component({
  selector: 'app-kept-condition',
  imports: [FactComponent],
  template: `
    @if (text(); as text) {
      <dl class="sums">
        <div [appFact]="texts.CONDITIONS">{{ text }}</div>
      </dl>
      <p class="hint">{{ texts.CONDITION_STAYS }}</p>
    }
  `,
  styles: '.hint { margin-block: 4px 8px; }',
})
export class KeptConditionComponent {
  readonly order = input.required<OrderEntity>();

  protected readonly texts = injectTexts();
  private readonly priceHelperService = inject(PriceHelperService);

  protected readonly text = computed(() => {
    const order = this.order();
    if (!order.isAmendOrder || !hasCondition(order)) return '';
    const { currency = '' } = order.stockEntity ?? {};
    return conditionText(order, this.texts, this.priceHelperService.getPriceUnit({ currency }));
  });
}
