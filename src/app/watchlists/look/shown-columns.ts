import { GridDisplayMode } from '@app/constants/grids';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';
import { KeptColumn, WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { OfferedList } from '../lists/offered-list';
import { sortOf } from './list-sort';
import { phoneChartColumns, phoneColumns, twoLineColumns } from './two-line-columns';
import { viewModeOf } from './view-modes';
import { columnTableOf } from './watchlist-columns';

type Column = GridColumn<StockEntity>;
type SeenList = Pick<OfferedList, 'type' | 'look' | 'isForBonds'>;

const comparedMembers = [
  ...['id', 'width', 'sort', 'rowDrag', 'staysInView'],
  ...['cellRenderer', 'cellRendererParams', 'mode', 'flagMode'],
];

/** Room for the icon of the kind, a picture, the code and its marks. */
const PICTURED_WIDTH = 140;

/** The columns of a list in the way it is seen. */
export function columnsAsSeen(list: SeenList, isUprightPhone = false): Column[] {
  const hasTwoLines = viewModeOf(list.look) === GridDisplayMode.LazyMode;
  const phone = hasTwoLines ? phoneChartColumns : phoneColumns;
  const fixed = isUprightPhone ? phone : hasTwoLines && twoLineColumns;
  const columns = fixed ? fixed.map(column => withPicture(column, list.look)) : chosenColumns(list);
  return columns.map(column => ({ ...column, sort: sortOf(list.look, String(column.id)) }));
}

/** Columns hold functions, so two sets are the same when these members are. */
export function sameColumns(one: readonly Column[], other: readonly Column[]): boolean {
  const describe = (columns: readonly Column[]) => JSON.stringify(columns, comparedMembers);
  return describe(one) === describe(other);
}

/** Puts beside the symbol what the list asks for. Phones keep their plain cell for as long as that is nothing. */
function withPicture(column: Column, { flagMode = LogoFlagMode.None }: WatchlistLook): Column {
  const isPictured = column.cellRenderer === 'watchlistSymbol' || flagMode !== Number(LogoFlagMode.None);
  if (column.id !== WatchlistColumn.Symbol || !isPictured) return column;
  return {
    ...column,
    cellRenderer: 'watchlistSymbol',
    cellRendererParams: { mode: GridDisplayMode.LazyMode, flagMode },
  };
}

/** Those that the customer has kept and that still exist, otherwise those of the list's kind. */
function chosenColumns(list: SeenList): Column[] {
  const { type, look } = list;
  const table = columnTableOf(list);
  const columnsById = new Map<string, Column>(Object.values(table.columnDefs).map(column => [column.id, column]));
  const defaults = type === WatchlistKind.Custom ? table.defaultColumns : table.definedWLdefaultColumns;
  const kept = look.columns?.filter(({ id }) => columnsById.has(id)) ?? [];
  const shown: readonly KeptColumn[] = kept.length ? kept : defaults.map(id => ({ id }));
  const isOwnChoice = kept.length > 0 && !isSameChoice(kept, defaults);
  return shown
    .filter(({ id }) => id !== String(WatchlistColumn.Checkbox))
    .map(({ id, width }) => {
      const column = columnsById.get(id);
      // what the customer has chosen himself stays, however narrow the list is
      const fitsFrom = isOwnChoice ? undefined : column?.fitsFrom;
      const widths = { fitsFrom, ...(width && { width, minWidth: undefined }) };
      return { ...column, ...widths, ...(id === leadOf(list) && leadingColumn(look)) };
    });
}

/** The column by which the customer finds his way. */
function leadOf({ look, isForBonds }: SeenList): string {
  const isNamed = !isForBonds && look.stickyColumn === String(WatchlistColumn.SymbolDescription);
  return isNamed ? WatchlistColumn.SymbolDescription : WatchlistColumn.Symbol;
}

/** Cells with pictures cost more than a text, so only lists have them that ask for a picture. */
function leadingColumn({ flagMode = LogoFlagMode.None }: WatchlistLook): Column {
  const pictures: Column = {
    cellClass: undefined,
    cellRendererSelector: undefined,
    cellRenderer: 'watchlistSymbol',
    cellRendererParams: { mode: GridDisplayMode.ClassicMode, flagMode },
    minWidth: PICTURED_WIDTH,
  };
  return {
    staysInView: true,
    fitsFrom: undefined,
    ...([LogoFlagMode.CompanyLogo, LogoFlagMode.CountryFlag].includes(flagMode) && pictures),
  };
}

/** Who only moves or widens columns keeps them all, also those that had no room then: he has chosen none of them. */
function isSameChoice(kept: readonly KeptColumn[], defaults: readonly string[]): boolean {
  const ids = new Set([WatchlistColumn.Checkbox, ...kept.map(({ id }) => id)]);
  return ids.size === defaults.length && defaults.every(id => ids.has(id));
}
