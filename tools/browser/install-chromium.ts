import { findChromium } from './chromium';
import { run } from '../run/program';

const ADVICE = `The browser tests need Chromium or Chrome, and none could be installed here.
Install one (Debian, Ubuntu: "sudo apt-get install chromium") or name it in the setting CHROMIUM_PATH.`;

async function succeeds(program: string, ...args: string[]): Promise<boolean> {
  return (await run(program, args).catch(() => 1)) === 0;
}

async function installDebianPackage(): Promise<boolean> {
  if (process.getuid?.() !== 0 || !(await succeeds('apt-get', 'update', '-qq'))) return false;
  return succeeds('apt-get', 'install', '-y', '-qq', '--no-install-recommends', 'chromium-headless-shell');
}

/** Installs a browser where there is none: Debian's package as root, else the one that Playwright offers. */
export async function ensureChromium(): Promise<void> {
  if (findChromium()) return;
  console.log('Installing Chromium for the browser tests ...');
  const installed = (await installDebianPackage()) || (await succeeds('playwright-core', 'install', 'chromium'));
  if (!installed || !findChromium()) throw new Error(ADVICE);
}
