import { Page } from 'playwright-core';

const PAUSE_MS = 100;
/** After so many looks without one there is no further notice. */
const QUIET_LOOKS = 15;

/** Puts off whatever the application shows by itself after a login, one after the other, in either language. */
export async function putOffNotices(page: Page): Promise<void> {
  const notice = page.locator('mat-dialog-container');
  const later = notice.getByRole('button', { name: /^(Later|لاحقاً)$/ });
  for (let quiet = 0; quiet < QUIET_LOOKS; quiet++) {
    if (await notice.count()) {
      quiet = 0;
      await page.keyboard.press('Escape');
      await later.evaluateAll(buttons => {
        for (const button of buttons) (button as HTMLElement).click();
      });
    }
    await page.waitForTimeout(PAUSE_MS);
  }
}
