import { SymbolReference } from '@app/core/events/notification-payloads';
import { symbolOf } from './symbol-of';
import { ExgStock } from './widget-fields';

/** A widget that does something else with a chosen symbol than to show it has one of these. */
export interface SymbolTaker {
  handleSymbolNotification?(symbol: SymbolReference): void;
  onSymbolSearchSuccess?(symbol: SymbolReference): void;
  changeSymbol(symbol: ExgStock): void;
}

export function takeFoundSymbol(widget: SymbolTaker, found: unknown): void {
  const pair = symbolOf(found);
  if (!pair) return;
  const symbol = { ...(found as object), exchangeCode: pair[0], symbolCode: pair[1] };
  if (widget.handleSymbolNotification) widget.handleSymbolNotification(symbol);
  else if (widget.onSymbolSearchSuccess) widget.onSymbolSearchSuccess(symbol);
  else widget.changeSymbol(pair);
}
