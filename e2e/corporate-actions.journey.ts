import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { App } from './app';
import { journey } from './journey';
import { message } from './message';
import { companyEvents, readFirstNotices } from './new-for-huda';
import { PHONE } from './phone';
import { signOut } from './sign-out';

const PATIENCE_SECONDS = 12;

const list = (page: Page) => page.locator('app-corporate-actions-list');
const row = (page: Page, symbol: string) => list(page).locator('.ag-row', { hasText: symbol });
const options = (page: Page) => page.getByRole('dialog').getByRole('radio');
const quantity = (page: Page) => page.getByRole('dialog').locator('app-field input');
const send = (page: Page) => page.getByRole('dialog').locator('.dialog__actions button').last();

/** Huda signs in for the first time today. */
async function enter(app: App, view?: object): Promise<Page> {
  await app.control('reset', { seed: 1 });
  const page = await app.login('huda', view);
  await readFirstNotices(page);
  return page;
}

async function faultsOf(app: App, user: string): Promise<unknown> {
  return ((await app.control('read', { user })) as { readonly faults: unknown }).faults;
}

for (const [place, view] of [
  ['at a desk', {}],
  ['on a phone', PHONE],
] as const) {
  journey(`a holder meets what is new, chooses, and changes the choice in time, ${place}`, async ({ app }) => {
    const page = await enter(app, view);
    const notice = companyEvents(page);
    await notice.locator('.ag-row', { hasText: '1010' }).waitFor();
    expect(await findBarriers(page, 'mat-dialog-container')).toEqual([]);
    await notice.getByRole('button', { name: 'عرض إجراءات الشركات' }).click();

    await row(page, '1010').getByRole('button').dblclick();
    await options(page).last().check();
    await quantity(page).fill('177'); // two for each hundred
    await send(page).click();
    await message(page).getByText('الكمية أعلى من استحقاقك').waitFor();
    expect(await findBarriers(page, 'mat-dialog-container')).toEqual([]);
    await quantity(page).fill('١٠٠');
    await send(page).dblclick();
    await row(page, '1010').getByText('معلّق').waitFor();

    await row(page, '1010').getByRole('button', { name: 'تغيير' }).waitFor();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    // A phone has no keyboard; at a desk it is still in the row.
    if (view === PHONE) await row(page, '1010').getByRole('button', { name: 'تغيير' }).click();
    else await page.keyboard.press('Enter');
    expect([await options(page).last().isChecked(), await quantity(page).inputValue()]).toEqual([true, '100']);
    await options(page).first().check();
    await send(page).click();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    await row(page, '1010').getByRole('button', { name: 'تغيير' }).click();
    await expect.poll(() => options(page).first().isChecked()).toBe(true);
    await page.keyboard.press('Escape');
    expect(await faultsOf(app, 'huda')).toEqual([]);
  });
}

journey('what was looked at today does not come again after the next login', async ({ app }) => {
  const page = await enter(app);
  await page.getByRole('button', { name: 'عرض إجراءات الشركات' }).click();
  await row(page, '1010').waitFor();
  await signOut(page, 'تسجيل الخروج');
  await signIn(page, 'huda');
  await readFirstNotices(page);
  await page.locator('[data-settled=true]').waitFor({ state: 'attached' });
  await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
});

journey('whatever becomes of the answer, the list tells what the brokerage has noted', async ({ app }) => {
  app.hasOwnClock = true;
  const page = await app.open('/secure/corporate-actions');
  await app.control('refuse', { type: '3/60', times: 1, reason: 'The back office is closed' });
  await signIn(page, 'sara');
  await list(page).getByText('The back office is closed').waitFor();
  await list(page).getByRole('button', { name: 'Try again' }).click();
  await row(page, '1010').waitFor();
  expect(await findBarriers(page, 'app-corporate-actions-list')).toEqual([]);

  const choose = async () => {
    await row(page, 'ACME').getByRole('button').click();
    await options(page).last().check();
    await quantity(page).fill('20');
    await send(page).click();
  };
  await app.control('refuse', { type: '4/17', times: 1, reason: 'The register is closed' });
  await choose();
  await message(page).getByText('The register is closed').waitFor();
  await row(page, 'ACME').getByText('Not chosen').waitFor();

  await app.control('lose', { type: '4/117', times: 1 });
  await choose();
  await app.passTime(page, PATIENCE_SECONDS);
  await message(page).getByText('has not confirmed your choice yet').waitFor();
  await row(page, 'ACME').getByText('Pending').waitFor();
  expect(await faultsOf(app, 'sara')).toEqual([]);
});

journey('who asks to be told of events meets them after the next login', async ({ app }) => {
  await app.control('reset', { seed: 1 });
  const page = await app.open('/secure/preferences/notifications');
  await signIn(page, 'sara');
  const notices = page.locator('app-corporate-action-settings');
  for (const name of ['One week before', 'After signing in']) await notices.getByLabel(name).check();
  await notices.getByRole('button', { name: 'Save' }).click();
  await message(page).getByText('Saved').waitFor();
  await signOut(page);
  await signIn(page, 'sara');
  await page.getByRole('dialog').locator('.ag-row', { hasText: 'ACME' }).waitFor();
});
