import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import { UserState } from '@auth/user-state';
import { ENTRY_VALUES } from '../platform/entry-values';
import { PreferenceService } from '../preferences/preference.service';
import { PravoApiService } from './pravo-api.service';

/**
 * Finishes the linking with the payment partner. The customer comes back from the partner's page to an application that
 * has been loaded anew, so his set-up session waits until he has logged in.
 */
@Injectable({ providedIn: 'root' })
export class PartnerLink {
  private readonly entryValues = inject(ENTRY_VALUES);
  private readonly pravoApiService = inject(PravoApiService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();

  /** To be called once, when the application starts. */
  listen(): void {
    const { pravoSetupSession } = this.entryValues;
    if (pravoSetupSession) this.userState.pravoSetupSessionId = pravoSetupSession;
    const initialization = this.userState.getAppInitializeStatus();
    initialization.pipe(filter(({ appInitCompleted }) => appInitCompleted)).subscribe(() => {
      this.finish();
    });
  }

  /** From an address that has opened the phone app. */
  take(setupSessionId: string): void {
    this.userState.pravoSetupSessionId = setupSessionId;
    if (this.userState.getAppInitializeStatus().value.appInitCompleted) this.finish();
  }

  /** What is stored before the server's copy of the preferences has come is replaced by it. */
  private finish(): void {
    this.preferenceService.initialPrefResolveListner().subscribe(() => {
      const { pravoSetupSessionId } = this.userState;
      if (!pravoSetupSessionId) return;
      this.userState.pravoSetupSessionId = null;
      void this.pravoApiService.getAndSaveCustomerId(pravoSetupSessionId);
    });
  }
}
