import { Locator, Page } from 'playwright-core';

const PAUSE_MS = 50;
const TITLE = 'إجراءات قادمة لشركات تملك أسهمها';

/** The last of what is new for huda: what her companies are about to do. */
export const companyEvents = (page: Page): Locator => page.getByRole('dialog').filter({ hasText: TITLE });

/** Answers what comes before it, which isn't the same on all days, until it stands there or nothing more comes. */
export async function readFirstNotices(page: Page): Promise<void> {
  // One that asks for a consent is an alert.
  const others = page.getByRole('dialog').or(page.getByRole('alertdialog')).filter({ hasNotText: TITLE });
  const answers = others.getByRole('button', { name: /^(لاحقًا|إغلاق)$/ });
  const isSettled = async () => (await page.locator('[data-settled=true]').count()) > 0;
  while ((await others.count()) || !((await companyEvents(page).count()) || (await isSettled()))) {
    await answers.evaluateAll(buttons => {
      for (const button of buttons) (button as HTMLElement).click();
    });
    await page.waitForTimeout(PAUSE_MS);
  }
}
