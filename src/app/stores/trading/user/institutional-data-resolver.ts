import { Injectable, inject } from '@angular/core';
import { Observable, firstValueFrom, map, of, skipWhile, timeout } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { SessionEndService } from '@app/core/events/session-end.service';
import { UserState } from '@auth/user-state';
import { TradeUserDataStore } from './trade-user-data-store';

/**
 * Holds a page back until the settings of the institution are there, so that it doesn't change under the customer's
 * hands. When they are late it opens without them, and its parts take them up as they arrive; no later page waits again.
 */
@Injectable({ providedIn: 'root' })
export class InstitutionalDataResolver {
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();
  private isLate = false;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.isLate = false;
    });
  }

  resolve(): Promise<true> {
    const { isQel, isDemoMode } = this.userState;
    const hasNone = isQel || isDemoMode;
    if (hasNone || this.isLate) return Promise.resolve(true);
    const arrival = this.tradeUserDataStore.userEntity.institutuinalDataStream.pipe(
      skipWhile(data => !data),
      timeout({ first: TimeIntervals.FiveSeconds, with: () => this.goOnWithout() }),
      map(() => true as const),
    );
    return firstValueFrom(arrival, { defaultValue: true });
  }

  private goOnWithout(): Observable<null> {
    this.isLate = true;
    return of(null);
  }
}
