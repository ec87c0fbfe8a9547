import { ContextMenuItem } from '@app/widget-framework/grid/grid-owner';

export enum RowAction {
  Buy = 'Buy',
  Sell = 'Sell',
  Remove = 'Remove',
  Order = 'Order',
}

const trading: readonly ContextMenuItem[] = [
  { id: RowAction.Buy, lanKey: 'BUY', cssClass: 'green-text', callBackFn: 'invokeOrderTicket' },
  { id: RowAction.Sell, lanKey: 'SELL', cssClass: 'red-text', callBackFn: 'invokeOrderTicket' },
];

const remove: ContextMenuItem = {
  id: RowAction.Remove,
  lanKey: 'REMOVE_FROM_WATCHLIST',
  callBackFn: 'onClickRemove',
};

const order: ContextMenuItem = {
  id: RowAction.Order,
  lanKey: 'CHANGE_ORDER_OF_ROWS',
  callBackFn: 'enableRowDragMenu',
};

/** What a right click on a row offers; `callBackFn` are methods of the watchlist. */
export const rowMenu = { ownList: [...trading, order, remove], otherList: [...trading, order] } as const;
