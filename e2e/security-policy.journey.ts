import { expect } from 'vitest';
import { journey } from './journey';

for (const locale of ['en', 'ar']) {
  journey(`the first page keeps to the security policy in "${locale}"`, async ({ app }) => {
    const page = await app.open('/', { locale });
    await page.locator('app-root > *').first().waitFor({ state: 'attached' });
    await page.waitForLoadState('networkidle');
  });
}

journey('a script that markup brings along is refused and noticed', async ({ app }) => {
  const page = await app.open();
  await page.evaluate(() => {
    const script = document.createElement('script');
    script.append('document.title = "taken over"');
    document.body.append(script);
  });
  expect(await page.title()).not.toBe('taken over');
  expect(app.watch.problems.join()).toContain('TrustedScript');
  app.watch.allow(/TrustedScript/);
});
