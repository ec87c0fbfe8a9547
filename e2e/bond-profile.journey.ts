/*
 * Reads a bond's page as a customer who has no account for such a product: buying ends with a
 * reason, while a question about the bond can be sent. The three charts have to be drawn before
 * the page is searched for barriers.
 */
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';

const PROFILE = 'app-layout-fixed-income-profile';

journey('a bond is read and asked about, and bought only by who has an account for it', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('nina');
  await putOffNotices(page);
  await goTo(page, '/secure/bond-profile?exchangeCode=BOND&symbolCode=B10');
  const profile = page.locator(PROFILE);
  await profile.getByRole('heading', { name: /^Old Town Hotels 3% 20\d\d$/ }).waitFor();
  await expect.poll(() => profile.locator('app-chart canvas').count()).toBe(3);
  expect(await findBarriers(page, PROFILE)).toEqual([]);

  await profile.getByRole('button', { name: 'Buy' }).click();
  const reason = page.getByRole('alertdialog').filter({ hasText: 'You have no account for this kind of product' });
  await reason.getByRole('button', { name: 'Close' }).last().click();
  // The window has to be gone before the next click, which it would otherwise catch.
  await reason.waitFor({ state: 'detached' });

  await profile.getByRole('button', { name: 'Ask about this bond' }).click();
  const inquiry = page.locator('app-fixed-income-inquiry');
  // Two decimal points make no number: Send has to show an error and keep the window, until 98.6
  // closes it.
  await inquiry.getByLabel('Price').fill('98.6.1');
  await inquiry.getByRole('button', { name: 'Send' }).click();
  await inquiry.locator('.hint--error').waitFor();
  await inquiry.getByLabel('Price').fill('98.6');
  await inquiry.getByRole('button', { name: 'Send' }).click();
  await inquiry.waitFor({ state: 'detached' });
});
