/*
 * Journeys in which a customer amends and cancels orders by mouse, keyboard and finger, in English
 * and Arabic. Orders are placed through the app's control channel, as if from another device; the
 * page is then driven to change them, and the outcome is read from the order list, the details or
 * the server's books. An amendment gives the order a new id, so a journey has to go from the old
 * id to its successor before it can find the row again. The password is typed at the first
 * confirmation of a session, and later ones go through without it.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes as Type } from '@protocol/trade/message-types';
import { HoldingRecord, OrderRecord } from '@protocol/trade/records';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
import { journey } from './journey';
import { message } from './message';
import { PHONE } from './phone';
import { WireLog } from './wire-log';

/**
 * The page and the other device must act for the same customer, or the orders placed through the
 * control would not turn up in the list under test.
 */
const USER = 'sara';

/** Arabic comes last: the brokerage keeps the customer's language. */
const languages = {
  English: {
    amend: 'Amend order',
    cancel: 'Cancel order',
    keep: 'Keep order',
    quantity: 'Quantity',
    send: /^Amend @/,
    password: 'Trading password',
    queued: 'Queued',
    cancelled: 'Cancelled',
    openQuantity: 'Open quantity',
  },
  العربية: {
    amend: 'تعديل الأمر',
    cancel: 'إلغاء الأمر',
    keep: 'الإبقاء على الأمر',
    quantity: 'الكمية',
    send: /^تعديل @/,
    password: 'كلمة مرور التداول',
    queued: 'في الانتظار',
    cancelled: 'ملغى',
    openQuantity: 'الكمية المتبقية',
  },
};
/**
 * Taken from the English entry, so the Arabic one needs the same keys before it can be handed to
 * the helpers.
 */
type Texts = (typeof languages)['English'];
const english = languages.English;

/**
 * The part of a read that is used here. The cast in booksOf checks nothing at run time.
 */
interface Books {
  readonly orders: readonly OrderRecord[];
  readonly holdings: readonly HoldingRecord[];
}

/**
 * Found by client order id, not by position, so it stays the right row when newer orders move it.
 * Once an amendment has gone through, the old id matches no row.
 */
const row = (page: Page, orderId: string) => page.locator(`app-order-list .ag-row[row-id="${orderId}"]`);
const side = (page: Page, orderId: string) => row(page, orderId).locator('[col-id=side]');
/**
 * innerText waits for the cell to exist. For a row that is meant to disappear, wait for it to be
 * detached instead, or this runs into its timeout.
 */
const state = (page: Page, orderId: string) => row(page, orderId).locator('[col-id=orderStatus]').innerText();
const cancellation = (page: Page) => page.locator('app-order-cancellation');
const details = (page: Page) => page.locator('app-order-detail');

const booksOf = async (app: App) => (await app.control('read', { user: USER })) as Books;

/** From another device. */
async function send(app: App, type: Type, data: object): Promise<string> {
  // The answer is the record of the new order, and its id is also the row-id by which the list is
  // searched.
  const order = (await app.control('order', { user: USER, type, data })) as OrderRecord;
  return order.clientOrderId;
}

/** Far enough below the market to stay in the queue. */
async function place(app: App, orderQuantity: number): Promise<string> {
  const { orders } = await booksOf(app);
  // The new order takes the lowest price among the customer's buy orders in 1010: with bids at
  // 228, 225 and 230 it goes in at 225. At least one such order must exist, because Math.min of
  // nothing is Infinity.
  const bids = orders.filter(({ symbol, side }) => symbol === '1010' && side === OrderSides.Buy);
  return send(app, Type.NormalOrder, {
    securityAccountNumber: 'S1001',
    exchangeCode: 'GLF',
    symbolCode: '1010',
    side: OrderSides.Buy,
    orderType: OrderTypes.Limit,
    tifType: TifTypes.DAY_ORDER,
    orderQuantity,
    orderPrice: Math.min(...bids.map(({ orderPrice }) => Number(orderPrice))),
  });
}

/** The order that has taken the place of an amended one. */
async function successorOf(app: App, orderId: string): Promise<OrderRecord | undefined> {
  const { orders } = await booksOf(app);
  // A refused change carries the id of the order it was aimed at as well, as the refused fund
  // cancellation further down shows, so rejected records are passed over. The result is undefined
  // until the amendment is in the books; callers therefore poll, or first wait for the old row to
  // go.
  return orders.find(
    ({ orgClientOrderId, orderStatus }) => orgClientOrderId === orderId && orderStatus !== OrderStatus.REJECTED,
  );
}

async function choose(page: Page, orderId: string, action: string): Promise<void> {
  await side(page, orderId).click({ button: 'right' });
  // The item is looked up in the whole page and not in the row, so no second menu with the same
  // item may be open.
  await page.getByRole('menuitem', { name: action }).click();
}

