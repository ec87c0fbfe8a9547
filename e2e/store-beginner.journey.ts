/*
 * Leads a beginner from the questions about risk to a fund, a purchase and a monthly payment, and
 * back out of the payment. Each step hands on what the next one needs: the risk class chooses the
 * filter, the profile of the fund gives the smallest amount and the name, and the name finds the
 * fund again among payments and holdings. Clicks beside the open dialog and form are mixed in, and
 * what was chosen or typed must survive them. Tickets and forms have to disappear before the
 * journey goes on.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { goTo } from './go-to';
import { journey } from './journey';
import { message } from './message';
import { putOffNotices } from './notices';
import { sendOrder } from './send-order';

/** The brokerage sells it to nobody of the beginner's nationality. */
const CLOSED_FUND = 'America Fund B';

/** Nobody loses by it what he has chosen or typed. */
async function clickBeside(page: Page): Promise<void> {
  // A point near the top left corner of the window, outside the open dialog or form.
  await page.mouse.click(5, 5);
}

/** By the middle one of the answers; gives the name of his class. */
async function answerQuestions(page: Page): Promise<string> {
  await page.getByRole('button', { name: 'Answer the questions' }).click();
  const questions = page.getByRole('dialog');
  const onwards = questions.getByRole('button', { name: 'Next' });
  // This first step leaves the introduction; the questions begin only after it.
  await onwards.click();
  for (let number = 1; number <= 5; number++) {
    // Without this wait the choice could still fall on the question before.
    await questions.getByText(`Question ${number} of 5`).waitFor();
    await questions.getByRole('radio').nth(1).check();
    // Between choice and Next on purpose: if it closed the dialog or dropped the answer, the next
    // question would not come.
    await clickBeside(page);
    await onwards.click();
  }
  await questions.getByRole('button', { name: 'Finish' }).click();
  const answer = await questions.getByText('Your risk class is').innerText();
  await questions.getByRole('button', { name: 'Close' }).last().click();
  // Takes what stands between the colon and the last full stop, so an ending like ": Medium."
  // gives Medium. A sentence of another form gives an empty name, for which findFund would find no
  // checkbox.
  return /: (.+)\./.exec(answer)?.[1] ?? '';
}

/** Opens the best of the funds that suit him. */
async function findFund(page: Page, risk: string): Promise<Locator> {
  await goTo(page, '/secure/store/funds');
  await page.getByRole('button', { name: 'Filter' }).click();
  const all = page.getByText('30 products');
  await all.waitFor();
  await page.getByRole('checkbox', { name: risk, exact: true }).check();
  // The full count has to go away before a card is chosen, or the first one could still come from
  // the unfiltered list.
  await all.waitFor({ state: 'detached' });
  await page.locator('app-store-item-card').filter({ hasNotText: CLOSED_FUND }).first().click();
  return page.locator('app-layout-store-profile');
}

async function buy(page: Page, profile: Locator, amount: string): Promise<void> {
  await profile.getByRole('button', { name: 'Buy', exact: true }).click();
  const ticket = page.locator('app-fund-order-ticket');
  await ticket.getByLabel('Amount to invest').fill(amount);
  await sendOrder(ticket);
  await message(page).getByText('has been received').waitFor();
  // The ticket must be gone before payEveryMonth uses the same profile again.
  await ticket.waitFor({ state: 'detached' });
}

async function payEveryMonth(page: Page, profile: Locator, amount: string): Promise<void> {
  await profile.getByRole('button', { name: 'Invest regularly' }).click();
  const form = page.locator('app-recurring-payment-creation');
  await form.getByRole('textbox', { name: 'Amount' }).fill(amount);
  await form.getByRole('combobox', { name: 'Frequency' }).click();
  await page.getByRole('option', { name: 'Monthly', exact: true }).click();
  const total = form.locator('.total dd');
  // The total has to be more than the amount, not equal to it, so a sum that is still without
  // charges keeps the poll waiting.
  await expect.poll(async () => amountOf(await total.innerText())).toBeGreaterThan(Number(amount)); // with the charges
  expect(await findBarriers(page, 'app-recurring-payment-creation')).toEqual([]);
  // Comes after the amount and frequency are set; the button below is found only if it still says
  // every month.
  await clickBeside(page);
  await form.getByRole('checkbox').check();
  await form.getByRole('button', { name: /Invest .* every month/ }).click();
  await message(page).getByText('has been set up').waitFor();
  await form.waitFor({ state: 'detached' });
}

journey(
  'a beginner learns his risk class, buys a fund that suits him, and pays into it until he stops',
  async ({ app }) => {
    await app.control('market', { rate: 0 });
    const page = await app.login('rest');
    await putOffNotices(page);
    await goTo(page, '/secure/store/overview');
    // The argument is evaluated first, so the questions are answered before the list of funds is
    // opened.
    const profile = await findFund(page, await answerQuestions(page));
    const smallest = profile.locator('dl > div', { hasText: 'Minimum investment' }).locator('dd');
    // Turns the formatted minimum into plain digits that can be typed, and the same amount serves
    // both the purchase and the payments.
    const amount = String(amountOf(await smallest.innerText()));
    const name = await profile.locator('h1').innerText();

    await buy(page, profile, amount);
    await payEveryMonth(page, profile, amount);
    // Stands after both orders and before the portfolio is opened, which can show the fund only
    // once the purchase has been carried out.
    await app.control('clock', { shift: 16_000 }); // the house carries out investments some seconds after they were ordered

    await goTo(page, '/secure/trade-requests/requests/recurring');
    const payment = page.locator('app-recurring-payments .ag-row', { hasText: name });
    await payment.getByRole('button', { name: 'Cancel' }).click();
    await page.getByRole('button', { name: 'Stop the payments' }).click();
    // This text appears only when the list is empty, so the payment set up above must have been
    // the only one.
    await page.getByText('You have no recurring payments yet').waitFor();
    await goTo(page, '/secure/portfolio?directlyNavigateTab=wealth');
    await page.locator('app-wealth-portfolio-grid .ag-row', { hasText: name }).waitFor();
  },
);
