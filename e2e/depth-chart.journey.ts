import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { App } from './app';
import { journey } from './journey';

const BOOK = 'app-profile-view-order-book';
const markers = (page: Page, name: string | RegExp) => page.locator(BOOK).getByRole('button', { name });
const ticket = (page: Page) => page.locator('.popup-window');

async function showChart(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^Show as/ }).click();
  await page.getByRole('menuitemradio', { name: 'Chart' }).click();
}

/** Clicks on the chart, so far from its left edge. */
async function clickAt(page: Page, share: number): Promise<void> {
  const chart = page.locator(`${BOOK} app-chart canvas`);
  const { width = 0, height = 0 } = (await chart.boundingBox()) ?? {};
  await chart.click({ position: { x: width * share, y: height * 0.7 } });
}

/** An order from another device, deep in the book. */
async function order(app: App, orderPrice: number): Promise<string> {
  const data = {
    securityAccountNumber: 'S1001',
    exchangeCode: 'GLF',
    symbolCode: '1010',
    side: OrderSides.Buy,
    orderType: OrderTypes.Limit,
    tifType: TifTypes.DAY_ORDER,
    orderQuantity: 700,
    orderPrice,
  };
  const { clientOrderId } = (await app.control('order', { user: 'sara', data })) as OrderRecord;
  return clientOrderId;
}

journey('the depth chart shows what the customer holds and has ordered, and leads to his orders', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('sara');
  await page.locator('app-watchlist-page').getByText('1010', { exact: true }).click();
  await showChart(page);
  await markers(page, /^Average cost 23\d\.\d$/).waitFor(); // paid in dinars, quoted in fils

  const orderId = await order(app, 232);
  await markers(page, 'Buy 700 @ 232.0').click();
  await page.getByRole('menuitem', { name: 'Amend: Buy 700 @ 232.0' }).click();
  await ticket(page).getByText('Amend').first().waitFor();
  await page.keyboard.press('Escape');
  await app.control('fill', { orderId, quantity: 700 });
  await markers(page, 'Buy 700 @ 232.0').waitFor({ state: 'detached' });

  for (const [share, action] of [
    [0.1, 'Buy 1010'],
    [0.9, 'Sell 1010'],
  ] as const) {
    await clickAt(page, share);
    await ticket(page).getByRole('button', { name: action }).waitFor();
    await page.keyboard.press('Escape');
    await ticket(page).waitFor({ state: 'detached' });
  }
  expect(await findBarriers(page, BOOK)).toEqual([]);

  await page.reload();
  await signIn(page, 'sara');
  await page.locator(BOOK).waitFor();
});
