import { BrowserContextOptions, Page } from 'playwright-core';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { HoldingRecord } from '@protocol/trade/records';
import { App } from './app';
import { goTo } from './go-to';

/** Signs in and shows what the customer holds. */
export async function openPortfolio(app: App, user: string, options?: BrowserContextOptions): Promise<Page> {
  const page = await app.login(user, options);
  // Whatever was left open, even if there is nothing in it.
  await page.locator('.page-name, .ag-row, app-account-summary-widget').first().waitFor({ state: 'attached' });
  await showPortfolio(page);
  return page;
}

/** The plain page of what is held, also for those whom menus lead to the analysis. */
export async function showPortfolio(page: Page): Promise<void> {
  await closeIntroductions(page);
  await goTo(page, '/secure/portfolio');
  await page.locator('app-portfolio-page .ag-row').first().waitFor();
}

/** Closes whatever introduces a page to a customer who sees it for the first time, as soon as it is in the way. */
export async function closeIntroductions(page: Page): Promise<void> {
  const introduction = page.locator('.driver-popover');
  await page.addLocatorHandler(introduction, () => introduction.locator('.driver-popover-close-btn').click());
}

/** Sells 100 shares of the first bank below the market, so that they trade at once. */
export async function sellShares(app: App, user: string): Promise<void> {
  const { holdings } = (await app.control('read', { user })) as { holdings: HoldingRecord[] };
  const held = holdings.find(({ symbol, qty = 0 }) => symbol === '1010' && qty >= 100);
  const data = {
    securityAccountNumber: held?.securityAccountNumber,
    exchangeCode: 'GLF',
    symbolCode: '1010',
    side: OrderSides.Sell,
    orderType: OrderTypes.Limit,
    tifType: TifTypes.DAY_ORDER,
    orderPrice: 245,
    orderQuantity: 100,
  };
  await app.control('order', { user, type: TradingRequestTypes.NormalOrder, data });
}
