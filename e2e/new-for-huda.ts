import { Locator, Page } from 'playwright-core';

/** The last of what is new for huda: what her companies are about to do. */
export const companyEvents = (page: Page): Locator =>
  page.getByRole('dialog').filter({ hasText: 'إجراءات قادمة لشركات تملك أسهمها' });

/** Answers what comes before it. */
export async function readFirstNotices(page: Page): Promise<void> {
  for (const name of ['لاحقًا', 'إغلاق']) await page.getByRole('dialog').getByRole('button', { name }).click();
}
