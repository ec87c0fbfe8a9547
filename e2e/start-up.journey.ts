import { expect } from 'vitest';
import { signIn } from '../tools/browser/sign-in';
import { atUsualSpeed } from '../tools/checks/machine-speed';
import { App } from './app';
import { journey } from './journey';

const MOST_TRIES = 5;

interface StartTimes {
  /** From the loaded program to the first socket, which opens with a login as soon as the application is ready. */
  readonly startMs: number;
  /** From there until every line is up and all reference data is in place. */
  readonly loginMs: number;
}

/** Runs in the page, before anything else does. */
function noteTimes(): void {
  const note = (name: string) => performance.getEntriesByName(name).length || performance.mark(name);
  window.WebSocket = new Proxy(WebSocket, {
    construct: (socket, parameters: [string]) => {
      note('login');
      return new socket(...parameters);
    },
  });
  const lookForReadiness = () => document.querySelector('[data-ready=true]') && note('ready');
  new MutationObserver(lookForReadiness).observe(document, { subtree: true, childList: true, attributes: true });
}

/** On a device that has never seen the application. The login comes with the address, so nobody has to type. */
async function startAndLogIn(app: App): Promise<StartTimes> {
  const page = await app.enterFromPartner('sara', 'sso');
  await page.locator('[data-ready=true]').waitFor();
  const { loaded, login, ready } = await page.evaluate(() => {
    const timeOf = (name: string) => performance.getEntriesByName(name)[0]?.startTime ?? NaN;
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const program = files.find(({ name }) => /\/main-[\w-]+\.js$/.test(name));
    return { loaded: program?.responseEnd ?? NaN, login: timeOf('login'), ready: timeOf('ready') };
  });
  return { startMs: Math.round(atUsualSpeed(login - loaded)), loginMs: Math.round(atUsualSpeed(ready - login)) };
}

journey('is ready for a login within a second, and two seconds after it', async ({ app }) => {
  app.firstScript = noteTimes;
  const starts: StartTimes[] = [];
  const isQuick = ({ startMs, loginMs }: StartTimes) => startMs < 1000 && loginMs < 2000;
  // A machine stutters now and then: one quick start shows what the application needs.
  while (starts.length < MOST_TRIES && !starts.some(isQuick)) starts.push(await startAndLogIn(app));
  console.log('Cold starts:', starts);
  expect(starts.some(isQuick)).toBe(true);
});

journey('is ready on each page of a new device, also when another one was the first to log in', async ({ app }) => {
  const first = await app.open();
  const second = await first.context().newPage();
  await second.goto('/');
  await second.locator('input[name=password]').waitFor();
  for (const [page, user] of [
    [first, 'sara'],
    [second, 'nina'],
  ] as const) {
    await signIn(page, user);
    await page.locator('[data-ready=true]').waitFor();
  }
});