/** The trading password is asked for once a session. */
async function confirm(place: Locator, button: string | RegExp, texts: Texts): Promise<void> {
  const send = place.getByRole('button', { name: button });
  // isVisible answers at once and doesn't wait. Asked before the dialog is drawn, it would say no,
  // and the order would be sent off without its password.
  await send.waitFor();
  const password = place.getByLabel(texts.password);
  if (await password.isVisible()) await password.fill('Trade1234');
  await send.click();
}

const cancel = (page: Page, texts: Texts) => confirm(cancellation(page), texts.cancel, texts);

/** On the ticket that is opening for the amendment; another one for new orders may stand beside it. */
async function amend(page: Page, quantity: string, texts: Texts): Promise<void> {
  const ticket = page.locator('app-lite-order-ticket', { has: page.getByRole('button', { name: texts.amend }) });
  // Without exact, any label that merely contains the word would match too, and Playwright refuses
  // to fill when several fields match.
  await ticket.getByLabel(texts.quantity, { exact: true }).fill(quantity);
  await ticket.locator('button[type=submit]').click();
  // The button's name goes on after the @ with details of the order, so the texts hold a pattern
  // for its beginning instead of a full name.
  await confirm(page.locator('app-adv-order-confirmation'), texts.send, texts);
}

async function speak(page: Page, language: string): Promise<void> {
  // The page starts in English, so there is nothing to switch.
  if (language === 'English') return;
  await page.locator('app-language-menu button').click();
  await page.getByRole('menuitemradio', { name: language }).click();
  // This label belongs to the sign-in form. The language therefore has to be chosen before signIn,
  // and the wait makes sure that the switch is complete.
  await page.getByText('اسم المستخدم').waitFor();
}

journey('an order is cancelled by keyboard alone', async ({ app }) => {
  const page = await app.login(USER);
  const order = await place(app, 350);
  // The click puts the focus on the row; the key for the context menu acts on whatever has the
  // focus.
  await side(page, order).click();
  await page.keyboard.press('ContextMenu');
  await page.getByRole('menuitem', { name: english.cancel }).waitFor();
  // The menu opens on its first item, the amendment, which the next journey picks with Enter
  // alone. One step down is the cancellation.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  const password = cancellation(page).getByLabel(english.password);
  // The focus moves into the dialog a moment after it opens, hence the poll. Without it the
  // password below could be typed into nothing.
  await expect.poll(() => password.evaluate(field => field === document.activeElement)).toBe(true);
  // Whoever sees nothing hears which order it is.
  const heard = await password.evaluate(({ ariaDescribedByElements }) => ariaDescribedByElements?.[0]?.textContent);
  expect(heard).toMatch(/Buy.*1010.*350/);
  // Typed by keyboard and not with fill, so it arrives only if the field really has the focus.
  await page.keyboard.type('Trade1234');
  await page.keyboard.press('Enter');
  await expect.poll(() => state(page, order)).toBe(english.cancelled);
});

// The same journey runs on both lists, as each has to find the successor of an amended order by
// itself.
for (const list of ['Today', 'Search']) {
  journey(`who has amended an order by keyboard goes on with that order: ${list}`, async ({ app }) => {
    const page = await app.login(USER);
    const replaced = await place(app, 360); // a search finds it, too
    // The order under test is itself the result of an amendment: 360 became 365 under a new id,
    // and the page will make it 370 under a third one.
    const order = await send(app, Type.AmendOrder, { orgClientOrderId: replaced, orderQuantity: 365 });
    // A neighbour in the list, to which the focus could wrongly jump when the amended row is
    // replaced.
    await place(app, 350);
    await page.locator('app-order-list').getByRole('button', { name: list }).click();
    await side(page, order).click();
    await page.keyboard.press('ContextMenu');
    await page.getByRole('menuitem', { name: english.amend }).waitFor();
    await page.keyboard.press('Enter');
    await amend(page, '370', english);
    // The old row goes when the successor has taken over, so the books can be read once here,
    // without polling.
    await row(page, order).waitFor({ state: 'detached' });
    // Next comes "Cancel order", which must not reach another one.
    const amended = (await successorOf(app, order))?.clientOrderId ?? '';
    await row(page, amended).locator('.ag-cell:focus').waitFor();
  });
}

