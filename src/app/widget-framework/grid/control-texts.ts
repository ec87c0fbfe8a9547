import { TranslationKey } from '@app/core/localization/translations';
import { Texts } from './prepare-columns';

/** What the control says by itself, mostly to screen readers, by its own names. */
const textKeys: Readonly<Record<string, TranslationKey>> = {
  ariaRowDeselect: 'GRID_DESELECT_ROW',
  ariaRowSelect: 'GRID_SELECT_ROW',
  ariaRowSelectAll: 'GRID_SELECT_ALL',
  ariaRowSelectionDisabled: 'GRID_ROW_NOT_SELECTABLE',
  ariaRowToggleSelection: 'GRID_SELECT_ROW',
  ariaSkeletonCellLoading: 'GRID_ROW_AWAITED',
  ariaSkeletonCellLoadingFailed: 'ROWS_NOT_LOADED',
  ariaSortableColumn: 'GRID_SORT',
  ariaSortPriority: 'GRID_SORT_PRIORITY',
  loadingError: 'ROWS_NOT_LOADED',
  loadingOoo: 'GRID_ROW_AWAITED',
  rowDragRow: 'GRID_ROW',
  rowDragRows: 'GRID_ROWS',
};

export function controlTexts(texts: Texts): Record<string, string> {
  const entries = Object.entries(textKeys).map(([name, key]) => {
    // the control fills its places in turn
    return [name, (texts[key] ?? '').replace(/\|[A-Z]+\|/g, '${variable}')];
  });
  return Object.fromEntries(entries) as Record<string, string>;
}
