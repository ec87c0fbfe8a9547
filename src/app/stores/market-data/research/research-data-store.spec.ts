import { TestBed } from '@angular/core/testing';
import { PriceSurroundings } from '../testing';
import { ResearchDataStore, ResearchQuestion } from './research-data-store';

describe('ResearchDataStore', () => {
  it('keeps the answers to each question apart, in the order of their pages', () => {
    const surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    const store = TestBed.inject(ResearchDataStore);
    const period = { SD: '20260901000000', ED: '20261201235959' };
    const banks: ResearchQuestion = { ...period, CAT: ['1'] };
    const everything: ResearchQuestion = { ...period, EXG: ['GLF'] };
    const answer = (token: string, values: object, ...urls: string[]) => {
      const section = urls.length ? { RESEARCH: urls.map(url => ({ url, title: url, cat: '5' })) } : {};
      surroundings.receive({ MT: 99, TKN: token, TYP: 0, STC: 200, NOR: 12, ...values, ...section });
    };
    const [ofBanks, ofAll] = [store.getResearchData(banks), store.getResearchData(everything)];
    store.reports.get(banks, ['1']);
    expect(surroundings.requests.map(({ parameters }) => [parameters.token, parameters.pgi])).toEqual([
      ['1', 0],
      ['2', 0],
      ['1', 1],
    ]);
    answer('1', { PGI: 1 }, 'b');
    answer('2', { NOR: 2 }, 'c');
    answer('1', { PGI: 0 }, 'a');
    store.reports.get(everything, ['1']);
    answer('2', { PGI: 0, NOR: 2 }, 'd'); // some call each page 0
    expect([ofBanks.dataArray, ofAll.dataArray].map(list => list.map(({ url }) => url).join())).toEqual(['a,b', 'c,d']);
    answer('1', { STC: -119, NOR: 0 });
    expect([ofBanks.numberOfRecords, ofBanks.nextPage, store.getResearchData(banks)]).toEqual([2, undefined, ofBanks]);
    store.reports.get(everything, ['2']);
    answer('2', { STC: -1 });
    expect([store.reports.stateOf(everything), ofAll.dataArray.length]).toEqual(['failed', 2]);
    store.getResearchData(everything);
    answer('2', { PGI: 0, NOR: 2 }, 'e'); // the first page, not the one that was refused
    expect(ofAll.dataArray.map(({ url }) => url)).toEqual(['e', 'd']);
  });
});
