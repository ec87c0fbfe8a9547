import { Injectable, Injector, inject } from '@angular/core';
import { UserState } from '@auth/user-state';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations } from '@app/core/localization/translations';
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
  private readonly injector = inject(Injector);

  /** Asked for when a text is shown: quotes arrive without any. */
  get language(): Translations {
    return this.injector.get(LocalizationService).language;
  }

  isUsExchange(exchangeCode: string): boolean {
    return exchangeCode === US_INDICES || this.userState.usExchanges.includes(exchangeCode);
  }
}
