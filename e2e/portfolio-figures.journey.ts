/*
 * Reads the same money on the account page, in the header and in the portfolio analysis, and
 * expects the figures to agree for customers reading English or Arabic. A Reader holds one page
 * with the texts of its language and finds amounts by their translated labels, so one set of steps
 * serves both languages. Its reading methods work on whatever page or tab is open, hence the order
 * of calls matters: choose a currency or open the analysis first, then read. Two further journeys
 * place orders through app.control and watch the account figures change.
 */
import { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { HoldingRecord } from '@protocol/trade/records';
import arabic from '../src/assets/localization/ar.json';
import english from '../src/assets/localization/en.json';
import { amountOf } from './amount-of';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';

/**
 * Keys come from the English texts. Since Reader takes a record with all of them, a key that the
 * Arabic file lacks fails the type check and not a journey.
 */
type Text = keyof typeof english.TRANSLATIONS.EN;

/** The languages in which they read. */
const customers = {
  sara: english.TRANSLATIONS.EN,
  huda: arabic.TRANSLATIONS.AR,
  nina: english.TRANSLATIONS.EN,
} as const;

/** Reads the same money on different pages, as a customer does who wonders whether they agree. */
class Reader {
  constructor(
    private readonly page: Page,
    private readonly texts: Readonly<Record<Text, string>>,
  ) {}

  private get analysis(): Locator {
    return this.page.locator('app-advanced-portfolio-layout');
  }

  /** The other pages follow it. */
  async chooseCurrency(currency: string): Promise<void> {
    await goTo(this.page, '/secure/account-details');
    // The portfolio page has a card made from the same element; the exclusion keeps the locator on
    // the account page's own one.
    const account = this.page.locator('app-account-summary-widget:not(app-portfolio-page *)');
    await this.choose(account.locator('.currency'), currency);
  }

  async choosePortfolio(name: RegExp): Promise<void> {
    await goTo(this.page, '/secure/account-details');
    await this.page.locator('app-account-summary-widget:not(app-portfolio-page *) [role=combobox]').first().click();
    await this.page.getByRole('option', { name }).click();
  }

  accountWorth(): Promise<number> {
    return this.accountFigure('NET_WORTH_OF_ALL');
  }

  /**
   * Looks the figure up by its label in the customer's language. It doesn't navigate, so the
   * account page has to be open, as chooseCurrency and choosePortfolio leave it.
   */
  accountFigure(name: Text): Promise<number> {
    const lines = this.page.locator('app-account-summary-widget:not(app-portfolio-page *) dl.facts div');
    return this.read(lines.filter({ hasText: this.texts[name] }).locator('dd'));
  }

  /**
   * The selector has a currency of its own, which is set before reading. Escape closes it again,
   * so that it doesn't cover what the next steps click.
   */
  async headerWorth(currency: string): Promise<number> {
    await this.page.locator('app-account-summary-header .worth').click();
    const selector = this.page.locator('app-portfolio-selector');
    await this.choose(selector.locator('.currency'), currency);
    const worth = await this.read(selector.locator('.total dd'));
    await this.page.keyboard.press('Escape');
    return worth;
  }

  /**
   * Ends on the holdings tab with the currency set, where the gain is read next; the other tabs
   * are then opened from there.
   */
  async openAnalysis(currency: string): Promise<void> {
    await goTo(this.page, '/secure/advanced-portfolio');
    await this.openTab('HOLDINGS');
    await this.choose(this.analysis.locator('.filters .currency'), currency);
  }

  async openTab(name: Text): Promise<void> {
    await this.analysis.getByRole('button', { name: this.texts[name], exact: true }).click();
  }

  /** What stands beside one of our words. */
  async figure(place: string, name: Text): Promise<number> {
    const line = this.analysis.locator(`${place} dl div`).filter({ hasText: this.texts[name] });
    return this.read(line.locator('dd').first());
  }

  /**
   * Adds the last column of the table that belongs to the chart. The first cell is awaited because
   * allInnerTexts doesn't wait and would give an empty list, hence a sum of 0, for a table not yet
   * drawn.
   */
  async statementWorth(): Promise<number> {
    const values = this.analysis.locator('app-net-value-chart tbody tr td:last-child');
    await values.first().waitFor();
    const amounts = (await values.allInnerTexts()).map(amountOf);
    return amounts.reduce((sum, amount) => sum + amount, 0);
  }

  private async choose(field: Locator, option: string): Promise<void> {
    await field.getByRole('combobox').click();
    await this.page.getByRole('option', { name: option, exact: true }).click();
    // The first callback runs before the next frame is painted, the second one frame later. By
    // then the page has had a chance to draw the choice, and a figure read next is less likely to
    // be the old one.
    await this.page.evaluate(() => new Promise(drawn => requestAnimationFrame(() => requestAnimationFrame(drawn))));
  }

  private async read(place: Locator): Promise<number> {
    // Until an answer is there the place may hold no digit, and amountOf would have nothing to
    // read. Then the part before the bracket counts: "12.50 (3.1%)" gives 12.50.
    await expect.poll(() => place.innerText()).toMatch(/\d/);
    const [amount = ''] = (await place.innerText()).split('('); // per cent
    return amountOf(amount);
  }
}

// Registers one journey for each customer, so a disagreement in one language doesn't hide the
// result of the others.
for (const [user, texts] of Object.entries(customers)) {
  journey(`the pages of ${user} agree on what is owned and gained`, async ({ app }) => {
    await app.control('market', { rate: 0 });
    const page = await app.login(user);
    await putOffNotices(page);
    const reader = new Reader(page, texts);
    // The second value is the number of digits for toBeCloseTo: dinars may differ by less than
    // 0.005, dollars by less than 0.05.
    for (const [currency, exactTo] of [
      ['KWD', 2],
      ['USD', 1],
    ] as const) {
      await reader.chooseCurrency(currency);
      const worth = await reader.accountWorth();
      // Compared exactly: both places write the same total, and prices stand still between the two
      // readings.
      expect(await reader.headerWorth(currency)).toBe(worth);
      await reader.openAnalysis(currency);
      const gain = await reader.figure('app-holdings-total', 'GAIN_LOSS');
      await reader.openTab('P_N_L');
      expect(await reader.figure('app-realized-pnl-history', 'UNREALIZED')).toBe(gain);
      const result = await reader.figure('app-realized-pnl-history', 'REALIZED');
      await reader.openTab('TRADES');
      // A function, so that the figure is looked up when there is a result to compare. Without
      // trades, read would wait in vain for a digit.
      const netProfit = () => reader.figure('app-adv-portfolio-trade-chart', 'NET_PROFIT');
      if (result) expect(await netProfit()).toBe(result); // who has not traded reads that there is nothing
      await reader.openTab('STATEMENT');
      expect(await reader.statementWorth()).toBeCloseTo(worth, exactTo); // a sum of parts that are each rounded
    }
  });
}

journey('what nina lends to the treasury stays hers', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('nina');
  await putOffNotices(page);
  const reader = new Reader(page, customers.nina);
  await reader.chooseCurrency('USD');
  // Both are noted before the order, as the starting point for the two checks at the end.
  const [worth, lent] = [await reader.accountWorth(), await reader.accountFigure('US_TREASURY_SAVINGS')];
  const data = { portfolioID: 'S1302', exchangeCode: 'UST', symbolCode: 'TB1M', side: '1', investmentAmount: 2000 };
  await app.control('order', { user: 'nina', type: TradingRequestTypes.TreasuryBillOrder, data });
  await app.control('clock', { shift: 20_000 });
  // Comes before the look at the worth, as it shows that the order has reached the page. The 2000
  // must have moved from one line to another: lent grows by it, and the total stays exactly as it
  // was.
  await expect.poll(() => reader.accountFigure('US_TREASURY_SAVINGS')).toBe(lent + 2000);
  expect(await reader.accountWorth()).toBe(worth);
});

