import { Page } from 'playwright-core';
import { TradingRequestTypes as Type } from '@protocol/trade/message-types';
import { OrderRecord } from '@protocol/trade/records';
import { App } from './app';
import { awaitPrice } from './await-price';
import { journey, terseJourney } from './journey';
import { message } from './message';

/** Only a list would tell later than this. */
const AT_ONCE = { timeout: 8000 };
const confirmation = (page: Page) => page.locator('app-adv-order-confirmation, app-order-cancellation');

/** Far below the market, from another device. */
async function place(app: App, orderQuantity: number): Promise<string> {
  const instrument = { securityAccountNumber: 'S1001', exchangeCode: 'GLF', symbolCode: '1010', side: '1' };
  const data = { ...instrument, orderType: '2', tifType: 0, orderQuantity, orderPrice: 225 };
  const order = (await app.control('order', { user: 'sara', type: Type.NormalOrder, data })) as OrderRecord;
  return order.clientOrderId;
}

async function choose(page: Page, orderId: string, action: string): Promise<void> {
  await page.locator(`app-order-list .ag-row[row-id="${orderId}"] [col-id=side]`).click({ button: 'right' });
  await page.getByRole('menuitem', { name: action }).click();
}

async function confirm(page: Page, button: string | RegExp): Promise<void> {
  const send = confirmation(page).getByRole('button', { name: button });
  await send.waitFor();
  const password = confirmation(page).getByLabel('Trading password');
  if (await password.isVisible()) await password.fill('Trade1234');
  await send.click();
}

/** The order is filled in the very moment in which the customer changes it: he hasn't heard of that yet. */
async function overtake(app: App, orderId: string, quantity: number): Promise<void> {
  await app.control('lose', { type: '1/101' });
  await app.control('fill', { orderId, quantity });
}

for (const [brokerage, run] of Object.entries({ usual: journey, terse: terseJourney })) {
  run(`the customer reads at once why an order or its change was refused: ${brokerage} brokerage`, async ({ app }) => {
    await app.control('market', { rate: 0 });
    const [busy, cancelled, amended] = [await place(app, 31), await place(app, 32), await place(app, 33)];
    const page = await app.login('sara');
    const ticket = page.locator('.one-stop app-lite-order-ticket');
    await awaitPrice(ticket);

    await app.control('refuse', { type: `1/${Type.NormalOrder}`, reason: 'No cash today' });
    await ticket.getByLabel('Quantity', { exact: true }).fill('23');
    await ticket.locator('button[type=submit]').click();
    await confirm(page, /^Buy @/);
    await message(page).getByText('No cash today').waitFor(AT_ONCE);

    await app.control('refuse', { type: `1/${Type.CancelOrder}`, reason: 'The floor is busy' });
    await choose(page, busy, 'Cancel order');
    await confirm(page, 'Cancel order');
    await message(page).getByText('The floor is busy').waitFor(AT_ONCE);

    await choose(page, cancelled, 'Cancel order');
    await confirmation(page).waitFor();
    await overtake(app, cancelled, 32);
    await confirm(page, 'Cancel order');
    await message(page).getByText('already filled').waitFor(AT_ONCE);

    await choose(page, amended, 'Amend order');
    const amendment = page.locator('.popup-window app-lite-order-ticket');
    await amendment.getByLabel('Quantity', { exact: true }).fill('43');
    await amendment.locator('button[type=submit]').click();
    await confirmation(page).waitFor();
    await overtake(app, amended, 33);
    await confirm(page, /^Amend @/);
    await message(page).getByText('can no longer be changed').waitFor(AT_ONCE);
  });
}
