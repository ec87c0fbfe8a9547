import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { UserState } from '@auth/user-state';
import { ENTRY_VALUES } from '../platform/entry-values';
import { PreferenceService } from '../preferences/preference.service';
import { PartnerLink } from './partner-link.service';
import { PravoApiService } from './pravo-api.service';

it('finishes a linking once, when the customer has logged in and his preferences are there', () => {
  const finished: string[] = [];
  const serverCopy = new Subject<true>();
  TestBed.configureTestingModule({
    providers: [
      { provide: ENTRY_VALUES, useValue: { pravoSetupSession: 'ps-1' } },
      { provide: PravoApiService, useValue: { getAndSaveCustomerId: (id: string) => finished.push(id) } },
      { provide: PreferenceService, useValue: { initialPrefResolveListner: () => serverCopy } },
    ],
  });
  const partnerLink = TestBed.inject(PartnerLink);
  const initialization = UserState.getInstance().getAppInitializeStatus();
  partnerLink.listen();
  serverCopy.next(true);
  expect(finished).toEqual([]);
  for (const appInitCompleted of [true, true]) initialization.next({ appInitCompleted });
  expect(finished).toEqual([]);
  serverCopy.next(true);
  partnerLink.take('ps-2'); // the phone app is open already
  serverCopy.next(true);
  expect(finished).toEqual(['ps-1', 'ps-2']);
  initialization.next({ appInitCompleted: false });
});
