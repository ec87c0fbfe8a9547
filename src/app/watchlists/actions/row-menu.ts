import { ContextMenuItem } from '@app/widget-framework/grid/grid-owner';

export enum RowAction {
  Buy = 'Buy',
  Sell = 'Sell',
  Remove = 'Remove',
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

/** What a right click on a row offers; `callBackFn` are methods of the watchlist. */
export const rowMenu = { ownList: [...trading, remove], otherList: trading } as const;
