import { Observable } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceRequestParameters } from '@protocol/price/request';
import { PriceExchanges } from './exchange-lists';

/** What the session state asks of those who stand above it; the master-data store hands it over. */
export interface SessionServices {
  readonly cacheService: { get<Value>(entry: { readonly token: string }): Observable<Value | null> };
  readonly loggerService: {
    logInfo(message: string, category: string): void;
    logError(message: string, category: string, error: unknown): void;
  };
  readonly priceService: {
    sendToPrice(
      subscribe: boolean,
      channel: Channels,
      parameters: PriceRequestParameters,
      type: PriceMessageTypes,
    ): void;
  };
  /** Asks for the master data that the server has in another version than the device. */
  readonly segmentCheck: {
    checkSystem(versions: Readonly<Record<string, number>>): Promise<void>;
    checkExchanges(exchanges: PriceExchanges): Promise<void>;
  };
}
