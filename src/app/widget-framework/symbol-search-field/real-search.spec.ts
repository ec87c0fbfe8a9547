import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { useHeadlessClient } from '../../../testing/headless-client';
import { FoundSymbol, QuickSymbolSearch } from './quick-symbol-search';
import { SearchLimits, SearchScope } from './search-scope.service';

describe('The search of a field, on real lines', () => {
  useHeadlessClient('sara');

  it('keeps each kind of limit', async () => {
    const search = TestBed.runInInjectionContext(() => new QuickSymbolSearch());
    const scope = TestBed.inject(SearchScope);
    const find = async (limits: SearchLimits): Promise<readonly FoundSymbol[]> => {
      search.close();
      search.search('a', scope.area(limits));
      const { symbols = [] } = (await search.answered()) ?? {};
      expect(symbols).not.toHaveLength(0);
      return symbols;
    };
    const classesOf = async (limits: SearchLimits) => new Set((await find(limits)).map(({ assetClass }) => assetClass));
    const indices = new Set([AssetClassTypes.Index]);
    expect((await classesOf({})).size).toBeGreaterThan(0);
    expect(await classesOf({ types: [InstrumentTypeKey.Index] })).toEqual(indices);
    expect(await classesOf({ assetClass: AssetClassTypes.Index })).toEqual(indices);
    expect(new Set((await find({ exchangeList: ['NYSE'] })).map(({ exchangeCode }) => exchangeCode))).toEqual(
      new Set(['NYSE']),
    );
  });
});
