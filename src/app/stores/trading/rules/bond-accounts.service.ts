import { Injectable, inject } from '@angular/core';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isBond } from '../../market-data/quotes/instrument-kind';
import { TradeHelperService } from '../trade-helper/trade-helper.service';

/** Bonds and sukuk have accounts of their own, which not every customer has. */
@Injectable({ providedIn: 'root' })
export class BondAccounts {
  private readonly tradeHelperService = inject(TradeHelperService);

  /** It is a bond, and the customer has an account for it. */
  canTradeBond(stock: StockEntity): boolean {
    if (!isBond(stock) || stock.isSuspended) return false;
    return this.tradeHelperService.getTradeEnabledFixedIncomePortfolioListForExchange(stock.exchangeCode).length > 0;
  }
}
