import { SymbolKey, SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { ViewConfig, ViewId } from '@app/config/views/view-list';
import { LayoutTabItem, WorkspaceTabItem } from '@app/config/views/workspace-tabs';
import { LayoutId } from '@app/constants/layouts';
import { primaryPath } from '@app/core/navigation/addresses';
import { WorkspaceConfig, WorkspaceContent } from '@app/widget-framework/workspace/workspace-config';

/** A tab of the strip: a page, a page for one symbol, or a workspace. */
export interface WorkspaceTab extends WorkspaceConfig {
  /** Only a workspace that the user has made has a name, which he may change. */
  readonly config: ViewConfig & { name?: string };
  readonly allowMultiplePages?: boolean;
  readonly enableNewChip?: boolean;
}

const NO_CONTENT: WorkspaceContent = { widgets: {}, linkedWidgets: {} };

/** The identifier of a page that opens once for each symbol holds the symbol's key. */
export function tabIdOf({ id, allowMultiplePages }: WorkspaceTabItem, symbol: SymbolKey): string {
  return allowMultiplePages ? `${id}|${symbol}` : id;
}

/** What the tab shows: an identifier of the catalogue, or the whole one of a workspace that the user has made. */
export function getWidgetIdFromTabId(tabId: string): string {
  return tabId.split('|')[0] ?? '';
}

export function symbolKeyOf(tabId: string): string | undefined {
  return tabId.split('|')[1];
}

export function symbolOfTab(tabId: string): SymbolPair | undefined {
  return readSymbolKey(symbolKeyOf(tabId) ?? '');
}

export function pageTab(item: WorkspaceTabItem, id: string, content = NO_CONTENT): WorkspaceTab {
  return { ...item, id, widgets: content.widgets, linkedWidgets: content.linkedWidgets };
}

export function layoutTab(
  item: LayoutTabItem,
  { id, name }: { readonly id: string; readonly name: string },
  content = NO_CONTENT,
): WorkspaceTab {
  return {
    id,
    layout: item.id as LayoutId,
    config: { ...item.config, url: `secure/workspace/${id}`, name },
    isLayoutTab: true,
    widgets: content.widgets,
    linkedWidgets: content.linkedWidgets,
  };
}

/** The workspace goes on as the user has left it in another page. */
export function takeArrangement(tab: WorkspaceTab, other: WorkspaceTab | undefined): void {
  if (!other || !Object.keys(other.widgets).length) return;
  Object.assign(tab, { widgets: other.widgets, linkedWidgets: other.linkedWidgets });
  tab.config.name = other.config.name;
}

export function isWorkspace({ isPredefinedWS, isLayoutTab }: WorkspaceTab): boolean {
  return !!isPredefinedWS || !!isLayoutTab;
}

/** What is kept as the active tab; the name of a workspace that the user has made, as older versions keep it. */
export function activeTabName({ id, isPredefinedWS, config }: WorkspaceTab): string {
  return isPredefinedWS ? id : (config.name ?? id);
}

/** The address of a page for one symbol names the symbol. */
export function isShownAt(tab: WorkspaceTab, address: string): boolean {
  if (!`${primaryPath(address)}/`.startsWith(`${tab.config.url ?? ''}/`)) return false;
  const key = symbolKeyOf(tab.id);
  return !key || key === symbolKeyIn(address);
}

export function symbolKeyIn(address: string): SymbolKey | undefined {
  const query = new URLSearchParams(address.split('?')[1]);
  const [exchangeCode, symbolCode] = [query.get('exchangeCode'), query.get('symbolCode')];
  return exchangeCode && symbolCode ? symbolKey(exchangeCode, symbolCode) : undefined;
}

/** The view whose mark menus set for the tab. */
export function viewOf(tab: WorkspaceTab): ViewId | undefined {
  return tab.isLayoutTab ? undefined : (getWidgetIdFromTabId(tab.id) as ViewId);
}
