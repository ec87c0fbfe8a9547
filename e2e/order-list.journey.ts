/*
 * Journeys around the list of orders: who sees it, how it recovers, how it is used by keyboard,
 * and how the states of an order follow each other in it. A helper acts as the customer's other
 * device and places or changes orders through the control, while the page is expected to keep up
 * by itself. Rows are found by order id, and because new orders move them about, a journey waits
 * for an arrival to be drawn before it presses the next key or button.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { OrderRecord } from '@protocol/trade/records';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { App } from './app';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { signOut } from './sign-out';

const USER = 'sara';

/** What the customer does from another device. */
class OtherDevice {
  constructor(private readonly app: App) {}

  /** Far enough below the market to stay in the queue. */
  async buy(quantity: number): Promise<string> {
    const { orders } = (await this.app.control('read', { user: USER })) as { orders: OrderRecord[] };
    const bids = orders.filter(({ symbol, side }) => symbol === '1010' && side === OrderSides.Buy);
    // Account and price both come from the cheapest bid the customer has in 1010, so there must be
    // one. The filter has made a new array, and sorting leaves the list that was read as it is.
    const [lowest] = bids.sort((one, other) => Number(one.orderPrice) - Number(other.orderPrice));
    return this.send(TradingRequestTypes.NormalOrder, {
      securityAccountNumber: lowest?.securityAccountNumber,
      exchangeCode: 'GLF',
      symbolCode: '1010',
      side: OrderSides.Buy,
      orderType: OrderTypes.Limit,
      tifType: TifTypes.DAY_ORDER,
      orderPrice: lowest?.orderPrice,
      orderQuantity: quantity,
    });
  }

  async send(type: TradingRequestTypes, data: object): Promise<string> {
    // The server returns a record even for an order that it rejects, so the id can be followed in
    // that case too.
    const order = (await this.app.control('order', { user: USER, type, data })) as OrderRecord;
    return order.clientOrderId;
  }
}

/** The text and the colour of an order's state; nothing for an order that isn't listed. */
function stateOf(page: Page, orderId: string): Promise<readonly string[]> {
  // Text and colour are read in one go inside the browser, so they belong to the same moment.
  // Nothing is waited for: a missing row gives an empty list, which lets a poll check that an
  // order has gone.
  return page.evaluate(selector => {
    const cell = document.querySelector(selector);
    return cell ? [cell.textContent.trim(), getComputedStyle(cell).backgroundColor] : [];
  }, `.ag-row[row-id="${orderId}"] [col-id=orderStatus]`);
}

const orders = (page: Page) => page.locator('app-order-list .ag-row');

journey('the next customer sees none of the orders of the last', async ({ app }) => {
  const page = await app.login(USER);
  await orders(page).first().waitFor();
  await signOut(page);
  await signIn(page, 'omar');
  // The empty list has to announce itself first. A count taken right after the sign-in would be 0
  // simply because nothing had loaded yet.
  await page.getByText('No orders.').waitFor();
  expect(await orders(page).count()).toBe(0);
});

journey('a lost list of orders is asked for again by itself', async ({ app }) => {
  // Set before the login, so that the journey and not real time decides when the page asks again.
  app.hasOwnClock = true;
  await app.control('lose', { type: '2/112', times: 1 });
  const page = await app.login(USER);
  // The header shows that the grid stands; having no rows then means that their list was lost.
  await page.locator('app-order-list .ag-header').waitFor();
  expect(await orders(page).count()).toBe(0);
  await app.passTime(page, 20);
  await orders(page).first().waitFor();
});

