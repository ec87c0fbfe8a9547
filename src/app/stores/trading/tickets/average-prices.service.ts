import { Injectable, inject } from '@angular/core';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { isBond } from '../../market-data/quotes/instrument-kind';
import { tidyAmount, valueAtPrice } from '../money/amounts';
import { OrderEntity } from '../orders/order-entity';
import { HoldingConversions } from '../portfolio/holding-conversions.service';

export type FilledOrder = Partial<
  Pick<OrderEntity, 'averagePrice' | 'currency' | 'filledQty' | 'filledValue' | 'optionStrategy' | 'stockEntity'>
>;

/** At what price orders were filled. */
@Injectable({ providedIn: 'root' })
export class AveragePrices {
  private readonly conversions = inject(HoldingConversions);
  private readonly priceHelperService = inject(PriceHelperService);

  /** Unknown where the brokerage doesn't tell it and it can't be reckoned for certain. */
  of(order: FilledOrder): number | undefined {
    return order.averagePrice ?? this.priceIn(order);
  }

  /**
   * Some brokerages tell the value alone. It gives no price of few shares, which it rounds, nor of bonds, whose interest is
   * in it, nor of several contracts together, nor in other money than that of the quotes.
   */
  private priceIn(order: FilledOrder): number | undefined {
    const { stockEntity: stock, currency, filledQty, filledValue, optionStrategy } = order;
    if (!filledQty || !filledValue || optionStrategy || !stock?.isMetaLoaded || isBond(stock)) return undefined;
    if (!currency || currency !== this.conversions.majorCurrency(stock)) return undefined;
    const valueAtOne = valueAtPrice(filledQty, 1, this.conversions.ofPrice(stock, currency));
    const price = tidyAmount(filledValue / valueAtOne);
    const decimals = this.priceHelperService.getDecimalPlacesFromCurrency(currency);
    return valueAtOne * 10 ** decimals < 10 ** stock.decimalsFor(price) ? undefined : price;
  }
}
