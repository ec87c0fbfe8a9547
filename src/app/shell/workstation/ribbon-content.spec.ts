/*
 * Checks that filtering a ribbon tab drops what doesn't open, and that a copied tab can be given
 * new groups while its source keeps its own.
 */
import { RibbonTab, menuItem, menuItems } from '@app/config/views/menu-item';
import { WidgetTypes } from '@app/config/views/widget-types';
import { copyTab, shownTab } from './ribbon-content';

describe('ribbon', () => {
  it('loses groups and tabs in which nothing opens', () => {
    const orders = menuItem(WidgetTypes.OrderList);
    const tab: RibbonTab = {
      ...menuItem(WidgetTypes.TradingRibbonTab),
      menuItems: [{ menuGroup: menuItems(WidgetTypes.Portfolio, WidgetTypes.Chart) }, orders],
    };
    // Gives the number of buttons left in each group: with only 'orderList' offered, the group of
    // two empties and goes, which leaves [1]; with nothing offered there is no tab to count.
    const groups = (...ids: string[]) => shownTab(tab, ({ id }) => ids.includes(id))?.groups.map(group => group.length);
    expect([groups('orderList'), groups('chart', 'portfolio', 'orderList'), groups()]).toEqual([
      [1],
      [2, 1],
      undefined,
    ]);
  });

  it('takes the groups of an institution without changing those of the next user', () => {
    const tab: RibbonTab = { ...menuItem(WidgetTypes.TradingRibbonTab), menuItems: [] };
    const copy = copyTab(tab);
    copy.menuItems = [menuItem(WidgetTypes.OrderList)];
    expect([copy.menuItems.length, tab.menuItems?.length]).toEqual([1, 0]);
  });
});
