import { AppConstants } from './app-constants';

describe('AppConstants', () => {
  it('gives each reader columns of his own', () => {
    const [own, other] = [AppConstants.gridColumnDefinitions, AppConstants.gridColumnDefinitions];
    const [first] = own.portfolioList.columnDefs;
    if (first) first.headerName = 'Mine';
    expect(other.portfolioList.columnDefs[0]?.headerName).toBeUndefined();
    expect(AppConstants.charting.tradingViewResolutions).toBe(AppConstants.charting.tradingViewResolutions);
  });

  it('names no two columns alike', () => {
    const { classic, fixedIncome } = AppConstants.gridColumnDefinitions.watchlist;
    for (const { columnDefs, defaultColumns } of [classic, fixedIncome]) {
      const ids = Object.values(columnDefs).map(({ id }) => id);
      expect(new Set(ids).size).toBe(ids.length);
      expect(defaultColumns.filter(id => !ids.includes(id))).toEqual([]);
    }
  });
});
