import { isObject } from '@protocol/json';
import { RibbonGroup } from '@app/config/views/menu-item';

/** The groups of an institution's ribbon file by tab; the file is a list or a map of tabs. */
export function readRibbonTabs(content: unknown): ReadonlyMap<string, readonly RibbonGroup[]> {
  const tabs = Object.values(isObject(content) ? content : {}).filter(isObject);
  return new Map(
    tabs.flatMap(({ id, menuItems }) =>
      typeof id === 'string' && Array.isArray(menuItems) ? [[id, menuItems.filter(isRibbonGroup)] as const] : [],
    ),
  );
}

function isRibbonGroup(group: unknown): group is RibbonGroup {
  if (!isObject(group)) return false;
  return Array.isArray(group['menuGroup']) ? group['menuGroup'].every(isButton) : isButton(group);
}

function isButton(item: unknown): boolean {
  return isObject(item) && typeof item['id'] === 'string' && isObject(item['config']);
}
