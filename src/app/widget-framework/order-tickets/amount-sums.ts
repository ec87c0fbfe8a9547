/*
 * Builds the rows for charges and total of an order placed by amount. `injectAmountSums` has to
 * run in an injection context; the function it returns can be called at any time after that, and
 * reads the order anew at each call.
 */
import { inject } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { NO_NUMBER, formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { injectAccountTotal } from './account-total';

/** Charges and total of what is ordered by its amount, as each form and confirmation tells them. */
export function injectAmountSums() {
  const accountTotal = injectAccountTotal();
  const priceHelperService = inject(PriceHelperService);
  const texts = injectTexts();
  return (order: OrderTicketEntity, amount: number, currency: string) => {
    const { commission, vat, stampDuty, side } = order;
    const decimals = priceHelperService.getDecimalPlacesFromCurrency(currency);
    const charges = sumOf([commission, vat, stampDuty].map(toNumber));
    // Without a commission the charges aren't known yet, and a total that leaves them out would
    // mislead: both rows then show `NO_NUMBER`.
    const write = (sum: number, sign = '') =>
      commission === undefined ? NO_NUMBER : `${sign}${formatNumber(sum, decimals)}`;
    // Charges raise what a buyer pays and lower what a seller gets: 1000 with charges of 15 makes
    // 1015 or 985.
    const total = sumOf([amount, isPurchase(side) ? charges : -charges]);
    // What units bring is known only once they are sold.
    const sign = isPurchase(side) ? '' : '≈ ';
    return [
      { name: texts.COMMISSION_AND_VAT, value: write(charges) },
      { name: `${texts.TOTAL} (${currency})`, value: write(total, sign), isTotal: true },
      ...accountTotal(order, total, currency),
    ];
  };
}
