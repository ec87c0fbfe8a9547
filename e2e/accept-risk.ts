import { Locator, Page } from 'playwright-core';

/** Who buys what is riskier than suits him is asked first; how risky a product is hangs on its last year. */
export async function acceptRisk(page: Page, ticket: Locator): Promise<void> {
  const warning = page.getByText('carries more risk');
  await warning.or(ticket).first().waitFor();
  if (await warning.isVisible()) await page.getByRole('button', { name: 'Continue' }).click();
}
