/*
 * Starts a headless Firefox with a profile of its own and steers it by JSON messages over a
 * WebSocket. `launch` is the way in: it starts the program, reads the address from its error
 * output, connects and lets `begin` choose the page. All other methods go through `send`, which
 * gives a command a number and waits for the answer with the same one. `close` ends the process
 * and removes the profile.
 */
import { ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { WebSocket } from 'ws';
import { exitCode, findProgram, start } from '../../tools/run/program';
import { InputSource, OtherBrowser } from './other-browser';

const program = findProgram('firefox-esr', 'firefox');

export const isFirefoxInstalled = !!program;

interface Answer {
  readonly id?: number;
  readonly type: string;
  readonly result?: unknown;
}

/** Firefox, by the protocol that it speaks itself: WebDriver BiDi. */
export class Firefox implements OtherBrowser {
  /**
   * Who waits for which answer, by number. Numbers start at 1, so a message without one, such as
   * an event, is looked up as -1 and finds nobody.
   */
  private readonly waiting = new Map<number, (answer: Answer) => void>();
  private context = '';
  private sent = 0;

  private constructor(
    private readonly process: ChildProcess,
    private readonly profile: string,
    private readonly socket: WebSocket,
  ) {
    socket.on('message', (data: Buffer) => {
      const answer = JSON.parse(data.toString()) as Answer;
      this.waiting.get(answer.id ?? -1)?.(answer);
    });
  }

  static async launch(): Promise<OtherBrowser> {
    const profile = mkdtempSync(join(tmpdir(), 'velta-firefox-'));
    // Firefox reads this file when it starts, so it must be written before. It turns service
    // workers off.
    writeFileSync(join(profile, 'user.js'), 'user_pref("dom.serviceWorkers.enabled", false);');
    // With port 0 Firefox picks a free port itself. The address is then known only from its error
    // output, which is why that one is piped.
    const args = ['--headless', '--no-remote', '--profile', profile, '--remote-debugging-port', '0'];
    const process = start(program ?? '', args, { stdio: ['ignore', 'ignore', 'pipe'] });
    const socket = new WebSocket(`${await addressOf(process)}/session`);
    await once(socket, 'open');
    const browser = new Firefox(process, profile, socket);
    await browser.begin();
    return browser;
  }

  async open(url: string): Promise<void> {
    await this.send('browsingContext.navigate', { context: this.context, url, wait: 'complete' });
  }

  /**
   * The value travels as JSON text and is parsed here, so only what JSON can express arrives. An
   * expression that is undefined gives no text and comes back as undefined; a promise is not
   * awaited.
   */
  async evaluate(expression: string): Promise<unknown> {
    const target = { context: this.context };
    const parameters = { expression: `JSON.stringify(${expression})`, target, awaitPromise: false };
    const { result } = (await this.send('script.evaluate', parameters)) as { result?: { value?: string } };
    return result?.value === undefined ? undefined : JSON.parse(result.value);
  }

  async perform(source: InputSource): Promise<void> {
    await this.send('input.performActions', { context: this.context, actions: [source] });
  }

  async picture(): Promise<string> {
    const answer = await this.send('browsingContext.captureScreenshot', { context: this.context });
    return (answer as { data: string }).data;
  }

  async close(): Promise<void> {
    // Begins to wait for the exit before asking for it, so a quick end is not missed. The profile
    // is removed after that, when Firefox no longer writes to it.
    const ended = exitCode(this.process);
    await this.send('browser.close', {});
    await ended;
    rmSync(this.profile, { recursive: true, force: true });
  }

  /**
   * The session must exist before any other command is accepted. The first tab found becomes the
   * context that the later commands name.
   */
  private async begin(): Promise<void> {
    await this.send('session.new', { capabilities: {} });
    const { contexts } = (await this.send('browsingContext.getTree', {})) as { contexts: { context: string }[] };
    this.context = contexts[0]?.context ?? '';
    const viewport = { width: 1440, height: 900 };
    await this.send('browsingContext.setViewport', { context: this.context, viewport });
  }

  private async send(method: string, params: object): Promise<unknown> {
    const id = ++this.sent;
    const answer = await new Promise<Answer>(resolve => {
      // Entered before the command is sent, so the answer finds its receiver. A refusal arrives
      // the same way and is thrown below with the name of the command.
      this.waiting.set(id, resolve);
      this.socket.send(JSON.stringify({ id, method, params }));
    });
    if (answer.type === 'error') throw new Error(`Firefox refused ${method}: ${JSON.stringify(answer)}`);
    return answer.result;
  }
}

/**
 * Reads line by line until one contains a WebSocket address. If the output ends without one,
 * Firefox has stopped, and the launch fails instead of waiting on.
 */
async function addressOf({ stderr }: ChildProcess): Promise<string> {
  if (stderr)
    for await (const line of createInterface(stderr)) {
      const [address] = /ws:\S+/.exec(line) ?? [];
      if (address) return address;
    }
  throw new Error('Firefox ended before it could be reached.');
}
