/*
 * Journeys in which a customer types orders into a ticket, confirms them and reads what became of
 * them. An order passes through fill, submit and confirm, and the helpers take either the page or
 * a part of it, so that two tickets can be used side by side. Before an order is sent, the server
 * is told to refuse, delay or lose certain messages; these settings hold for a number of messages
 * and must be in place first. Each order has a quantity of its own, by which it is found again in
 * messages, list and books.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { journey } from './journey';
import { message } from './message';
import { signOut } from './sign-out';
import { WireLog } from './wire-log';

/** A page or a part of it. */
type Place = Page | Locator;

/**
 * The fields of a reported order that these journeys compare; the read is cast to this shape
 * without a check.
 */
interface ReportedOrder {
  readonly clientOrderId: string;
  readonly symbol: string;
  readonly orderQuantity: number;
  readonly orderPrice: number;
  readonly orderStatus: string;
}

const ticket = (place: Place): Locator => place.locator('app-lite-order-ticket');
const confirmation = (place: Place): Locator => place.locator('app-adv-order-confirmation');

async function choose(page: Page, symbol: string): Promise<void> {
  await page
    .locator('app-watchlist-page .ag-cell', { hasText: new RegExp(`^\\s*${symbol}\\s*$`) })
    .first()
    .click();
}

/** Types an order; the ticket must show what was typed. */
async function fill(place: Place, quantity: string, price: string): Promise<void> {
  // With two tickets open, the place must hold just one of them; Playwright refuses to fill when
  // several fields match.
  await place.getByRole('textbox', { name: 'Quantity', exact: true }).fill(quantity);
  await place.getByRole('textbox', { name: 'Price', exact: true }).fill(price);
}

async function submit(place: Place): Promise<void> {
  // Looks for the ticket inside the place, so the place can be the page or a dialog but not the
  // ticket element itself.
  await place.locator('app-lite-order-ticket button[type=submit]').click();
  await confirmation(place).waitFor();
}

async function confirm(place: Place): Promise<void> {
  // Call this after submit, which has waited for the dialog: isVisible doesn't wait, and a field
  // that isn't drawn yet would be taken for one that isn't needed.
  const password = confirmation(place).getByLabel('Trading password');
  if (await password.isVisible()) await password.fill('Trade1234');
  await confirmation(place)
    .getByRole('button', { name: /^Buy @|^Sell @/ })
    .click();
}

async function order(page: Page, quantity: string, price: string): Promise<void> {
  await fill(page, quantity, price);
  await submit(page);
  await confirm(page);
}

async function closeMessage(page: Page): Promise<void> {
  await message(page).getByRole('button', { name: 'Close' }).last().click(); // a former message may still fade away
  // Messages fade out, so the count reaches zero with a delay. The next step would otherwise find
  // the old text and take it for a new one.
  await expect.poll(() => message(page).count()).toBe(0);
}

async function ordersOf(app: App, user: string, quantity: number): Promise<readonly ReportedOrder[]> {
  // Read from the server and not from the page, so it shows what really arrived, whatever the
  // customer sees.
  const { orders } = (await app.control('read', { user })) as { readonly orders: readonly ReportedOrder[] };
  return orders.filter(({ orderQuantity }) => orderQuantity === quantity);
}

journey('an order is confirmed as typed, sent as confirmed and followed to its fill', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.open();
  const wire = new WireLog(page);
  await signIn(page, 'sara');
  await choose(page, '1010');
  await fill(page, '730', '230');
  await submit(page);
  const rows = await confirmation(page).locator('dl').innerText();
  // 730 shares at 230 make 167,900, which is shown in the currency's main unit as 167.900, a
  // thousandth of it.
  for (const text of ['Buy', '1010', '730', '230.0', 'Limit', 'Day', 'S1001', '167.900']) expect(rows).toContain(text);

  await confirmation(page).getByRole('button', { name: 'Edit' }).click();
  await confirmation(page).waitFor({ state: 'detached' });
  // Going back to edit must lose nothing. The price returns as 230.0 because the ticket formats
  // it.
  expect(await ticket(page).getByRole('textbox', { name: 'Quantity', exact: true }).inputValue()).toBe('730');
  expect(await ticket(page).getByRole('textbox', { name: 'Price', exact: true }).inputValue()).toBe('230.0');

  await submit(page);
  // Typed here directly, since confirm would put in the right password. The dialog has to stay
  // open after the refusal, so that the next call can correct it.
  await confirmation(page).getByLabel('Trading password').fill('wrong');
  await confirmation(page)
    .getByRole('button', { name: /^Buy @/ })
    .click();
  await message(page).getByText('The trading password is wrong').waitFor();
  await confirm(page);
  await message(page).getByText('has been received').waitFor();
  // Sent once, although the order was submitted twice and confirmed twice: neither the way back
  // nor the wrong password may let an order out.
  const sent = wire.sent.filter(text => text.includes('"ORD_QTY":730') && text.includes('"MSG_GRP":1,'));
  expect(sent).toHaveLength(1);

  const [placed] = await ordersOf(app, 'sara', 730);
  expect(placed).toMatchObject({ symbol: '1010', orderPrice: 230 });
  const row = page.locator('app-order-list .ag-row', { hasText: '730' });
  await row.getByText('Queued').waitFor();
  await app.control('fill', { orderId: placed?.clientOrderId, quantity: 300 });
  await row.getByText('Partially filled').waitFor();
  // 300 and 430 make up the full 730, so this second fill completes the order.
  await app.control('fill', { orderId: placed?.clientOrderId, quantity: 430 });
  // Without exact, the text would also match "Partially filled", and the wait would be over before
  // the second fill had arrived.
  await row.getByText('Filled', { exact: true }).waitFor();
});

