import { Page } from 'playwright-core';
import { App } from './app';

const SILENCE_SECONDS = 40;
const EVER = 3600;
/** After these a page tries to get its line back; each wait may be longer by half. */
const [FIRST_WAIT, SECOND_WAIT, THIRD_WAIT] = [4.5, 15, 45];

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
    await app.passTime(page, FIRST_WAIT);
  },
  silent: async (app, page, line) => {
    await app.control('stall', { ...line, seconds: EVER });
    await app.passTime(page, SILENCE_SECONDS);
    await expectLines(page, 'Offline');
    await app.passTime(page, FIRST_WAIT);
  },
  'without a new connection for 20 s': async (app, page, line) => {
    await lose(app, page, line, EVER);
    for (const delay of [FIRST_WAIT, SECOND_WAIT]) {
      const attempt = page.waitForEvent('websocket');
      await app.passTime(page, delay);
      const socket = await attempt;
      if (!socket.isClosed()) await socket.waitForEvent('close');
    }
    await app.control('drop', line); // the outage is over
    await app.passTime(page, THIRD_WAIT);
  },
};
