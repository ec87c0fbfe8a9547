import '@angular/compiler';
import { DestroyRef, Injector } from '@angular/core';
import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { CacheService } from '@app/core/cache/cache.service';
import { DataService } from '@app/core/connections/data.service';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LoggerService } from '@app/core/logging/logger.service';
import { CLOCK } from '@app/core/platform/browser';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { StreamingUtilService } from '@app/core/price/streaming-util.service';
import { SessionEndService } from '@app/core/session/session-end.service';
import { AlertsDataStore } from '@app/stores/market-data/alerts/alerts-data-store';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { EntityServices } from '@app/stores/market-data/quotes/entity-services';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceTicks } from '@app/stores/market-data/quotes/price-ticks';
import { PriceStreamingResponseHandler } from '@app/stores/market-data/response-handler/price-streaming-response-handler';
import { Quotes } from './quotes';

const EXCHANGE = 'NSDQ';
const FRAMES = 100_000;
const ROUNDS = 5;
const LIMIT_MS = 2000;

/** The way of a quote from the text of the socket to its entity, without a page around it. */
function createHandler(socket: Subject<{ channel: Channels; data: string }>): ExchangeDataStore {
  const value = (provide: unknown, useValue: unknown) => ({ provide, useValue });
  const injector = Injector.create({
    providers: [
      value(DestroyRef, { destroyed: false, onDestroy: () => () => undefined }),
      value(DataService, { getResponseSteam: () => socket }),
      value(CacheService, { getCacheResponseStream: () => new Subject() }),
      value(LoggerService, console),
      value(FrameBatch, { add: (entity: unknown) => changed.add(entity) }),
      value(CLOCK, { now: () => Date.now() }),
      value(SessionEndService, { onEnd: () => undefined }),
      value(AlertsDataStore, {}),
      value(PriceMasterDataStore, {}),
      value(StoreProfileDataStore, {}),
      value(PriceHelperService, { lightStreamerResponseStream$: new Subject() }),
      [PriceTicks, EntityServices, ExchangeDataStore, PriceAnswerHandlers, StreamingUtilService].map(type => ({
        provide: type,
      })),
      { provide: PriceStreamingResponseHandler },
    ],
  });
  injector.get(PriceStreamingResponseHandler);
  return injector.get(ExchangeDataStore);
}

const changed = new Set<unknown>();
const quotes = new Quotes();
const socket = new Subject<{ channel: Channels; data: string }>();
const store = createHandler(socket);
let slowestMs = 0;
for (let round = 0; round < ROUNDS; round++) {
  const frames = Array.from({ length: FRAMES }, () => quotes.next());
  const startedMs = performance.now();
  for (const data of frames) socket.next({ channel: Channels.Price, data });
  slowestMs = Math.max(slowestMs, performance.now() - startedMs);
}
const isRight = quotes
  .lastPrices()
  .every(({ symbol, price }) => store.getOrAddStock([EXCHANGE, symbol]).lastTradePrice === Number(price));
console.log(
  `${FRAMES} quotes applied in ${Math.round(slowestMs)} ms (limit ${LIMIT_MS}), last prices right: ${isRight}`,
);
process.exitCode = isRight && slowestMs < LIMIT_MS ? 0 : 1;
