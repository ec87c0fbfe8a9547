import { join } from 'node:path';
import { launchChromium } from '../tools/browser/chromium';
import { ensureChromium } from '../tools/browser/install-chromium';
import { freePort } from '../tools/run/ports';
import { ROOT, run } from '../tools/run/program';
import { serveSite } from '../tools/serve/site-server';
import { Feed } from './feed';
import { Run, measure } from './measure';
import { QuoteAndBook } from './quote-and-book';
import { Quotes } from './quotes';

/** Our pages, each beside the pages that are shown the same feed. */
const comparisons = [
  { own: 'watchlist', others: ['plainGrid', 'handWrittenList'], market: new Quotes() },
  { own: 'quoteAndBook', others: ['handWrittenBook'], market: new QuoteAndBook() },
];
/** `npm run bench watchlist` measures this comparison alone. */
const named = process.argv.slice(2);
const REFERENCE_RATE = 1000;
/** From one rate to the next, and how many there are above the first. */
const STEP = 1.1;
const STEPS = 40;
/** A machine stutters now and then; a rate is given up after this many failed runs. */
const TRIES = 3;

const rateOf = (step: number) => Math.round((REFERENCE_RATE * STEP ** step) / 10) * 10;
const holds = (result: Run) => result.arrived >= 0.97 && result.slowFrames <= 0.01 && result.lastValuesShown;

/** A page on its way to the highest rate that it holds. */
class Contestant {
  private held = -1;
  private failed = STEPS;
  private reference: Run | undefined;

  constructor(
    readonly name: string,
    private readonly show: (ticksPerSecond: number) => Promise<Run>,
  ) {}

  get isDone(): boolean {
    return this.failed - this.held <= 1;
  }

  get highestRate(): number {
    return this.held < 0 ? 0 : rateOf(this.held);
  }

  get microsecondsPerTick(): number {
    return this.reference?.microsecondsPerTick ?? NaN;
  }

  /** Tries the first rate, then always the one in the middle of what is still open. */
  async climb(): Promise<void> {
    const step = this.reference ? Math.floor((this.held + this.failed) / 2) : 0;
    for (let tries = 0; tries < TRIES && this.held < step; tries++) {
      const result = await this.show(rateOf(step));
      console.log(describe(this.name, rateOf(step), result));
      this.reference ??= result;
      if (holds(result)) this.held = step;
    }
    if (this.held < step) this.failed = step;
  }
}

function describe(name: string, rate: number, result: Run): string {
  const percent = (share: number) => `${(share * 100).toFixed(1)} %`;
  const shown = result.lastValuesShown ? 'last values shown' : 'LAST VALUES MISSING';
  return `${name.padEnd(15)} ${String(rate).padStart(6)}/s  arrived ${percent(result.arrived)}, slow frames ${percent(result.slowFrames)}, ${shown}`;
}

function compare([own, ...others]: readonly Contestant[]): void {
  console.log(`\npage             highest rate   main thread a tick at ${REFERENCE_RATE}/s`);
  for (const { name, highestRate, microsecondsPerTick } of [own, ...others].filter(page => page !== undefined)) {
    console.log(`${name.padEnd(15)} ${String(highestRate).padStart(11)}/s   ${microsecondsPerTick.toFixed(0)} µs`);
  }
  for (const other of own ? others : []) {
    const rates = ((own?.highestRate ?? 0) / other.highestRate).toFixed(2);
    const costs = ((own?.microsecondsPerTick ?? 0) / other.microsecondsPerTick).toFixed(2);
    console.log(`${own?.name} / ${other.name}: ${rates} of its rate, ${costs} times its main-thread time`);
  }
}

await ensureChromium();
const built = await run('ng', ['build', '--configuration', 'production,bench', '--progress=false']);
if (built !== 0) throw new Error('The pages could not be built.');
const browser = await launchChromium();
try {
  for (const { own, others, market } of comparisons.filter(({ own }) => !named.length || named.includes(own))) {
    const feed = new Feed(await freePort(), market);
    const site = await serveSite({ folder: join(ROOT, '.angular', 'bench'), brokeragePort: feed.port });
    const pages = [own, ...others].map(
      name => new Contestant(name, rate => measure(browser, feed.pageAddress(site.address, name), feed, rate)),
    );
    // In turns, so that all of them meet the same moods of the machine.
    while (pages.some(page => !page.isDone)) for (const page of pages) if (!page.isDone) await page.climb();
    compare(pages);
    await site.close();
    feed.close();
  }
} finally {
  await browser.close();
}
