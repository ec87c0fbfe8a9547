/*
 * Turns the items that an owner describes for a cell or a column into entries a menu can show.
 * Items name the owner's methods as strings: conditions and submenus are asked while the entries
 * are built, actions run only when called. Both kinds share name, class and submenu, but only
 * cells filter their items and hand on the row.
 */
import { CellContextMenuEvent } from 'ag-grid-community';
import { ColumnMenuItem, ContextMenuItem, GridColumnEvent, GridOwner, MenuEntry } from '../grid-owner';

type Texts = Readonly<Record<string, string | undefined>>;

const DEFAULT_CLASS = 'black-text';

/** What the owner offers for a cell; empty when it offers nothing. */
export function cellMenuEntries(owner: GridOwner, event: CellContextMenuEvent, texts: Texts): MenuEntry[] {
  // The condition gets its own parameters alone, not the event. An item that is merely disabled
  // passes and is shown.
  return (owner.contextMenu?.(event) ?? [])
    .filter(({ enableMenu, menuEnableParams }) => !enableMenu || !!call(owner, enableMenu, menuEnableParams))
    .map(item => ({
      ...commonEntry(owner, item, event, texts),
      action: actionOf(owner, item, item.callBackParams ?? item, event.data),
      icon: item.iconClass,
      disabled: !!item.disabled,
    }));
}

/** What the owner adds to the menu of a column. */
export function ownerColumnEntries(owner: GridOwner, event: GridColumnEvent, texts: Texts): MenuEntry[] {
  return (owner.getColumnHeaderMenuItems?.(event) ?? []).map(item => ({
    ...commonEntry(owner, item, undefined, texts),
    action: actionOf(owner, item, item.callBackParams),
  }));
}

function commonEntry(owner: GridOwner, item: ColumnMenuItem, event: unknown, texts: Texts): MenuEntry {
  const { lanKey, cssClass = DEFAULT_CLASS, subMenu, subMenuParams } = item;
  return {
    name: (lanKey && texts[lanKey]) ?? '',
    cssClasses: [cssClass],
    ...(subMenu && { subMenu: call(owner, subMenu, subMenuParams ?? event) as readonly MenuEntry[] }),
  };
}

/** What an item does with the owner's method; undefined when it has none. */
export function actionOf(
  owner: GridOwner,
  { callBackFn }: ContextMenuItem,
  ...values: unknown[]
): (() => void) | undefined {
  // The values are fixed when the entry is built, but the method is looked up at the call, so a
  // wrong name throws only then.
  return callBackFn ? () => void call(owner, callBackFn, ...values) : undefined;
}

function call(owner: GridOwner, name: string, ...values: unknown[]): unknown {
  const method = (owner as Readonly<Record<string, unknown>>)[name];
  if (typeof method !== 'function') throw new Error(`The owner of the grid has no method "${name}"`);
  // Applied to the owner, so that its methods find their own object in "this".
  return (method as (...values: unknown[]) => unknown).apply(owner, values);
}
