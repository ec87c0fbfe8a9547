import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';
import { closeIntroductions } from './portfolio-page';

const KEYS = ['F2', 'F3', 'F4', 'F5', 'F6', 'F7', 'F8', 'F9', 'F10'];
const WINDOW = '.mat-mdc-dialog-container';

const tabs = (page: Page): Locator => page.locator('.workspace-tabs .tab');
const activeTab = (page: Page): Locator => page.locator('.workspace-tabs .tab.active');

const shownPage = async (page: Page): Promise<string> =>
  [page.url(), ...(await activeTab(page).allInnerTexts())].join();

/** Something real opens: a window, which is closed again, or another page than before. */
async function expectOpened(page: Page, what: string, act: () => Promise<void>): Promise<void> {
  const before = await shownPage(page);
  await act();
  const dialog = page.locator(WINDOW);
  const isOpen = async () => (await dialog.count()) > 0 || (await shownPage(page)) !== before;
  await expect.poll(isOpen, { message: what }).toBe(true);
  expect(await page.getByText('not available yet').count(), what).toBe(0);
  await expect.poll(() => closeWindows(page), { message: what }).toBe(0);
}

async function closeWindows(page: Page): Promise<number> {
  await page.keyboard.press('Escape');
  return page.locator(WINDOW).count();
}

async function walkRibbon(page: Page): Promise<number> {
  let count = 0;
  const ribbonTabs = page.locator('.ribbon-tabs > button[id]');
  for (const ribbonTab of await ribbonTabs.all()) {
    await ribbonTab.click();
    await expect.poll(() => ribbonTab.getAttribute('aria-expanded')).toBe('true');
    for (const command of await page.locator('.ribbon .btn, .ribbon .command').all()) {
      const name = await command.innerText();
      const before = await shownPage(page);
      await expectOpened(page, name, () => command.click());
      count += 1;
      if ((await tabs(page).count()) > 1 && (await shownPage(page)) !== before) {
        await activeTab(page)
          .getByRole('button', { name: /^Close/ })
          .click();
        // Else the way back would be taken for what the next command opens.
        await expect.poll(() => shownPage(page), { message: name }).toBe(before);
      }
    }
  }
  return count;
}

async function walkUserMenu(page: Page): Promise<void> {
  const open = () => page.getByRole('button', { name: 'Your menu' }).click();
  const items = page.getByRole('menuitem');
  await open();
  const names = await items.allInnerTexts();
  await page.keyboard.press('Escape');
  for (const name of names) {
    await tabs(page).first().click();
    await open();
    await expectOpened(page, name, () => items.getByText(name, { exact: true }).click());
  }
}

async function pressKeys(page: Page): Promise<void> {
  for (const key of KEYS) {
    await expectOpened(page, key, () => page.keyboard.press(key));
  }
}

journey('every button and key opens something, and nothing else is offered', async ({ app }) => {
  app.watch.allow(/script-src-attr|inline event handler/); // cleaning the article that tries to run something
  const page = await app.login('sara');
  await page.locator('.area-tabs').first().waitFor();
  await closeIntroductions(page);
  expect(await walkRibbon(page)).toBeGreaterThan(25);
  await pressKeys(page);
  await walkUserMenu(page);
  expect(await page.getByRole('button', { name: 'Help', exact: true }).count()).toBe(0);
});

journey('after a reload the ribbon shows the commands to which the page belongs', async ({ app }) => {
  const page = await app.login('sara');
  const requests = page.getByRole('button', { name: 'Requests', exact: true });
  const command = page.locator('.ribbon').getByRole('button', { name: 'Cash and requests' });
  await requests.click();
  await command.click();
  await activeTab(page).getByText('Cash and requests').waitFor();
  await page.reload();
  await signIn(page, 'sara');
  await command.and(page.locator('[aria-current=true]')).waitFor();
  expect(await requests.getAttribute('aria-expanded')).toBe('true');
});
