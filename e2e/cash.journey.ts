/*
 * Moves money through the forms of the requests page: transfers between two currencies,
 * withdrawals and a card payment. `open` signs a user in on one form and logs what the page sends,
 * and `transfer` goes through a whole transfer up to its confirmation. The screen, the messages
 * sent and the books of the simulated brokerage are held against each other. The books outlast a
 * journey, so they are compared before and after; the first and the last journey have to keep
 * their places.
 */
import { Locator, Page, Response } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { findBarriers } from './accessibility';
import { App } from './app';
import { journey } from './journey';
import { message } from './message';
import { sizeOf } from './packed-size';
import { PHONE } from './phone';
import { signOut } from './sign-out';
import { WireLog, storedTexts } from './wire-log';

const REQUESTS = '/secure/trade-requests/requests';
const PAGE_LIMIT_KB = 60;
const PATIENCE_SECONDS = 12;
const [DINARS, DOLLARS] = ['C501', 'C502'];

/**
 * The part of the books that is used here. `requests` begins with the newest, while `codes` ends
 * with it.
 */
interface Books {
  readonly summaries: readonly { cashAccountNumber: string; cashForTransfer: number; unrealizedSales: number }[];
  readonly requests: readonly { requestId: string; type: number; amount: number; status: number }[];
  readonly codes: readonly { readonly text: string }[];
  readonly faults: readonly unknown[];
}

const read = (app: App, user = 'sara') => app.control('read', { user }) as Promise<Books>;
/** As the forms tell it: without what is not settled yet. */
function movableIn({ summaries }: Books, number: string): number {
  const account = summaries.find(({ cashAccountNumber }) => cashAccountNumber === number);
  // NaN for an unknown account fails every comparison, where a 0 could pass for an empty account.
  return account ? account.cashForTransfer - account.unrealizedSales : NaN;
}

const form = (page: Page) => page.locator('app-money-form');
const amount = (page: Page) => form(page).locator('.field--num input');
const submit = (page: Page) => form(page).locator('button[type=submit]');
const tab = (page: Page, name: string) => page.locator('app-tab-bar').getByRole('button', { name });
/**
 * The comma right after the digit keeps longer types out: 2 counts, 102 does not. The two keys
 * have to follow each other in this order.
 */
const moneySent = (wire: WireLog) => wire.sent.filter(text => /"MSG_GRP":4,"MSG_TYP":[124],/.test(text));

async function open(app: App, user: string, name: string, options?: object): Promise<{ page: Page; wire: WireLog }> {
  const page = await app.open(`${REQUESTS}/${name}`, options);
  // Begins to listen before the login, so that the log holds what the session sends from its
  // start.
  const wire = new WireLog(page);
  await signIn(page, user);
  await form(page).waitFor();
  return { page, wire };
}

async function openFromMenu(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Requests', exact: true }).click();
  await page.getByRole('button', { name: 'Cash and requests' }).first().click();
  await form(page).waitFor();
}

async function choose(page: Page, field: Locator, option: string): Promise<void> {
  await field.locator('mat-select').click();
  // Angular Material draws the options in a layer above the page, not inside the field, so they
  // are looked for in the whole page.
  await page.locator('mat-option', { hasText: option }).click();
}

