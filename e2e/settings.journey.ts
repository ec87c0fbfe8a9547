/*
 * Changes settings through their pages and then looks for the effect where it counts: on a second
 * page signed in afterwards, on the device that was signed out, or in the same form after a
 * refresh. The notes of success are awaited before another page is opened, so that a login does
 * not overtake the saving. Codes that a customer would receive are read through app.control, and
 * the newest is taken. Wrong codes and passwords come before the right ones, so each form must
 * also recover from a refusal.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { LOGIN_PASSWORD } from '../tools/browser/development-users';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { journey } from './journey';
import { putOffNotices } from './notices';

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
  // The button can be there before the saved value is, so its state is polled instead of being
  // read once.
  await expect.poll(() => device.getByRole('button', { name: 'Five' }).getAttribute('aria-pressed')).toBe('true');
});

journey('a customer signs another of his devices out', async ({ app }) => {
  // Logs in first, so that there is another session to sign out when the list is opened.
  const phone = await app.login('omar');
  const page = await app.open('/secure/preferences/session');
  await signIn(page, 'omar');
  const sessions = page.locator('app-active-sessions-preference');
  await sessions.getByText('Active now').waitFor();
  // A click accepts only one match, so the list must offer this button for the other device alone
  // and not for the session in use.
  await sessions.getByRole('button', { name: 'Sign out' }).click();
  const code = page.getByRole('dialog').getByRole('textbox');
  await code.fill('0');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await page.getByText('Wrong code').waitFor();
  const { codes } = (await app.control('read', { user: 'omar' })) as { codes: { text: string }[] };
  // Without any code the field would be filled with nothing, and the wait for the success below
  // would fail.
  await code.fill(codes.at(-1)?.text ?? '');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await page.getByText('The device has been signed out.').waitFor();
  // The phone is not touched: it has to return to the login by itself once its session is ended.
  await phone.locator('input[type=password]').waitFor();
  await expect.poll(() => sessions.getByRole('button', { name: 'Sign out' }).count()).toBe(0);
});

journey('a customer changes his login password, and from then on only the new one works', async ({ app }) => {
  // Fills the numbered fields in order, the first password into #password-1 and so on: the current
  // one, the new one and its repetition. Enter then goes to the field filled last, which still has
  // the focus.
  const type = async (page: Page, ...passwords: readonly string[]) => {
    for (const [index, password] of passwords.entries()) await page.locator(`#password-${index + 1}`).fill(password);
    await page.keyboard.press('Enter');
  };
  const page = await app.open('/secure/preferences/security');
  await signIn(page, 'nina');
  await putOffNotices(page); // one that comes meanwhile would take the Enter
  await type(page, LOGIN_PASSWORD, 'new', 'new');
  // The selector matches only once the refused form has put the focus on the new password. The
  // attribute gives the id of the element with the rules, in which at least one must be marked as
  // missing.
  const rules = await page.locator('#password-2:focus').getAttribute('aria-describedby');
  const missing = page.locator(`#${rules ?? ''}`).getByRole('img', { name: 'Missing' });
  await missing.first().waitFor();
  // The new password keeps the rules, as its acceptance below shows, so the wrong current one is
  // all that is left to refuse.
  await type(page, 'Wrong-123', 'New-5678', 'New-5678');
  await page.getByText('The current login password is wrong').waitFor();
  await type(page, LOGIN_PASSWORD, 'New-5678', 'New-5678');
  await page.getByText('Your password has been changed.').waitFor();

  const device = await app.open('/');
  // Typed by hand because this login has to fail. The same page then enters with the new password,
  // which shows that the refusal was for the old one and not for the user.
  await device.locator('input[name=username]').fill('nina');
  await device.locator('input[name=password]').fill(LOGIN_PASSWORD);
  await device.keyboard.press('Enter');
  await device.getByText('Wrong user name or password').waitFor();
  await signIn(device, 'nina', 'New-5678');
});

journey(
  'new orders begin as the customer has chosen, until he gives his settings their defaults again',
  async ({ app }) => {
    const ticketOf = (page: Page) => page.locator('app-one-stop-trading');
    const page = await app.open('/secure/preferences/order-ticket');
    await signIn(page, 'sara');
    await page.getByLabel('Leave the quantity empty').uncheck();
    await page.getByRole('combobox', { name: 'Quantity' }).first().click();
    await page.getByRole('option', { name: 'A value' }).click();
    await page.getByRole('textbox', { name: 'Value' }).fill('500');
    await page.getByRole('button', { name: 'Save' }).click();
    await page.getByText('Saved.').waitFor();

    const device = await app.login('sara');
    // The name of the field tells as much as its content: it is called Value only while orders
    // begin with an amount of money, and the last login must find Quantity in its place.
    const value = ticketOf(device).getByRole('textbox', { name: 'Value' });
    // Typed as 500, the amount appears in the ticket with three decimals.
    await expect.poll(() => value.inputValue()).toBe('500.000');
    await device.goto('/secure/preferences/general');
    await signIn(device, 'sara');
    await device.getByRole('button', { name: 'Reset settings' }).click();
    // The page and the dialog name their buttons alike, so the second click is confined to the
    // dialog.
    await device.getByRole('alertdialog').getByRole('button', { name: 'Reset settings' }).click();
    await device.getByText('Saved.').waitFor();

    const last = await app.login('sara');
    await ticketOf(last).getByRole('textbox', { name: 'Quantity' }).waitFor();
  },
);

journey(
  'a customer confirms another mobile number, and no answer takes away what he types meanwhile',
  async ({ app }) => {
    const page = await app.open('/secure/preferences/cust-service');
    await signIn(page, 'sara');
    const mobile = page.getByLabel('Mobile number');
    // Each number loses its international prefix: 00966 leaves nine digits, +965 leaves eight.
    // Arabic digits are understood as well and stay in the script in which they were typed.
    for (const [typed, written] of [
      ['00966501234567', '501234567'],
      ['٠٠٩٦٦٥٠١٢٣٤٥٦٧', '٥٠١٢٣٤٥٦٧'],
      ['+96550009999', '50009999'],
    ] as const) {
      await mobile.fill('');
      // Sent key by key, because the field rewrites its content while the customer types; filling
      // it at once would skip the states in between.
      await mobile.pressSequentially(typed);
      // Spaces are taken out before comparing, so the grouping of the digits does not matter.
      await expect.poll(async () => (await mobile.inputValue()).replaceAll(' ', '')).toBe(written);
    }
    // Typed but not saved before the confirmation starts: neither the answers about the code nor
    // the refresh further down may take it away.
    await page.getByLabel('Job title').fill('Baker');
    await page.getByRole('button', { name: 'Confirm', exact: true }).click();
    await page.getByText('A code was sent to').waitFor();
    const send = page.getByRole('button', { name: 'Send', exact: true });
    // Noted before the wrong code is sent. The message about it must not shift the button, or a
    // second click would miss; position and size are both compared.
    const place = await send.boundingBox();
    const { codes } = (await app.control('read', { user: 'sara' })) as { codes: { text: string }[] };
    await page.getByLabel('Code', { exact: true }).fill('012345');
    await send.click();
    await page.getByText('The code is wrong. No code received?').waitFor();
    expect(await send.boundingBox()).toEqual(place);
    // The text begins with the code, so its first word is all that is typed.
    await page.getByLabel('Code', { exact: true }).fill(codes.at(-1)?.text.split(' ')[0] ?? '');
    await send.click();
    await expect.poll(() => page.getByText('Confirmed').count()).toBe(2);
    await page.getByRole('button', { name: 'Refresh' }).click();
    await expect.poll(() => page.getByLabel('Job title').inputValue()).toBe('Baker');
    await page.getByRole('button', { name: 'Save' }).click();
    await page.getByText('Saved.').waitFor();
    expect(await findBarriers(page, 'app-preferences')).toEqual([]);
  },
);