journey('an amendment that is open says that its order was filled, and offers to send it no more', async ({ app }) => {
  const page = await app.login(USER);
  const order = await place(app, 380);
  await choose(page, order, english.amend);
  const ticket = page.locator('.popup-window app-lite-order-ticket');
  const send = ticket.getByRole('button', { name: english.amend });
  // Waiting until the button can be used gives the later check its meaning: it was the fill that
  // disabled it, not a form that was still loading.
  await expect.poll(() => send.isEnabled()).toBe(true);
  // The whole quantity is filled, 380 of 380, so nothing is left to amend while the ticket stands
  // open.
  await app.control('fill', { orderId: order, quantity: 380 });
  await ticket.getByText('This order can no longer be amended. It is now: Filled.').waitFor();
  // isDisabled reads the state at once, so it comes after the message that shows the ticket has
  // heard of the fill.
  expect(await send.isDisabled()).toBe(true);
});

journey('the customer reads what became of a cancellation', async ({ app }) => {
  const page = await app.login(USER);
  // One order for each outcome, with quantities of their own. They are placed before the first
  // refusal, delay or loss is set up, so none of these can touch the placing.
  const [refused, late, filled, lost] = [
    await place(app, 101),
    await place(app, 102),
    await place(app, 103),
    await place(app, 104),
  ];
  // No number of times is given, yet the second attempt below has to succeed: the refusal is meant
  // for one request.
  await app.control('refuse', { type: `1/${Type.CancelOrder}`, reason: 'The floor is busy' });
  await choose(page, refused, english.cancel);
  await cancel(page, english);
  await message(page).getByText('The floor is busy').waitFor();
  await cancellation(page).waitFor({ state: 'detached' });
  // A refused cancellation must leave the order as it was, and it must be possible to try again
  // from the same row.
  expect(await state(page, refused)).toBe(english.queued);
  await choose(page, refused, english.cancel);
  await cancel(page, english);
  await expect.poll(() => state(page, refused)).toBe(english.cancelled);

  // Two seconds are long enough to see the dialog waiting; it closes by itself when the answer is
  // there.
  await app.control('delay', { type: '1/101', ms: 2000 });
  await choose(page, late, english.cancel);
  await cancel(page, english);
  await cancellation(page).getByRole('status').getByText('Waiting for the answer').waitFor();
  await cancellation(page).waitFor({ state: 'detached' });
  await expect.poll(() => state(page, late)).toBe(english.cancelled);

  await choose(page, filled, english.cancel);
  // The dialog has to be open before the fill is sent, or the menu might no longer offer the
  // cancellation at all.
  await cancellation(page).waitFor();
  await app.control('fill', { orderId: filled, quantity: 103 });
  await cancellation(page).getByText('This order can no longer be cancelled. It is now: Filled.').waitFor();
  expect(await cancellation(page).getByRole('button', { name: english.cancel }).isDisabled()).toBe(true);
  await cancellation(page).getByRole('button', { name: 'Close' }).click();

  // Two answers in a row get lost, so the list must reach the cancelled state in spite of that.
  // This takes longer than an ordinary cancellation, hence the larger timeout.
  await app.control('lose', { type: '1/101', times: 2 });
  await choose(page, lost, english.cancel);
  await cancel(page, english);
  await expect.poll(() => state(page, lost), { timeout: 20_000 }).toBe(english.cancelled);
});

