import { Page } from 'playwright-core';

/** Leads to another page without loading the application again, as links in messages do. */
export async function goTo(page: Page, address: string): Promise<void> {
  await page.evaluate(path => {
    history.pushState({}, '', path);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
}
