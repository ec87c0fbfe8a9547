/*
 * An order and an exercise are held back on their way to the brokerage until the page has lost
 * patience, and must still be carried out only once. `slowDown` replaces the `send` of the page's
 * sockets and has to be called before the login. `hold`, `heldCount` and `arrive` then steer it
 * from the test through fields on the page's global object. `insist` plays the same scene for both
 * journeys, which hand in their own way of giving the request.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { App } from './app';
import { awaitPrice } from './await-price';
import { journey } from './journey';
import { message } from './message';
import { openPortfolio } from './portfolio-page';

const PATIENCE_SECONDS = 12;

interface SlowPage {
  isSlow?: boolean;
  held?: (() => void)[];
  /** How many have left the application. */
  sent?: number;
}

/** The way to the brokerage holds orders back, with all their ids and times, until `arrive`. */
function slowDown(app: App): void {
  app.hasOwnClock = true;
  // This function runs inside the page, where nothing of this module exists, so it declares all
  // that it uses. The original `send` is fetched before it is replaced, or `pass` would call
  // itself.
  app.firstScript = () => {
    const page = globalThis as SlowPage;
    const send = Object.getOwnPropertyDescriptor(WebSocket.prototype, 'send')?.value as (data: unknown) => void;
    WebSocket.prototype.send = function (data) {
      const pass = () => {
        send.call(this, data);
      };
      // Only these messages are held. Everything else goes through at once, so the connection
      // lives on while an order waits.
      const isOrder = typeof data === 'string' && data.includes('"MSG_GRP":1,');
      // Counted when the application hands it over, whether it is held or not.
      if (isOrder) page.sent = (page.sent ?? 0) + 1;
      if (isOrder && page.isSlow) (page.held ??= []).push(pass);
      else pass();
    };
  };
}

const hold = (page: Page) => page.evaluate(() => void ((globalThis as SlowPage).isSlow = true));
const heldCount = (page: Page) => page.evaluate(() => (globalThis as SlowPage).held?.length ?? 0);
const arrive = (page: Page) =>
  page.evaluate(() => {
    const slow = globalThis as SlowPage;
    // Sending is normal again before the held messages go out in their order. `splice(0)` empties
    // the list, so a second call would send nothing twice.
    slow.isSlow = false;
    for (const pass of slow.held?.splice(0) ?? []) pass();
  });

const question = (page: Page) => page.getByRole('alertdialog', { name: 'Send again?' });

/** He is told that it may still arrive, thinks better of a second one, insists, and the first one arrives meanwhile. */
async function insist(app: App, page: Page, give: () => Promise<void>, received: string): Promise<void> {
  await hold(page);
  await give();
  // The order must be on its way before time passes, or there would be nothing to lose patience
  // with.
  await expect.poll(() => heldCount(page)).toBe(1);
  await app.passTime(page, PATIENCE_SECONDS);
  await message(page).getByText('may still arrive').waitFor();
  await give();
  await question(page).getByText('both may be carried out').waitFor();
  // The focus is on Cancel, so an Enter pressed without reading sends nothing.
  await question(page).getByRole('button', { name: 'Cancel' }).and(page.locator(':focus')).waitFor();
  await page.waitForTimeout(1500); // within a second, Enter still counts as meant for the order before
  await page.keyboard.press('Enter', { delay: 100 });
  await question(page).waitFor({ state: 'detached' });
  await give();
  await question(page).waitFor();
  await arrive(page);
  await message(page).getByText(received).waitFor();
  // The first order has arrived while the question was open, so even insisting must not send
  // another. The pause below gives a second one time to show up in the count.
  await question(page).getByRole('button', { name: 'Send again' }).click();
  await question(page).waitFor({ state: 'detached' });
  await page.waitForTimeout(500);
  expect(await page.evaluate(() => (globalThis as SlowPage).sent)).toBe(1);
}

/**
 * The password isn't always asked for. `isVisible()` doesn't wait, so the step around the field
 * has to be there before this is called.
 */
async function type(field: Locator, text: string): Promise<void> {
  if (await field.isVisible()) await field.fill(text);
}

journey('an order that arrives late is there once', async ({ app }) => {
  slowDown(app);
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  const ticket = page.locator('.one-stop app-lite-order-ticket');
  await awaitPrice(ticket);
  const confirmation = page.locator('app-adv-order-confirmation');
  const give = async () => {
    await ticket.getByLabel('Quantity', { exact: true }).fill('13');
    await ticket.locator('button[type=submit]').click();
    await confirmation.getByRole('button', { name: /^Buy @/ }).waitFor();
    await type(confirmation.getByLabel('Trading password'), 'Trade1234');
    await confirmation.getByRole('button', { name: /^Buy @/ }).click();
  };
  await insist(app, page, give, 'Your order has been received');
  // No other order of this journey has a quantity of 13, so the books are searched by it.
  const { orders } = (await app.control('read', { user: 'sara' })) as { orders: { orderQuantity: number }[] };
  expect(orders.filter(({ orderQuantity }) => orderQuantity === 13)).toHaveLength(1);
});

journey('an exercise that arrives late is there once', async ({ app }) => {
  slowDown(app);
  await app.control('market', { rate: 0 });
  const page = await openPortfolio(app, 'sara');
  const exercise = page.locator('app-option-exercise');
  const give = async () => {
    // The form may still be open from the attempt before; it is then used again instead of being
    // opened from the list.
    if (!(await exercise.isVisible())) {
      await page.locator('app-grid').first().getByText(/ P$/).first().click({ button: 'right' });
      await page.getByRole('menuitem', { name: 'Exercise', exact: true }).click();
    }
    await exercise.getByLabel('Contracts').fill('1');
    await exercise.getByRole('button', { name: 'Exercise' }).click();
    const step = exercise.locator('app-last-step');
    await step.waitFor();
    await type(step.getByLabel('Trading password'), 'Trade1234');
    await step.getByRole('button', { name: 'Exercise' }).click();
  };
  await insist(app, page, give, 'Your request has been received');
  const { faults } = (await app.control('read', { user: 'sara' })) as { faults: string[] };
  expect(faults).toEqual([]);
});
