import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { App } from './app';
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

async function beginLinking(app: App): Promise<Page> {
  const page = await app.open();
  const { partner } = await addresses(page);
  const answer = await page.request.post(`${partner}setupSession`, { data: { customer_number: '700123' } });
  await page.goto(((await answer.json()) as { url: string }).url);
  return page;
}

journey('an account is linked with the payment partner once its customer has logged in again', async ({ app }) => {
  const page = await beginLinking(app);
  await page.getByRole('button', { name: 'Confirm' }).click();
  await page.locator('input[type=password]').first().waitFor();
  expect(page.url()).not.toContain('pravoSetupSession');
  await signIn(page, 'sara');
  await page.getByText('Your account is now linked with our partner.').waitFor();
});

journey('somebody else who logs in is not linked', async ({ app }) => {
  app.watch.allow(/404|partner did not answer/);
  const page = await beginLinking(app);
  await page.getByRole('button', { name: 'Confirm' }).click();
  await signIn(page, 'nina');
  await page.getByText("can't be opened now").waitFor();
});

journey('a card payment leaves by a form, and its window ends at the login page', async ({ app }) => {
  const page = await app.open();
  const { cards } = await addresses(page);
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
  const read = (await app.control('read', { user: 'sara' })) as { requests: readonly object[] };
  expect(read.requests[0]).toMatchObject({ paymentMethod: '4', amount: 25, status: 3 });
});