/** Moves money as the customer does it, and gives what he has confirmed. */
async function transfer(app: App, page: Page, [from, to]: readonly string[], sum: string): Promise<string> {
  // The first field is the account that pays, the last one the account that receives.
  const accounts = form(page).locator('app-cash-account-field');
  await choose(page, accounts.first(), from ?? '');
  await choose(page, accounts.last(), to ?? '');
  await amount(page).fill(sum);
  const boxes = form(page).getByRole('checkbox');
  await boxes.first().waitFor(); // the terms come with the configuration
  // `all` takes the boxes that are there and does not wait, which is why the first one is awaited
  // before.
  for (const box of await boxes.all()) await box.check();
  // Counted before the form is sent. With 3 codes so far, the wait below ends at the fourth;
  // without it, `at(-1)` could give the code of an earlier transfer.
  const { codes } = await read(app);
  await submit(page).click();
  const window = page.getByRole('dialog');
  await expect.poll(async () => (await read(app)).codes.length).toBe(codes.length + 1);
  const confirmed = await window.locator('dl').innerText();
  await expect.poll(() => findBarriers(page, 'mat-dialog-container')).toEqual([]); // once it stands
  await page.locator('#transferCode').fill((await read(app)).codes.at(-1)?.text ?? '');
  const password = page.locator('#transferPassword');
  // The password is not asked for each time. `isVisible` answers at once, which is enough here
  // because the window already stands.
  if (await password.isVisible()) await password.fill('Trade1234');
  // The second click must not move the money twice; the journey checks this by the messages sent.
  await window.locator('.dialog__actions button').last().dblclick();
  await window.waitFor({ state: 'detached' });
  await accounts.first().locator('mat-select:focus').waitFor(); // the keyboard goes on in the form
  return confirmed;
}

journey('the page of requests is small, and everybody can use it', async ({ app }) => {
  const page = await app.login('sara'); // before another journey: her open tabs come back with the login
  const areas = [
    'app-order-list .ag-row',
    'app-lite-order-ticket fieldset:enabled',
    'app-chart-layout [role=application]',
  ];
  // The workstation has to be complete first, so that its own files are not counted with those of
  // the requests page.
  for (const area of [...areas, 'app-detail-quote', 'app-depth-side']) await page.locator(area).first().waitFor();
  const responses: Response[] = [];
  page.on('response', response => {
    // Looks at the path alone, so a query behind the file name does no harm.
    if (/\.(js|css)$/.test(new URL(response.url()).pathname)) responses.push(response);
  });
  await openFromMenu(page);
  await page.waitForLoadState('networkidle');
  const sizeKb = await sizeOf(responses);
  console.log('Page of requests:', sizeKb);
  // A size of 0 would mean that no file was caught, and the limit below would then prove nothing.
  expect(sizeKb).toBeGreaterThan(0);
  expect(sizeKb).toBeLessThanOrEqual(PAGE_LIMIT_KB);
  for (const name of ['Deposit', 'Withdraw', 'Card payment', 'Transfer']) {
    await tab(page, name).click();
    await form(page).waitFor();
    expect(await findBarriers(page, 'app-trade-requests')).toEqual([]);
  }
});

const surroundings = [
  ['in English', 'en', {}],
  ['in Arabic', 'ar', {}],
  ['on a phone', 'en', PHONE],
] as const;

for (const [name, locale, options] of surroundings) {
  journey(`money moves to the dollar account and back as it was confirmed, ${name}`, async ({ app }) => {
    // `locale` comes last, so it wins over one that the options may bring.
    const { page, wire } = await open(app, 'sara', 'currency-conversion', { ...options, locale });
    const before = await read(app);
    // Dinars are shown with three decimals and dollars with two, so "100" is confirmed as "100.000
    // KWD".
    expect(await transfer(app, page, [DINARS, DOLLARS], '100')).toContain('100.000 KWD');
    expect(await transfer(app, page, [DOLLARS, DINARS], '50.25')).toContain('50.25 USD');
    // Exactly two messages, in this order: a double click that sent twice would add a third.
    expect(
      moneySent(wire).map(text => /"FROM_CSH_ACC":"(\w+)","TO_CSH_ACC":"(\w+)","AMT":([\d.]+)/.exec(text)?.slice(1)),
    ).toEqual([
      [DINARS, DOLLARS, '100'],
      [DOLLARS, DINARS, '50.25'],
    ]);
    const after = await read(app);
    expect([after.requests.length - before.requests.length, after.faults]).toEqual([2, []]);
    const movable = form(page).locator('app-cash-account-field dd:first-of-type');
    // The second transfer went from dollars to dinars, so the first field now stands at dollars.
    // The values read are the matches at positions 0 and 3.
    for (const [index, number] of [DOLLARS, DINARS].entries()) {
      // A text such as "1,234.500" becomes 1234.5.
      const shown = async () => Number((await movable.nth(index * 3).innerText()).replaceAll(',', ''));
      await expect.poll(shown).toBeCloseTo(movableIn(after, number), 3);
    }
  });
}