journey('one order of each kind is cancelled by its own message', async ({ app }) => {
  const page = await app.open();
  await page.setViewportSize({ width: 1440, height: 1800 }); // the oldest orders are drawn too
  // The log starts before the sign-in, so that it hears the session from its beginning.
  const wire = new WireLog(page);
  await signIn(page, USER);
  await page.locator('app-order-list .ag-row').first().waitFor();
  const { orders, holdings } = await booksOf(app);
  // Picks an order that can still be cancelled, from the snapshot read above. An id that begins
  // with O marks a strategy: for S1002 the plain call skips such ids, and the call with true
  // accepts nothing else.
  const seeded = (account: string, isStrategy = false) =>
    orders.find(
      ({ securityAccountNumber, orderStatus, clientOrderId }) =>
        securityAccountNumber === account &&
        (orderStatus === OrderStatus.QUEUED || orderStatus === OrderStatus.PENDING_NEW) &&
        clientOrderId.startsWith('O') === isStrategy,
    )?.clientOrderId ?? '';
  // Depends on the order of the holdings: the first one in CFSFUNDS serves as the fund, the second
  // as the investment strategy.
  const [fund, strategy] = holdings.filter(({ exchange }) => exchange === 'CFSFUNDS').map(({ symbol }) => symbol);
  const investment = { portfolioID: 'S1003', exchangeCode: 'CFSFUNDS', investmentAmount: 1000 };
  // The orders below include options, fixed income and funds, and a row has to be listed before
  // its menu can be opened.
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await page.getByRole('menuitem', { name: 'Instrument type' }).click();
  await page.getByRole('menuitemradio', { name: 'All', exact: true }).click();

  // Functions instead of ids, so that an order is placed only when its turn comes and not while an
  // earlier kind is still being checked.
  const kinds: readonly (readonly [Type, () => Promise<string>])[] = [
    [Type.CancelOrder, () => place(app, 360)],
    [Type.CancelOptionsOrder, () => Promise.resolve(seeded('S1002'))],
    [Type.CancelOptionOrder, () => Promise.resolve(seeded('S1002', true))],
    [Type.CancelFixedIncomeOrder, () => Promise.resolve(seeded('S1004'))],
    [Type.CancelFundOrder, () => send(app, Type.TopUpFundOrder, { ...investment, symbolCode: fund })],
    [
      Type.CancelConditionalOrder,
      () => send(app, Type.TopUpInvestmentOrder, { ...investment, investmentStrategy: strategy }),
    ],
  ];
  for (const [type, find] of kinds) {
    const order = await find();
    await choose(page, order, english.cancel);
    await cancel(page, english);
    await expect.poll(() => state(page, order), { message: Type[type] }).toBe(english.cancelled);
    // The comma after the type matters: without it, type 12 would also match a message of type
    // 121.
    const frames = wire.sent.filter(text => text.includes(`"MSG_GRP":1,"MSG_TYP":${type},`));
    // Exactly one, so neither a second sending nor a detour through another kind of cancellation
    // goes unnoticed. Type[type] turns the number back into its name for the report.
    expect(frames, Type[type]).toHaveLength(1);
    expect(frames[0]).toContain(`"ORG_CL_ORD_ID":"${order}"`);
  }

  // The counterpart: a fund cancellation aimed at an ordinary order is rejected, names that order
  // in its answer and leaves it in the queue.
  const order = await place(app, 370);
  const answer = await app.control('order', {
    user: USER,
    type: Type.CancelFundOrder,
    data: { orgClientOrderId: order },
  });
  expect(answer).toMatchObject({ orderStatus: OrderStatus.REJECTED, orgClientOrderId: order });
  await expect.poll(() => state(page, order)).toBe(english.queued);
});

for (const [language, texts] of Object.entries(languages)) {
  journey(`a queued order is amended and cancelled (${language})`, async ({ app }) => {
    const page = await app.open();
    await speak(page, language);
    await signIn(page, USER);
    const first = await place(app, 310);
    await choose(page, first, texts.amend);
    await page.locator('.popup-window app-lite-order-ticket').waitFor(); // beside the one of the workspace
    await amend(page, '320', texts);
    // The amendment shows in the books only after a while; until then successorOf gives undefined
    // and the poll goes on.
    await expect.poll(async () => (await successorOf(app, first))?.orderQuantity).toBe(320);
    const amended = (await successorOf(app, first))?.clientOrderId ?? '';
    await row(page, first).waitFor({ state: 'detached' });

    await side(page, amended).dblclick();
    await details(page).getByText(texts.queued).waitFor();
    // The first attempt is made by keyboard and taken back with the keep button, which must leave
    // the order queued. The second one is carried out.
    await details(page).getByRole('button', { name: texts.cancel }).press('Enter');
    await cancellation(page).getByText(texts.openQuantity).waitFor();
    await cancellation(page).getByRole('button', { name: texts.keep }).click();
    await cancellation(page).waitFor({ state: 'detached' });
    expect(await state(page, amended)).toBe(texts.queued);
    await details(page).getByRole('button', { name: texts.cancel }).click();
    // The amendment has already asked for the password in this session, so confirm finds no field
    // for it and simply presses the button.
    await cancel(page, texts);
    await details(page).getByText(texts.cancelled).waitFor();
    await expect.poll(() => state(page, amended)).toBe(texts.cancelled);
  });

  journey(`the same with a finger on a phone (${language})`, async ({ app }) => {
    // Placed before the page is opened, so the order is in the list from its first loading.
    const order = await place(app, 330);
    const page = await app.open('/secure/orders', PHONE);
    await speak(page, language);
    await signIn(page, USER);
    // On the phone a single tap opens the details, and the changes start from there instead of
    // from a context menu.
    await side(page, order).tap();
    await details(page).getByRole('button', { name: texts.amend }).tap();
    await amend(page, '340', texts);
    await expect.poll(async () => (await successorOf(app, order))?.orderQuantity).toBe(340);
    // The details must move on to the successor by themselves, because the cancellation below
    // starts from them. The number may stand in several places, and Playwright would refuse to
    // wait for more than one match.
    await details(page).getByText('340').first().waitFor();
    await details(page).getByRole('button', { name: texts.cancel }).tap();
    await cancel(page, texts);
    await details(page).getByText(texts.cancelled).waitFor();
  });
}
