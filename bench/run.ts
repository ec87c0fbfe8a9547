import { join } from 'node:path';
import { Browser } from 'playwright-core';
import { launchChromium } from '../tools/browser/chromium';
import { ensureChromium } from '../tools/browser/install-chromium';
import { freePort } from '../tools/run/ports';
import { ROOT, run } from '../tools/run/program';
import { serveSite } from '../tools/serve/site-server';
import { Feed } from './feed';
import { measure, Run } from './measure';
import { PAGES } from './pages/pages';

/** `npm run bench watchlist plainGrid` compares these two alone. */
const names = process.argv.length > 2 ? process.argv.slice(2) : Object.keys(PAGES);
const REFERENCE_RATE = 1000;
const RATES = [REFERENCE_RATE, 2000, 3000, 5000, 7500, 10_000, 15_000, 20_000, 30_000, 40_000];
/** A machine stutters now and then; a rate is given up after this many failed runs. */
const TRIES = 2;

interface Outcome {
  readonly name: string;
  readonly highestRate: number;
  readonly microsecondsPerTick: number;
}

const holds = (result: Run) => result.arrived >= 0.97 && result.slowFrames <= 0.01 && result.lastValuesShown;

function describe(name: string, rate: number, result: Run): string {
  const percent = (share: number) => `${(share * 100).toFixed(1)} %`;
  const shown = result.lastValuesShown ? 'last values shown' : 'LAST VALUES MISSING';
  return `${name.padEnd(12)} ${String(rate).padStart(6)}/s  arrived ${percent(result.arrived)}, slow frames ${percent(result.slowFrames)}, ${shown}`;
}

async function climb(browser: Browser, site: string, feed: Feed, name: string): Promise<Outcome> {
  const address = `${site}/?page=${name}&feed=ws://127.0.0.1:${feed.port}/price&symbols=${feed.keys.join(',')}`;
  let highestRate = 0;
  let microsecondsPerTick = NaN;
  for (const rate of RATES) {
    let held = false;
    for (let tries = 0; tries < TRIES && !held; tries++) {
      const result = await measure(browser, address, feed, rate);
      console.log(describe(name, rate, result));
      held = holds(result);
      if (rate === REFERENCE_RATE) microsecondsPerTick = result.microsecondsPerTick;
    }
    if (!held) break;
    highestRate = rate;
  }
  return { name, highestRate, microsecondsPerTick };
}

function compare(outcomes: readonly Outcome[]): void {
  console.log(`\npage          highest rate   main thread a tick at ${REFERENCE_RATE}/s`);
  for (const { name, highestRate, microsecondsPerTick } of outcomes) {
    console.log(`${name.padEnd(12)} ${String(highestRate).padStart(10)}/s   ${microsecondsPerTick.toFixed(0)} µs`);
  }
  const own = outcomes.find(outcome => outcome.name === 'watchlist');
  for (const other of own ? outcomes.filter(outcome => outcome !== own) : []) {
    const rates = ((own?.highestRate ?? 0) / other.highestRate).toFixed(2);
    const costs = ((own?.microsecondsPerTick ?? 0) / other.microsecondsPerTick).toFixed(2);
    console.log(`watchlist / ${other.name}: ${rates} of its rate, ${costs} times its main-thread time`);
  }
}

await ensureChromium();
const built = await run('ng', ['build', '--configuration', 'production,bench', '--progress=false']);
if (built !== 0) throw new Error('The pages could not be built.');
const feed = new Feed(await freePort());
const site = await serveSite({ folder: join(ROOT, '.angular', 'bench'), brokeragePort: feed.port });
const browser = await launchChromium();
try {
  const outcomes: Outcome[] = [];
  for (const name of names) outcomes.push(await climb(browser, site.address, feed, name));
  compare(outcomes);
} finally {
  await browser.close();
  await site.close();
  feed.close();
}
