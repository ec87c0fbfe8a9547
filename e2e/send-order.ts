import { Locator } from 'playwright-core';

/** Leads from the fields of a ticket through its confirmation. */
export async function sendOrder(ticket: Locator, command = 'Send order'): Promise<void> {
  await ticket.locator('button[type=submit]').click();
  const button = ticket.getByRole('button', { name: command });
  await button.waitFor();
  const password = ticket.getByLabel('Trading password');
  if (await password.isVisible()) await password.fill('Trade1234');
  await button.click();
}
