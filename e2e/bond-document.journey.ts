/*
 * Saves the profile of a bond as a PDF, for one user with English commands and one with Arabic
 * ones. The loop makes a journey for each, which goes through preview and download twice and
 * checks the file's name, pages and size.
 */
import { readFile } from 'node:fs/promises';
import { expect } from 'vitest';
import { goTo } from './go-to';
import { journey } from './journey';
import { putOffNotices } from './notices';

for (const { user, command, download } of [
  { user: 'sara', command: 'Preview and download', download: 'Download' },
  { user: 'huda', command: 'معاينة وتنزيل', download: 'تنزيل' },
]) {
  journey(`${user} saves the profile of a bond twice in a row, each time on one page`, async ({ app }) => {
    await app.control('market', { rate: 0 });
    const page = await app.login(user);
    await putOffNotices(page);
    await goTo(page, '/secure/bond-profile?exchangeCode=BOND&symbolCode=B3');
    for (const _turn of [1, 2]) {
      await page.getByRole('button', { name: command }).click();
      const button = page.getByRole('dialog').getByRole('button', { name: download });
      // The wait begins before the click, so that a download that starts at once is not missed.
      const [file] = await Promise.all([page.waitForEvent('download'), button.click()]);
      expect(file.suggestedFilename()).toBe('Fixed Income Profile.pdf');
      const content = await readFile(await file.path(), 'latin1');
      // `\b` keeps out `/Pages`, the node that holds the pages together, which would otherwise
      // count as another page.
      expect(content.match(/\/Type \/Page\b/g)).toHaveLength(1);
      expect(content.length).toBeGreaterThan(100_000); // the charts are on it
      await page.getByRole('dialog').waitFor({ state: 'detached' });
    }
  });
}
