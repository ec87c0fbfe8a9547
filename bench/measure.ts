import { setTimeout as pause } from 'node:timers/promises';
import { Browser, Page } from 'playwright-core';
import { Feed } from './feed';

const WARM_UP_SECONDS = 1;
const MEASURED_SECONDS = 4;
const SETTLE_MS = 500;
const SLOW_FRAME_MS = 25;

export interface Run {
  /** Share of the sent ticks that the page had read at the end. */
  readonly arrived: number;
  readonly slowFrames: number;
  readonly lastValuesShown: boolean;
  readonly microsecondsPerTick: number;
}

interface Counters {
  ticks: number;
  frames: number;
  slowFrames: number;
}

declare global {
  interface Window {
    counters: Counters;
  }
}

/** Runs in the page before its own scripts: counts what every page receives and how even its frames are. */
function installCounters(slowFrameMs: number): void {
  const counters: Counters = { ticks: 0, frames: 0, slowFrames: 0 };
  window.counters = counters;
  window.WebSocket = class extends WebSocket {
    constructor(address: string | URL, protocols?: string | string[]) {
      super(address, protocols);
      this.addEventListener('message', () => counters.ticks++);
    }
  };
  let lastMs = performance.now();
  const count = (nowMs: number) => {
    counters.frames++;
    if (nowMs - lastMs > slowFrameMs) counters.slowFrames++;
    lastMs = nowMs;
    requestAnimationFrame(count);
  };
  requestAnimationFrame(count);
}

async function showsLastPrices(page: Page, feed: Feed): Promise<boolean> {
  const rows = await page.locator('[role=row]').allInnerTexts();
  return feed.lastPrices().every(({ symbol, price }) =>
    rows.some(row => {
      const cells = row.split(/\s+/);
      return cells.includes(symbol) && cells.includes(price);
    }),
  );
}

async function mainThreadSeconds(metrics: () => Promise<{ metrics: { name: string; value: number }[] }>) {
  return (await metrics()).metrics.find(metric => metric.name === 'TaskDuration')?.value ?? 0;
}

/** Shows a page one rate of the feed. */
export async function measure(browser: Browser, address: string, feed: Feed, ticksPerSecond: number): Promise<Run> {
  const context = await browser.newContext({ viewport: { width: 1440, height: 1200 } });
  try {
    await context.addInitScript(installCounters, SLOW_FRAME_MS);
    const page = await context.newPage();
    await page.goto(address);
    await page
      .getByText(feed.lastPrices()[0]?.price ?? '')
      .first()
      .waitFor();
    const devtools = await context.newCDPSession(page);
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    const busySeconds = () => mainThreadSeconds(() => devtools.send('Performance.getMetrics'));

    await feed.run(ticksPerSecond, WARM_UP_SECONDS);
    await page.evaluate(() => Object.assign(window.counters, { ticks: 0, frames: 0, slowFrames: 0 }));
    const busyBefore = await busySeconds();
    const sent = await feed.run(ticksPerSecond, MEASURED_SECONDS);
    const counters = await page.evaluate(() => ({ ...window.counters }));
    const busy = (await busySeconds()) - busyBefore;
    await pause(SETTLE_MS);
    return {
      arrived: counters.ticks / sent,
      slowFrames: counters.slowFrames / Math.max(1, counters.frames),
      lastValuesShown: await showsLastPrices(page, feed),
      microsecondsPerTick: (busy * 1_000_000) / sent,
    };
  } finally {
    await context.close();
  }
}
