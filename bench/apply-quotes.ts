import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { openHeadlessPage } from './headless-page';
import { Quotes } from './quotes';

const EXCHANGE = 'NSDQ';
const FRAMES = 100_000;
const ROUNDS = 5;
const LIMIT_MS = 2000;

openHeadlessPage();
const { TestBed } = await import('@angular/core/testing');
const { MarketLines } = await import('../src/testing/market-lines');
const { DataService } = await import('@app/core/connections/data.service');
const { ExchangeDataStore } = await import('@app/stores/market-data/quotes/exchange-data-store');
const { PriceStreamingResponseHandler } =
  await import('@app/stores/market-data/response-handler/price-streaming-response-handler');

/** The way of a quote from the text of the socket to its entity. */
TestBed.configureTestingModule({ providers: [...new MarketLines('').providers] });
const socket = new Subject<{ channel: Channels; data: string }>();
TestBed.inject(DataService).getResponseSteam = () => socket;
TestBed.inject(PriceStreamingResponseHandler);
const store = TestBed.inject(ExchangeDataStore);

const quotes = new Quotes();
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
process.exit(isRight && slowestMs < LIMIT_MS ? 0 : 1);
