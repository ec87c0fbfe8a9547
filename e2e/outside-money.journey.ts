/*
 * Plays two payment services outside the client: a partner with whom an account is linked, and a
 * card page in a window of its own. Both journeys read the service's address from the client's
 * configuration, then approach it as a foreign site would, by a bare request or a posted form, and
 * follow the browser back into the application.
 */
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { journey } from './journey';

/** Where the client's own configuration says that others take care of money. */
function addresses(page: Page): Promise<{ readonly partner: string; readonly cards: string }> {
  return page.evaluate(async () => {
    const { utilityService } = (await (await fetch('/app-config.json')).json()) as {
      utilityService: { pravo: { url: string }; knet: { paymentUrl: string } };
    };
    return { partner: utilityService.pravo.url, cards: utilityService.knet.paymentUrl };
  });
}

journey('a link from a stranger ties no account to his', async ({ app }) => {
  const page = await app.open();
  const { partner } = await addresses(page);
  // Nobody has signed in yet, so this session is begun on behalf of no customer. Sara signs in
  // only after it has been confirmed, and must not inherit the link.
  const answer = await page.request.post(`${partner}setupSession`, { data: { customer_number: '700123' } });
  await page.goto(((await answer.json()) as { url: string }).url);
  await page.getByRole('button', { name: 'Confirm' }).click();
  await page.locator('input[type=password]').first().waitFor();
  // By the time the login page shows its password field, the session must have gone from the
  // address.
  expect(page.url()).not.toContain('pravoSetupSession');
  await signIn(page, 'sara');
  await page.getByText('was not linked with our partner').waitFor();
});

journey('a card payment leaves by a form, and its window ends at the login page', async ({ app }) => {
  const page = await app.open();
  const { cards } = await addresses(page);
  // Listening begins before the form is sent, or the new window could open unnoticed. The promise
  // is awaited only afterwards, since nothing opens until then.
  const opened = page.context().waitForEvent('page');
  await page.evaluate(address => {
    const form = Object.assign(document.createElement('form'), { action: address, method: 'post', target: '_blank' });
    const fields = { amount: '25.000', portfolio: 'S1001', reference: 'card-1', returnUrl: `${location.origin}/knet` };
    for (const [name, value] of Object.entries(fields)) {
      form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }));
    }
    document.body.append(form);
    form.submit();
  }, cards);
  const cardPage = await opened;
  await cardPage.getByRole('button', { name: 'Pay' }).click();
  await cardPage.waitForURL('**/login');
  await cardPage.getByText('You can close this window').waitFor();
  const read = (await app.control('read', { user: 'sara' })) as { requests: readonly object[] };
  // The form posted the text `25.000`; the brokerage's record must hold the number 25.
  expect(read.requests[0]).toMatchObject({ paymentMethod: '4', amount: 25, status: 3 });
});
