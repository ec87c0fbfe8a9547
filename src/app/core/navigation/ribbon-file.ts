import { RibbonGroup } from '@app/config/views/menu-item';

/** The groups of an institution's ribbon file by tab; the file is a list or a map of tabs. */
export function readRibbonTabs(content: unknown): ReadonlyMap<string, readonly RibbonGroup[]> {
  const tabs = Object.values(isRecord(content) ? content : {}).filter(isRecord);
  return new Map(
    tabs.flatMap(({ id, menuItems }) =>
      typeof id === 'string' && Array.isArray(menuItems) ? [[id, menuItems.filter(isRibbonGroup)] as const] : [],
    ),
  );
}

function isRibbonGroup(group: unknown): group is RibbonGroup {
  if (!isRecord(group)) return false;
  return Array.isArray(group['menuGroup']) ? group['menuGroup'].every(isButton) : isButton(group);
}

function isButton(item: unknown): boolean {
  return isRecord(item) && typeof item['id'] === 'string' && isRecord(item['config']);
}

function isRecord(value: unknown): value is Readonly<Record<string, unknown>> {
  return typeof value === 'object' && value !== null;
}
