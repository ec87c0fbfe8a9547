/*
 * Tests the partner service against a fake server, a fake location and fake preferences, with the
 * user state as the only real store among them. Each test builds the service with the answer that
 * the server is to give, calls one method and then compares what was recorded: requests, messages,
 * visited addresses and saved settings. The IndexedDB substitute is imported first, so that it is
 * in place before the other modules load.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { UserState } from '@auth/user-state';
import { ConfigService } from '../configuration/config.service';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { LocalizationService } from '../localization/localization.service';
import { CONSOLE, FETCH, LOCATION } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { PreferenceService } from '../preferences/preference.service';
import { PravoApiService } from './pravo-api.service';

describe('PravoApiService', () => {
  const userState = UserState.getInstance();
  let requests: unknown[];
  let messages: unknown[];
  let visited: string[];
  let saved: unknown[];

  // Has to be called before the method under test, because it empties the four records. The fakes
  // look the lists up when they are called and so write into the new ones.
  function create(answer: unknown, url = 'https://partner.example/api/'): PravoApiService {
    [requests, messages, visited, saved] = [[], [], [], []];
    // Every text is its own key, so the expectations can name the key instead of a translation.
    const language = new Proxy({}, { get: (_, key) => String(key) });
    const fetch = (address: string, { body }: { body: string }) => {
      requests.push([address, body]);
      // A null answer stands for a server error: status 500 with the body `null`. An empty object
      // still comes with status 200.
      return Promise.resolve(new Response(JSON.stringify(answer), { status: answer ? 200 : 500 }));
    };
    // A module can't be configured again once something has been injected from it, so each service
    // starts from an empty one.
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: FETCH, useValue: fetch },
        { provide: LOCATION, useValue: { assign: (address: string) => visited.push(address) } },
        { provide: LocalizationService, useValue: { language } },
        {
          provide: ConfigService,
          useValue: { connectedEnv: 'DEV', getStringConfigVal: () => Promise.resolve({ url }) },
        },
        {
          provide: PreferenceService,
          useValue: {
            // The setting and the later flag land in one flat list, which shows the values and
            // also that saving comes after setting.
            setStringPref: (...setting: unknown[]) => saved.push(...setting),
            savePreferences: (immediately: boolean) => saved.push(immediately),
          },
        },
      ],
    });
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => messages.push(message), true);
    return TestBed.inject(PravoApiService);
  }

  // The user state is shared by all tests and is not reset with the `TestBed`, so the values that
  // go into the request are set each time.
  beforeEach(() => {
    userState.setTadeValues({ userId: '700123' });
    userState.customisation = 'CVP.DEMO.QVD';
  });

  it('leaves for the page of the partner, in his language', async () => {
    await create({ url: 'https://partner.example/link?session=ps-1&locale=en&x=1' }).initiateSetupSession();
    const body = '{"customer_number":"700123","customization":"CVP.DEMO.QVD","connecting_env":"DEV"}';
    // The whole list is compared, so a second request would fail the test too. The base ends in a
    // slash, and the path follows it without doubling it.
    expect(requests).toEqual([['https://partner.example/api/setupSession', body]]);
    // Only the value of `locale` changes, from `en` to `ar`; the other parameters keep their
    // values and places.
    expect(visited).toEqual(['https://partner.example/link?session=ps-1&locale=ar&x=1']);
  });

  // In turn: a server error, an answer without an address, an address that is a script, and one
  // without encryption. All four must end alike, with one message and no page visited.
  it.each([null, {}, { url: 'javascript:alert(1)' }, { url: 'http://partner.example' }])(
    'stays and says so when the answer is %j',
    async answer => {
      await create(answer).initiateSetupSession();
      expect([visited, messages]).toEqual([[], [{ data: 'PRAVO_SESSION_FAILURE', panelClass: 'snack-fail' }]]);
    },
  );

  // The state counts in upper case as well, and one that is still `processing` brings no message
  // at all.
  it.each([
    [{ state: 'SUCCEEDED', customer_id: 'cus-9' }, 'PRAVO_SESSION_SUCCESS'],
    [{ state: 'expired' }, 'PRAVO_SESSION_EXPIRED'],
    [{ state: 'failed' }, 'PRAVO_SESSION_FAILURE'],
    [null, 'PRAVO_SESSION_FAILURE'],
    [{ state: 'processing' }, undefined],
  ])('ends the linking after %j', async (answer, text) => {
    await create(answer).getAndSaveCustomerId('ps-1');
    expect(messages).toEqual(text ? [expect.objectContaining({ data: text })] : []);
    const isLinked = text === 'PRAVO_SESSION_SUCCESS';
    // Only a successful linking stores the customer id, and it is saved at once; after any other
    // state here the preferences remain untouched.
    expect(saved).toEqual(isLinked ? ['sharedPreferences.pravo.customerId', 'cus-9', true] : []);
  });

  it('asks nobody when there is no partner', async () => {
    await create({}, '').initiateSetupSession();
    // No message either, unlike the failed answers above: without a partner there is nothing to
    // tell the customer.
    expect([requests, messages]).toEqual([[], []]);
  });
});
