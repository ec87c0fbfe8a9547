/*
 * Checks what the service worker keeps and when it serves it, on a copy of the application that
 * can be changed while pages are open. Pages are opened with workers allowed, and installed is
 * awaited before a reload, because only that load passes through the worker. The cache is then
 * read from within the page, or the login field serves as proof that the application has started.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Page } from 'playwright-core';
import { expect } from 'vitest';
import { folder, journey } from './replaced-site';

const login = (page: Page) => page.locator('input[name=password]').waitFor();

/** Resolves when the worker has everything it wants to keep; the next load of the page goes through it. */
async function installed(page: Page): Promise<void> {
  await page.evaluate(() => navigator.serviceWorker.ready);
}

async function keptAddresses(page: Page): Promise<readonly string[]> {
  // Runs in the page, where the caches of its origin can be reached; only plain addresses are
  // handed back.
  return page.evaluate(async () => {
    const names = (await caches.keys()).filter(name => !name.includes(':db:')); // the worker's own notes
    const stores = await Promise.all(names.map(name => caches.open(name)));
    const requests = await Promise.all(stores.map(store => store.keys()));
    return requests.flat().map(({ url }) => url);
  });
}

journey('the program is kept on the device, the answers of the brokerage are not', async ({ app }) => {
  const page = await app.login('sara', { serviceWorkers: 'allow' });
  await installed(page);
  await page.reload();
  await login(page);
  const kept = await keptAddresses(page);
  const { origin } = new URL(page.url());
  // Paths of the program itself: "/main-abc.js" fits, "/secure/orders" doesn't. The last
  // alternative allows no slash, so it covers scripts and styles at the root only.
  const ownFiles =
    /^\/(index\.html|start-page\.js|app-config\.json|assets\/localization\/.*|media\/.*|[\w.-]+\.(js|css))$/;
  // Without this, an empty cache would pass the next check.
  expect(kept.some(address => /\/main-[\w-]+\.js$/.test(address))).toBe(true);
  expect(kept.filter(address => !address.startsWith(origin) || !ownFiles.test(new URL(address).pathname))).toEqual([]);
});

journey('pages are kept when they are opened: nobody waits until hundreds of files are there', async ({ app }) => {
  const page = await app.open('/', { serviceWorkers: 'allow' });
  await installed(page);
  await page.evaluate(() => fetch('/app-config.json')); // answered when the worker is ready
  const kept = (await keptAddresses(page)).map(address => new URL(address).pathname);
  // Exactly one script, the main one; the parts for other pages are absent until someone opens
  // them.
  expect(kept.filter(path => path.endsWith('.js'))).toEqual([expect.stringMatching(/^\/main-/)]);
});

journey('the application starts without a network', async ({ app }) => {
  const page = await app.open('/', { serviceWorkers: 'allow' });
  await login(page);
  await installed(page);
  await page.reload(); // now the settings pass through the worker too
  await login(page);
  // Requests without a network are bound to fail, so these messages are allowed before the
  // connection goes.
  app.watch.allow(/ERR_INTERNET_DISCONNECTED|Failed to (load|fetch)|504/);
  await page.context().setOffline(true);
  await page.reload();
  await login(page);
});

journey('a new build is there with the next load, also for who has kept the old one', async ({ app }) => {
  const page = await app.open('/', { serviceWorkers: 'allow' });
  await installed(page);
  // Changed only after the worker has kept the old start page. The folder is shared by the
  // journeys of this file, so the mark stays for those that follow.
  const startPage = readFileSync(join(folder, 'index.html'), 'utf8');
  writeFileSync(join(folder, 'index.html'), startPage.replace('<body', '<body data-build="new"'));
  await page.reload();
  // The mark and the login field together show that the new start page was served and that the
  // application runs in it.
  await page.locator('[data-build=new] input[name=password]').waitFor();
});
