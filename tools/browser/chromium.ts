import { join } from 'node:path';
import { Browser, chromium } from 'playwright-core';
import { findProgram, isProgram } from '../run/program';

/** First the one that is made for tests: without windows it does the same work in four fifths of the time. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
];
/** Texts are as wide and as high in each of them. */
const ALIKE = '--font-render-hinting=none';
const MAC_CHROME = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

/** The browser named in `CHROMIUM_PATH`, else the first one on the PATH, else the one that Playwright installed. */
export function findChromium(): string | undefined {
  const named = process.env['CHROMIUM_PATH'];
  if (named) {
    if (!isProgram(named)) throw new Error(`CHROMIUM_PATH names "${named}", which is no program.`);
    return named;
  }
  return findProgram(...NAMES) ?? [MAC_CHROME, chromium.executablePath()].find(isProgram);
}

/** Starts a browser without a window; `npm test` installs one where it is missing. */
export function launchChromium(args: readonly string[] = []): Promise<Browser> {
  const executablePath = findChromium();
  if (!executablePath) throw new Error('No Chromium or Chrome found: install one or name it in CHROMIUM_PATH.');
  const options = { executablePath, args: [ALIKE, ...args] };
  if (process.platform === 'win32') return chromium.launch(options);
  const env = { ...process.env, CHROMIUM: executablePath };
  return chromium.launch({ ...options, executablePath: join(import.meta.dirname, 'chromium-alone.sh'), env });
}
