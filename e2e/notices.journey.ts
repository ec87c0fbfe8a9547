/*
 * Huda signs in twice on a day when one of her options expires. The first time she meets a
 * consent, then the expiring options, then the events of her companies, and answers them in this
 * order. The second time the options are waited for without another consent.
 */
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';
import { companyEvents } from './new-for-huda';
import { signOut } from './sign-out';

interface Books {
  readonly holdings: readonly { readonly expireDate?: string }[];
}

journey('a user reads what is new for him one after the other, and agrees only once', async ({ app }) => {
  const { holdings } = (await app.control('read', { user: 'huda' })) as Books;
  const expiry = holdings.find(({ expireDate }) => expireDate)?.expireDate ?? '';
  const page = await app.open('about:blank');
  // Has to be added before the first real address is opened, hence the blank page: it then runs
  // ahead of the application's own scripts. The clock starts at noon of the expiry day and goes on
  // from there.
  await page.context().addInitScript(
    day => {
      const [now, start] = [Date.now, Date.now()];
      Date.now = () => now() - start + Date.parse(day);
    },
    `${expiry.slice(0, 10)}T12:00:00`,
  );
  await page.goto('/');
  await signIn(page, 'huda');

  // Read out whole: nobody agrees to what he hasn't heard.
  const consent = page.getByRole('alertdialog', { name: 'عمق السوق متاح الآن' });
  const textId = await consent.getAttribute('aria-describedby');
  expect(await consent.locator(`[id="${textId ?? ''}"]`).innerText()).not.toBe('');
  await page.keyboard.press('Enter'); // meant for what the user was typing
  await page.keyboard.press('Escape'); // it wants an answer
  await consent.getByRole('button', { name: 'أوافق' }).click();
  const notice = page.getByRole('dialog');
  await notice.getByText('خيارات تنتهي قريبًا').waitFor();
  // "Today", because the page's clock stands on the day of expiry.
  expect(await notice.locator('tbody td').last().innerText()).toBe('اليوم');
  await notice.getByRole('button').click();
  await companyEvents(page).getByRole('button', { name: 'إغلاق' }).click();
  await notice.waitFor({ state: 'detached' });

  await signOut(page, 'تسجيل الخروج');
  await signIn(page, 'huda');
  await notice.getByText('خيارات تنتهي قريبًا').waitFor();
});
