import { Page } from 'playwright-core';
import axe from 'axe-core';

/** What keeps people from using a part of the page, such as "button-name: .icon-btn". */
export async function findBarriers(page: Page, selector: string, ignored: readonly string[] = []): Promise<string[]> {
  await page.evaluate(axe.source);
  return page.evaluate(
    async ([part, rules]) => {
      const page = globalThis as unknown as { axe: typeof axe };
      const { violations } = await page.axe.run(part, {
        rules: Object.fromEntries(rules.map(id => [id, { enabled: false }])),
      });
      return violations.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${id}: ${target.join(' ')}`));
    },
    [selector, ignored] as const,
  );
}

/** What a screen reader says of the element that the keyboard has reached. */
export async function focusedName(page: Page): Promise<string> {
  return page.evaluate(() => {
    const { activeElement } = document;
    return (activeElement?.getAttribute('aria-label') ?? activeElement?.textContent ?? '').trim();
  });
}
