import { SymbolPair } from '@protocol/price/symbol-key';
import { SymbolChange, SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import type { BaseWidgetComponent } from './base-widget.component';
import { symbolOf } from './symbol-of';
import { hasAreas } from './widget-links';

/** A widget that does something else with a chosen symbol than to show it has one of the first two. */
export interface SymbolTaker {
  /** Only for what comes from the search of the application. */
  handleSymbolNotification?(symbol: SymbolReference): void;
  onSymbolSearchSuccess?(symbol: SymbolReference): void;
  changeSymbol(symbol: SymbolPair): void;
}

/** Hands over what the search page of a phone has brought back. */
export function takeFoundSymbol(widget: BaseWidgetComponent & SymbolTaker, found: unknown): void {
  const pair = symbolOf(found);
  if (!pair) return;
  const symbol = { ...(found as object), exchangeCode: pair[0], symbolCode: pair[1] };
  if (widget.handleSymbolNotification) widget.handleSymbolNotification(symbol);
  else chooseSymbol(widget, symbol);
}

function giveSymbol(widget: SymbolTaker, symbol: SymbolReference): void {
  if (widget.onSymbolSearchSuccess) widget.onSymbolSearchSuccess(symbol);
  else widget.changeSymbol([symbol.exchangeCode, symbol.symbolCode]);
}

/**
 * The user has chosen a symbol in a widget: in the workstation those of the same colour show it too, and the tab of a
 * page takes its name. Elsewhere the whole page is about one symbol.
 */
export function chooseSymbol(
  widget: BaseWidgetComponent & SymbolTaker,
  { exchangeCode, symbolCode }: SymbolReference,
): void {
  const { userState } = widget;
  const audience = widget.popupData || widget.onSymbolSearchSuccess ? undefined : audienceOf(widget);
  if (!audience) {
    giveSymbol(widget, { exchangeCode, symbolCode });
    return;
  }
  userState.defaultSymbol = { exchangeCode, symbolCode };
  widget.notificationService.notify(NotificationTypes.SymbolChange, { exchangeCode, symbolCode, ...audience });
}

/** Who else shows the symbol of the widget; undefined for a part of a page in the workstation. */
function audienceOf(widget: BaseWidgetComponent): SymbolChange | undefined {
  const { isSingleWidget, widgetId, outletId } = widget;
  if (!hasAreas(widget)) return { noUpdateNeeded: true };
  if (widgetId && outletId) return { widgetId, outletId };
  return isSingleWidget ? {} : undefined;
}
