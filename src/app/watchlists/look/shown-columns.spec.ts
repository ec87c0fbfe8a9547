import { NO_SORT, WatchlistKind } from '@app/constants/watchlists';
import { WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { shownColumns } from './shown-columns';

describe('shown columns', () => {
  const show = (look: WatchlistLook) => shownColumns({ type: WatchlistKind.Custom, look });

  it('are those that the customer has kept, without what no longer exists', () => {
    const columns = [{ id: 'volume', width: 99 }, { id: 'gone' }, { id: 'dispCode' }];
    expect(show({ columns }).map(({ id, width }) => [id, width])).toEqual([
      ['volume', 99],
      ['dispCode', 78],
    ]);
    expect(show({ columns: [] })).toHaveLength(9);
  });

  it.each([
    [{}, []],
    [{ sortColumnID: 'volume', sortOrder: 'desc' }, ['volume desc']],
    [{ sortColumnID: NO_SORT, sortOrder: NO_SORT }, []],
  ])('carry the sort of %j', (look, sorted) => {
    expect(show(look).flatMap(({ id, sort }) => (typeof sort === 'string' ? `${id} ${sort}` : []))).toEqual(sorted);
  });
});
