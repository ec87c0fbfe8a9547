/*
 * Checks which exchanges the search offers when the user's settings, the page's own list and the
 * list of the user state are combined.
 */
import { TestBed } from '@angular/core/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { QuickSymbolSearch } from '@app/widget-framework/symbol-search-field/quick-symbol-search';
import { UserState } from '@auth/user-state';
import { ChartSymbolSearch } from './chart-symbol-search';

describe('ChartSymbolSearch', () => {
  afterEach(() => {
    // The user state is a single instance outside the test module, so its list would remain for
    // the next case.
    UserState.getInstance().clearInstance(true);
  });

  // Each row has the settings, the page's list and the outcome. Without either, the user state
  // decides; with both, only what is in both is left, and OPRA is dropped.
  it.each<[string[] | undefined, string[], string[]]>([
    [undefined, [], ['GLF', 'NSDQ']],
    [['NSDQ', 'OPRA'], [], ['NSDQ']],
    [undefined, ['NYSE', 'AMEX'], ['AMEX', 'NYSE']],
    [['NYSE'], ['NYSE', 'AMEX'], ['NYSE']],
  ])('offers the exchanges of the settings %j and of the page %j', (chosen, custom, expected) => {
    TestBed.configureTestingModule({
      providers: [
        ...new PriceSurroundings().providers,
        { provide: PreferenceService, useValue: { getPrefAsStringArray: () => chosen } },
        ChartSymbolSearch,
        QuickSymbolSearch,
      ],
    });
    UserState.getInstance().searchableExchangeList = ['NSDQ', 'GLF', 'OPRA'];
    const search = TestBed.inject(ChartSymbolSearch);
    search.customExchangeList.set(custom);
    // The empty value in front is the choice of all exchanges.
    expect(search.exchangeArrayObj().map(({ value }) => value)).toEqual(['', ...expected]);
  });
});
