/*
 * Builds the context menu of a watchlist row from fixed items and from one item for each view that
 * can be opened. Each group is spread into the result either with its items or as an empty list,
 * so the order of the groups in the code is the order in the menu. The product decides on trading,
 * views and contract specification, the kind of list on reordering and removal. Items name their
 * handlers as strings, so renaming a handler means changing them here too.
 */
import { Injectable, inject } from '@angular/core';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isCurrencyPair } from '@app/stores/market-data/quotes/instrument-kind';
import { ContextMenuItem } from '@app/widget-framework/grid/grid-owner';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductObstacles } from '@app/widget-framework/order-tickets/product-obstacles.service';
import { SymbolPopups, SymbolView, symbolViewIds } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';

export enum RowAction {
  Buy = 'Buy',
  Sell = 'Sell',
  Alert = 'Alert',
  ContractSpecification = 'ContractSpecification',
  AddToList = 'AddToList',
  Remove = 'Remove',
  Order = 'Order',
}

/**
 * Buying and selling call the same method; the items differ in id, label and colour.
 */
const opening = { iconClass: 'uni-trade', callBackFn: 'invokeOrderTicket' };
/**
 * Buy has to stay first: the menu of an option strategy takes only the first item.
 */
const trading: readonly ContextMenuItem[] = [
  { id: RowAction.Buy, lanKey: 'BUY', cssClass: 'green-text', ...opening },
  { id: RowAction.Sell, lanKey: 'SELL', cssClass: 'red-text', ...opening },
];

const setAlert: ContextMenuItem = {
  id: RowAction.Alert,
  lanKey: 'SET_ALERT',
  iconClass: 'bell',
  callBackFn: 'onClickSetAlert',
};

/**
 * The view serves as id and as the parameter of the callback, so one handler can open them all.
 * Each view needs an entry in the view list, or reading its tooltip throws.
 */
const viewItem = (view: SymbolView): ContextMenuItem => ({
  id: view,
  lanKey: viewList[view].tooltip,
  iconClass: viewList[view].icon,
  callBackFn: 'openRowView',
  callBackParams: view,
});

const contractSpecification: ContextMenuItem = {
  id: RowAction.ContractSpecification,
  lanKey: 'CONTRACT_SPECIFICATION',
  iconClass: 'file-text',
  callBackFn: 'onClickContractSpecification',
};

/**
 * Has a submenu in place of a callback.
 */
const addToList: ContextMenuItem = {
  id: RowAction.AddToList,
  lanKey: 'ADD_TO_WATCHLIST',
  iconClass: 'plus',
  subMenu: 'getSubmenuItems',
};

const remove: ContextMenuItem = {
  id: RowAction.Remove,
  lanKey: 'REMOVE_FROM_WATCHLIST',
  iconClass: 'fa-trash',
  callBackFn: 'onClickRemove',
};

const order: ContextMenuItem = {
  id: RowAction.Order,
  lanKey: 'CHANGE_ORDER_OF_ROWS',
  iconClass: 'arrow-down-up',
  callBackFn: 'enableRowDragMenu',
};

interface MenuPlace {
  /**
   * Adds the item that removes the row.
   */
  readonly isOwnList: boolean;
  /**
   * Adds the item that lets rows be dragged.
   */
  readonly hasRowOrder: boolean;
}

/** What a right click on a row offers; `callBackFn` and `subMenu` are methods of the watchlist. */
@Injectable({ providedIn: 'root' })
export class RowMenu {
  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly obstacles = inject(ProductObstacles);
  private readonly orderTickets = inject(OrderTickets);
  private readonly symbolPopups = inject(SymbolPopups);

  /** Tiles are put in order by their sort alone. */
  itemsFor(row: StockEntity, { isOwnList, hasRowOrder }: MenuPlace): readonly ContextMenuItem[] {
    const { isOptionStrategy: isStrategy } = row; // no market has a quote or a chart of it
    // A strategy gets neither alert nor views. For other products an obstacle to ordering hides
    // Buy and Sell but leaves the alert. Adding to a list is offered only if its submenu would
    // have an entry for this row.
    return [
      ...(isStrategy ? this.ordersForStrategy() : [...(this.obstacles.canOrder(row) ? trading : []), setAlert]),
      ...symbolViewIds.filter(view => !isStrategy && this.symbolPopups.canOpen(view, row)).map(viewItem),
      ...(row.isCFD || isCurrencyPair(row) ? [contractSpecification] : []),
      ...(this.addToWatchlist.getSubmenuItems(row).length ? [addToList] : []),
      ...(hasRowOrder ? [order] : []),
      ...(isOwnList ? [remove] : []),
    ];
  }

  /**
   * Offers Buy alone, and only if the option ticket can be opened; the obstacles of the product
   * aren't asked.
   */
  private ordersForStrategy(): readonly ContextMenuItem[] {
    return this.orderTickets.canOpen(WidgetTypes.OptionOrderTicket) ? trading.slice(0, 1) : [];
  }
}
