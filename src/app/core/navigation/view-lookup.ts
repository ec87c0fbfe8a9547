import { AppMode } from '@app/config/app-mode';
import { UserSettings } from '@app/config/user-settings';
import { MenuItem } from '@app/config/views/menu-item';
import { ViewConfig, ViewId } from '@app/config/views/view-list';
import { LayoutTabItem } from '@app/config/views/workspace-tabs';

/** A view that has a page. */
export interface WidgetConfig extends ViewConfig {
  readonly id: ViewId;
  readonly url: string;
}

/** The kind of screen that chooses the menus. */
export interface ScreenKind {
  readonly mode: AppMode;
  readonly isPhoneSize: boolean;
  readonly isTablet: boolean;
  readonly isFoldableOpened: boolean;
}

interface CatalogueItem {
  readonly id: ViewId | LayoutTabItem['id'];
  readonly config: ViewConfig;
}

interface Menus {
  readonly mode: AppMode;
  readonly primary: readonly CatalogueItem[];
  readonly secondary?: readonly CatalogueItem[];
}

/** The view in the menus of the screen, else wherever it stands; undefined for an action or a group. */
export function findWidgetConfig(id: ViewId, screen: ScreenKind): WidgetConfig | undefined {
  const { primary, secondary = [] } = menusOf(screen);
  const { otherItems, configurableMenuItems } = UserSettings;
  const items = [...primary, ...secondary, ...otherItems, ...getSideNavMenuItemList(configurableMenuItems)];
  const config = items.find(item => item.id === id)?.config;
  return config && config.url !== null ? { ...config, id, url: config.url } : undefined;
}

/** The view that the mode of the screen opens first. */
export function defaultView(screen: ScreenKind): ViewId {
  return UserSettings.defaultWidget[menusOf(screen).mode];
}

/** Entries and their sub entries as one list. */
export function getSideNavMenuItemList(items: readonly MenuItem[]): MenuItem[] {
  return items.flatMap(item => [item, ...getSideNavMenuItemList(item.subItems ?? [])]);
}

function menusOf({ mode, isPhoneSize, isTablet, isFoldableOpened }: ScreenKind): Menus {
  const { mobileMenuItem, webMenuItems, desktopMenuItems, veltaWorkspaceTabItems } = UserSettings;
  const phone: Menus = {
    mode: AppMode.MOBILE,
    primary: mobileMenuItem.toolbarItems,
    secondary: getSideNavMenuItemList(mobileMenuItem.sideNavItemList),
  };
  if (isPhoneSize) return phone;
  if (isTablet) return { mode, primary: getSideNavMenuItemList(webMenuItems) };
  if (mode === AppMode.DESKTOP) return { mode, primary: desktopMenuItems };
  if (mode === AppMode.VELTA) {
    return { mode, primary: [...veltaWorkspaceTabItems.predefined, ...veltaWorkspaceTabItems.customLayouts] };
  }
  return isFoldableOpened ? phone : { mode, primary: getSideNavMenuItemList(webMenuItems) };
}
