import { Injectable } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { PriceRequestGenerator } from '../price/price-request-generator';

/** The messages that a connection sends of its own accord. */
@Injectable({ providedIn: 'root' })
export class LineMessages {
  createPulse(channel: Channels): string {
    return PriceRequestGenerator.getInstance().generatePulseRequest(channel).data;
  }

  async prepareReconnection(): Promise<void> {}

  createReconnectionRequest(): string {
    return '';
  }
}
