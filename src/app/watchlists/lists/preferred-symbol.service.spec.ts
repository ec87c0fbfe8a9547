/*
 * Follows one preference through three calls of settle: nothing is written before the preferences
 * have arrived, then the first share is stored, and a symbol already there is left alone.
 */
import { TestBed } from '@angular/core/testing';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { PreferredSymbol } from './preferred-symbol.service';

it('is the first share of the own market, and stays the one that the customer has', () => {
  const userState = UserState.getInstance();
  userState.defaultExchangeList = ['GLF'];
  const preferences = TestBed.inject(PreferenceService);
  const preferred = () => preferences.getPrefAsString(Preferences.preferredSymbol);
  const define = (code: string, assetClass: number) => {
    TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', code]).setReferenceData({ assetClass });
  };
  // Defined ahead of the share, so that choosing simply the first stock would fail the test.
  define('INDEX', 7);
  define('1', 1);
  const service = TestBed.inject(PreferredSymbol);
  service.settle();
  expect(preferred()).toBe('');
  preferences.isInitialPrefSet = true;
  service.settle();
  expect(preferred()).toBe('GLF~1');
  expect(userState.preferredSymbol).toEqual({ exchangeCode: 'GLF', symbolCode: '1' });
  // Another market's symbol, so an overwrite with GLF~1 would show.
  preferences.setStringPref(Preferences.preferredSymbol, 'NSDQ~ACME');
  service.settle();
  expect(preferred()).toBe('NSDQ~ACME');
  // The user state is a shared instance that outlives the test, so its fields are put back.
  Object.assign(userState, { defaultExchangeList: [], preferredSymbol: null });
});