journey('a withdrawal leaves once, whatever becomes of its answer', async ({ app }) => {
  app.hasOwnClock = true;
  const { page, wire } = await open(app, 'sara', 'withdraw');
  const before = await read(app);
  const withdraw = async (sum: string) => {
    await amount(page).fill(sum);
    // Each withdrawal is pressed twice in a row; the count of messages below shows that the second
    // press sends nothing.
    await submit(page).dblclick();
  };

  await amount(page).fill('10');
  // Without the password nothing may leave: the message names what is missing, and the focus moves
  // to its field.
  await submit(page).click();
  await message(page).getByText('A password is missing').waitFor();
  await page.locator('app-trading-password input:focus').fill('Trade1234'); // once a session
  await app.control('delay', { type: '4/102', times: 1, ms: 500 });
  await withdraw('10');
  await message(page).getByText('Your withdrawal has been received').waitFor();
  await form(page).getByText('Reference').waitFor();
  await submit(page).and(page.locator(':focus')).waitFor(); // it was locked meanwhile
  for (const delay of [100, 100]) await page.keyboard.press('Enter', { delay });
  expect(await message(page).innerText()).toContain('has been received'); // no complaint about the empty form

  // The withdrawal of 20 is sent but refused, so it counts among the messages and not among the
  // requests in the books.
  await app.control('refuse', { type: '4/2', times: 1, reason: 'Your bank is closed' });
  await withdraw('20');
  await message(page).getByText('Your bank is closed').waitFor();
  await tab(page, 'Deposit').click();
  await form(page).locator('datalist').waitFor({ state: 'attached' });
  await tab(page, 'Withdraw').click();
  await submit(page).waitFor();
  expect(await amount(page).inputValue()).toBe(''); // no press away from what was typed some time ago

  // The answer to the withdrawal of 30 never comes; the page has to find out by itself what became
  // of it.
  await app.control('lose', { type: '4/102', times: 1 });
  await withdraw('30');
  // One message each for 10, 20 and 30.
  await expect.poll(() => moneySent(wire).length).toBe(3);
  await message(page).getByText('Your bank is closed').waitFor({ state: 'detached' }); // that was of the one before
  // Runs as steps of 10 and 2 seconds, in which the page stops waiting and learns that the money
  // was asked for.
  await app.passTime(page, PATIENCE_SECONDS);
  await message(page)
    .getByText(/Your withdrawal has been received.*30\.000/)
    .waitFor();
  await submit(page).and(page.locator(':focus')).waitFor(); // who uses the keyboard alone goes on from there

  // Still three: the page has asked about the withdrawal and not sent it again.
  expect(moneySent(wire).length).toBe(3);
  const after = await read(app);
  // New requests stand in front, so with 5 before and 7 after, the first 2 are those of this
  // journey.
  const asked = after.requests.slice(0, after.requests.length - before.requests.length);
  expect([asked.map(({ amount }) => amount), after.faults]).toEqual([[30, 10], []]);
  await tab(page, 'History').click();
  await page.locator('app-cash-requests .ag-row', { hasText: '30.000' }).first().waitFor();
});

