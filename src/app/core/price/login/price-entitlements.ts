import { Injectable, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { RequestModes } from '@protocol/codes/market-data';
import { isObject } from '@protocol/json';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { EntitlementService } from '../../entitlements/entitlement.service';
import { ParsedPriceAnswer } from '../parsed-price-answer';
import { PriceAnswerHandlers } from '../price-answer-handlers';
import { PriceService } from '../price.service';

/** Which views and contents the price back end opens to the user. */
@Injectable({ providedIn: 'root' })
export class PriceEntitlements {
  private readonly entitlementService = inject(EntitlementService);
  private readonly priceService = inject(PriceService);

  constructor() {
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.UserEntitlements, answer => {
      this.entitlementService.addEntitlements(readEntitlements(answer));
    });
  }

  request(): void {
    const parameters = { mode: RequestModes.GET };
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.UserEntitlements);
  }
}

function readEntitlements({ ENTITLEMENTS }: ParsedPriceAnswer): [key: string, value: number][] {
  const entries = isObject(ENTITLEMENTS) ? Object.entries(ENTITLEMENTS) : [];
  return entries.map(([key, value]) => [key, Number(value)]);
}
