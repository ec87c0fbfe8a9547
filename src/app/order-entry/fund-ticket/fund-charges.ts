import { computed, effect, inject, untracked } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { NO_NUMBER, formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderQuestion } from '@app/stores/trading/tickets/order-question';

/** What is put in or taken out, in the money of the product. */
export interface ChargedAmount {
  readonly account: string;
  readonly amount: number;
}

/** Asks what an order for a fund or a strategy costs on top, anew for each amount, and writes it into the order. */
export class FundCharges {
  private readonly question = new OrderQuestion(TradeRequests.OrderCommision, ({ commission, vat, stampDuty }) => {
    Object.assign(this.order(), { commission, vat, stampDuty });
  });

  constructor(
    private readonly order: () => OrderTicketEntity,
    charged: () => ChargedAmount,
  ) {
    // Whatever is written into the order wakes its readers, the charges too: only what they hang on counts.
    const asked = computed(
      () => {
        const { exchangeCode, symbolCode, side: orderSide } = order();
        const { account: securityAccountNumber, amount: orderValue } = charged();
        return { exchangeCode, symbolCode, orderSide, securityAccountNumber, orderValue };
      },
      { equal: (one, other) => Object.values(one).join() === Object.values(other).join() },
    );
    effect(onCleanup => {
      const investment = asked();
      untracked(() => {
        this.forget();
      });
      const { securityAccountNumber, symbolCode, orderValue } = investment;
      if (!securityAccountNumber || !symbolCode || !(orderValue > 0)) return;
      const timer = setTimeout(() => {
        void this.question.ask({ ...investment, orderPrice: 0, orderQuantity: 0 });
      }, TimeIntervals.FiveHundredMSeconds);
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
  }

  private forget(): void {
    this.question.forget();
    Object.assign(this.order(), { commission: undefined, vat: undefined, stampDuty: undefined });
  }
}

/** Charges and total of such an order, as ticket and confirmation tell them. */
export function injectFundSums() {
  const priceHelperService = inject(PriceHelperService);
  const texts = injectTexts();
  return (order: OrderTicketEntity, amount: number, currency: string) => {
    const { commission, vat, stampDuty, side } = order;
    const decimals = priceHelperService.getDecimalPlacesFromCurrency(currency);
    const charges = sumOf([commission, vat, stampDuty].map(toNumber));
    const write = (sum: number) => (commission === undefined ? NO_NUMBER : formatNumber(sum, decimals));
    // What units bring is known only once they are sold.
    const total = isPurchase(side) ? write(sumOf([amount, charges])) : `≈ ${write(sumOf([amount, -charges]))}`;
    return [
      { name: texts.COMMISSION_AND_VAT, value: write(charges) },
      { name: `${texts.TOTAL} (${currency})`, value: total, isTotal: true },
    ];
  };
}
