import { SortDirection } from 'ag-grid-community';
import { NO_SORT, WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';
import { KeptColumn, WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { watchlistColumns } from './watchlist-columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { OfferedList } from '../lists/offered-list';
import { phoneColumns } from './phone-columns';

type Column = GridColumn<StockEntity>;

const { classic } = watchlistColumns;
const columnsById = new Map<string, Column>(Object.values(classic.columnDefs).map(column => [column.id, column]));

/** The columns of a list: those that its customer has kept and that still exist, otherwise those of its kind. */
export function shownColumns({ type, look }: Pick<OfferedList, 'type' | 'look'>): Column[] {
  const defaults = type === WatchlistKind.Custom ? classic.defaultColumns : classic.definedWLdefaultColumns;
  const kept = look.columns?.filter(({ id }) => columnsById.has(id)) ?? [];
  const shown: readonly KeptColumn[] = kept.length ? kept : defaults.map(id => ({ id }));
  const isOwnChoice = kept.length > 0 && !isSameChoice(kept, defaults);
  return shown
    .filter(({ id }) => id !== String(WatchlistColumn.Checkbox))
    .map(({ id, width }) => {
      const column = columnsById.get(id);
      // what the customer has chosen himself stays, however narrow the list is
      const fitsFrom = isOwnChoice ? undefined : column?.fitsFrom;
      return { ...column, fitsFrom, ...(width && { width, minWidth: undefined }), sort: sortOf(look, id) };
    });
}

/** The columns of a phone that is held upright. */
export function shownPhoneColumns(look: WatchlistLook): Column[] {
  return phoneColumns.map(column => ({ ...column, sort: sortOf(look, String(column.id)) }));
}

/** Columns hold functions, so two sets are the same when these members are. */
export function sameColumns(one: readonly Column[], other: readonly Column[]): boolean {
  const describe = (columns: readonly Column[]) =>
    JSON.stringify(columns.map(({ id, width, sort, rowDrag }) => [id, width, sort, !!rowDrag]));
  return describe(one) === describe(other);
}

/** Who only moves or widens columns keeps them all, also those that had no room then: he has chosen none of them. */
function isSameChoice(kept: readonly KeptColumn[], defaults: readonly string[]): boolean {
  const ids = new Set([WatchlistColumn.Checkbox, ...kept.map(({ id }) => id)]);
  return ids.size === defaults.length && defaults.every(id => ids.has(id));
}

/** Null where the customer wants his own order, or that of another column. */
function sortOf({ sortColumnID = classic.sortColumnID, sortOrder }: WatchlistLook, id: string): SortDirection {
  if (sortColumnID === NO_SORT || sortColumnID !== id) return null;
  return sortOrder === 'desc' ? 'desc' : 'asc';
}
