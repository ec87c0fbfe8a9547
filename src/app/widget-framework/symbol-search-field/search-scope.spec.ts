import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { UserState } from '@auth/user-state';
import { SearchLimits, SearchScope } from './search-scope.service';

const { Stock, Index, FixedIncome, Rights } = InstrumentTypeKey;

describe('SearchScope', () => {
  let settings: Record<string, string>;
  let markets: readonly string[] | undefined;

  beforeEach(() => {
    settings = {};
    markets = undefined;
    UserState.getInstance().searchableExchangeList = ['GLF', 'NSDQ', 'US'];
    const preferences = {
      getPrefAsString: (key: string) => settings[key] ?? '',
      getPrefAsStringArray: () => markets,
    };
    const institution = {
      getSearchSettingDefaultConfig: () => ({ stock: true, index: true, fixedIncome: true, rights: false }),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: PreferenceService, useValue: preferences },
        { provide: InstConfigService, useValue: institution },
      ],
    });
  });

  it.each<[string, readonly string[] | undefined, readonly string[] | undefined, readonly string[]]>([
    ['every market', undefined, undefined, ['GLF', 'NSDQ', 'US']],
    ['the chosen markets, and the indices that nobody can choose', ['GLF'], undefined, ['GLF', 'US']],
    ['what the opener needs, without the overnight market', undefined, ['NSDQ', 'USON'], ['NSDQ']],
    ['what the opener needs, where the customer has chosen none of it', ['GLF'], ['NSDQ'], ['NSDQ']],
  ])('covers %s', (_name, chosen, exchangeList, expected) => {
    markets = chosen;
    expect(TestBed.inject(SearchScope).markets({ exchangeList })).toEqual(expected);
  });

  it.each<[string, InstrumentTypeKey[], SearchLimits, readonly string[]]>([
    ['all that the institution offers', [], {}, ['all', Stock, Index, FixedIncome]],
    ['what is switched on', [Index], {}, ['all', Stock, FixedIncome]],
    ['what suits the opener', [], { types: [Index, Rights] }, [Index]],
    ['bonds for a list of bonds, though they are switched off', [FixedIncome], { types: [FixedIncome] }, [FixedIncome]],
    ['the same by asset class', [FixedIncome], { assetClass: AssetClassTypes.FixedIncome }, [FixedIncome]],
  ])('offers %s', (_name, switchedOff, limits, expected) => {
    for (const key of switchedOff) settings[`${Preferences.TCLSearchSettingOptions}.${key}`] = 'false';
    expect(
      TestBed.inject(SearchScope)
        .chips(limits)
        .map(({ key }) => key),
    ).toEqual(expected);
  });
});
