import { ViewConfig, ViewId, viewList } from './view-list';

/** An entry of a menu. Frames adapt copies of it to the user. */
export interface MenuItem {
  readonly id: ViewId;
  readonly config: ViewConfig;
  readonly subItems?: readonly MenuItem[];
  readonly active?: boolean;
  /** Marks the entry as new. */
  readonly enabledNewChip?: boolean;
  /** The user must hold it to see the entry. */
  readonly entitlement?: string;
  readonly isExternalRoute?: boolean;
  /** Address that an external entry opens. */
  readonly menuItemLink?: string;
  readonly isDialog?: boolean;
  readonly openAsPopup?: boolean;
  readonly modifyConfigBasedOnEntitlements?: boolean;
}

/** A tab of the workstation's ribbon; one without groups is itself a button. */
export interface RibbonTab extends MenuItem {
  menuItems?: readonly RibbonGroup[];
}

/** A single button, or a group of them. */
export type RibbonGroup = MenuItem | { readonly menuGroup: readonly MenuItem[]; readonly max_width?: number };

/** Gives an entry of the menus another address when the user holds the entitlement. */
export interface ReplaceableItem {
  readonly id: ViewId;
  readonly entitlement: string;
  readonly config: Pick<ViewConfig, 'url'>;
}

export function menuItem(id: ViewId, more: Partial<Omit<MenuItem, 'id' | 'config'>> = {}): MenuItem {
  return { id, config: viewList[id], ...more };
}

export function menuItems(...ids: readonly ViewId[]): MenuItem[] {
  return ids.map(id => menuItem(id));
}
