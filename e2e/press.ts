import { Browser, Locator } from 'playwright-core';

/** How long a hand holds a button down: long enough for the page to change under it. */
const PRESS_MS = 100;

/** From now on every click of this process lasts as long as a person's, also one that ticks a box. */
export async function pressLikeAHand(browser: Browser): Promise<void> {
  const page = await browser.newPage();
  // Playwright offers no setting for it, and no other way to what all its locators share.
  const locators = Object.getPrototypeOf(page.locator('html')) as Locator;
  const { click, dblclick } = locators;
  Object.assign(locators, {
    click(this: Locator, options?: Parameters<Locator['click']>[0]) {
      return click.call(this, { delay: PRESS_MS, ...options });
    },
    dblclick(this: Locator, options?: Parameters<Locator['dblclick']>[0]) {
      return dblclick.call(this, { delay: PRESS_MS, ...options });
    },
    async check(this: Locator, options?: Parameters<Locator['check']>[0]) {
      if (!(await this.isChecked())) await this.click(options);
    },
    async uncheck(this: Locator, options?: Parameters<Locator['uncheck']>[0]) {
      if (await this.isChecked()) await this.click(options);
    },
  });
  await page.close();
}
