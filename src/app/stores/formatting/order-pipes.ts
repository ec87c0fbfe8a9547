/*
 * Brings three answers of the trade helper into templates: the text of the submit button, the
 * expiry of an order and the tooltip of a marked symbol. The first two pass their arguments on
 * untouched, and the third first checks that there is something to ask about.
 */
import { Pipe, PipeTransform, inject } from '@angular/core';
import { TradeHelperService } from '../trading/trade-helper/trade-helper.service';

/** What the button does that sends an order. */
@Pipe({ name: 'orderSubmitButtonText' })
export class OrderSubmitButtonTextPipe implements PipeTransform {
  private readonly tradeHelperService = inject(TradeHelperService);

  /**
   * The parameters are taken from the helper's own signature, so a change there reaches the type
   * check of the callers without an edit here.
   */
  transform(...order: Parameters<TradeHelperService['getOrderSubmitButtonText']>): string {
    return this.tradeHelperService.getOrderSubmitButtonText(...order);
  }
}

/** The day on which an order ends. */
@Pipe({ name: 'displayOrderExpireDate' })
export class DisplayOrderExpireDatePipe implements PipeTransform {
  private readonly tradeHelperService = inject(TradeHelperService);

  transform(...expiry: Parameters<TradeHelperService['getOrderExpireDate']>): string {
    return this.tradeHelperService.getOrderExpireDate(...expiry);
  }
}

/** What the mark on a symbol means on its exchange. */
@Pipe({ name: 'categoryToolTip' })
export class CategoryToolTipPipe implements PipeTransform {
  private readonly tradeHelperService = inject(TradeHelperService);

  transform(symbolFlag: number | string | undefined, exchangeCode: string | undefined): string | undefined {
    // A flag of 0, an empty text and undefined all mean that there is no mark to explain, so no
    // tooltip is given.
    if (!symbolFlag || !exchangeCode) return undefined;
    return this.tradeHelperService.getExchangeSymbolCategoryDescription(symbolFlag, exchangeCode);
  }
}
