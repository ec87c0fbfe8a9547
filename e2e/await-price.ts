import { Locator } from 'playwright-core';
import { expect } from 'vitest';

/** As a customer would, who reads what he would pay: before that a ticket asks for a price. */
export async function awaitPrice(ticket: Locator): Promise<void> {
  const price = ticket.getByLabel('Price', { exact: true });
  await expect.poll(async () => Number(await price.inputValue())).toBeGreaterThan(0);
}
