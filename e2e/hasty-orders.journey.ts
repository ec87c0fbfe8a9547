/*
 * Customers here click twice, go on pressing Enter or type before a ticket has opened, and still
 * only what they meant may happen. Three of the four journeys judge this by the messages that
 * leave the page: a `WireLog` records them, and `ordersIn` picks out the orders. The log is set up
 * before the user signs in, so that it misses no order. `readSummary` takes down what the
 * confirmation showed, to be compared with the message that was sent.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { amountOf } from './amount-of';
import { awaitPrice } from './await-price';
import { journey } from './journey';
import { message } from './message';
import { WireLog } from './wire-log';

const docked = (page: Page) => page.locator('.one-stop app-lite-order-ticket');
const submit = (ticket: Locator) => ticket.locator('button[type=submit]');
const confirmation = (page: Page) => page.locator('app-adv-order-confirmation');
/**
 * The name of this button goes on with the price, which may move, so only its beginning is
 * matched.
 */
const send = (page: Page) => confirmation(page).getByRole('button', { name: /^Buy @|^Sell @/ });

/**
 * The symbol must fill the cell but for spaces around it: '1010' finds neither '10101' nor a name
 * that contains the number.
 */
const row = (page: Page, symbol: string) =>
  page.locator('app-watchlist-page .ag-cell', { hasText: new RegExp(`^\\s*${symbol}\\s*$`) }).first();

async function signInAndWait(page: Page, user: string): Promise<void> {
  await signIn(page, user);
  await awaitPrice(docked(page));
}

/** The orders that have left the page, as messages. */
const ordersIn = (wire: WireLog) => wire.sent.filter(text => text.includes('"MSG_GRP":1,"MSG_TYP":1,'));

/** What the customer has read of the order, by the names of the rows. */
async function readSummary(page: Page): Promise<ReadonlyMap<string, string>> {
  // Each group holds a name and its value as its first two children. Further children are ignored,
  // and a missing one reads as an empty text.
  const rows = confirmation(page).locator('dl > div');
  const texts = await rows.evaluateAll(elements =>
    elements.map(row => [...row.children].map(cell => cell.textContent)),
  );
  return new Map(texts.map(([name = '', value = '']) => [name.trim(), value.trim()]));
}

const orders = [
  ['1010', 'Buy'],
  ['ACME', 'Sell'],
  ['1011', 'Sell'],
] as const;

journey('what was confirmed leaves, while prices move and other symbols are chosen', async ({ app }) => {
  await app.control('market', { rate: 50 });
  const page = await app.open();
  const wire = new WireLog(page);
  await signInAndWait(page, 'sara');
  const dialog = page.locator('.popup-window');
  for (const [index, [symbol, side]] of orders.entries()) {
    await row(page, symbol).click();
    await page.getByRole('button', { name: side, exact: true }).first().click();
    await awaitPrice(dialog);
    // The quantities are 20, 21 and 22, which tells the three orders apart.
    await dialog.getByLabel('Quantity', { exact: true }).fill(String(20 + index));
    await submit(dialog).click();
    await confirmation(page).waitFor();
    // Another symbol is chosen behind the open confirmation: 1011 during the order for 1010, and
    // 1010 during the other two. The order must keep its own symbol.
    await row(page, symbol === '1010' ? '1011' : '1010').click();
    await page.waitForTimeout(300); // prices move on
    // The password is entered for the first order only; the later two leave without it.
    if (index === 0) await confirmation(page).getByLabel('Trading password').fill('Trade1234');
    // Read after the prices have moved and right before sending, this is the last that the
    // customer saw.
    const summary = await readSummary(page);
    await send(page).dblclick();
    // The second click must not add an order. Waiting for the count also ensures that the last
    // message is the new order and not the one before.
    await expect.poll(() => ordersIn(wire).length).toBe(index + 1);
    const frame = ordersIn(wire).at(-1) ?? '';
    const number = (name: string) => amountOf(summary.get(name) ?? '');
    expect(summary.get('Symbol')).toContain(symbol);
    expect(frame).toContain(`"SYM_CDE":"${symbol}"`);
    expect(frame).toContain(`"ORD_QTY":${number('Quantity')},"ORD_PRC":${number('Price')},`);
    expect(frame).toContain(`"SIDE":"${side === 'Buy' ? 1 : 2}"`);
    // For example, 20 shares at 5000 fils are worth 20 * 5000 / 1000 = 100.
    const factor = symbol === 'ACME' ? 1 : 1000; // prices of the Gulf exchange are in fils
    expect(number('Value')).toBeCloseTo((number('Quantity') * number('Price')) / factor, 2);
    await dialog.waitFor({ state: 'detached' });
  }
});

