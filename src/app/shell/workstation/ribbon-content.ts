import { signal } from '@angular/core';
import { MenuItem, RibbonGroup, RibbonTab } from '@app/config/views/menu-item';

export interface ShownRibbonTab extends MenuItem {
  readonly groups: readonly (readonly MenuItem[])[];
}

/** The user's own copy. The groups of his institution may come later; whoever reads them follows that. */
export function copyTab(tab: RibbonTab): RibbonTab {
  const groups = signal(tab.menuItems);
  return {
    ...tab,
    get menuItems() {
      return groups();
    },
    set menuItems(items) {
      groups.set(items);
    },
  };
}

/** What is left of a tab when only some of its buttons open something; undefined when nothing is left. */
export function shownTab(tab: RibbonTab, isOffered: (item: MenuItem) => boolean): ShownRibbonTab | undefined {
  const groups = (tab.menuItems ?? []).map(group => buttonsOf(group).filter(isOffered)).filter(({ length }) => length);
  return groups.length ? { ...tab, groups } : undefined;
}

function buttonsOf(group: RibbonGroup): readonly MenuItem[] {
  return 'menuGroup' in group ? group.menuGroup : [group];
}
