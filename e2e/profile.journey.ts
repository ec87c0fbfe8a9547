/*
 * Walks through the stock profile in a real browser and checks that figures, tabs and address
 * belong to the same company. Answers are refused or delayed through app.control just before the
 * step that asks for them, so the order of these lines matters. Each change of company ends in
 * expectCompany, which waits until the input, the address and the active tab agree. Only then are
 * cards and figures read.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';
import { PHONE } from './phone';

const tab = (page: Page, name: string): Locator => page.locator('app-tab-bar').getByRole('button', { name });
const card = (page: Page, title: string): Locator => page.locator('app-analysis-card', { hasText: title });

/** Strip, head and address. */
async function expectCompany(page: Page, symbol: string): Promise<void> {
  // The input and the address are polled because they change at different moments after a search;
  // a single read could still find the former company.
  const field = page.locator('app-us-stock-header-page input').first();
  await expect.poll(() => field.inputValue()).toBe(symbol);
  await expect.poll(() => page.url()).toContain(`symbolCode=${symbol}`);
  await page.locator('app-workspace-tabs .active', { hasText: symbol }).first().waitFor();
}

journey('the profile of a company names it everywhere, whoever is looked for and whatever fails', async ({ app }) => {
  const page = await app.open('/secure/stock-profile?exchangeCode=NSDQ&symbolCode=ACME');
  await signIn(page, 'sara');
  await card(page, 'Key statistics').getByText('Price to earnings').waitFor();
  await expectCompany(page, 'ACME');

  // One refusal only: the card of 1010 fails and offers "Try again", and the second request gets
  // through. It has to be set before Enter, which starts the requests.
  await app.control('refuse', { type: '42', times: 1 });
  await page.locator('app-us-stock-header-page input').first().fill('1010');
  await page.keyboard.press('Enter');
  await expectCompany(page, '1010');
  await card(page, 'Financial statements').getByRole('button', { name: 'Try again' }).click();
  await card(page, 'Financial statements').getByText('Net income').waitFor();

  await card(page, 'Corporate actions').getByRole('button', { name: 'More' }).click();
  // The currency tells whose dividends are shown: "fils" for 1010 here, "USD" once ACME is back.
  // Without that change the card would still hold the rows of the former company.
  await card(page, 'Dividends').getByText('fils').first().waitFor();
  await expectCompany(page, '1010');
  await page.locator('app-us-stock-header-page input').first().fill('ACME');
  await page.keyboard.press('Enter');
  await expectCompany(page, 'ACME');
  await card(page, 'Dividends').getByText('USD').first().waitFor();
});

journey('what is known of one company never stands under the name of another', async ({ app }) => {
  const RESEARCH = '99/14';
  const MAKES_LOSSES = 'AMS';
  const WITHOUT_ANALYSTS = 'ALGA';
  // Prices stand still, since figures read now are compared as text at the end of the journey.
  await app.control('market', { rate: 0 });
  const page = await app.open('/secure/stock-profile?exchangeCode=NSDQ&symbolCode=ACME');
  const show = async (symbol: string) => {
    await page.locator('app-us-stock-header-page input').first().fill(symbol);
    await page.keyboard.press('Enter');
    await expectCompany(page, symbol);
  };
  const valuation = card(page, 'Price to book');
  await signIn(page, 'sara');
  await valuation.waitFor();
  // The reference for the last step: the same texts have to come back after two other companies
  // were shown.
  const figures = await valuation.locator('app-ratio-value-cell').allInnerTexts();

  await app.control('delay', { type: RESEARCH, times: 1, ms: 3000 });
  await show(MAKES_LOSSES);
  // Deliberately not polled. The new figures are held back for 3000 ms, so the card must already
  // be gone when the head names AMS; waiting here would also accept old figures that vanish late.
  expect(await valuation.count()).toBe(0);
  // This comes with the delayed answer and shows that the card returns with content of its own.
  await valuation.getByText('n.m.').waitFor();

  // A refusal and an empty answer must look different: first the card offers another try, then it
  // says that nobody follows ALGA.
  await app.control('refuse', { type: RESEARCH, times: 1 });
  await show(WITHOUT_ANALYSTS);
  await card(page, 'Analyst rating').getByRole('button', { name: 'Try again' }).click();
  await card(page, 'Analyst rating').getByText('No analysts follow this company.').waitFor();

  await show('ACME');
  await tab(page, 'Key ratios').click();
  await expect.poll(() => valuation.locator('.strong').allInnerTexts()).toEqual(figures);
});

journey('a peer has the same figures in its own profile, and each open profile its own name', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.open('/secure/stock-profile?exchangeCode=NSDQ&symbolCode=ACME');
  // Restricted to the visible list, because several profiles are open in tabs and a hidden one may
  // have rows of its own.
  const peers = page.locator('app-us-peers-list:visible .ag-row');
  const figuresOf = async (name: string) => {
    const row = peers.filter({ hasText: name });
    const cells = ['score', 'consensus', 'technical', 'PERatio', 'PBRatio', 'DY', 'valuationRatio'];
    // The texts keep the order of the column names, so two results can be compared directly.
    // innerText insists on a single match, so the name has to pick out exactly one row.
    return Promise.all(cells.map(cell => row.locator(`[col-id=${cell}]`).innerText()));
  };
  await signIn(page, 'sara');
  await tab(page, 'Peers').click();
  // Index 1 is the second row. The first belongs to the company of the profile itself, as is
  // expected of the peer further down.
  const name = await peers.nth(1).locator('[col-id=name]').innerText();
  const figures = await figuresOf(name);

  await peers.nth(1).click();
  // Without this wait the symbol could be read from the address of ACME, which stays until the
  // navigation is done.
  await page.waitForURL(address => !address.search.includes('ACME'));
  const peer = new URL(page.url()).searchParams.get('symbolCode') ?? '';
  await expectCompany(page, peer);
  await expect.poll(() => peers.first().locator('[col-id=name]').innerText()).toBe(name);
  // The row now stands in the peer's own list, yet all seven cells must read as they did in the
  // list of ACME.
  expect(await figuresOf(name)).toEqual(figures);

  await page.locator('app-workspace-tabs').getByText('ACME', { exact: true }).first().click();
  await expectCompany(page, 'ACME');
  await page.locator('app-us-stock-header-page input').first().fill('WRLD');
  await page.keyboard.press('Enter');
  await expectCompany(page, 'WRLD');
  // A company without peers has no such tab. Polled, as the tab of ACME may take a moment to go.
  await expect.poll(() => tab(page, 'Peers').count()).toBe(0);
});

journey('on a phone the profile is the page of the symbol', async ({ app }) => {
  const page = await app.open('/secure/fd-pages/1010.GLF', PHONE);
  await signIn(page, 'sara');
  // The address asked for names the symbol in its path, "1010.GLF"; the phone page carries it as
  // symbolCode=1010.
  await page.waitForURL('**/stock-profile/mobile/fundamental?*symbolCode=1010*');
  await card(page, 'Ratios beside the sector').getByText('Dividend yield').waitFor();
  await tab(page, 'Research').tap();
  await card(page, 'Open recommendation').getByText('Stop loss').waitFor();
});
