import { Page } from 'playwright-core';
import { App } from './app';

const PULSE_SECONDS = 10;
const EVER = 3600;

/** Lets the page's clock run, which must be a false one, with time for the server to answer each pulse. */
export async function passTime(page: Page, seconds: number): Promise<void> {
  for (let left = seconds; left > 0; left -= PULSE_SECONDS) {
    await page.clock.fastForward(Math.min(left, PULSE_SECONDS) * 1000);
    await page.waitForTimeout(30);
  }
}

/** Waits until the page says by its icon whether all lines are up. */
export async function expectLines(page: Page, state: 'Online' | 'Offline'): Promise<void> {
  await page.locator(`header [title=${state}]`).waitFor();
}

export interface LostLine {
  readonly user: string;
  readonly channel: string;
}

type Loss = (app: App, page: Page, line: LostLine) => Promise<void>;

async function lose(app: App, page: Page, line: LostLine, seconds = 0): Promise<void> {
  await app.control('drop', { ...line, seconds });
  await expectLines(page, 'Offline');
}

/** What can happen to a line; each ends when the page has had time to get it back. */
export const losses: Readonly<Record<string, Loss>> = {
  closed: async (app, page, line) => {
    await lose(app, page, line);
    await passTime(page, 3);
  },
  silent: async (app, page, line) => {
    await app.control('stall', { ...line, seconds: EVER });
    await passTime(page, 4 * PULSE_SECONDS);
    await expectLines(page, 'Offline');
    await passTime(page, 3);
  },
  'without a new connection for 20 s': async (app, page, line) => {
    await lose(app, page, line, EVER);
    for (const delay of [3, 10]) {
      const attempt = page.waitForEvent('websocket');
      await passTime(page, delay);
      const socket = await attempt;
      if (!socket.isClosed()) await socket.waitForEvent('close');
    }
    await passTime(page, 7);
    await app.control('drop', line); // the outage is over
    await passTime(page, 23);
  },
};
