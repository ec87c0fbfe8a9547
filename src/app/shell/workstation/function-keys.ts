/*
 * Ties each function key to one action and derives the reverse lookup from view to key from the
 * same table, so the key shown for a view is the one that opens it.
 */
import { OrderSides } from '@protocol/codes/orders';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';

type KeyAction = { readonly help: true } | { readonly side: OrderSides } | { readonly view: ViewId };

/** What the keys of the workstation do; the commands of the ribbon show them. */
export const functionKeys: Readonly<Partial<Record<string, KeyAction>>> = {
  F1: { help: true },
  F2: { side: OrderSides.Buy },
  F3: { side: OrderSides.Sell },
  F4: { view: 'marketDepth' },
  F5: { view: 'tradingMatrix' },
  F6: { view: WidgetTypes.TimeAndSales },
  F7: { view: WidgetTypes.Chart },
  F8: { view: WidgetTypes.OrderList },
  F9: { view: WidgetTypes.Portfolio },
  F10: { view: WidgetTypes.AccountDetails },
};

/**
 * Entries for help and order sides have no view and drop out; if two keys named one view, the
 * later would win.
 */
const keysByView = new Map(
  Object.entries(functionKeys).flatMap(([key, action]) => (action && 'view' in action ? [[action.view, key]] : [])),
);

export function keyOf(view: ViewId): string | undefined {
  return keysByView.get(view);
}
