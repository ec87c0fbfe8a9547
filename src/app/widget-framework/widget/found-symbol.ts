import { SymbolPair } from '@protocol/price/symbol-key';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import type { BaseWidgetComponent } from './base-widget.component';
import { symbolOf } from './symbol-of';

/** A widget that does something else with a chosen symbol than to show it has one of the first two. */
export interface SymbolTaker {
  /** Only for what comes from the search of the application. */
  handleSymbolNotification?(symbol: SymbolReference): void;
  onSymbolSearchSuccess?(symbol: SymbolReference): void;
  changeSymbol(symbol: SymbolPair): void;
}

/** Hands over what the search page of a phone has brought back. */
export function takeFoundSymbol(widget: SymbolTaker, found: unknown): void {
  const pair = symbolOf(found);
  if (!pair) return;
  const symbol = { ...(found as object), exchangeCode: pair[0], symbolCode: pair[1] };
  if (widget.handleSymbolNotification) widget.handleSymbolNotification(symbol);
  else giveSymbol(widget, symbol);
}

export function giveSymbol(widget: SymbolTaker, symbol: SymbolReference): void {
  if (widget.onSymbolSearchSuccess) widget.onSymbolSearchSuccess(symbol);
  else widget.changeSymbol([symbol.exchangeCode, symbol.symbolCode]);
}

/**
 * The user has chosen a symbol in a widget: in the workstation those of the same colour show it too, and the tab of a
 * page takes its name.
 */
export function chooseSymbol(
  widget: BaseWidgetComponent & SymbolTaker,
  { exchangeCode, symbolCode }: SymbolReference,
): void {
  const { isSingleWidget, widgetId, outletId, userState } = widget;
  const hasOthers = widget.enableFaceLift && !widget.popupData && !widget.onSymbolSearchSuccess;
  const place = widgetId && outletId ? { widgetId, outletId } : isSingleWidget ? {} : undefined;
  if (!hasOthers || !place) {
    giveSymbol(widget, { exchangeCode, symbolCode });
    return;
  }
  userState.defaultSymbol = { exchangeCode, symbolCode };
  widget.notificationService.notify(NotificationTypes.SymbolChange, { exchangeCode, symbolCode, ...place });
}