journey('what one window has sent, another one does not send again unasked', async ({ app }) => {
  const { page } = await open(app, 'nina', 'withdraw');
  // A page of the same profile shares its storage with the first window, which a second `app.open`
  // would not.
  const other = await page.context().newPage();
  await other.goto(`${REQUESTS}/withdraw`);
  await signIn(other, 'nina');
  const windows = [page, other];
  for (const window of windows) {
    await window.getByRole('dialog').getByRole('button', { name: 'Close' }).click(); // an offer
    await form(window).getByLabel('Trading password').fill('Trade1234');
    await amount(window).fill('7');
  }
  const { requests } = await read(app, 'nina');
  await Promise.all(windows.map(window => submit(window).click()));
  // Either window may come first, so it is enough that one of them tells of the other.
  await Promise.any(windows.map(window => message(window).getByText('another window').waitFor()));
  expect((await read(app, 'nina')).requests.length).toBe(requests.length + 1);
  // The password is gone from both windows, also from the one whose withdrawal did not leave.
  for (const window of windows) expect(await form(window).getByLabel('Trading password').inputValue()).toBe('');
});

journey('who logs in next finds no bank account and nothing typed by the one before', async ({ app }) => {
  const { page } = await open(app, 'sara', 'withdraw');
  // Gives an empty text while no account number is shown, so that the polls go on until there is
  // one.
  const ownAccount = async () => /KW30\w+/.exec(await form(page).locator('app-bank-field').innerText())?.[0] ?? '';
  await expect.poll(ownAccount).toContain('700123');
  const former = await ownAccount();
  await amount(page).fill('77');
  await signOut(page);
  await page.getByText('You have signed out').waitFor();
  // After signing out, the number read before must be nowhere in what the browser keeps.
  expect(await storedTexts(page)).not.toContain(former);
  // The next customer uses the same page and profile, where anything left behind would show.
  await signIn(page, 'omar');
  await openFromMenu(page);
  await tab(page, 'Withdraw').click();
  await expect.poll(ownAccount).toContain('700124');
  expect(await amount(page).inputValue()).toBe('');
});

journey('a card payment is told in the window that has begun it', async ({ app }) => {
  const { page } = await open(app, 'sara', 'card-payment');
  const before = movableIn(await read(app), DINARS);
  await amount(page).fill('2');
  await submit(page).click();
  // 2 is below the smallest payment of 5, so the form has to explain itself before a payment can
  // begin.
  await page.getByText('The smallest card payment is KWD 5').first().waitFor();
  await amount(page).fill('25.5');
  // The wait for the new window begins before the click that opens it, or the window could be
  // missed.
  const opened = page.context().waitForEvent('page');
  await submit(page).dblclick();
  const cards = await opened;
  await cards.getByRole('button', { name: 'Pay' }).click();
  await cards.waitForURL('**/login');
  // The news has to reach the first window, although the payment was made in the second.
  await page.getByText(/25\.500 KWD.* has been credited to your account/).waitFor();
  expect(movableIn(await read(app), DINARS)).toBeCloseTo(before + 25.5, 3);
  // The form and the window for the card: the double click has opened one window, not two.
  expect(page.context().pages()).toHaveLength(2);
});

/** Comes last: the brokerage keeps the customer's language. */
journey('the lists of the forms change their language with the customer', async ({ app }) => {
  const { page } = await open(app, 'sara', 'withdraw');
  // Seen in English first, so that the lists have been loaded once before the language changes.
  await form(page).getByText('Usual payment').waitFor();
  await signOut(page);
  // The language is changed between two sessions on the same page; lists kept from the first would
  // still be in English.
  await page.locator('app-language-menu button').click();
  await page.getByRole('menuitemradio', { name: 'العربية' }).click();
  await signIn(page, 'sara');
  await page.locator('[data-ready=true]').waitFor();
  await page.getByRole('button', { name: 'الطلبات', exact: true }).click();
  await page.getByRole('button', { name: 'النقد والطلبات' }).first().click();
  await form(page).waitFor();
  await tab(page, 'سحب').click();
  // The same entry as at the start, now in Arabic.
  await form(page).getByText('دفع عادي').waitFor();
});
