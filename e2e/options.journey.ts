/*
 * Journeys through the option chain: ordering and closing each strategy, a refusal, a lost answer,
 * a cover that is too small, the keyboard alone, and a phone. Most start with `openChain`, touch a
 * price cell and go on in the ticket that it opens. `order` joins sending with the comparison
 * between the confirmed text and the frame that left, and `contractsHeld` gives the positions in a
 * form that can be compared before and after. Faults are switched on with `app.control` right
 * before the step that is to meet them.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { HoldingRecord } from '@protocol/trade/records';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { goTo } from './go-to';
import { journey } from './journey';
import { message } from './message';
import { putOffNotices } from './notices';
import {
  chainCell,
  optionChain,
  optionConfirmation,
  optionTicket,
  sendOptionOrder,
  sentOptionOrder,
} from './option-orders';
import { PHONE } from './phone';
import { openPortfolio, showPortfolio } from './portfolio-page';
import { WireLog } from './wire-log';

const holdings = (page: Page): Locator => page.locator('app-grid').first();

/** Of the last expiry, which has one series alone. */
async function openChain(page: Page): Promise<void> {
  await goTo(page, '/secure/option-chain');
  await page.locator('app-known-underlyings').getByRole('button', { name: 'ACME' }).click();
  const expiries = optionChain(page).locator('.expiries button');
  // Reading the texts below doesn't wait, so an early look would find no expiries.
  await expiries.last().waitFor();
  // The date alone is taken from the label, because two series of one day differ in the rest of
  // it.
  const dates = (await expiries.allInnerTexts()).map(text => /\d+ \S+ \d{4}/.exec(text)?.[0]);
  // A date stands alone if its first and last places are the same. With 19 Mar, 18 Jun, 18 Jun the
  // places 1 and 2 fall away and 0 is chosen.
  await expiries.nth(dates.findLastIndex(date => dates.indexOf(date) === dates.lastIndexOf(date))).click();
  await chainCell(page, '100', 'callObject.bestAskPrice').waitFor();
}

/** Gives the name of the strategy. */
async function chooseStrategy(page: Page, place: number): Promise<string> {
  // The place counts from zero and follows the order of `strategies` below. The name is returned
  // because the ticket shows it too.
  await page.locator('widget-header app-select-field').first().click();
  const option = page.getByRole('option').nth(place);
  const name = await option.innerText();
  await option.click();
  return name.trim();
}

/** What has left is what the customer has read before. */
async function order(page: Page, wire: WireLog): Promise<void> {
  const confirmed = await sendOptionOrder(page);
  await message(page).getByText('Your order has been received').waitFor();
  await message(page).getByRole('button', { name: 'Close' }).last().click();
  // The message has to be gone before the next order, or that one could take it for its own.
  await expect.poll(() => message(page).count()).toBe(0);
  expect(sentOptionOrder(wire)).toEqual(confirmed);
}

async function heldBy(app: App, user: string): Promise<readonly HoldingRecord[]> {
  return ((await app.control('read', { user })) as { holdings: readonly HoldingRecord[] }).holdings;
}

async function contractsHeld(app: App): Promise<readonly string[]> {
  // Symbol and quantity in one text, so that equal lists mean equal positions and not merely as
  // many of them.
  const contracts = (await heldBy(app, 'sara')).filter(({ exchange }) => exchange === 'OPRA');
  return contracts.map(({ symbol, qty }) => `${symbol} ${qty}`);
}

/** A position is closed from the list of holdings. */
async function close(page: Page, name: RegExp): Promise<void> {
  // The wheel turns whatever lies under the pointer, so the pointer goes to the list first. The
  // new positions may stand below the part that is drawn.
  await holdings(page).hover();
  await page.mouse.wheel(0, 2000);
  await holdings(page).getByText(name).first().click({ button: 'right' });
  await page.getByRole('menuitem', { name: /to close$/ }).click();
  // The ticket must propose the one contract that was ordered before.
  await expect.poll(() => optionTicket(page).getByLabel('Contracts').inputValue()).toBe('1');
}

