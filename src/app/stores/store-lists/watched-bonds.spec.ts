/*
 * Checks how the terms of bonds are asked for and gathered, with a faked price service.
 * `lists.get` takes either symbol keys or "all" and leaves its request in `surroundings.requests`;
 * each answer must carry the token of that request. `termsOf` and `all` then show what was kept.
 */
import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { WatchedBonds } from './watched-bonds';

const ANSWER = { MT: 99, TYP: 12, STC: 200 };
const bond = (_symbol: string, values: object = {}) => ({ _exchange: 'BOND', _symbol, _tcl1: 4, ...values });

describe('WatchedBonds', () => {
  const userState = UserState.getInstance();
  let surroundings: PriceSurroundings;
  let bonds: WatchedBonds;

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    // The stream can be piped and subscribed to, but emits nothing.
    const userEntity = { institutionalData: {}, institutuinalDataStream: { pipe: () => ({ subscribe: vi.fn() }) } };
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.providers,
        { provide: TradeUserDataStore, useValue: { userEntity, getInstitutionID: () => '1' } },
      ],
    });
    userState.fixedIncomeExchangeList = ['BOND'];
    bonds = TestBed.inject(WatchedBonds);
  });

  afterEach(() => {
    // `UserState` is a singleton that outlives the test bed, so the list is emptied by hand.
    userState.fixedIncomeExchangeList = [];
  });

  const asked = () => surroundings.requests.map(({ parameters }) => parameters);

  it('asks once for the terms of a list, and reads days as quotes write them', () => {
    bonds.lists.get(['BOND~B1', 'BOND~B2']);
    // Another array with the same keys counts as the same question.
    bonds.lists.get(['BOND~B1', 'BOND~B2']);
    expect(asked()).toMatchObject([{ exgStocks: ['BOND~B1', 'BOND~B2'], apm: { INST: '1' } }]);
    surroundings.receive({ ...ANSWER, TKN: asked()[0]?.token, WATCHLIST: [bond('B1', { _maturity: 20310815000000 })] });
    expect(bonds.termsOf('BOND~B1')?.maturity).toBe('20310815000000');
    // Bonds asked for by key don't join `all`.
    expect(bonds.all).toEqual([]);
  });

  it.each([
    ['that are numbered', [{ PGI: 0 }, { PGI: 1 }]],
    ['without numbers', [{}, {}]],
    ['that are all called the first one', [{ PGI: 0 }, { PGI: 0 }]],
  ])('gathers all bonds from pages %s', (_, [first, second]) => {
    bonds.lists.get('all');
    // Both pages are answered with the token of the first request.
    const token = asked()[0]?.token;
    surroundings.receive({ ...ANSWER, TKN: token, ...first, NOR: 2, WATCHLIST: [bond('B1')] });
    surroundings.receive({ ...ANSWER, TKN: token, ...second, NOR: 2, WATCHLIST: [bond('B2')] });
    // After one bond of two, page 1 is asked for; after the second nothing is left to ask,
    // whatever the answers call their pages.
    expect(asked().map(({ pgi }) => pgi)).toEqual([0, 1]);
    expect(bonds.all.map(([, code]) => code)).toEqual(['B1', 'B2']);
  });

  it('asks for nothing where there is nothing to ask for', () => {
    bonds.lists.get([]);
    userState.fixedIncomeExchangeList = [];
    bonds.lists.get('all');
    expect(asked()).toEqual([]);
    // Without exchanges the state is settled at once, with no answer to wait for.
    expect(bonds.lists.stateOf('all')).toBe('none');
  });
});
