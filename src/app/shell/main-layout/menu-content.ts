import { MenuItem, ReplaceableItem } from '@app/config/views/menu-item';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';

export type HasEntitlement = (key: string) => boolean;

/** Adds the entries that the user is entitled to: at the end, on phones before what was last. */
export function customizeMenuItems(
  items: readonly MenuItem[],
  configurableItems: readonly MenuItem[],
  { isPhone, hasEntitlement }: { readonly isPhone: boolean; readonly hasEntitlement: HasEntitlement },
): readonly MenuItem[] {
  const entitled = configurableItems.filter(({ entitlement }) => entitlement && hasEntitlement(entitlement));
  if (!isPhone) return [...items, ...entitled];
  return [...items.slice(0, -1), ...entitled.toReversed(), ...items.slice(-1)];
}

/** Leads the portfolio to the page that the user is entitled to. */
export function replaceMenuItems(
  items: readonly MenuItem[],
  replaceableItems: readonly ReplaceableItem[],
  hasEntitlement: HasEntitlement,
): readonly MenuItem[] {
  const portfolio = replaceableItems.find(({ id }) => id === WidgetTypes.Portfolio);
  if (!portfolio) return items;
  const isEntitled = hasEntitlement(portfolio.entitlement);
  const { url } = isEntitled ? portfolio.config : viewList[WidgetTypes.Portfolio];
  const replaced = (item: MenuItem): MenuItem =>
    item.id === portfolio.id ? { ...item, config: { ...item.config, url } } : item;
  return items.map(item =>
    item.subItems ? { ...item, subItems: item.subItems.map(replaced) } : isEntitled ? replaced(item) : item,
  );
}

/** Leaves out what opens nothing, and groups in which nothing is left. */
export function offeredItems(items: readonly MenuItem[], isOffered: (item: MenuItem) => boolean): readonly MenuItem[] {
  return items.flatMap(item => {
    if (!item.subItems) return isOffered(item) ? item : [];
    const subItems = item.subItems.filter(isOffered);
    return subItems.length ? { ...item, subItems } : [];
  });
}
