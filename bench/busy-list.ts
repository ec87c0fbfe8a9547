import { setTimeout as pause } from 'node:timers/promises';
import { join } from 'node:path';
import { Page } from 'playwright-core';
import { launchChromium } from '../tools/browser/chromium';
import { ensureChromium } from '../tools/browser/install-chromium';
import { freePort } from '../tools/run/ports';
import { ROOT, run } from '../tools/run/program';
import { serveSite } from '../tools/serve/site-server';
import { Feed } from './feed';
import { MarketTrades } from './market-trades';
import { Quotes } from './quotes';
import { StrikeQuotes } from './strike-quotes';

/**
 * Does a list answer while its market is busy? `npx tsx bench/busy-list.ts` shows sorted rows while they change, clicks
 * on them meanwhile, and fails when a click waits too long, the page blocks or a last value is missing. The second list
 * has the cells that name symbols and let prices flash, the third is the watchlist with a whole market, the fourth shows
 * the same as tiles, the fifth what a customer holds, the sixth all
 * strikes of an option chain, the last one all trades of a market. Named lists are tried alone:
 * `busy-list.ts marketTrades`.
 */
const LISTS = [
  { name: 'listGrid', market: new Quotes(200), updatesPerSecond: 500 },
  { name: 'cellGrid', market: new Quotes(200), updatesPerSecond: 500 },
  { name: 'wholeMarket', market: new Quotes(500), updatesPerSecond: 2000 },
  { name: 'marketTiles', market: new Quotes(500), updatesPerSecond: 2000 },
  { name: 'holdings', market: new Quotes(1000), updatesPerSecond: 2000 },
  { name: 'optionChain', market: new StrikeQuotes(61), updatesPerSecond: 2000 },
  { name: 'marketTrades', market: new MarketTrades(500), updatesPerSecond: 500 },
];
const named = process.argv.slice(2);
/** What shows one symbol, and what they all stand in. */
const ROW = '.ag-row, .tile';
const VIEWPORT = '.ag-grid-viewport, .wall';
const WARM_UP_SECONDS = 1;
const SECONDS = 10;
const CLICKS = 30;
const LONGEST_ANSWER_MS = 100;
const LONGEST_TASK_MS = 50;
const SETTLE_MS = 1000;

declare global {
  interface Window {
    answersMs: number[];
  }
}

/** From the press to the picture that answers it, as the browser itself measures it. */
function watchPage(): void {
  window.answersMs = [];
  new PerformanceObserver(list => {
    for (const { name, duration } of list.getEntries()) if (name === 'click') window.answersMs.push(duration);
  }).observe({ type: 'event', durationThreshold: 16 } as PerformanceObserverInit);
}

async function clickAround(page: Page): Promise<void> {
  const box = await page.locator(VIEWPORT).boundingBox();
  if (!box) throw new Error('The page shows no list.');
  for (let click = 0; click < CLICKS; click++) {
    await page.mouse.click(box.x + 100, box.y + 40 + ((click * 97) % (box.height - 80)));
    await pause((SECONDS * 1000) / CLICKS / 2);
  }
}

interface TraceEvent {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  /** Microseconds that the thread itself has worked, whatever else the machine did meanwhile. */
  readonly tdur?: number;
  readonly args?: { readonly name?: string };
}

/** The longest piece of work on the page's thread. */
function longestTaskMs(trace: Buffer): number {
  const { traceEvents } = JSON.parse(trace.toString()) as { readonly traceEvents: readonly TraceEvent[] };
  const threads = traceEvents.filter(({ name, args }) => name === 'thread_name' && args?.name === 'CrRendererMain');
  const pages = new Set(threads.map(({ pid, tid }) => `${pid} ${tid}`));
  const tasks = traceEvents.filter(({ name, pid, tid }) => name.endsWith('RunTask') && pages.has(`${pid} ${tid}`));
  return tasks.reduce((longest, { tdur = 0 }) => Math.max(longest, tdur / 1000), 0);
}

/** Rows on screen whose price is not the last that was sent; of trades, the newest that are not on screen. */
async function staleRows(page: Page, market: Quotes | MarketTrades): Promise<string[]> {
  const rows = (await page.locator(ROW).allInnerTexts()).map(row => row.trim().split(/\s+/));
  if (market instanceof MarketTrades) {
    const isShown = (texts: readonly string[]) => rows.some(row => texts.every(text => row.includes(text)));
    const missing = market.lastTexts().filter(texts => !isShown(texts));
    return missing.map(texts => texts.join(' '));
  }
  const prices = market.lastPrices();
  const pricesOf = (row: readonly string[]) => prices.filter(({ symbol }) => row.includes(symbol));
  const quoted = rows.filter(row => pricesOf(row).length); // the others are sums
  if (!quoted.length) throw new Error('The page shows no rows.');
  return quoted.filter(row => !pricesOf(row).every(({ price }) => row.includes(price))).map(row => row.join(' '));
}

await ensureChromium();
const built = await run('ng', ['build', '--configuration', 'production,bench', '--progress=false']);
if (built !== 0) throw new Error('The pages could not be built.');
const browser = await launchChromium();

async function tryList({ name, market, updatesPerSecond }: (typeof LISTS)[number]): Promise<boolean> {
  const feed = new Feed(await freePort(), market);
  const site = await serveSite({ folder: join(ROOT, '.angular', 'bench'), brokeragePort: feed.port });
  const page = await browser.newPage({ viewport: { width: 1440, height: 1000 } });
  await page.goto(feed.pageAddress(site.address, name));
  await page.locator(ROW).first().waitFor();
  await feed.run(updatesPerSecond, WARM_UP_SECONDS);
  await page.evaluate(watchPage);
  await browser.startTracing(page, { categories: ['toplevel', 'disabled-by-default-devtools.timeline'] });
  await Promise.all([feed.run(updatesPerSecond, SECONDS), clickAround(page)]);
  const longestMs = longestTaskMs(await browser.stopTracing());
  await pause(SETTLE_MS);

  const slowestMs = Math.max(0, ...(await page.evaluate(() => window.answersMs)));
  const stale = await staleRows(page, market);
  await page.close();
  await site.close();
  feed.close();
  console.log(`\n${name}: ${market.keys.length} symbols, ${updatesPerSecond} updates a second, ${CLICKS} clicks`);
  console.log(`slowest answer  ${slowestMs ? `${slowestMs} ms` : 'within a frame'}`);
  console.log(`longest task    ${longestMs.toFixed(1)} ms of work`);
  console.log(`stale rows      ${stale.length}`);
  return slowestMs <= LONGEST_ANSWER_MS && longestMs <= LONGEST_TASK_MS && !stale.length;
}

try {
  for (const list of LISTS.filter(({ name }) => !named.length || named.includes(name))) {
    if (!(await tryList(list))) process.exitCode = 1;
  }
} finally {
  await browser.close();
}
