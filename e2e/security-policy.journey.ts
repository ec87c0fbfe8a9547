/*
 * Checks the content security policy in the running page: the first page loads under it, and
 * scripts, forms and pictures that break it are stopped and reported. Provoked violations are
 * allowed in app.watch only after they were found there or in the console.
 */
import { expect } from 'vitest';
import { journey } from './journey';

for (const locale of ['en', 'ar']) {
  journey(`the first page keeps to the security policy in "${locale}"`, async ({ app }) => {
    const page = await app.open('/', { locale });
    await page.locator('app-root > *').first().waitFor({ state: 'attached' });
    // Waits until requests have died down, so that files loaded late are covered too.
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
  // The script would have changed the title as soon as it was appended, so no wait is needed.
  expect(await page.title()).not.toBe('taken over');
  expect(app.watch.problems.join()).toContain('TrustedScript');
  app.watch.allow(/TrustedScript/);
});

journey('forms and pictures go only where the configuration allows, and the log hears of others', async ({ app }) => {
  const page = await app.open();
  const lines: string[] = [];
  page.on('console', message => lines.push(message.text()));
  await page.locator('app-root > *').first().waitFor({ state: 'attached' });
  await page.evaluate(() => {
    const form = Object.assign(document.createElement('form'), {
      action: 'https://elsewhere.example/?a=1',
      method: 'post',
    });
    document.body.append(form, Object.assign(new Image(), { src: 'https://elsewhere.example/pixel.png?a=1' }));
    form.submit();
  });
  for (const directive of ['form-action', 'img-src']) {
    // The whole line has to match: it names the origin only, without the path or "?a=1" of the
    // refused address.
    await expect.poll(() => lines).toContain(`[PolicyViolations] Refused by ${directive}: https://elsewhere.example`);
  }
  app.watch.allow(/elsewhere\.example/);
});
