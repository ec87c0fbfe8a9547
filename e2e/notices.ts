import { Page } from 'playwright-core';

const PAUSE_MS = 50;

/** Puts off whatever the application shows by itself after a login, one after the other, in either language. */
export async function putOffNotices(page: Page): Promise<void> {
  const notice = page.locator('mat-dialog-container');
  const later = notice.getByRole('button', { name: /^(Later|لاحقًا)$/ });
  while (!(await isSettled(page)) || (await notice.count())) {
    if (await notice.count()) {
      await page.keyboard.press('Escape');
      await later.evaluateAll(buttons => {
        for (const button of buttons) (button as HTMLElement).click();
      });
    }
    await page.waitForTimeout(PAUSE_MS);
  }
}

/** After that no other notice comes by itself; one may still stand there, and the next ones behind it. */
async function isSettled(page: Page): Promise<boolean> {
  return (await page.locator('[data-settled=true]').count()) > 0;
}
