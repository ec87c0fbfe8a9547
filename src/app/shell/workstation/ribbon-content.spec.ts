import { RibbonTab, menuItem, menuItems } from '@app/config/views/menu-item';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InvestmentKind } from '@app/constants/investment-store';
import { copyTab, shownTab, storePagesFor } from './ribbon-content';

const { ETF, FUNDS, FIXED_INCOME } = InvestmentKind;

describe('ribbon', () => {
  it.each([
    [[], []],
    [[FUNDS], ['storeFunds']],
    [
      [FIXED_INCOME, ETF],
      ['storeList', 'storeETFs', 'fixedIncome'],
    ],
  ])('has the pages of the store for %j', (kinds, pages) => {
    expect(storePagesFor(new Set(kinds))).toEqual(['storeOverview', ...pages, 'storeProviders', 'storeFAQ']);
  });

  it('loses groups and tabs in which nothing opens', () => {
    const orders = menuItem(WidgetTypes.OrderList);
    const tab: RibbonTab = {
      ...menuItem(WidgetTypes.TradingRibbonTab),
      menuItems: [{ menuGroup: menuItems(WidgetTypes.Portfolio, WidgetTypes.Chart) }, orders],
    };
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
