import { signal } from '@angular/core';
import { MenuItem, RibbonGroup, RibbonTab } from '@app/config/views/menu-item';
import { ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InvestmentKind } from '@app/constants/investment-store';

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

const pagesOfKinds: readonly (readonly [InvestmentKind, ViewId])[] = [
  [InvestmentKind.ETF, WidgetTypes.StoreETFs],
  [InvestmentKind.STRATEGY, WidgetTypes.StoreStrategies],
  [InvestmentKind.FUNDS, WidgetTypes.StoreFunds],
  [InvestmentKind.FIXED_INCOME, WidgetTypes.FixedIncome],
];

/** The pages of the investment store for an institution that offers these kinds of products. */
export function storePagesFor(kinds: ReadonlySet<InvestmentKind>): readonly ViewId[] {
  const pages = pagesOfKinds.flatMap(([kind, page]) => (kinds.has(kind) ? page : []));
  const list = pages.length > 1 ? [WidgetTypes.StoreList] : [];
  return [WidgetTypes.StoreOverview, ...list, ...pages, WidgetTypes.StoreProviders, WidgetTypes.StoreFAQ];
}
