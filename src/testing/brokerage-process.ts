import { ChildProcess, spawn } from 'node:child_process';

const OPTIONS = ['--port', '0', '--control', '--always-open', '--state', ''];

/** A simulated brokerage of one test file, on a port of its own. */
export class BrokerageProcess {
  private constructor(
    private readonly process: ChildProcess,
    /** Host and port, without a scheme. */
    readonly host: string,
  ) {}

  static async start(): Promise<BrokerageProcess> {
    const brokerage = spawn(process.execPath, ['--import', 'tsx', 'simulator/main.ts', ...OPTIONS]);
    const host = await new Promise<string>((resolve, reject) => {
      brokerage.once('exit', code => {
        reject(new Error(`The brokerage ended with ${code}`));
      });
      brokerage.stdout.on('data', text => {
        const address = /localhost:\d+/.exec(String(text))?.[0];
        if (address) resolve(address);
      });
    });
    return new BrokerageProcess(brokerage, host);
  }

  /** Runs one of the commands of its control page. */
  async control<T>(command: string, body: object): Promise<T> {
    const request = { method: 'POST', body: JSON.stringify(body) };
    const response = await fetch(`http://${this.host}/control/${command}`, request);
    if (!response.ok) throw new Error(await response.text());
    return (await response.json()) as T;
  }

  stop(): void {
    this.process.kill();
  }
}
