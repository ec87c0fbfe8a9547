import { Injectable, inject } from '@angular/core';
import { isolate } from '@app/core/formatting/isolate';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { marketPriceOf } from '../holdings/market-price';
import { toNumber } from '../money/amounts';
import { OrderEntity } from '../orders/order-entity';
import { isProtectiveSale } from './order-terms';

/** Take profit and stop loss of what is held: one that the market has reached already would sell all of it at once. */
@Injectable({ providedIn: 'root' })
export class ReachedLevels {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();

  /** Why the order can't leave while the market stands where it does. The form of an amendment marks the level itself. */
  hindranceOf(order: OrderEntity): string | undefined {
    const isTyped = order.isAmendOrder && order.step === 'form';
    if (!isProtectiveSale(order) || order.isCancelOrder || isTyped) return undefined;
    const stock = this.exchangeDataStore.getOrAddStock([order.exchangeCode, order.symbolCode]).live();
    const price = marketPriceOf(stock);
    const [takeProfit = 0, stopLoss = 0] = [order.takeProfitVal, order.stopLossVal].map(toNumber);
    const isReached = price > 0 && ((takeProfit > 0 && price >= takeProfit) || price <= stopLoss);
    if (!isReached) return undefined;
    return this.texts.BRACKET_REACHED.replace('|PRICE|', isolate(this.priceHelperService.priceText(price, stock)));
  }
}
