/*
 * Follows one customer through a single long test: the start of the application, the login, a
 * second session, a stored transfer and at last a partner that can't be loaded. The steps build on
 * one another, as the list of events and the count of loads run on from start to end. Two things
 * are moved by hand, the login through the user state and the arrival of the preferences through a
 * subject, so the test can show that nothing happens until both have come.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, take } from 'rxjs';
import { UserState } from '@auth/user-state';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { LocalizationService } from '../localization/localization.service';
import { CONSOLE } from '../platform/browser';
import { ENTRY_VALUES } from '../platform/entry-values';
import { fakeConsole } from '../platform/testing';
import { PreferenceService } from '../preferences/preference.service';
import { Preferences } from '../preferences/preferences';
import { PartnerLink } from './partner-link.service';
import { PARTNER_PAYMENT } from './partner-payment';

const events: string[] = [];

class FakePartner {
  readonly initiateSetupSession = () => Promise.resolve();
  readonly getAndSaveCustomerId = (id: string) => Promise.resolve(void events.push(id));
  readonly followStoredTransfers = () => void events.push('follow');
}

it('goes on with what was begun once the customer has logged in and his preferences are there', async () => {
  const serverCopy = new Subject<true>();
  const stored = new Map<string, string>();
  let loads = 0;
  let isThere = true;
  TestBed.configureTestingModule({
    providers: [
      FakePartner,
      { provide: ENTRY_VALUES, useValue: { pravoSetupSession: 'ps-1' } },
      {
        provide: PARTNER_PAYMENT,
        // Counts the attempt before it is decided whether it succeeds, so failed loads count too.
        useValue: () => (loads++, isThere ? Promise.resolve(FakePartner) : Promise.reject(new Error('Offline'))),
      },
      { provide: LocalizationService, useValue: { language: { PRAVO_SESSION_FAILURE: 'Not linked' } } },
      { provide: CONSOLE, useValue: fakeConsole() },
      {
        provide: PreferenceService,
        useValue: {
          // Like a single answer, it ends after one value; every new start of the work waits for
          // the next arrival.
          initialPrefResolveListner: () => serverCopy.pipe(take(1)),
          getPrefAsString: (key: string) => stored.get(key),
        },
      },
    ],
  });
  const arrive = async () => {
    serverCopy.next(true);
    // A timer runs only after the promises that are ready, so the loading and the calls to the
    // partner are done when this returns.
    await new Promise(resolve => setTimeout(resolve));
  };
  const partnerLink = TestBed.inject(PartnerLink);
  const initialization = UserState.getInstance().getAppInitializeStatus();
  partnerLink.listen();
  await arrive();
  expect(events).toEqual([]);
  // Two signals mean two waiting runs. The first takes the session and clears it before it awaits
  // anything, so the second finds nothing to do and `ps-1` is handled once.
  for (const appInitCompleted of [true, true]) initialization.next({ appInitCompleted });
  expect(events).toEqual([]);
  await arrive();
  partnerLink.take('ps-2'); // the phone app is open already
  await arrive();
  // No session and no transfer is left, so this start does not even load the partner: the count
  // stays at 2.
  initialization.next({ appInitCompleted: true });
  await arrive();
  expect([loads, events]).toEqual([2, ['follow', 'ps-1', 'follow', 'ps-2']]);
  // A stored transfer alone is reason enough to load the partner, but without a session no
  // customer id is fetched.
  stored.set(Preferences.PravoWithdrawId, 'col-1');
  initialization.next({ appInitCompleted: true });
  await arrive();
  expect([loads, events.at(-1)]).toEqual([3, 'follow']);
  TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => events.push(String(message?.data)));
  isThere = false;
  partnerLink.take('ps-3');
  await arrive();
  expect(events.at(-1)).toBe('Not linked');
  // The user state is one instance outside the `TestBed`, so the login would otherwise remain
  // after the test.
  initialization.next({ appInitCompleted: false });
});
