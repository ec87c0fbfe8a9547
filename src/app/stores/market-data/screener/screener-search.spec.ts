import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { FETCH } from '@app/core/platform/browser';
import { FakeFiles } from '@app/core/platform/testing';
import { PriceSurroundings } from '../testing';
import { ScreenerDataStore } from './screener-data-store';
import { ScreenerSearch } from './screener-search';

describe('ScreenerSearch', () => {
  let surroundings: PriceSurroundings;
  let search: ScreenerSearch;

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({
      providers: [...surroundings.providers, { provide: FETCH, useValue: new FakeFiles({}).fetch }],
    });
    UserState.getInstance().nonVirtualExchangeList = ['NSDQ'];
    search = TestBed.inject(ScreenerSearch);
    TestBed.inject(ScreenerDataStore).screenerRuleMap = new Map([['P', '1']]);
    search.start();
  });

  const asked = () => surroundings.requests.at(-1)?.parameters;
  const answer = (content: object) => {
    surroundings.receive({ MT: 45, TKN: asked()?.token, ...content });
  };
  const found = (symbol: string, NOR: number) => ({
    STC: 200,
    NOR,
    SCREENER: [{ _symbol: symbol, _exchange: 'NSDQ', _companyDescEN: 'Name', _decimals: 3 }],
  });

  it('keeps the rows when another page is refused, and asks for it again', () => {
    answer(found('A', 120));
    search.show(1);
    answer({ STC: 500, DSC: 'closed' });
    expect([search.state(), search.page()?.currentPage]).toEqual([{ kind: 'refused', reason: 'closed' }, 1]);
    search.show();
    answer(found('B', 120));
    expect(search.state()).toBe('there');
    expect(search.page()).toMatchObject({ currentPage: 2, rows: [{ symbolCode: 'B', decimalPlaces: 3 }] });
    expect(search.page()?.rows[0]?.['_companyDesc']).toBe('Name');
  });

  it('tells no match from a search that has not begun', () => {
    answer({ STC: -119, NOR: 0 });
    expect([search.state(), search.page()?.rows]).toEqual(['none', []]);
    search.clear();
    answer(found('late', 1));
    expect([search.state(), search.page()]).toEqual(['none', null]);
  });

  it('gives way to the last page when fewer symbols match than before', () => {
    answer(found('A', 120));
    search.show(2);
    answer({ STC: -119, NOR: 60 });
    expect(asked()?.pgi).toBe(1);
  });

  it('shows the arrow of a sort only with the rows that have it', () => {
    answer(found('A', 120));
    const former = search.page()?.sortColumn;
    search.sort('_volume', 'ASC');
    expect(search.page()?.sortColumn).toBe(former);
    answer(found('B', 120));
    expect(search.page()).toMatchObject({ sortColumn: '_volume', sortOrder: 'ASC', currentPage: 1 });
  });
});
