import { inject } from '@angular/core';
import { NO_NUMBER, formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { convertAmount } from '@app/stores/trading/money/amounts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { ExchangeRateDataStore, rateFor } from '@app/stores/trading/rates/exchange-rate-data-store';

type PaidOrder = Pick<OrderEntity, 'commission' | 'securityAccountNumber' | 'side'>;

interface TotalRow {
  readonly name: string;
  readonly value: string;
  readonly isTotal?: boolean;
}

/**
 * The total of an order once more, in the money of the account that pays or gets it, at the rate of now: to stand below the
 * first. No row where both have the same money, or without a rate.
 */
export function injectAccountTotal() {
  const accountSummaryDataStore = inject(AccountSummaryDataStore);
  const exchangeRateDataStore = inject(ExchangeRateDataStore);
  const priceHelperService = inject(PriceHelperService);
  const texts = injectTexts();
  return (
    { commission, securityAccountNumber, side }: PaidOrder,
    total: number,
    currency: string,
  ): readonly TotalRow[] => {
    const own = accountSummaryDataStore.getAccount(securityAccountNumber)?.live().currency;
    if (!own || !currency || own === currency || !exchangeRateDataStore.hasRate(own, currency)) return [];
    const write = (amount: number) => formatNumber(amount, priceHelperService.getDecimalPlacesFromCurrency(own));
    const rate = exchangeRateDataStore.getCurrencyRate(own, currency, rateFor(side));
    const value = commission === undefined ? NO_NUMBER : `≈ ${write(convertAmount(total, rate))}`;
    return [{ name: `${texts.TOTAL} (${own})`, value }];
  };
}
