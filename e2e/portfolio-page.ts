import { BrowserContextOptions, Page } from 'playwright-core';
import { App } from './app';
import { goTo } from './go-to';

/** Signs in and shows what the customer holds. */
export async function openPortfolio(app: App, user: string, options?: BrowserContextOptions): Promise<Page> {
  const page = await app.login(user, options);
  await page.locator('.ag-row, app-account-summary-widget').first().waitFor(); // whatever was left open
  await showPortfolio(page);
  return page;
}

/** The plain page of what is held, also for those whom menus lead to the analysis. */
export async function showPortfolio(page: Page): Promise<void> {
  const introduction = page.locator('.driver-popover');
  await page.addLocatorHandler(introduction, () => introduction.locator('.driver-popover-close-btn').click());
  await goTo(page, '/secure/portfolio');
  await page.locator('app-portfolio-page .ag-row').first().waitFor();
}