journey('everyone can use the list of orders and the choice of columns', async ({ app }) => {
  const page = await app.login(USER);
  await orders(page).first().waitFor();
  const headers = () => page.locator('app-order-list .ag-header-cell').allInnerTexts();
  await page.setViewportSize({ width: 1600, height: 900 });
  // First seen in the wide window, so its absence in the narrow one is due to the width and not to
  // a column that was never there.
  await expect.poll(headers).toContain('Valid');
  await page.setViewportSize({ width: 1100, height: 900 });
  await expect.poll(headers).not.toContain('Valid');
  await page.setViewportSize({ width: 1600, height: 900 });
  await expect.poll(headers).toContain('Valid');
  // The colours of the states are the same at every brokerage.
  expect(await findBarriers(page, 'app-order-list', ['color-contrast'])).toEqual([]);
  const list = page.locator('app-grid').first();
  await page.getByRole('button', { name: 'Watchlist preferences' }).click();
  await page.getByRole('button', { name: 'Columns' }).click();
  const dialog = page.getByRole('dialog', { name: 'Columns' });
  // Enter switches the column on, and the arrows then move it up the list. The button is looked up
  // afresh at each press, so it is found wherever it has moved.
  await dialog.getByRole('button', { name: 'Turnover' }).press('Enter');
  for (let place = 0; place < 8; place++) await dialog.getByRole('button', { name: 'Turnover' }).press('Alt+ArrowUp');
  expect(await findBarriers(page, '.mat-mdc-dialog-container')).toEqual([]);
  await dialog.getByRole('button', { name: 'Save' }).click();
  // AG Grid draws only the columns in view. A column left at the far end might have no header cell
  // to be read, so it was moved forward first.
  await expect.poll(() => list.locator('.ag-header-cell').allInnerTexts()).toContain('Turnover');
});

journey('a menu acts on the order that was under the pointer, also when the rows move', async ({ app }) => {
  const device = new OtherDevice(app);
  const page = await app.login(USER);
  const order = await device.buy(700);
  await page.locator(`.ag-row[row-id="${order}"] [col-id=side]`).click({ button: 'right' });
  const cancel = page.getByRole('menuitem', { name: 'Cancel order' });
  await cancel.waitFor();
  // Three more orders arrive while the menu is open, so another row may now lie where the pointer
  // was.
  const others = await Promise.all([701, 702, 703].map(quantity => device.buy(quantity)));
  await expect.poll(() => stateOf(page, others[2] ?? '')).toContain('Queued');
  await cancel.click();
  // The dialog must name 700, the order that was clicked; exact keeps a number that merely
  // contains it from passing.
  await page.locator('app-cancel-order').getByText('700', { exact: true }).first().waitFor();
});

journey('who comes back from the details of an order is still on that order', async ({ app }) => {
  const device = new OtherDevice(app);
  const page = await app.login(USER);
  const order = await device.buy(710);
  // Comes back only when the new row is drawn, so the rows have really moved before the next key
  // is pressed.
  const arrive = async (quantity: number) => {
    const id = await device.buy(quantity);
    await expect.poll(() => stateOf(page, id)).toContain('Queued');
  };
  await page.locator(`.ag-row[row-id="${order}"] [col-id=side]`).click();
  await page.keyboard.press('Enter');
  await page.locator('app-order-detail').waitFor();
  // One order arrives while the details cover the list and another after they are closed; the
  // focus has to stay with 710 both times.
  await arrive(711);
  await page.keyboard.press('Escape');
  await page.locator('app-order-detail').waitFor({ state: 'detached' });
  await arrive(712);
  // Nothing is clicked after the return, so the key acts on the row that got the focus back.
  await page.keyboard.press('ContextMenu');
  await page.getByRole('menuitem', { name: 'Cancel order' }).click();
  await page.locator('app-cancel-order').getByText('710', { exact: true }).first().waitFor();
});

journey('the keys mean the row that was chosen, or the ticket that is being filled in', async ({ app }) => {
  const page = await app.login(USER);
  await putOffNotices(page);
  // Opens the ticket for whatever F2 means at the moment and closes it again. It ends when no
  // dialog is left, so the next call can't find the former one.
  const expectTicket = async (name: string) => {
    await page.keyboard.press('F2');
    await page.getByRole('dialog', { name: `Order ticket ${name}` }).waitFor();
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  };
  const quantity = page.locator('app-lite-order-ticket').getByLabel('Quantity', { exact: true });
  await page.locator('app-watchlist-page .ag-row[row-id="NSDQ~ACME"] .ag-cell').first().click();
  await page.locator('app-lite-order-ticket').getByRole('button', { name: 'Buy ACME' }).waitFor();
  // Two rows are chosen now, ACME in the watchlist and 1010 among the orders; the one clicked last
  // counts.
  await page.locator('app-order-list .ag-row').filter({ hasText: '1010' }).locator('[col-id=side]').first().click();
  await expectTicket('1010');
  await quantity.fill('5');
  // With the focus in the ticket, F2 means the ticket's own symbol, although 1010 was chosen
  // later.
  await quantity.press('End');
  await expectTicket('ACME');

  const search = page.locator('app-order-list').getByRole('button', { name: 'Search', exact: true });
  await page.locator('.area-tabs').getByRole('button', { name: 'One-stop trading', exact: true }).focus();
  // Goes back key by key until the search button of the order list has the focus; a click would
  // open the search. The focus is then in that list but on no row, and F2 must still mean ACME and
  // not 1010.
  while (!(await search.evaluate(button => button === document.activeElement))) await page.keyboard.press('Shift+Tab');
  await expectTicket('ACME');
});

