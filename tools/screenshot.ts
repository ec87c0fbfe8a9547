/*
 * Opens an address in Chromium and saves a picture of it. The command line is parsed when the
 * module loads, and the functions read the resulting values directly. Signing in and the clicks
 * come first, then theme and direction, then the wait and the picture. Without an address or a
 * file, or with --help, only the usage is printed.
 */
import { parseArgs } from 'node:util';
import { Page } from 'playwright-core';
import { launchChromium } from './browser/chromium';
import { signIn } from './browser/sign-in';

const USAGE = `Usage: npx tsx tools/screenshot.ts <address> <file.png> [options]

  --login <user>      signs in first: "sara", or "huda" for Arabic
  --size <size>       of the page (1440x900); a phone has 390x844
  --theme <theme>     dark, light or lady
  --dir <direction>   ltr or rtl, with the texts as they are
  --click <selector>  clicks there first; may be repeated
  --wait <ms>         for what comes late (500)
  --full              takes the whole page, also what has to be scrolled to
  --help              shows this text`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    size: { type: 'string', default: '1440x900' },
    theme: { type: 'string' },
    dir: { type: 'string' },
    login: { type: 'string' },
    click: { type: 'string', multiple: true, default: [] },
    wait: { type: 'string', default: '500' },
    full: { type: 'boolean', default: false },
    help: { type: 'boolean', default: false },
  },
});
const [address, file] = positionals;

async function dress(page: Page): Promise<void> {
  // The callback runs in the browser and cannot see the variables of this module, so theme and
  // direction are handed over as an argument.
  await page.evaluate(
    ({ theme, dir }) => {
      const root = document.documentElement;
      // Swaps a theme class that is already there: "theme-light" becomes "theme-dark" for "dark".
      // Where the root has none, nothing changes.
      if (theme) root.className = root.className.replace(/theme-\w+/, `theme-${theme.toLowerCase()}`);
      if (dir) root.dir = dir;
    },
    { theme: values.theme, dir: values.dir },
  );
}

async function takePicture(from: string, to: string): Promise<void> {
  // "390x844" gives 390 and 844; "390" alone keeps the default height of 900.
  const [width = 1440, height = 900] = values.size.split('x').map(Number);
  const browser = await launchChromium();
  try {
    const page = await browser.newPage({ viewport: { width, height } });
    page.on('pageerror', error => console.error('page error:', error.message));
    page.on('console', message => {
      if (message.type() === 'error') console.error('console:', message.text());
    });
    await page.goto(from);
    if (values.login) await signIn(page, values.login);
    for (const selector of values.click) await page.click(selector);
    // Comes after signing in and clicking, because a newly loaded document would lose the changed
    // class and direction.
    await dress(page);
    await page.waitForTimeout(Number(values.wait));
    await page.screenshot({ path: to, fullPage: values.full });
  } finally {
    await browser.close();
  }
}

if (address && file && !values.help) await takePicture(address, file);
else console.log(USAGE);
