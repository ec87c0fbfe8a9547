/*
 * Finds out what keeps a customer from ordering a product, and puts it into the text he reads. The
 * text comes from a chain of checks whose order matters: the first that applies wins, and
 * undefined means that nothing stands in the way. Whether he can order at all is a separate,
 * shorter question, which looks at suspension, trading rights and accounts but not at the
 * visibility level or the side. Both rely on the same account check, and no result is kept between
 * calls.
 */
import { Injectable, inject } from '@angular/core';
import { OrderSides, isSale } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { isolate } from '@app/core/formatting/isolate';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isBond, isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { BondAccounts } from '@app/stores/trading/rules/bond-accounts.service';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OrderTickets } from './order-tickets.service';

const BY_TELEPHONE = 1;

/** Why a customer can't order a product of the investment store at all, whatever its risk. */
@Injectable({ providedIn: 'root' })
export class ProductObstacles {
  private readonly bondAccounts = inject(BondAccounts);
  private readonly orderTickets = inject(OrderTickets);
  private readonly storeMenu = inject(StoreMenu);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /** It is traded, and he has an account for it. */
  canOrder(stock: StockEntity): boolean {
    return !stock.isSuspended && (this.tradeHelperService.isTradeEnabledStock(stock) || this.hasAccountFor(stock));
  }

  /** What he reads then. What he holds he may sell, unless that is done by telephone. */
  textFor(stock: StockEntity, side: OrderSides): string | undefined {
    const { assetClassList, DDPhoneNo = '' } = this.userEntity.institutionalData;
    const visibility = this.tradeHelperService.getVisibilityLevelFromSymbolTcl(stock.tcl1, stock.tcl2);
    // Comes before kind and side are looked at, so level 1 gives this text for a share or a sale
    // too.
    if (visibility === BY_TELEPHONE || this.lacksTicket(stock)) {
      return this.texts.CONTACT_DEALING_ROOM.replace('|DDNumber|', isolate(DDPhoneNo));
    }
    // ETFs are traded like shares, also where the store doesn't offer them.
    if (!isOrderedByAmount(stock) && !isBond(stock)) return undefined;
    if (stock.isSuspended) return this.texts.NOT_TRADABLE_STOCK;
    // Must stay below the suspension check and above the rest: a suspended fund can't be sold, but
    // one at level 0 can.
    if (isSale(side)) return undefined;
    // An empty list passes; a missing one ends the purchase before the level is judged.
    if (!assetClassList) return this.texts.PURCHASE_NOT_CHECKED;
    if (!visibility) return this.texts.PRODUCT_NOT_OFFERED;
    if (isOrderedByAmount(stock) && !this.storeMenu.isActivated()) return this.texts.STORE_NOT_ACTIVATED;
    // ProductPurchases compares the result with this very text to offer an inquiry, so it must be
    // returned unaltered.
    return this.hasAccountFor(stock) ? undefined : this.texts.NO_ACCOUNT_FOR_PRODUCT;
  }

  private lacksTicket(stock: StockEntity): boolean {
    return isBond(stock) && !this.orderTickets.canOpen(WidgetTypes.FixedIncomeOrderTicket);
  }

  private hasAccountFor(stock: StockEntity): boolean {
    // Whatever isn't ordered by amount is checked as a bond. textFor has sorted out other kinds
    // before; canOrder has not.
    return isOrderedByAmount(stock)
      ? this.tradeHelperService.canInvestIn(stock)
      : this.bondAccounts.canTradeBond(stock);
  }
}