journey('each press of a key on a strategy means all its contracts', async ({ app }) => {
  const page = await app.login(USER);
  await putOffNotices(page);
  // Leads to the page of orders, where the strategy is listed.
  await page.keyboard.press('F8');
  await page.locator('app-orders-page .ag-row', { hasText: 'Straddle' }).first().locator('[col-id=side]').click();
  // The second press is the point: after the ticket has been closed once, the key must still mean
  // the whole strategy and not one of its contracts. The word goes into the report to tell which
  // press failed.
  for (const press of ['first', 'second']) {
    await page.keyboard.press('F2');
    const ticket = page.getByRole('dialog');
    await ticket.getByText('Strategy').waitFor();
    expect(await ticket.innerText(), press).toContain('Straddle');
    await page.keyboard.press('Escape');
    await ticket.waitFor({ state: 'detached' });
  }
});

/** Arabic comes last: the brokerage keeps the customer's language. */
const languages = {
  en: { queued: 'Queued', partly: 'Partially filled', filled: 'Filled', cancelled: 'Cancelled', rejected: 'Rejected' },
  ar: { queued: 'في الانتظار', partly: 'منفذ جزئيًا', filled: 'منفذ', cancelled: 'ملغى', rejected: 'مرفوض' },
};

for (const [language, texts] of Object.entries(languages)) {
  journey(`an order is followed to its end (${language})`, async ({ app }) => {
    const device = new OtherDevice(app);
    const page = await app.open();
    if (language === 'ar') {
      await page.locator('app-language-menu button').click();
      await page.getByRole('menuitemradio', { name: 'العربية' }).click();
      await page.getByText('اسم المستخدم').waitFor();
    }
    await signIn(page, USER);
    await page.locator('app-order-list .ag-row').first().waitFor();
    // Text and colour have to fit together in the same reading. The colours are the same in both
    // languages; only the texts change.
    const expectState = (orderId: string, text: string, colour: string) =>
      expect.poll(() => stateOf(page, orderId)).toEqual([text, colour]);

    const order = await device.buy(1000);
    await expectState(order, texts.queued, 'rgb(233, 173, 173)');
    await app.control('fill', { orderId: order, quantity: 400 });
    await expectState(order, texts.partly, 'rgb(225, 190, 231)');
    // The successor keeps what was filled before: 400 of now 1100, so it starts as partially
    // filled and not as queued.
    const amended = await device.send(TradingRequestTypes.AmendOrder, { orgClientOrderId: order, orderQuantity: 1100 });
    // The amended order leaves the list, and its successor stands there under a new id.
    await expect.poll(() => stateOf(page, order)).toEqual([]);
    await expectState(amended, texts.partly, 'rgb(225, 190, 231)');
    // 1100 less the 400 already filled leaves 700, which completes the order.
    await app.control('fill', { orderId: amended, quantity: 700 });
    await expectState(amended, texts.filled, 'rgb(175, 233, 109)');

    const given = await device.buy(100);
    await expectState(given, texts.queued, 'rgb(233, 173, 173)');
    await device.send(TradingRequestTypes.CancelOrder, { orgClientOrderId: given });
    await expectState(given, texts.cancelled, 'rgb(121, 85, 72)');
    // Ninety million shares are too many to be accepted. The order is still listed, in its
    // rejected state.
    await expectState(await device.buy(90_000_000), texts.rejected, 'rgb(244, 93, 82)');
  });
}
