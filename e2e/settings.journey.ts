import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';

journey('a setting is saved, holds after the next login, and the way back leads to the list', async ({ app }) => {
  const page = await app.open('/secure/preferences');
  await signIn(page, 'sara');
  await page.getByRole('button', { name: 'Bracket orders' }).waitFor();
  expect(await findBarriers(page, 'app-preferences')).toEqual([]);
  await page.getByRole('button', { name: 'Levels of the market depth' }).click();
  await page.getByRole('button', { name: 'Five' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Saved.').waitFor();
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'Language and theme' }).waitFor();

  const device = await app.open('/secure/preferences/depth-levels');
  await signIn(device, 'sara');
  await expect.poll(() => device.getByRole('button', { name: 'Five' }).getAttribute('aria-pressed')).toBe('true');
});
