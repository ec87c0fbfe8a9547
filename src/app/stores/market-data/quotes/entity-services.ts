import { Injectable, inject } from '@angular/core';
import { UserState } from '@auth/user-state';
import { FrameBatch } from '@app/core/live/frame-batch';
import { CLOCK } from '@app/core/platform/browser';
import { PriceTicks } from './price-ticks';

const US_INDICES = 'US';

/** What the entities of exchanges and stocks use of the application: one object for all of them. */
@Injectable({ providedIn: 'root' })
export class EntityServices {
  readonly clock = inject(CLOCK);
  readonly frameBatch = inject(FrameBatch);
  readonly priceTicks = inject(PriceTicks);
  readonly userState = UserState.getInstance();

  isUsExchange(exchangeCode: string): boolean {
    return exchangeCode === US_INDICES || this.userState.usExchanges.includes(exchangeCode);
  }
}
