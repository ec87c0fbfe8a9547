/*
 * Checks in both column tables that no id occurs twice and that the ids in defaultColumns exist
 * there.
 */
import { watchlistColumns } from './watchlist-columns';

describe('columns of watchlists', () => {
  it.each(Object.entries(watchlistColumns))('of the kind "%s" have names of their own', (_kind, table) => {
    const ids = Object.values(table.columnDefs).map(({ id }) => id);
    expect(new Set(ids).size).toBe(ids.length);
    expect(table.defaultColumns.filter(id => !ids.includes(id))).toEqual([]);
  });
});
