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
/** Ticks a second at which the cost of a tick is compared. */
const COMPARED_RATES = [500, 1000, 2000] as const;
/** A machine has its moods: each cost is the median of so many runs, in which the pages take turns. */
const ROUNDS = 3;
/** The search for the highest rate: its first one, the factor to the next, and how many there are. */
const LOWEST_RATE = 200;
const STEP = 1.1;
const STEPS = 57;
/** A rate is given up after this many failed runs. */
const TRIES = 3;

const rateOf = (step: number) => Math.round((LOWEST_RATE * STEP ** step) / 10) * 10;
const holds = (result: Run) => result.arrived >= 0.97 && result.slowFrames <= 0.01 && result.lastValuesShown;

class Contestant {
  private readonly costs = new Map<number, number[]>();
  private held = -1;
  private failed = STEPS;

  constructor(
    readonly name: string,
    private readonly show: (ticksPerSecond: number) => Promise<Run>,
  ) {}

  get isDone(): boolean {
    return this.failed - this.held <= 1;
  }

  /** Ticks a second; 0 when the page holds not even the lowest rate. */
  get highestRate(): number {
    return this.held < 0 ? 0 : rateOf(this.held);
  }

  /** Median of the main thread's time a tick, in microseconds. */
  costAt(rate: number): number {
    const costs = (this.costs.get(rate) ?? []).toSorted((one, other) => one - other);
    return costs[Math.floor(costs.length / 2)] ?? NaN;
  }

  async weigh(rate: number): Promise<void> {
    const { microsecondsPerTick } = await this.run(rate);
    this.costs.set(rate, [...(this.costs.get(rate) ?? []), microsecondsPerTick]);
  }

  /** Tries the rate in the middle of what is still open. */
  async climb(): Promise<void> {
    const step = Math.floor((this.held + this.failed) / 2);
    for (let tries = 0; tries < TRIES && this.held < step; tries++) {
      if (holds(await this.run(rateOf(step)))) this.held = step;
    }
    if (this.held < step) this.failed = step;
  }

  private async run(rate: number): Promise<Run> {
    const result = await this.show(rate);
    console.log(describe(this.name, rate, result));
    return result;
  }
}

function describe(name: string, rate: number, result: Run): string {
  const percent = (share: number) => `${(share * 100).toFixed(1)} %`;
  const shown = result.lastValuesShown ? 'last values shown' : 'LAST VALUES MISSING';
  const cost = `${result.microsecondsPerTick.toFixed(0)} µs a tick`;
  return `${name.padEnd(15)} ${String(rate).padStart(6)}/s  ${cost}, arrived ${percent(result.arrived)}, slow frames ${percent(result.slowFrames)}, ${shown}`;
}

function compare(own: Contestant, others: readonly Contestant[]): void {
  const row = (name: string, cells: readonly string[]) =>
    console.log(name.padEnd(28) + cells.map(cell => cell.padStart(10)).join(''));
  console.log('\nMain thread a tick, in microseconds, and the highest rate that the page holds');
  row('', [...COMPARED_RATES.map(rate => `${rate}/s`), 'highest']);
  for (const page of [own, ...others]) {
    const highest = page.highestRate ? `${page.highestRate}/s` : `< ${LOWEST_RATE}/s`;
    row(page.name, [...COMPARED_RATES.map(rate => page.costAt(rate).toFixed(0)), highest]);
  }
  for (const other of others) {
    const costs = COMPARED_RATES.map(rate => (own.costAt(rate) / other.costAt(rate)).toFixed(2));
    const isKnown = own.highestRate > 0 && other.highestRate > 0;
    row(`${own.name} / ${other.name}`, [...costs, isKnown ? (own.highestRate / other.highestRate).toFixed(2) : '--']);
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
    const contestant = (name: string) =>
      new Contestant(name, rate => measure(browser, feed.pageAddress(site.address, name), feed, rate));
    const [ownPage, otherPages] = [contestant(own), others.map(contestant)];
    const pages = [ownPage, ...otherPages];
    for (let round = 0; round < ROUNDS; round++) {
      for (const rate of COMPARED_RATES) for (const page of pages) await page.weigh(rate);
    }
    while (pages.some(page => !page.isDone)) for (const page of pages) if (!page.isDone) await page.climb();
    compare(ownPage, otherPages);
    await site.close();
    feed.close();
  }
} finally {
  await browser.close();
}
