/*
 * Runs two scripts of the page in Node, each in a fresh context that holds just the globals given
 * to it. Those globals record what the script does, such as replacing the address or focusing a
 * window, and the tests compare the records. The scripts are read as text from src and not
 * imported.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createContext, runInContext } from 'node:vm';
import { Linter } from 'eslint';
import { ROOT } from '../run/program';

const ORIGIN = 'https://trade.example';
const read = (file: string) => readFileSync(join(ROOT, 'src', file), 'utf8');

describe('the first script of the page', () => {
  const script = read('start-page.js');

  it('can be read by the browsers that it sends away', () => {
    // No rules are set, so what can be reported is mainly a parsing error: an arrow function or
    // "const" would fail here as newer than ECMAScript 5.
    const problems = new Linter().verify(script, { languageOptions: { ecmaVersion: 5, sourceType: 'script' } });
    expect(problems).toEqual([]);
  });

  // The last row is an old browser that is already on the page for unsupported ones; sending it
  // there again would reload it without end.
  it.each([
    ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko', '/login', true],
    ['Mozilla/5.0 (Windows NT 10.0) Chrome/64 Safari/537.36 Edge/17.1', '/login', true],
    ['Mozilla/5.0 (compatible; MSIE 10.0)', '/shared-remote-resources/static-pages/unsupported.html', false],
  ])('sends away "%s" on %s: %s', (userAgent, path, isSentAway) => {
    const replaced: string[] = [];
    const location = { origin: ORIGIN, href: ORIGIN + path, replace: (address: string) => replaced.push(address) };
    const run = (): unknown => runInContext(script, createContext({ location, navigator: { userAgent } }));
    if (isSentAway) run();
    else expect(run).toThrow(); // it goes on, and the old browser knows nothing of what follows
    expect(replaced).toEqual(isSentAway ? [`${ORIGIN}/shared-remote-resources/static-pages/unsupported.html`] : []);
  });
});

describe('a click on a notification', () => {
  async function click(tag: string, windows: readonly object[]): Promise<readonly string[]> {
    const done: string[] = [];
    let work: unknown;
    const clients = {
      matchAll: () => Promise.resolve(windows.map(name => ({ ...name, focus: () => done.push('focused') }))),
      openWindow: (address: string) => done.push(address),
    };
    // Calls the listener as soon as the script registers it, so loading the script is already the
    // click.
    const listen = (_name: string, listener: (event: object) => void) =>
      listener({
        notification: { tag, close: () => done.push('closed') },
        // The click handler works asynchronously. Its promise is kept and awaited below, as the
        // list would otherwise be read before a window is opened or focused.
        waitUntil: (promise: unknown) => (work = promise),
      });
    const self = { location: { origin: ORIGIN } };
    runInContext(
      read('service-worker/notification-clicks.js'),
      createContext({ self, clients, URL, addEventListener: listen }),
    );
    await work;
    return done;
  }

  const alerts = `${ORIGIN}/web/secure/my-alerts/latest`;

  it.each([
    ['', alerts],
    ['/mob/secure/my-alerts/rtas', `${ORIGIN}/mob/secure/my-alerts/rtas`],
    ['https://evil.example/login', alerts],
    ['//evil.example', alerts],
    ['javascript:alert(1)', alerts],
    ['https://', alerts],
  ])('with the address "%s" opens %s', async (tag, address) => {
    expect(await click(tag, [])).toEqual(['closed', address]);
  });

  it('goes to the window that is open', async () => {
    // Two windows are open, yet just one is focused and no new one is opened.
    expect(await click('/secure/quote', [{}, {}])).toEqual(['closed', 'focused']);
  });
});
