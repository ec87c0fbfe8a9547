import { Component, computed, inject, input } from '@angular/core';
import { formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { BondDeal, bondAmounts } from '@app/stores/trading/money/bond-amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { injectAccountTotal } from '@app/widget-framework/order-tickets/account-total';
import { TotalDirective } from '@app/widget-framework/order-tickets/total.directive';

/**
 * What an order for a bond moves, from its price to the net amount: the same in the ticket and before it is sent.
 * Whoever has more to say adds rows.
 */
@Component({
  selector: 'app-bond-bill',
  imports: [FactComponent, TotalDirective],
  template: `
    <dl class="sums">
      @for (row of rows(); track row.name) {
        <div [appFact]="row.name">{{ row.value }}</div>
      }
      <div appTotal [isSpoken]="!!order()">
        <dt>{{ texts.NET_AMOUNT }} ({{ currency() }})</dt>
        <dd>{{ net() }}</dd>
      </div>
      @for (row of ownNet(); track row.name) {
        <div [appFact]="row.name">{{ row.value }}</div>
      }
      <ng-content />
    </dl>
  `,
  styles: `
    .total > dt,
    .total > dd {
      padding-top: var(--sp-2);
      line-height: 28px;
    }

    .total > dd {
      font-size: var(--fs-x-large);
    }
  `,
})
export class BondBillComponent {
  readonly deal = input.required<BondDeal>();
  readonly currency = input.required<string>();
  /** What is paid beside the price is called otherwise for a sukuk. */
  readonly accruedName = input.required<string>();
  /** Its price may still move until it trades. */
  readonly isEstimate = input(false);
  /** Where it is confirmed: its total is spoken when it comes, and told in the money of its account, too. */
  readonly order = input<OrderTicketEntity>();

  private readonly accountTotal = injectAccountTotal();
  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly texts = injectTexts();

  private readonly decimals = computed(() => this.priceHelperService.getDecimalPlacesFromCurrency(this.currency()));
  private readonly amounts = computed(() => bondAmounts(this.deal(), this.decimals()));
  private readonly isKnown = computed(() => this.deal().notional > 0 && this.deal().price > 0);

  protected readonly rows = computed(() => {
    const { principal, accruedInterest, total } = this.amounts();
    const [commission, vat, stampDuty] = this.deal().charges ?? [];
    const { texts } = this;
    return [
      { name: texts.PRINCIPAL, value: this.estimate(principal) },
      { name: this.accruedName(), value: this.write(accruedInterest) },
      { name: texts.BEFORE_CHARGES, value: this.estimate(total) },
      { name: texts.COMMISSION, value: this.estimate(commission) },
      ...(vat ? [{ name: texts.VAT, value: this.estimate(vat) }] : []),
      { name: texts.STMP_DUTY, value: this.estimate(stampDuty) },
    ];
  });
  protected readonly net = computed(() => this.estimate(this.amounts().net));
  protected readonly ownNet = computed(() => {
    const order = this.order();
    return order ? this.accountTotal(order, this.amounts().net ?? 0, this.currency()) : [];
  });

  private estimate(amount: number | undefined): string {
    const text = this.write(amount);
    return this.isEstimate() && this.isKnown() && amount !== undefined ? `≈ ${text}` : text;
  }

  private write(amount: number | undefined): string {
    return formatNumber(this.isKnown() ? amount : undefined, this.decimals());
  }
}
