/*
 * Checks columnsAsSeen with small looks: which columns appear, in what order and width, which give
 * way in a narrow list, and how pictures and sorts are applied. The expected values rest on the
 * real column tables, so changing a default column, its width or its fitsFrom can change them.
 */
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { NO_SORT, WatchlistKind } from '@app/constants/watchlists';
import { WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { sameColumns, columnsAsSeen } from './shown-columns';

describe('shown columns', () => {
  const show = (look: WatchlistLook) => columnsAsSeen({ type: WatchlistKind.Custom, isForBonds: false, look });

  it('are those that the customer has kept, without what no longer exists', () => {
    // The id gone is in no table and is dropped. The kept width 99 wins for volume, while dispCode
    // has none and takes 92 from the table.
    const columns = [{ id: 'volume', width: 99 }, { id: 'gone' }, { id: 'dispCode' }];
    expect(show({ columns }).map(({ id, width }) => [id, width])).toEqual([
      ['volume', 99],
      ['dispCode', 92],
    ]);
    // The quote table has ten defaults; the checkbox is filtered out, which leaves nine.
    expect(show({ columns: [] })).toHaveLength(9);
  });

  it('give way in a narrow list until the customer has chosen others, not when he has moved or widened them', () => {
    const givingWay = (look: WatchlistLook) => show(look).flatMap(({ id, fitsFrom }) => (fitsFrom ? id : []));
    // These lack the checkbox, as columnsAsSeen removes it. The comparison with the defaults adds
    // it again, so reversed or widened columns still count as the same choice.
    const defaults = show({}).map(({ id }) => ({ id: String(id), width: 99 }));
    expect(givingWay({})).toEqual(['shortDesc', 'volume', 'dayRangePercentage']);
    expect(givingWay({ columns: defaults.toReversed() })).toEqual(['dayRangePercentage', 'volume', 'shortDesc']);
    // One column more or one fewer makes it the customer's own choice, and then no column has a
    // fitsFrom.
    expect(givingWay({ columns: [...defaults, { id: 'isin' }] })).toEqual([]);
    expect(givingWay({ columns: defaults.slice(1) })).toEqual([]);
  });

  it('have pictures in the column that leads, and only where the list asks for them', () => {
    const pictured = (look: WatchlistLook) =>
      show(look).flatMap(({ id, cellRenderer }) => (cellRenderer === 'watchlistSymbol' ? id : []));
    const { CompanyLogo, None } = LogoFlagMode;
    expect([{}, { flagMode: None }].map(pictured)).toEqual([[], []]);
    expect(pictured({ flagMode: CompanyLogo })).toEqual(['dispCode']);
    expect(pictured({ flagMode: CompanyLogo, stickyColumn: 'shortDesc' })).toEqual(['shortDesc']);
  });

  it.each([
    ['two lines', false, ['watchlistSymbol', 'watchlistSymbol']],
    ['a phone', true, ['symbolDescription', 'watchlistSymbol']],
  ])('change with the picture that is chosen for %s', (_, isPhone, cells) => {
    const [plain, pictured] = [LogoFlagMode.None, LogoFlagMode.CompanyLogo].map(flagMode =>
      columnsAsSeen({ type: WatchlistKind.Custom, isForBonds: false, look: { viewMode: 0, flagMode } }, isPhone),
    );
    // On the phone the renderer itself changes. In two lines it is the same for both, so
    // sameColumns has to notice the flagMode within cellRendererParams.
    expect([plain, pictured].map(columns => String(columns?.[0]?.cellRenderer))).toEqual(cells);
    expect(sameColumns(plain ?? [], pictured ?? [])).toBe(false);
  });

  it('have a sort of their own in rows of two lines', () => {
    // The sort by volume belongs to the grid and is ignored here. No order is stored for two
    // lines, so change is sorted asc.
    const look = { viewMode: 0, sortColumnID: 'volume', sortOrder: 'desc', sortColumnIDLazyMode: 'change' };
    expect(show(look).flatMap(({ id, sort }) => (sort ? [[id, sort]] : []))).toEqual([['change', 'asc']]);
  });

  it.each([
    [{}, []],
    [{ sortColumnID: 'volume', sortOrder: 'desc' }, ['volume desc']],
    [{ sortColumnID: NO_SORT, sortOrder: NO_SORT }, []],
  ])('carry the sort of %j', (look, sorted) => {
    expect(show(look).flatMap(({ id, sort }) => (typeof sort === 'string' ? `${id} ${sort}` : []))).toEqual(sorted);
  });
});
