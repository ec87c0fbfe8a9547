import { MenuItem, menuItem, menuItems } from '@app/config/views/menu-item';
import { replaceableMenuItems } from '@app/config/views/menus';
import { WidgetTypes } from '@app/config/views/widget-types';
import { customizeMenuItems, offeredItems, replaceMenuItems } from './menu-content';

const { AdvancedPortfolio, Chart, Logout, Orders, Portfolio, Store, UsTreasurySavings } = WidgetTypes;

const ids = (items: readonly MenuItem[]) => items.map(({ id }) => id);

describe('The menu of the classic frame', () => {
  const configurable = [
    menuItem(Store, { entitlement: 'store' }),
    menuItem(UsTreasurySavings, { entitlement: 'savings' }),
    menuItem(Chart, { entitlement: 'refused' }),
  ];
  const hasEntitlement = (key: string) => key !== 'refused';

  it.each([
    [false, [Orders, Logout, Store, UsTreasurySavings]],
    [true, [Orders, UsTreasurySavings, Store, Logout]],
  ])('takes up what the user is entitled to (phone: %s)', (isPhone, expected) => {
    const items = customizeMenuItems(menuItems(Orders, Logout), configurable, { isPhone, hasEntitlement });
    expect(ids(items)).toEqual(expected);
  });

  it('leads to the portfolio that the user is entitled to, also after another user', () => {
    const items = [...menuItems(Portfolio), menuItem(Store, { subItems: menuItems(Portfolio) })];
    const addresses = (isEntitled: boolean) =>
      replaceMenuItems(items, replaceableMenuItems, key => isEntitled && key === String(AdvancedPortfolio)).map(
        ({ config, subItems }) => subItems?.[0]?.config.url ?? config.url,
      );
    expect(addresses(true)).toEqual(['secure/advanced-portfolio', 'secure/advanced-portfolio']);
    expect(addresses(false)).toEqual(['secure/portfolio', 'secure/portfolio']);
  });

  it('leaves out what opens nothing', () => {
    const items = [
      ...menuItems(Orders, Chart),
      menuItem(Store, { subItems: menuItems(Chart) }),
      menuItem(Portfolio, { subItems: menuItems(Chart, Orders) }),
    ];
    const offered = offeredItems(items, ({ id }) => id !== Chart);
    expect(ids(offered)).toEqual([Orders, Portfolio]);
    expect(ids(offered[1]?.subItems ?? [])).toEqual([Orders]);
  });
});
