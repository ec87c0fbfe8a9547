/*
 * Checks on a phone that a ticket survives loading the page anew as what it was: an amendment, a
 * sale, a bracket for a holding, a bond purchase. Every journey logs in, calls begin, opens a
 * ticket through the pages, notes what it shows and calls reload. What appears afterwards is held
 * against what was there before. The reload goes through the login again, so nothing that lived
 * only in the memory of the page can help.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';
import { PHONE } from './phone';

/** Loading the page anew asks for the login. */
async function reload(page: Page): Promise<void> {
  await page.reload();
  await signIn(page, 'sara');
  await begin(page);
}

/**
 * Belongs after each login, also the one within reload, since a page loaded anew starts over.
 * Notices are put off only when the page reports itself ready.
 */
async function begin(page: Page): Promise<void> {
  await page.locator('[data-ready=true]').waitFor();
  await putOffNotices(page);
}

journey('a phone that loads the ticket of an amendment anew shows the order, and buys nothing', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  await begin(page);
  // Three orders that differ in state and kind of name; each pair has to be found together in one
  // row of the list.
  for (const [state, name] of [
    ['225', '1010'],
    ['Pending new', 'UTRS'],
    ['Queued', 'Straddle 99'],
  ] as const) {
    await goTo(page, '/secure/orders');
    const row = page.locator('app-order-list .ag-row').filter({ hasText: name }).filter({ hasText: state });
    await row.first().tap();
    const details = page.locator('app-order-detail');
    await details.getByRole('button', { name: 'Amend order' }).tap();
    // The details must be gone first. Otherwise the wait for them after the reload could be met by
    // the panel opened before it.
    await details.waitFor({ state: 'detached' });
    await page.locator('button[type=submit]', { hasText: 'Amend' }).waitFor();
    await reload(page);
    // After the reload the order itself is shown instead of a ticket, and amending it from there
    // leads to the same "Amend" button as before.
    await details.getByText(name).first().waitFor();
    await details.getByRole('button', { name: 'Amend order' }).tap();
    await page.locator('button[type=submit]', { hasText: 'Amend' }).waitFor();
  }
});

journey('a sale stays a sale when a phone loads its ticket anew', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  await begin(page);
  // The command alone doesn't tell the kind of order: "Buy" on the holding ALHI means buying to
  // cover, while WRLD is simply sold.
  for (const [name, command] of [
    ['ALHI', 'Buy'],
    ['WRLD', 'Sell'],
  ] as const) {
    await goTo(page, '/secure/portfolio');
    await page.locator('app-holdings-table .ag-row .sym', { hasText: name }).first().tap();
    await page.getByRole('dialog').getByRole('button', { name: command, exact: true }).tap();
    const button = page.locator('app-lite-order-ticket button[type=submit]');
    // Polled until the label is complete, because the text read next is the reference. The pattern
    // is anchored at both ends, so a plain "Buy ALHI" would not do.
    await expect.poll(() => button.innerText()).toMatch(/^(Buy to cover ALHI|Sell WRLD)$/);
    const text = await button.innerText();
    await reload(page);
    await expect.poll(() => button.innerText()).toBe(text);
  }
});

journey('take profit and stop loss stay with the holding when a phone loads their ticket anew', async ({ app }) => {
  // With moving prices the text of the ticket could differ after the reload for reasons of the
  // market.
  await app.control('market', { rate: 0 });
  const page = await app.login('sara', PHONE);
  await begin(page);
  await goTo(page, '/secure/portfolio');
  await page.locator('app-holdings-table .ag-row .sym', { hasText: 'WRLD' }).first().tap();
  await page.getByRole('dialog').getByRole('button', { name: 'Take profit / stop loss' }).tap();
  const ticket = page.locator('app-bracket-order form');
  // innerText leaves out what stands in input fields, so the value of the first one is read
  // separately.
  const read = async () => [await ticket.innerText(), await ticket.locator('input').first().inputValue()];
  await ticket.waitFor();
  const before = await read();
  await reload(page);
  await ticket.waitFor();
  expect(await read()).toEqual(before);
});

journey('a phone asks once whether a bond may be riskier than suits the customer', async ({ app }) => {
  const page = await app.login('sara', PHONE);
  await begin(page);
  const question = page.getByText('carries more risk');
  const submit = page.locator('app-fixed-income-order-ticket button[type=submit]');
  const confirmation = page.getByRole('button', { name: 'Send order' });
  await goTo(page, '/secure/bond-profile?exchangeCode=BOND&symbolCode=B10');
  await page.locator('app-fixed-income-profile-header').waitFor();
  await page.locator('main').getByRole('button', { name: 'Buy', exact: true }).tap();
  await question.waitFor();
  await page.getByRole('button', { name: 'Continue' }).tap();
  // The question was answered on the way to the ticket, so submitting leads straight to the
  // confirmation.
  await submit.tap();
  await confirmation.waitFor();
  await reload(page);
  await submit.tap();
  // The reload has dropped the answer: the ticket is back, but submitting asks again.
  await question.waitFor();
  // While the question is open there must be no way to send the order; the confirmation comes only
  // after "Continue".
  expect(await confirmation.count()).toBe(0);
  await page.getByRole('button', { name: 'Continue' }).tap();
  await confirmation.waitFor();
});
