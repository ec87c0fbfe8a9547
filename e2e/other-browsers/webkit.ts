/*
 * Drives WebKitGTK's MiniBrowser over the HTTP interface of WebDriver. `launch` brings up a
 * virtual screen, then the driver on that screen, then one session, whose address is the root of
 * each later request. Requests with a body go through `send`, which unwraps the answer and turns a
 * refusal into an error. `close` ends the session while the driver can still answer, and stops
 * both programs after that.
 */
import { ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { globSync } from 'node:fs';
import { vi } from 'vitest';
import { freePort, isTaken } from '../../tools/run/ports';
import { findProgram, start } from '../../tools/run/program';
import { InputSource, OtherBrowser } from './other-browser';

const START_LIMIT_MS = 20_000;
const [binary] = globSync('/usr/lib/*/webkit2gtk-4.1/MiniBrowser');
const driver = findProgram('WebKitWebDriver');
const display = findProgram('Xvfb');

export const isWebKitInstalled = !!binary && !!driver && !!display;

/** The engine of Safari and of every iPhone, by plain WebDriver. */
export class WebKit implements OtherBrowser {
  private constructor(
    private readonly address: string,
    private readonly programs: readonly ChildProcess[],
  ) {}

  static async launch(): Promise<OtherBrowser> {
    const screen = start(display ?? '', ['-displayfd', '1', '-screen', '0', '1440x900x24'], {
      stdio: ['ignore', 'pipe', 'ignore'],
    });
    // Xvfb chooses a display and writes its number to descriptor 1, which is piped here. The
    // driver has to wait for it: an output of `99` and a line break becomes `:99` in its DISPLAY.
    const [number] = (await once(screen.stdout ?? screen, 'data')) as unknown[];
    const port = await freePort();
    const program = start(driver ?? '', [`--port=${port}`], {
      stdio: 'ignore',
      // Its graphics driver without a graphics card ends the page's process now and then.
      env: { DISPLAY: `:${String(number).trim()}`, WEBKIT_SKIA_ENABLE_CPU_RENDERING: '1' },
    });
    // The driver listens only some time after its process has begun, and a session asked for
    // earlier would find no one at the port.
    await vi.waitUntil(() => isTaken(port), { timeout: START_LIMIT_MS });
    const sessions = `http://127.0.0.1:${port}/session`;
    const capabilities = {
      'webkitgtk:browserOptions': { binary, args: ['--automation', '--features=-ServiceWorkers'] },
    };
    const { sessionId } = (await send(sessions, { capabilities: { alwaysMatch: capabilities } })) as SessionAnswer;
    const browser = new WebKit(`${sessions}/${sessionId}`, [program, screen]);
    await send(`${browser.address}/window/rect`, { x: 0, y: 0, width: 1440, height: 900 });
    return browser;
  }

  async open(url: string): Promise<void> {
    await send(`${this.address}/url`, { url });
  }

  evaluate(expression: string): Promise<unknown> {
    // WebDriver runs a script as the body of a function, so without `return` the value would be
    // lost.
    return send(`${this.address}/execute/sync`, { script: `return ${expression}`, args: [] });
  }

  async perform(source: InputSource): Promise<void> {
    await send(`${this.address}/actions`, { actions: [source] });
  }

  async picture(): Promise<string> {
    const response = await fetch(`${this.address}/screenshot`);
    return ((await response.json()) as { value: string }).value;
  }

  async close(): Promise<void> {
    await fetch(this.address, { method: 'DELETE' });
    for (const program of this.programs) program.kill();
  }
}

interface SessionAnswer {
  readonly sessionId: string;
}

/**
 * WebDriver puts results and errors alike into `value`. It is read before the status is checked,
 * so that the error can quote the driver's own explanation.
 */
async function send(address: string, body: object): Promise<unknown> {
  const response = await fetch(address, { method: 'POST', body: JSON.stringify(body) });
  const { value } = (await response.json()) as { value: unknown };
  if (!response.ok) throw new Error(`WebKit refused ${address}: ${JSON.stringify(value)}`);
  return value;
}
