import { Injectable } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { PriceLoginAnswer, priceConnectingType } from '@protocol/price/login';
import { PriceLoginHandler } from './price-login-handler';

/** Logs in on the socket of the live prices. */
@Injectable({ providedIn: 'root' })
export class PriceAuthHandlerService extends PriceLoginHandler {
  protected readonly channel = Channels.Price;
  protected readonly connectingType = priceConnectingType.Price;

  protected formerSession(): string {
    return this.userState.streamingSession;
  }

  protected accept(answer: PriceLoginAnswer): void {
    this.userState.streamingSession = answer['22'] ?? '';
    this.userState.isPriceAuthenticated = true;
  }
}
