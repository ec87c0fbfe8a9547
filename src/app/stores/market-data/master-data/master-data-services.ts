import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceRequestParameters } from '@protocol/price/request';
import { Channels } from '@protocol/codes/connections';
import { CacheService } from '@app/core/cache/cache.service';
import { LoggerService } from '@app/core/logging/logger.service';

/** What the check of versions asks of the master data and of those who fetch and keep it. */
export interface MasterDataServices {
  readonly cacheService: Pick<CacheService, 'find' | 'put'>;
  readonly loggerService: Pick<LoggerService, 'logInfo'>;
  readonly priceService: {
    sendToPrice(
      subscribe: boolean,
      channel: Channels,
      parameters: PriceRequestParameters,
      type: PriceMessageTypes,
    ): void;
  };
  readonly priceMasterDataStore: MasterData;
}

export interface MasterData {
  /** System segments that the institution receives. */
  readonly entitledMetaTags: { readonly SYS: readonly string[] };
  /** True while an answer to a request for segments is awaited. */
  isMasterDataDirty: boolean;
  /** Ids of the requests for segments that have no answer yet. */
  readonly awaitedAnswers: Set<string>;
  /** Segments that the device should have had and lacked: the code, or "TD|" and the exchange code. */
  readonly setMissedSegments: ReadonlySet<string>;
  /** Resolves when the device has been read: only then is it known what it lacks. */
  readonly restored: Promise<void>;
  loadMasterDataFromDataFiles(): unknown;
}
