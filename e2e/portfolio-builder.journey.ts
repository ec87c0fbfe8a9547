/*
 * Takes customers through building a portfolio from markets or from single shares, past its
 * expected performance, to buying it, keeping it as virtual or selling it. The helpers hold the
 * steps that the journeys share: enter resets the data and opens the builder, lookAhead passes the
 * performance step, and invest confirms the order. Beside the page, the journeys use app.control
 * to read the books, refuse or lose messages and move the clock, so they can compare what the
 * customer sees with what was booked.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { findBarriers } from './accessibility';
import { amountOf } from './amount-of';
import { App } from './app';
import { goTo } from './go-to';
import { journey } from './journey';
import { message } from './message';
import { putOffNotices } from './notices';
import { closeIntroductions } from './portfolio-page';

/**
 * Draft requests are refused by this path, where the other refusals name a message type such as
 * 1/1007.
 */
const DRAFTS = '/rovo/15/1';
/** The house buys and sells such portfolios some seconds after they were ordered. */
const CARRIED_OUT = { shift: 16_000 };

/**
 * The part of the answer to 'read' that is used here; the answer is cast to this type and not
 * checked at run time.
 */
interface Books {
  readonly codes: readonly { readonly text: string }[];
  readonly summaries: readonly { readonly securityAccountNumber: string; readonly balance: number }[];
  readonly faults: readonly string[];
}

/**
 * The same button ends the steps of the builder, so one locator serves whichever step is open.
 */
const goOn = (page: Page): Locator => page.locator('app-step-end .btn--primary');
const built = (page: Page, name: string): Locator => page.locator('app-built-portfolios .ag-row', { hasText: name });

/** For the first time, whatever was done before. */
async function enter(app: App, user = 'nina'): Promise<Page> {
  // The reset comes before the login, so that the page never shows what an earlier journey left. A
  // market rate of 0 keeps prices still, without which cost and proceeds could not be compared to
  // the dollar.
  await app.control('reset', { seed: 1 });
  await app.control('market', { rate: 0 });
  const page = await app.login(user);
  await putOffNotices(page);
  await closeIntroductions(page);
  await goTo(page, '/secure/investment-portfolio-builder');
  await page.getByRole('button', { name: 'Accept', exact: true }).click();
  return page;
}

/** Leads past the expected performance to the details. */
async function lookAhead(page: Page): Promise<void> {
  // Waits for the text of the performance step first: the button to go on looks the same on the
  // step before, and would be pressed there a second time.
  await page.getByText('Number of holdings').waitFor();
  await goOn(page).click();
  await page.locator('app-portfolio-rings dd').first().waitFor();
}

/**
 * Adds the weights of the first list of shares as they are written, for example 40, 35 and 25 to
 * 100. An empty list gives 0, which fails the comparison with 100.
 */
async function sumOfWeights(page: Page): Promise<number> {
  const weights = await page.locator('app-shares').first().locator('dd').allInnerTexts();
  return weights.reduce((sum, text) => sum + amountOf(text), 0);
}

/** Her dollars, once the books are in order. */
async function dollars(app: App): Promise<number> {
  const { faults, summaries } = (await app.control('read', { user: 'nina' })) as Books;
  // The balance is worth comparing when the books report no faults, so this is checked at each
  // reading, before and after a trade.
  expect(faults).toEqual([]);
  // If the account is missing, NaN fails both the greater-than and the close-to checks, where a 0
  // could pass for a spent balance.
  return summaries.find(({ securityAccountNumber }) => securityAccountNumber === 'S1303')?.balance ?? NaN;
}

async function invest(page: Page): Promise<void> {
  await page.locator('form.invest button[type=submit]').click();
  const confirmation = page.getByRole('dialog');
  const password = confirmation.getByLabel('Trading password');
  // isVisible answers at once without waiting, so the dialog must have drawn its button before
  // anyone asks whether it wants the password. It is filled in when asked for, which lets the same
  // helper serve a repeated order.
  await confirmation.getByRole('button', { name: /^Invest / }).waitFor();
  if (await password.isVisible()) await password.fill('Trade1234');
  await confirmation.getByRole('button', { name: /^Invest / }).click();
}

/** Exchanges half of what he has. */
async function moveToDollars(app: App, page: Page): Promise<void> {
  const form = page.locator('app-money-form');
  // The form can be filled once a dollar account stands as the target; before that the amount
  // would have no place to go.
  await form.getByRole('combobox', { name: 'To account' }).filter({ hasText: 'USD' }).waitFor();
  await form.getByLabel(/^Amount/).fill('500');
  for (const name of ['I agree', 'I authorise']) await form.getByRole('checkbox', { name }).check();
  await form.locator('button[type=submit]').click();
  // The code that confirms the transfer is read from the books of this customer, as there is no
  // message to open. Waiting for exactly one code makes sure that the first entry is the one for
  // this transfer.
  const codes = async () => ((await app.control('read', { user: 'empty' })) as Books).codes;
  await expect.poll(async () => (await codes()).length).toBe(1);
  const confirmation = page.getByRole('dialog');
  await confirmation.locator('#transferCode:focus').waitFor(); // else the window takes the focus while he types
  await confirmation.locator('#transferCode').fill((await codes())[0]?.text ?? '');
  await confirmation.getByLabel('Trading password').fill('Trade1234');
  await confirmation.getByRole('button', { name: 'Continue' }).click();
  await page.getByText('Your transfer is done').waitFor();
}