journey('a hasty customer reads every step before his order leaves', async ({ app }) => {
  const page = await app.open();
  const wire = new WireLog(page);
  await signInAndWait(page, 'omar');
  const ticket = docked(page);
  const fill = async (quantity: string) => {
    await ticket.getByLabel('Type', { exact: true }).click();
    await page.getByRole('option', { name: 'Market' }).click();
    await ticket.getByLabel('Quantity', { exact: true }).fill(quantity);
  };

  await fill('10');
  await submit(ticket).dblclick();
  const disclaimer = page.locator('app-delayed-feed-disclaimer-content');
  await disclaimer.getByText('prices that you see are delayed').waitFor();
  await disclaimer.getByLabel('Do not show this again').check();
  // Each double click has a second click to spare, which could hit the step that has just opened.
  // The disclaimer and then the password field must still be there to be used.
  await disclaimer.getByRole('button', { name: 'Continue' }).dblclick();
  await confirmation(page).getByLabel('Trading password').fill('Trade1234');
  await page.keyboard.press('Enter');
  await page.keyboard.press('Enter');
  await message(page).getByText('has been received').waitFor();

  await fill('11');
  await submit(ticket).dblclick();
  await send(page).waitFor(); // he has seen the disclaimer for the last time
  // This is still the order for 10: neither the second Enter nor the double click on the new
  // ticket has sent another.
  expect(ordersIn(wire)).toHaveLength(1);
  await page.keyboard.press('Escape');
  await confirmation(page).waitFor({ state: 'detached' });
  // Giving up at the confirmation keeps what was typed in the ticket.
  expect(await ticket.getByLabel('Quantity', { exact: true }).inputValue()).toBe('11');
});

journey('who goes on pressing Enter has sent one order', async ({ app }) => {
  const page = await app.open();
  const wire = new WireLog(page);
  await signInAndWait(page, 'sara');
  const quantity = docked(page).getByLabel('Quantity', { exact: true });
  expect(await quantity.inputValue()).toBe('');

  // With a quantity on offer, each further key could buy that too.
  await docked(page).getByRole('button', { name: 'Settings of the order ticket' }).click();
  await page.getByLabel('Leave the quantity empty').uncheck();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(async () => Number(await quantity.inputValue())).toBeGreaterThan(0);

  for (const [index, typed] of ['10', '11'].entries()) {
    await quantity.fill(typed);
    // Eight presses are more than an order needs, and the surplus must do nothing. Each takes
    // about 400 ms, so they go on for some three seconds.
    for (let count = 0; count < 8; count++) {
      await page.keyboard.press('Enter', { delay: 100 });
      await page.waitForTimeout(300);
      const password = confirmation(page).getByLabel('Trading password');
      // The text goes to whatever has the focus, so this works only if the confirmation has put it
      // in the password field.
      if (count === 0 && (await password.isVisible())) await page.keyboard.type('Trade1234');
    }
    // One order after the first round and two after the second, each with the quantity that was
    // typed.
    expect(ordersIn(wire)).toHaveLength(index + 1);
    expect(ordersIn(wire).at(-1)).toContain(`"ORD_QTY":${typed},`);
  }

  await quantity.fill('12');
  await docked(page).getByLabel('Price', { exact: true }).press('Enter');
  await send(page).click();
  await confirmation(page).waitFor({ state: 'detached' });
  // Once an order has left from the price field, the customer can type the next quantity at once.
  await expect.poll(() => quantity.evaluate(field => field === document.activeElement)).toBe(true);
});

journey('what is typed before a ticket is there is its quantity, and touches no other order', async ({ app }) => {
  const page = await app.open();
  await signInAndWait(page, 'sara');
  const below = docked(page).getByLabel('Quantity', { exact: true });
  await below.fill('5');
  const ticket = page.locator('.order-ticket-popup');
  const quantity = ticket.getByLabel('Quantity', { exact: true });
  await page.keyboard.press('F2');
  // Nothing waits for the ticket here, so the first digits may come before its field exists. They
  // must neither get lost nor end up in the docked ticket, which keeps its 5.
  await page.keyboard.type('1234', { delay: 30 });
  await expect.poll(() => quantity.inputValue()).toBe('1234');
  expect(await below.inputValue()).toBe('5');

  await ticket.getByLabel('Symbol or company').click();
  await page.keyboard.type('acme', { delay: 30 });
  await page.keyboard.press('Enter');
  // After a symbol is chosen, typing leads to the quantity without a click and replaces the 1234
  // instead of adding to it.
  await page.keyboard.type('10', { delay: 30 });
  await expect.poll(() => quantity.inputValue()).toBe('10');
  await ticket.getByRole('button', { name: 'Buy ACME' }).waitFor();

  await quantity.fill('');
  await ticket.getByRole('button', { name: 'Value', exact: true }).click();
  const value = ticket.getByRole('textbox', { name: 'Value' });
  await value.click();
  // Digits typed into another field of the ticket must stay there and not be taken for the
  // quantity.
  await page.keyboard.type('100', { delay: 30 });
  expect(await value.inputValue()).toBe('100');
});
