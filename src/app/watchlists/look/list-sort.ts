import { SortDirection } from 'ag-grid-community';
import { GridDisplayMode } from '@app/constants/grids';
import { NO_SORT } from '@app/constants/watchlists';
import { WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { viewModeOf } from './view-modes';

/** Rows of two lines have a sort of their own. */
export function sortFieldsOf(look: WatchlistLook) {
  return viewModeOf(look) === GridDisplayMode.LazyMode
    ? ({ column: 'sortColumnIDLazyMode', order: 'sortOrderLazyMode' } as const)
    : ({ column: 'sortColumnID', order: 'sortOrder' } as const);
}

/** Null where the customer wants his own order, or that of another column. */
export function sortOf(look: WatchlistLook, id: string): SortDirection {
  const { column, order } = sortFieldsOf(look);
  if (look[column] === NO_SORT || look[column] !== id) return null;
  return look[order] === 'desc' ? 'desc' : 'asc';
}
