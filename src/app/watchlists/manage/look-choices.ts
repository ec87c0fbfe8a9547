import { GridDisplayMode } from '@app/constants/grids';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { WatchlistColumn, WatchlistKind, WatchlistZoomLevel } from '@app/constants/watchlists';
import { WatchlistSettingsOptions } from '@app/constants/watchlist-settings-options';
import { WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { OfferedList } from '../lists/offered-list';
import { viewModeOf } from '../look/view-modes';

type List = Pick<OfferedList, 'type' | 'look' | 'isForBonds'>;

/** What a list shows until its customer has chosen. */
export const defaultLook = {
  viewMode: GridDisplayMode.ClassicMode,
  stickyColumn: WatchlistColumn.Symbol as string,
  flagMode: LogoFlagMode.None,
  zoomLevel: WatchlistZoomLevel.LevelTwo,
} satisfies WatchlistLook;

/** What the list shows; tiles have a logo always, and lists of bonds keep the symbol in its place. */
export function chosenLook({ look, isForBonds }: List): Required<Pick<WatchlistLook, keyof typeof defaultLook>> {
  const { stickyColumn, flagMode, zoomLevel } = { ...defaultLook, ...look };
  const viewMode = viewModeOf(look);
  return {
    viewMode,
    zoomLevel,
    stickyColumn: isForBonds ? defaultLook.stickyColumn : stickyColumn,
    flagMode: viewMode === GridDisplayMode.Tiles ? LogoFlagMode.CompanyLogo : flagMode,
  };
}

/** What changes with the way to see a list: not every way can show everything. */
export function lookForMode(viewMode: GridDisplayMode, { flagMode, stickyColumn }: WatchlistLook): WatchlistLook {
  const hasTooMuch = viewMode === GridDisplayMode.ClassicMode && flagMode === Number(LogoFlagMode.Both);
  const isPinned = viewMode === GridDisplayMode.LazyMode && stickyColumn === String(WatchlistColumn.SymbolDescription);
  return {
    viewMode,
    ...(hasTooMuch && { flagMode: defaultLook.flagMode }),
    ...(isPinned && { stickyColumn: defaultLook.stickyColumn }),
  };
}

/** What may stand beside the symbols of a list. All symbols of a market have the same flag, and bonds have none. */
export function offeredFlagModes({ type, look, isForBonds }: List) {
  const isLazy = viewModeOf(look) === GridDisplayMode.LazyMode;
  const withoutFlag: readonly LogoFlagMode[] = [LogoFlagMode.CompanyLogo, LogoFlagMode.None];
  return WatchlistSettingsOptions.countryFlagCompanyLogoProps
    .filter(({ id, enabled }) => {
      if (type === WatchlistKind.FullMarket) return withoutFlag.includes(id);
      return enabled || (isLazy && type !== WatchlistKind.Custom);
    })
    .map(({ id, label }) => ({ id, label, isDisabled: isForBonds && !withoutFlag.includes(id) }));
}
