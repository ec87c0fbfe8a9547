import { GridDisplayMode } from '@app/constants/grids';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';
import { OfferedList } from '../lists/offered-list';
import { chosenLook, lookForMode, offeredFlagModes } from './look-choices';

const { ClassicMode, LazyMode, Tiles } = GridDisplayMode;
const { Both, CompanyLogo, CountryFlag, None } = LogoFlagMode;
const { Custom, Defined, FullMarket } = WatchlistKind;

const list = (type: OfferedList['type'], look: OfferedList['look'] = {}, isForBonds = false) => ({
  type,
  look,
  isForBonds,
});

describe('The look of a watchlist', () => {
  it.each([
    [ClassicMode, { flagMode: Both }, { flagMode: None }],
    [ClassicMode, { flagMode: CountryFlag }, {}],
    [LazyMode, { stickyColumn: WatchlistColumn.SymbolDescription }, { stickyColumn: WatchlistColumn.Symbol }],
    [Tiles, { flagMode: Both, stickyColumn: WatchlistColumn.SymbolDescription }, {}],
  ])('takes back what mode %s cannot show', (viewMode, look, changes) => {
    expect(lookForMode(viewMode, look)).toEqual({ viewMode, ...changes });
  });

  it.each([
    ['a grid', list(Custom), [CompanyLogo, CountryFlag, None]],
    ['two lines of an own list', list(Custom, { viewMode: LazyMode }), [CompanyLogo, CountryFlag, None]],
    ['two lines of another list', list(Defined, { viewMode: LazyMode }), [CompanyLogo, CountryFlag, Both, None]],
    ['bonds', list(Custom, {}, true), [CompanyLogo, None]],
    ['a market', list(FullMarket, { viewMode: LazyMode }), [CompanyLogo, None]],
  ])('offers for %s what can stand beside its symbols', (_name, shown, ids) => {
    const offered = offeredFlagModes(shown).filter(({ isDisabled }) => !isDisabled);
    expect(offered.map(({ id }) => id)).toEqual(ids);
  });

  it('says what is shown, whatever is stored for another mode', () => {
    expect(chosenLook(list(Custom, { viewMode: Tiles, flagMode: None })).flagMode).toBe(CompanyLogo);
    const look = { stickyColumn: WatchlistColumn.SymbolDescription };
    expect(chosenLook(list(Defined, look, true)).stickyColumn).toBe(WatchlistColumn.Symbol);
  });
});
