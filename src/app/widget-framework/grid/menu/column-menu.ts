/*
 * Turns the state of a column into plain menu entries. That state is read once, when the entries
 * are built, and the grid changes only when an entry's action runs. A text that is missing leaves
 * the entry with an empty name.
 */
import { ColDef, GridApi } from 'ag-grid-community';
import { GridColumnEvent, MenuEntry } from '../grid-owner';

type Texts = Readonly<Record<string, string | undefined>>;

export interface GroupFolding {
  readonly active: boolean;
  showAll(open: boolean): void;
}

/** Pinning, the way back to the first columns and, with groups, opening and closing them all. */
export function columnEntries({ api, column }: GridColumnEvent, groups: GroupFolding, texts: Texts): MenuEntry[] {
  // Undefined becomes null, so that NO_PIN is the checked entry on a column that is not pinned.
  const pinned = column.getPinned() ?? null;
  const pin = (lanKey: string, side: 'left' | 'right' | null): MenuEntry => ({
    name: texts[lanKey] ?? '',
    checked: pinned === side,
    action: () => {
      api.setColumnsPinned([column], side);
    },
  });
  const pins = isLocked(column.getColDef())
    ? []
    : [pin('PIN_LEFT', 'left'), pin('PIN_RIGHT', 'right'), pin('NO_PIN', null)];
  const reset = {
    name: texts['RESET_COLUMNS'] ?? '',
    action: () => {
      // Resets all columns of the grid, not just the one whose menu is open.
      api.resetColumnState();
    },
  };
  return [...pins, reset, ...groupEntries(api, groups, texts)];
}

function isLocked({ lockPinned }: ColDef): boolean {
  return !!lockPinned;
}

function groupEntries(api: GridApi, groups: GroupFolding, texts: Texts): MenuEntry[] {
  if (!groups.active) return [];
  const all = (lanKey: string, open: boolean): MenuEntry => ({
    name: texts[lanKey] ?? '',
    action: () => {
      groups.showAll(open);
      // Comes after showAll, so that the grid filters its rows again with the new folding.
      api.onFilterChanged();
    },
  });
  return [all('EXPAND_ALL', true), all('COLLAPSE_ALL', false)];
}