/**
 * The order is that of the strategy menu, since the index serves as the place there. A bought
 * strategy starts from an ask price, a written one from a bid. The pattern finds the position
 * among the holdings: where it ends in `[CP]`, either contract of the pair will do to close both.
 */
const strategies: readonly [strike: string, column: string, held: RegExp][] = [
  ['104', 'callObject.bestAskPrice', /104 C$/],
  ['98', 'putObject.bestAskPrice', /98 P$/],
  ['101', 'putObject.bestAskPrice', /Straddle 101 · 101 [CP]$/],
  ['100 - 101', 'putObject.bestAskPrice', /Strangle 100\/101 · 10[01] [CP]$/],
  ['95', 'putObject.bestBidPrice', /95 P$/],
  ['105', 'callObject.bestBidPrice', /^ACME \d.* Covered Call 105$/],
];

journey('each strategy is ordered and closed as it was confirmed', { timeout: 300_000 }, async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.open('/', { viewport: { width: 1440, height: 1400 } });
  const wire = new WireLog(page);
  await signIn(page, 'sara');
  const before = await contractsHeld(app);

  await openChain(page);
  for (const [place, [strike, column]] of strategies.entries()) {
    const name = await chooseStrategy(page, place);
    await chainCell(page, strike, column).click();
    await optionTicket(page).getByText(name, { exact: true }).first().waitFor(); // the next ticket takes the place of the last
    await optionTicket(page).getByLabel('Contracts').fill('1');
    await order(page, wire);
  }
  // Six strategies make eight contracts, as the straddle and the strangle have two.
  await expect.poll(async () => (await contractsHeld(app)).length).toBe(before.length + 8);

  await showPortfolio(page);
  for (const [, , held] of strategies) {
    await close(page, held);
    await order(page, wire);
  }
  // Stricter than the count above: the same contracts with the same quantities, in the same order.
  await expect.poll(() => contractsHeld(app)).toEqual(before);
  expect(await app.control('read', { user: 'sara' })).toMatchObject({ faults: [] });
});

journey('what is refused stays as it was typed, and another expiry waits for the line', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.open('/');
  const wire = new WireLog(page);
  await signIn(page, 'sara');
  await openChain(page);
  await chainCell(page, '100', 'callObject.bestAskPrice').click();
  const ticket = optionTicket(page);
  await ticket.getByLabel('Contracts').fill('3');
  await ticket.getByRole('combobox', { name: 'Valid' }).click();
  await page.getByRole('option', { name: 'Good till date' }).click();
  // Switched on only now and for one time, so that it meets the order sent next.
  await app.control('refuse', { type: '1/46', times: 1, reason: 'No options today' });
  const confirmed = await sendOptionOrder(page);
  await message(page).getByText('No options today').waitFor();
  // Without this, the comparison below would also pass if the date were missing on both sides.
  expect(confirmed.until).toBeDefined();
  expect(sentOptionOrder(wire)).toEqual(confirmed);
  // The ticket is still open and keeps its input, so the customer can try again.
  expect(await ticket.getByLabel('Contracts').inputValue()).toBe('3');

  // The line is cut before the click, so the strikes of the new date can't come at once.
  await app.control('drop', { user: 'sara', channel: 'PriceMeta', seconds: 4 });
  await optionChain(page).locator('.expiries button').nth(1).click();
  // The old strikes have to go while the line is down; only afterwards may a row for 100 count as
  // one of the new date.
  await expect.poll(() => optionChain(page).locator('.ag-row').count()).toBe(0); // no strike of the other date
  await chainCell(page, '100', 'callObject.bestAskPrice').waitFor();
});

