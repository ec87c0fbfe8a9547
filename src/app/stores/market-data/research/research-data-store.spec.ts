import { TestBed } from '@angular/core/testing';
import { PriceSurroundings } from '../testing';
import { ResearchDataStore } from './research-data-store';

describe('ResearchDataStore', () => {
  it('replaces its reports with a first page and goes on with later ones', () => {
    const surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    const store = TestBed.inject(ResearchDataStore);
    const data = store.getResearchData();
    const seen: unknown[] = [];
    store.dataLoadedObserver.subscribe(() => {
      seen.push([data.numberOfRecords, data.dataArray.map(({ url }) => url).join()]);
    });
    const answer = (values: object, ...urls: string[]) => {
      const section = urls.length ? { RESEARCH: urls.map(url => ({ url, title: url, cat: '5' })) } : {};
      surroundings.receive({ MT: 99, TKN: '1', TYP: 0, STC: 200, NOR: 3, ...values, ...section });
    };
    answer({ PGI: 0 }, 'a', 'b');
    answer({ PGI: 1 }, 'c');
    answer({ STC: -119 });
    answer({ STC: -1, NOR: undefined });
    answer({ PGI: 0, NOR: 1 }, 'd');
    answer({ STC: -119, NOR: 0 });
    expect(seen).toEqual([
      [3, 'a,b'],
      [3, 'a,b,c'],
      [3, 'a,b,c'],
      [3, 'a,b,c'],
      [1, 'd'],
      [0, ''],
    ]);
  });
});
