/*
 * Builds the context menu of a holding from what its stock permits. Each entry carries the name of
 * a callback or submenu method rather than a function, so the owner of the menu has to provide
 * methods by those names. Nothing is kept between calls: each one asks the services again.
 */
import { Injectable, inject } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ContextMenuItem } from '@app/widget-framework/grid/grid-owner';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { SymbolPopups, symbolViewIds } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';

/** What can be done with a holding. `callBackFn` and `subMenu` are methods of the list. */
@Injectable({ providedIn: 'root' })
export class HoldingMenu {
  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly orderTickets = inject(OrderTickets);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly tradeHelperService = inject(TradeHelperService);

  /**
   * A holding without a stock object gets an empty menu. Where trading is off, buy, sell and
   * bracket entries go, but views and the watchlist can remain. With trading on, no bracket
   * ticket, two views and an empty watchlist submenu, the result has four entries.
   */
  itemsFor({ holding }: HoldingRow): readonly ContextMenuItem[] {
    const { stockObject: stock } = holding;
    if (!stock) return [];
    const canTrade = this.tradeHelperService.isTradeEnabledStock(stock);
    const views = symbolViewIds.filter(view => this.symbolPopups.canOpen(view, stock));
    return [
      ...(canTrade ? [order('BUY', OrderSides.Buy, 'green-text'), order('SELL', OrderSides.Sell, 'red-text')] : []),
      ...(canTrade && this.orderTickets.canOpen(WidgetTypes.BracketOrder) ? [bracket] : []),
      ...views.map(view => ({ lanKey: viewList[view].tooltip, callBackFn: 'openRowView', callBackParams: view })),
      ...(this.addToWatchlist.getSubmenuItems(stock).length ? [addToList] : []),
    ];
  }
}

const bracket: ContextMenuItem = { lanKey: 'TP_SL', callBackFn: 'openBracketOrder' };
const addToList: ContextMenuItem = { lanKey: 'ADD_TO_WATCHLIST', subMenu: 'getSubmenuItems' };

/**
 * Both sides share one callback and differ in `callBackParams`, which tells it the side.
 */
function order(lanKey: string, side: OrderSides, cssClass: string): ContextMenuItem {
  return { lanKey, cssClass, callBackFn: 'invokeOrderTicket', callBackParams: side };
}
