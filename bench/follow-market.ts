import { setTimeout as pause } from 'node:timers/promises';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import { openHeadlessPage } from './headless-page';

/** Seconds of trading, and events a second in the market. */
const [seconds = 60, rate = 2000] = process.argv.slice(2).map(Number);
const SAMPLES = 10;
const SECONDS_AFTER_LOSS = 10;
const SETTLE_MS = 2000;
/** Trades and series are kept up to a number: after the first half nothing may grow. */
const GROWTH_LIMIT_MB = 5;

openHeadlessPage();
setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;
const { TestBed } = await import('@angular/core/testing');
const { BrokerageProcess } = await import('../src/testing/brokerage-process');
const { FollowedMarket } = await import('../src/testing/followed-market');
const { MarketLines } = await import('../src/testing/market-lines');
const { PriceStreamingResponseHandler } =
  await import('@app/stores/market-data/response-handler/price-streaming-response-handler');

function usedMegabytes(): number {
  collectGarbage();
  return process.memoryUsage().heapUsed / 2 ** 20;
}

const brokerage = new BrokerageProcess();
await brokerage.start();
const lines = new MarketLines(brokerage.host);
TestBed.configureTestingModule({ providers: [...lines.providers] });
await lines.open();
const market = await FollowedMarket.open(brokerage);
let answers = 0;
TestBed.inject(PriceStreamingResponseHandler).appliedAnswers.subscribe(() => answers++);

const differences: string[] = [];
async function rest(): Promise<void> {
  await brokerage.control('market', { rate: 0 });
  await pause(SETTLE_MS);
  const found = await market.differences();
  console.log(`${found.length} symbols differ from the brokerage's figures`);
  differences.push(...found);
}

const memory: number[] = [];
await brokerage.control('market', { rate });
for (let sample = 1; sample <= SAMPLES; sample++) {
  await pause((seconds * 1000) / SAMPLES);
  memory.push(usedMegabytes());
  const perSecond = Math.round((answers * SAMPLES) / (sample * seconds));
  console.log(`${(sample * seconds) / SAMPLES} s: ${perSecond} answers a second, ${memory.at(-1)?.toFixed(1)} MB`);
}
await rest();

market.logInAgainWhenLost();
await brokerage.control('market', { rate });
await brokerage.control('drop', { user: 'sara', channel: 'Price' });
await pause(SECONDS_AFTER_LOSS * 1000);
await rest();

const growth = (memory.at(-1) ?? 0) - (memory[SAMPLES / 2] ?? 0);
console.log(`Memory grew by ${growth.toFixed(1)} MB in the second half (limit ${GROWTH_LIMIT_MB})`);
for (const line of differences.slice(0, 5)) console.log(line);
lines.close();
brokerage.stop();
process.exit(differences.length === 0 && growth < GROWTH_LIMIT_MB ? 0 : 1);
