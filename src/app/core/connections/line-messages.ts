import { Injectable, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { UserState } from '@auth/user-state';
import { PriceRequestGenerator } from '../price/price-request-generator';
import { TradeRefreshTokenService } from '../trade/trade-refresh-token.service';
import { TradeStreamingRequestHandler } from '../trade/trade-streaming-request-handler';

/** The messages that a connection sends of its own accord. */
@Injectable({ providedIn: 'root' })
export class LineMessages {
  private readonly priceRequests = PriceRequestGenerator.getInstance();
  private readonly tradeRequests = TradeStreamingRequestHandler.getInstance();
  private readonly tradeRefreshTokenService = inject(TradeRefreshTokenService);
  private readonly userState = UserState.getInstance();

  createPulse(channel: Channels): string {
    if (channel === Channels.Trade) return this.tradeRequests.generatePulseRequest().data;
    return this.priceRequests.generatePulseRequest(channel).data;
  }

  /** In the REST form a new trade socket is opened with an access token that still lives; false when there is none. */
  async prepareReconnection(): Promise<boolean> {
    if (!this.userState.tradeRestApiEnabled) return true;
    return (await this.tradeRefreshTokenService.getAccessToken()) !== null;
  }

  createReconnectionRequest(): string {
    return this.tradeRequests.generateReconnectionRequest().data;
  }
}
