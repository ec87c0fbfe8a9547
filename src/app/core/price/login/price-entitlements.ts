import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, filter, firstValueFrom, race, timer } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { RequestModes } from '@protocol/codes/market-data';
import { isObject, readFlag } from '@protocol/json';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { EntitlementService } from '../../entitlements/entitlement.service';
import { ParsedPriceAnswer } from '../parsed-price-answer';
import { PriceAnswerHandlers } from '../price-answer-handlers';
import { PriceService } from '../price.service';

/** Which views and contents the price back end opens to the user. */
@Injectable({ providedIn: 'root' })
export class PriceEntitlements {
  private readonly entitlementService = inject(EntitlementService);
  private readonly priceService = inject(PriceService);

  private readonly awaited = new BehaviorSubject(false);

  constructor() {
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.UserEntitlements, answer => {
      this.entitlementService.addEntitlements(readEntitlements(answer));
      this.awaited.next(false);
    });
  }

  /** They have been asked for and have not come. */
  get areAwaited(): boolean {
    return this.awaited.value;
  }

  /** For whoever makes something of them that stays: resolves once they are there, or are not to be expected soon. */
  async arrive(): Promise<void> {
    await firstValueFrom(race(this.awaited.pipe(filter(isAwaited => !isAwaited)), timer(TimeIntervals.FiveSeconds)));
  }

  request(): void {
    this.awaited.next(true);
    const parameters = { mode: RequestModes.GET };
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.UserEntitlements);
  }
}

function readEntitlements({ ENTITLEMENTS }: ParsedPriceAnswer): [key: string, value: number][] {
  const entries = isObject(ENTITLEMENTS) ? Object.entries(ENTITLEMENTS) : [];
  return entries.map(([key, value]) => [key, Number(readFlag(value) ?? value)]);
}
