import { Injectable, inject } from '@angular/core';
import { firstValueFrom, map, of, skipWhile, timeout } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { TradeUserDataStore } from './trade-user-data-store';

/**
 * Holds a page back until the settings of the institution are there, so that it doesn't change under the customer's
 * hands. When they are late it opens without them, and its parts take them up as they arrive.
 */
@Injectable({ providedIn: 'root' })
export class InstitutionalDataResolver {
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();

  resolve(): Promise<true> {
    const { isQel, isDemoMode } = this.userState;
    if (isQel || isDemoMode) return Promise.resolve(true); // there are none
    const arrival = this.tradeUserDataStore.userEntity.institutuinalDataStream.pipe(
      skipWhile(data => !data),
      timeout({ first: TimeIntervals.FiveSeconds, with: () => of(null) }),
      map(() => true as const),
    );
    return firstValueFrom(arrival, { defaultValue: true });
  }
}