journey('the margin of huda goes with her last position on a deposit', async ({ app }) => {
  await app.control('market', { rate: 0 });
  const page = await app.login('huda');
  await putOffNotices(page);
  const reader = new Reader(page, customers.huda);
  // The name is Arabic for contracts for difference, as huda reads the page in that language. The
  // figures that follow are those of this portfolio.
  await reader.choosePortfolio(/عقود الفروقات/);
  // Without a margin at the start, the zero at the end would prove nothing.
  expect(await reader.accountFigure('INITIAL_MARGIN')).toBeGreaterThan(0);
  const { holdings } = (await app.control('read', { user: 'huda' })) as {
    holdings: readonly Required<HoldingRecord>[];
  };
  const terms = { orderType: OrderTypes.Market, tifType: TifTypes.DAY_ORDER };
  for (const { securityAccountNumber, exchange, symbol, qty } of holdings) {
    // Holdings on other exchanges are left as they are; the two named here are the ones whose
    // positions get closed.
    if (!['STCFD', 'STFX'].includes(exchange)) continue;
    const order = { securityAccountNumber, exchangeCode: exchange, symbolCode: symbol, orderQuantity: Math.abs(qty) };
    // A position is closed by its opposite: a quantity of 5 is sold, one of -3 is bought back as
    // 3, which is why the order takes the absolute value.
    const side = qty > 0 ? OrderSides.Sell : OrderSides.Buy;
    await app.control('order', { user: 'huda', data: { ...order, ...terms, side } });
  }
  await expect.poll(() => reader.accountFigure('INITIAL_MARGIN')).toBe(0);
});