journey('a portfolio is bought once, also when its answers are lost, and sold for what it cost', async ({ app }) => {
  const page = await enter(app);
  const before = await dollars(app);
  await page.getByRole('button', { name: 'From markets and sectors' }).click();
  await page.getByText('Choose', { exact: true }).last().click();
  // After "Choose" nothing is ticked yet, so the step must not let her go on.
  expect(await goOn(page).isDisabled()).toBe(true);
  await page.getByRole('checkbox', { name: 'Health care' }).check();
  expect(await findBarriers(page, 'app-portfolio-builder-universe')).toEqual([]);
  await goOn(page).click();
  await lookAhead(page);
  // Six digits mean that the sum may miss 100 by less than 0.0000005, so the written weights have
  // to add up without a rounding gap.
  expect(await sumOfWeights(page)).toBeCloseTo(100, 6);

  await page.getByLabel(/^Amount/).fill('5000');
  await page.getByRole('checkbox', { name: 'I agree' }).check();
  // The first order is refused and must show its reason; the second is accepted while its answer
  // gets lost. Each of the two applies once, and they name different message types, so neither
  // uses up the other.
  await app.control('refuse', { type: '1/1007', times: 1, reason: 'Not today' });
  await invest(page);
  await message(page).getByText('Not today').waitFor();
  await app.control('lose', { type: '1/1107', times: 1 });
  await invest(page);
  const row = built(page, 'Health care');
  await row.waitFor();
  expect(page.url()).toContain('advanced-portfolio'); // where the menu leads too
  await row.getByRole('button').click();
  await page.getByText('Orders', { exact: true }).last().click();
  const orders = page.locator('app-portfolio-orders .ag-row');
  await orders.filter({ hasText: 'Pending' }).first().waitFor();
  // Moving the clock replaces a real wait for the house to trade. The pending orders have to be
  // seen first, since they turn to filled after this.
  await app.control('clock', CARRIED_OUT);
  await orders.filter({ hasText: 'Filled' }).first().waitFor();
  await page.keyboard.press('Escape');
  await row.filter({ hasText: 'Real money' }).filter({ hasText: 'Held' }).waitFor();
  // Two orders were sent and one of them got no answer, yet a single portfolio may stand in the
  // list.
  expect(await row.count()).toBe(1);
  // Of the 5000 ordered more than 4500 must have left the account, which leaves room for a
  // remainder that was not spent.
  expect(before - (await dollars(app))).toBeGreaterThan(4500);

  await row.getByRole('button').click();
  await page.getByText('Explore', { exact: true }).click();
  // Prices have stood still since the purchase, so the gain is zero; the optional character before
  // it lets a sign through.
  await page.getByText(/Your own gain or loss since then: .?0\.00 USD/).waitFor();
  await page.getByRole('button', { name: 'Built portfolios' }).click();

  await row.getByRole('button').click();
  await page.getByText('Sell portfolio', { exact: true }).click();
  await page.getByLabel('Trading password').fill('Trade1234');
  await page.locator('.dialog__actions').getByRole('button', { name: 'Sell portfolio' }).click();
  await row.getByText('Being sold').waitFor();
  await app.control('clock', CARRIED_OUT);
  await row.waitFor({ state: 'detached' });
  await message(page)
    .getByText(/Health care.? has been sold\. What each share has brought/)
    .waitFor();
  // Zero digits allow a difference of less than half a dollar, so the sale has to bring back
  // practically the whole price.
  expect(await dollars(app)).toBeCloseTo(before, 0);
});

journey('who gets no draft reads so, and keeps the one that comes as a virtual portfolio', async ({ app }) => {
  const page = await enter(app);
  // The draft is refused on purpose below, so what matches 503 or the path of drafts is allowed in
  // this journey.
  app.watch.allow(/503|rovo/);
  // Runs twice: the first request meets the single refusal, the second gets its draft. The count
  // of three is awaited because going on earlier could send a selection that is still incomplete.
  const draft = async () => {
    await page.getByRole('button', { name: 'From sharia-compliant shares' }).click();
    const rows = page.locator('app-sharia-investment-universe .ag-row');
    for (const index of [0, 1, 2]) await rows.nth(index).click();
    await page.getByText('3 selected').waitFor();
    await goOn(page).click();
  };
  await app.control('refuse', { type: DRAFTS, times: 1 });
  await draft();
  await page.getByText('there is no portfolio yet and nothing was invested').waitFor();
  await draft();
  await lookAhead(page);
  expect(await sumOfWeights(page)).toBeCloseTo(100, 6);
  await page.getByText('Virtual', { exact: true }).click();
  await page.getByRole('button', { name: /^Keep as virtual/ }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  // Nobody typed a name, so the new portfolio is found by the ending that a name made from several
  // shares carries.
  await built(page, ' & ...').filter({ hasText: 'Virtual' }).waitFor();
});

journey(
  'who has neither dollars nor an account for them gets both on the way, and finds his draft again',
  async ({ app }) => {
    const page = await enter(app, 'empty');
    await page.getByRole('button', { name: 'From markets and sectors' }).click();
    // Nothing is chosen here, unlike in the first journey: the step lets him go on with the choice
    // it starts with.
    await goOn(page).click();
    await lookAhead(page);
    await page.getByRole('button', { name: 'Create', exact: true }).click();
    await page.getByRole('button', { name: 'Transfer fund without saving portfolio' }).click();
    // The transfer leads away from the builder without the portfolio being saved, so what is
    // offered after the return must come from the draft that was kept.
    await moveToDollars(app, page);
    await goTo(page, '/secure/investment-portfolio-builder');
    await page.getByRole('button', { name: 'Continue with your draft' }).click();
    // The draft opens at the expected performance again and not at the details, so that step has
    // to be passed a second time.
    await lookAhead(page);
    await page.getByRole('checkbox', { name: 'I agree' }).check();
    await invest(page);
    await built(page, 'Global').filter({ hasText: 'Being bought' }).waitFor();
    expect(((await app.control('read', { user: 'empty' })) as Books).faults).toEqual([]);
  },
);
