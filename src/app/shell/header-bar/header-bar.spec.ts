/*
 * Checks three things apart from each other: the order of steps when the language changes, what
 * the connection sign says once prices flow again, and how the logo's name is put together. The
 * services around them are replaced by small fakes. For the language the fakes all write into one
 * list, so that the order across services can be compared.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeBackends } from '@app/constants/connections';
import { CacheService } from '@app/core/cache/cache.service';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PriceFlow } from '@app/core/price/price-flow.service';
import { AuthService } from '@app/core/session/auth.service';
import { TradeService } from '@app/core/trade/trade.service';
import { DataStoreUtilService } from '@app/stores/market-data/data-store-util.service';
import { LanguageChange } from '@app/stores/trading/login/language-change.service';
import { speakEnglish } from '../../../testing/speak-english';
import { ConnectionSignComponent } from './connection-sign.component';
import { LogoOccasion, logoName } from './logo-name';

describe('LanguageChange', () => {
  // Set anew by each call of `change`, so no test sees the steps of another.
  let steps: string[];

  // Sets up LanguageChange with a dialog that gives the passed answer; undefined stands for no
  // answer.
  function change(answer: DialogBoxResult | undefined): LanguageChange {
    steps = [];
    // Makes a fake method that notes its name and arguments as one text: `sendToTrade` called with
    // four values becomes "save" followed by these four, parted by spaces.
    const step =
      (name: string) =>
      (...values: unknown[]) =>
        void steps.push([name, ...values].join(' '));
    // EN is the language in use, and the flag 3 comes back as the last value of the expected
    // "save" step.
    const localization = { activeLanguageCode: 'EN', contentDisplayFlag: '3', language: {} };
    TestBed.configureTestingModule({
      providers: [
        { provide: AuthService, useValue: { logOut: step('log out') } },
        { provide: CacheService, useValue: { put: ({ token }: { token: string }) => void steps.push(token) } },
        { provide: DataStoreUtilService, useValue: { clearOnLanguageChange: step('clear') } },
        new FakeWindows(() => answer).provider,
        { provide: LocalizationService, useValue: { ...localization, changeLangFromPref: step('language') } },
        { provide: NotificationService, useValue: { notify: step('notify') } },
        { provide: TradeService, useValue: { sendToTrade: step('save') } },
      ],
    });
    return TestBed.inject(LanguageChange);
  }

  it('saves the language, forgets what was in the old one, and logs out', async () => {
    await change(DialogBoxResult.First).changeLanguage('AR');
    // The whole list is compared, so a step that is missing, added or moved fails the test. The
    // two tokens come from the cache's fake, which notes nothing but the token.
    expect(steps).toEqual([
      `save ${TradeRequests.SaveLanguagePreferences} ${TradeBackends.TRS} AR 3`,
      'language AR',
      expect.stringMatching(/^notify \d+ AR$/),
      'clear',
      'priceMetaVersion',
      'priceSysVersion',
      'log out',
    ]);
  });

  // Three ways to leave all as it is: the second answer, no answer, and a language that is already
  // active, even with the answer that would otherwise confirm.
  it.each([
    ['AR', DialogBoxResult.Second],
    ['AR', undefined],
    ['EN', DialogBoxResult.First],
  ])('changes nothing for %s and the answer %s', async (code, answer) => {
    await change(answer).changeLanguage(code);
    expect(steps).toEqual([]);
  });
});

describe('ConnectionSignComponent', () => {
  it('speaks that prices arrive again, once they had stopped', async () => {
    const hasStopped = signal(false);
    TestBed.configureTestingModule({ providers: [{ provide: PriceFlow, useValue: { hasStopped } }] });
    speakEnglish();
    const fixture = TestBed.createComponent(ConnectionSignComponent);
    const heard: string[] = [];
    // The first `false` proves that prices which never stopped are not announced; only the step
    // from `true` to `false` is.
    for (const isStopped of [false, true, false]) {
      hasStopped.set(isStopped);
      // Each value has to be rendered before the next is set. A linked signal computes when it is
      // read, so without the wait the stop in between would go unnoticed.
      await fixture.whenStable();
      // No connection is passed, so neither a status text nor the button mixes with the
      // announcement.
      heard.push((fixture.nativeElement as HTMLElement).textContent.trim());
    }
    expect(heard).toEqual(['', '', 'Prices are arriving again.']);
  });
});

describe('logoName', () => {
  const workstation = { baseTheme: 'DARK', language: 'AR', isWorkstation: true } as const;
  const none = { hasOwnNavLogo: false, isSpecialCustomer: false };

  // Each case names only what differs from a dark Arabic workstation without a logo of its own.
  // English loses its ending on the workstation but keeps it in `main-logo-dark-en`.
  it.each<[Partial<LogoOccasion>, string]>([
    [{ hasOwnNavLogo: true }, 'client-nav-logo-dark-ar'],
    [{ hasOwnNavLogo: true, isInLanguage: false }, 'client-nav-logo-dark'],
    [{}, 'client-logo-dark-ar'],
    [{ language: 'EN', baseTheme: 'LIGHT' }, 'client-logo-light'],
    [{ isWorkstation: false, isSpecialCustomer: true }, 'kvr-logo-dark'],
    [{ isWorkstation: false, language: 'EN' }, 'main-logo-dark-en'],
  ])('finds the picture for %j: %s', (occasion, name) => {
    // The case is spread last, so that its values win over the defaults.
    expect(logoName({ ...workstation, ...none, ...occasion })).toBe(name);
  });
});
