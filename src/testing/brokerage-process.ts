import { ChildProcess, spawn } from 'node:child_process';

const OPTIONS = ['--port', '0', '--control', '--always-open', '--state', ''];

/** A simulated brokerage of one test file, on a port of its own. */
export class BrokerageProcess {
  /** Host and port, without a scheme, once it has started. */
  host = '';
  private process: ChildProcess | undefined;

  async start(): Promise<void> {
    const brokerage = spawn(process.execPath, ['--import', 'tsx', 'simulator/main.ts', ...OPTIONS]);
    this.process = brokerage;
    this.host = await new Promise<string>((resolve, reject) => {
      brokerage.once('exit', code => {
        reject(new Error(`The brokerage ended with ${code}`));
      });
      brokerage.stdout.on('data', text => {
        const address = /localhost:\d+/.exec(String(text))?.[0];
        if (address) resolve(address);
      });
    });
  }

  /** Runs one of the commands of its control page. */
  async control<T>(command: string, body: object): Promise<T> {
    const request = { method: 'POST', body: JSON.stringify(body) };
    const response = await fetch(`http://${this.host}/control/${command}`, request);
    if (!response.ok) throw new Error(await response.text());
    return (await response.json()) as T;
  }

  stop(): void {
    this.process?.kill();
  }
}

/** One brokerage for the tests around. */
export function useBrokerage(): BrokerageProcess {
  const brokerage = new BrokerageProcess();
  beforeAll(() => brokerage.start());
  afterAll(() => {
    brokerage.stop();
  });
  return brokerage;
}
