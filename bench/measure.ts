import { setTimeout as pause } from 'node:timers/promises';
import { Browser, CDPSession, Page } from 'playwright-core';
import { Feed } from './feed';
import { Market } from './market';

/** Quotes stream for hours: what a page costs while the browser still compiles it doesn't count. */
const WARM_UP_SECONDS = 3;
const MEASURED_SECONDS = 3;
const IDLE_SECONDS = 1;
const SETTLE_MS = 500;
const SLOW_FRAME_MS = 25;

export interface Run {
  /** Share of the sent ticks that the page had read when the last one was sent. */
  readonly arrived: number;
  readonly slowFrames: number;
  readonly lastValuesShown: boolean;
  /** Work of the page's thread, without what the page costs while nothing arrives. */
  readonly microsecondsPerTick: number;
}

interface Counters {
  /** A page that lags behind reads the rest later; that doesn't count. Milliseconds since the epoch. */
  endMs: number;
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
  const counters: Counters = { endMs: 0, ticks: 0, frames: 0, slowFrames: 0 };
  window.counters = counters;
  window.WebSocket = class extends WebSocket {
    constructor(address: string | URL, protocols?: string | string[]) {
      super(address, protocols);
      this.addEventListener('message', () => {
        if (Date.now() < counters.endMs) counters.ticks++;
      });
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

async function showsLastTexts(page: Page, market: Market): Promise<boolean> {
  const parts = await page.locator(market.shownIn).allInnerTexts();
  const words = parts.map(part => new Set(part.split(/\s+/)));
  return market.lastTexts().every(texts => words.some(shown => texts.every(text => shown.has(text))));
}

/** Shows a page one rate of the feed. */
export async function measure(browser: Browser, address: string, feed: Feed, ticksPerSecond: number): Promise<Run> {
  const context = await browser.newContext({ viewport: { width: 1440, height: 1200 } });
  try {
    // tsx wraps named functions in this helper, which pages lack.
    await context.addInitScript('globalThis.__name = value => value');
    await context.addInitScript(installCounters, SLOW_FRAME_MS);
    const page = await context.newPage();
    await page.goto(address);
    const [[firstText = ''] = []] = feed.market.lastTexts();
    await page.getByText(firstText).first().waitFor();
    const devtools = await context.newCDPSession(page);
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    /** Seconds that the page's thread works while something happens. */
    const workDuring = async (happening: Promise<unknown>) => {
      const before = await workedSeconds(devtools);
      await happening;
      return (await workedSeconds(devtools)) - before;
    };

    await feed.run(ticksPerSecond, WARM_UP_SECONDS);
    await page.evaluate(ms => {
      Object.assign(window.counters, { endMs: Date.now() + ms, ticks: 0, frames: 0, slowFrames: 0 });
    }, MEASURED_SECONDS * 1000);
    const run = feed.run(ticksPerSecond, MEASURED_SECONDS);
    const worked = await workDuring(run);
    const counters = await page.evaluate(() => ({ ...window.counters }));
    await pause(SETTLE_MS);
    const lastValuesShown = await showsLastTexts(page, feed.market);
    const idle = await workDuring(pause(IDLE_SECONDS * 1000));
    return {
      arrived: counters.ticks / (ticksPerSecond * MEASURED_SECONDS),
      slowFrames: counters.frames ? counters.slowFrames / counters.frames : 1,
      lastValuesShown,
      microsecondsPerTick: ((worked - (idle * MEASURED_SECONDS) / IDLE_SECONDS) * 1_000_000) / (await run),
    };
  } finally {
    await context.close();
  }
}

async function workedSeconds(devtools: CDPSession): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0;
}
