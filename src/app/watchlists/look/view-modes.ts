/*
 * Lists the display modes of a watchlist and resolves the mode stored in a look to one of them, so
 * callers get a listed mode even when the stored one is missing or unknown.
 */
import { GridDisplayMode } from '@app/constants/grids';
import { TranslationKey } from '@app/core/localization/translations';
import { WatchlistLook } from '@app/core/preferences/watchlist-entry';

interface ViewMode {
  readonly id: GridDisplayMode;
  readonly iconClass: string;
  readonly watchListName: TranslationKey;
  readonly enable: boolean;
}

/** The ways in which a watchlist can be seen. */
export const webWatchlistTypes: readonly ViewMode[] = [
  { id: GridDisplayMode.ClassicMode, iconClass: 'table-2', watchListName: 'GRID', enable: true },
  { id: GridDisplayMode.LazyMode, iconClass: 'rows-3', watchListName: 'TWO_LINES', enable: true },
  { id: GridDisplayMode.Tiles, iconClass: 'layout-grid', watchListName: 'TILES', enable: true },
];

/** A grid, until the customer has chosen. */
export function viewModeOf({ viewMode }: WatchlistLook): GridDisplayMode {
  // With || instead of ?? a mode whose id is 0 would turn into the classic grid.
  return webWatchlistTypes.find(({ id }) => id === viewMode)?.id ?? GridDisplayMode.ClassicMode;
}