journey('whatever becomes of the answer, the customer reads the truth', async ({ app }) => {
  // passTime further down moves this clock, so it is set before the page is opened.
  app.hasOwnClock = true;
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await choose(page, '1010');

  await app.control('refuse', { type: '1/1', times: 1, reason: 'The account is under review' });
  await order(page, '501', '230');
  await message(page).getByText('The account is under review').waitFor();
  // After a refusal the ticket keeps its contents, and the customer need not type the order again.
  const typed = ['Quantity', 'Price'].map(name =>
    ticket(page).getByRole('textbox', { name, exact: true }).inputValue(),
  );
  expect(await Promise.all(typed)).toEqual(['501', '230.0']);

  // Whoever tries again has read why it failed before.
  await order(page, '502', '231');
  await message(page).locator('.snack-success', { hasText: '502' }).waitFor();
  await expect.poll(() => message(page).getByText('501').count()).toBe(0);
  await closeMessage(page);

  // The older order in the same symbol is filled before the answer to the new one comes.
  const [older] = await ordersOf(app, 'sara', 502);
  // The request is refused at once, but its answer is held back for 1.5 seconds. In that time the
  // fill of order 502 arrives, and it must not be taken for the outcome of 503.
  await app.control('refuse', { type: '1/1', times: 1, reason: 'Too late today' });
  await app.control('delay', { type: '1/101', times: 1, ms: 1500 });
  await order(page, '503', '232');
  await app.control('fill', { orderId: older?.clientOrderId, quantity: 502 });
  await message(page).getByText('Too late today').waitFor();
  await closeMessage(page);

  // The answer is lost: nobody claims to know the outcome, until the list shows it.
  await app.control('refuse', { type: '1/1', times: 1, reason: 'Nobody hears this' });
  await app.control('lose', { type: '1/101', times: 1 });
  await app.control('delay', { type: '2/112', times: 1, ms: 1000 });
  await order(page, '504', '233');
  // Moves the clock on far enough for the ticket to give up waiting for its answer.
  await app.passTime(page, 11);
  await message(page).getByText('We have no answer').waitFor();
  await message(page).getByText('Nobody hears this').waitFor();
  await page.locator('app-order-list .ag-row', { hasText: '504' }).getByText('Rejected').waitFor();
  await closeMessage(page);

  // It comes late, and the list shows the order before: the ticket, which had kept it, makes room for the next one.
  await app.control('delay', { type: '1/101', times: 1, ms: 5000 });
  await app.control('delay', { type: '2/112', times: 1, ms: 1000 });
  await order(page, '505', '234');
  await app.passTime(page, 11);
  await message(page).getByText('We have no answer').waitFor();
  // While the outcome is open the ticket must still hold the order; it is checked before the late
  // answer is awaited.
  expect(await ticket(page).getByRole('textbox', { name: 'Quantity', exact: true }).inputValue()).toBe('505');
  await message(page).getByText('has been received').waitFor();
  await expect
    .poll(() => ticket(page).getByRole('textbox', { name: 'Quantity', exact: true }).inputValue())
    .not.toBe('505');
});

journey('tickets keep their orders apart, and the next customer finds none of them', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await choose(page, '1010');
  await page.getByRole('button', { name: 'Buy', exact: true }).first().click();
  const dialog = page.locator('.popup-window');
  const docked = page.locator('.one-stop app-lite-order-ticket');
  await dialog.locator('form').waitFor();

  await fill(dialog, '601', '230');
  // The delay applies to one answer, and the dialog's order is sent first, so it gets it. The
  // answer to 602 therefore overtakes the one to 601.
  await app.control('delay', { type: '1/101', times: 1, ms: 3000 });
  await submit(dialog);
  await choose(page, '1011'); // the ticket in the workspace follows, the order that is being confirmed does not
  await confirm(dialog);

  await fill(docked, '602', '240');
  // The helper submit doesn't fit here, because this locator is the ticket itself. Its
  // confirmation opens in a container outside the popup, so confirm is given that one.
  await docked.locator('button[type=submit]').click();
  await confirm(page.locator('.mat-mdc-dialog-container:not(.popup-window)'));
  await message(page).getByText('602').waitFor();
  await message(page).getByText('601').waitFor();
  await dialog.waitFor({ state: 'detached' });
  // Comparing with a list of one also checks the length: the order exists once, with the symbol
  // and price of its own ticket.
  expect(await ordersOf(app, 'sara', 601)).toMatchObject([{ symbol: '1010', orderPrice: 230 }]);
  expect(await ordersOf(app, 'sara', 602)).toMatchObject([{ symbol: '1011', orderPrice: 240 }]);

  // Typed but never sent, so it exists in the ticket alone when the customer signs out.
  await fill(docked, '603', '241');
  await signOut(page);
  await signIn(page, 'nina');
  await docked.locator('form').waitFor();
  expect(await docked.getByRole('textbox', { name: 'Quantity', exact: true }).inputValue()).not.toBe('603');
  expect(await docked.innerText()).not.toContain('Main');
});
