import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { TradeBackends } from '@app/constants/connections';
import { LocalizationService } from '@app/core/localization/localization.service';
import { TradeService } from '@app/core/trade/trade.service';
import { DataStoreUtilService } from '../../market-data/data-store-util.service';
import { ServerLanguage } from './server-language.service';

describe('ServerLanguage', () => {
  const userState = UserState.getInstance();
  const save = [TradeRequests.SaveLanguagePreferences, TradeBackends.TRS, 'EN', '3'];
  const accountNames = [TradeRequests.PortfolioHeaders, TradeBackends.TRS];

  afterEach(() => {
    userState.loadLanguageFromServer = false;
  });

  it.each([
    { languagePreference: 'ar', chosenHere: false, expected: ['AR', 'stores', accountNames], flag: '3' },
    { languagePreference: 'ar', chosenHere: true, expected: [save], flag: '3' },
    { languagePreference: 'en', chosenHere: true, expected: [], flag: '3' },
    { languagePreference: 'fr', chosenHere: false, expected: [], flag: '3' },
    { languagePreference: undefined, chosenHere: false, expected: [], contentDisplayFlag: '', flag: '2' },
  ])('$languagePreference on the server, chosen here: $chosenHere', ({ expected, flag, chosenHere, ...data }) => {
    const log: unknown[] = [];
    const localization = {
      activeLanguageCode: 'EN',
      availableLanguages: ['EN', 'AR'],
      overrideServerLanguage: chosenHere,
      contentDisplayFlag: '',
      changeLangFromPref: (code: string) => log.push(code),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: LocalizationService, useValue: localization },
        { provide: TradeService, useValue: { sendToTrade: (...request: unknown[]) => log.push(request) } },
        { provide: DataStoreUtilService, useValue: { clearOnLanguageChange: () => log.push('stores') } },
      ],
    });
    userState.loadLanguageFromServer = true;
    TestBed.inject(ServerLanguage).updatePrefLanguage({ data: { contentDisplayFlag: '3', ...data } });
    expect(log).toEqual(expected);
    expect(localization.contentDisplayFlag).toBe(flag);
  });
});