journey('an exercise whose answer is lost is not asked for twice', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await openPortfolio(app, 'sara');
  await holdings(page).getByText(/ P$/).first().click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Exercise', exact: true }).click();
  const exercise = page.locator('app-option-exercise');
  const contracts = exercise.getByLabel('Contracts');
  const command = exercise.getByRole('button', { name: 'Exercise' });

  // One more than the free shares cover: the ticket has to name the limit and stay open.
  await contracts.fill('2');
  await command.click();
  await exercise.getByText('Your free shares cover 1 at most').waitFor();
  await contracts.fill('1');
  // The first valid click leads to the password, the one after it sends the request.
  await command.click();
  await exercise.getByLabel('Trading password').fill('Trade1234');
  // Set between the two clicks, so that it falls on the answer to the request itself.
  await app.control('lose', { type: '1/1171', times: 1 });
  await command.click();
  await message(page).getByText('Your request has been received').waitFor();
  await exercise.waitFor({ state: 'detached' });
  await app.control('clock', { shift: 16_000 });
  // The shares tell how often the exercise was carried out: a second request would have taken more
  // of them. They are polled, as the change may come after the message.
  const sharesLeft = async () => (await heldBy(app, 'sara')).find(({ symbol }) => symbol === 'ACME')?.qty;
  await expect.poll(sharesLeft).toBe(150);
});

journey('who writes more calls than his shares cover is led to as many as they do', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('huda', { locale: 'ar' });
  // Huda has notices waiting after a login, and a dialog in front would catch the clicks on the
  // chain.
  await putOffNotices(page);
  await openChain(page);
  // Place 5 is the covered call, the last entry of `strategies`.
  await chooseStrategy(page, 5);
  await chainCell(page, '105', 'callObject.bestBidPrice').click();
  await optionTicket(page).getByLabel('العقود').fill('3');
  await optionTicket(page).locator('button[type=submit]').click();
  // Three are asked for and two are covered; the button corrects the number, and the confirmation
  // must then speak of 2.
  await page.getByRole('button', { name: 'تخفيض إلى 2' }).click();
  await optionConfirmation(page).getByText('بيع للفتح 2').waitFor();
});

journey('the keyboard alone leads from a bid to the sent order, and back to that row', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await openChain(page);
  const press = (key: string) => page.keyboard.press(key);
  const focus = page.locator(':focus');
  // The last expiry is the place before the grid: one Tab from there must reach its heading.
  await optionChain(page).locator('.expiries button').last().press('Tab');
  await expect.poll(() => focus.innerText()).toBe('Call');
  const bid = chainCell(page, '93', 'callObject.bestBidPrice');
  for (let down = 0; down < 3; down++) await press('ArrowDown');
  // The cell itself has to hold the focus, as the Enter below acts on what is focused.
  await expect.poll(() => bid.evaluate(cell => cell === document.activeElement)).toBe(true);

  await press('Enter');
  // Typing goes wherever the focus is, so the digit has to wait until a field of the ticket has
  // it.
  await expect.poll(() => focus.evaluate(field => field.matches('app-option-order-ticket input'))).toBe(true);
  await page.keyboard.type('1');
  await press('Enter');
  // The Enter has led on to the confirmation, which must put the focus into the password by
  // itself.
  await expect.poll(() => focus.getAttribute('type')).toBe('password');
  await page.keyboard.type('Trade1234');
  await page.getByRole('button', { name: 'Send order', disabled: false }).waitFor(); // its charges are known
  await press('Enter');
  await message(page).getByText('Your order has been received').waitFor();
  // The focus returns to the bid from which the order began, so the next one can start there
  // without a pointer.
  await expect.poll(() => bid.evaluate(cell => cell === document.activeElement)).toBe(true);
});

journey('on a phone an option is ordered from the page of its share', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara', PHONE);
  await page.getByText('ACME.NSDQ', { exact: true }).click();
  await page.getByText('Option chain').click();
  await chainCell(page, '100', 'callObject.bestAskPrice').click();
  // Here the price only selects the contract, and the ticket opens with a second tap.
  await page.getByRole('button', { name: 'Trade' }).click();
  await optionTicket(page).getByLabel('Contracts').fill('1');
  const { contracts } = await sendOptionOrder(page);
  // The expiry is left open, as it depends on the dates in the chain.
  expect(contracts).toEqual([expect.stringMatching(/^Buy to open 1 ACME .* 100 C$/)]);
  await message(page).getByText('Your order has been received').waitFor();
  // After the order the customer is back at the chain, not at the page of the share.
  await chainCell(page, '100', 'callObject.bestAskPrice').waitFor();
});
