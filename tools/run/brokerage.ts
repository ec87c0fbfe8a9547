/*
 * Runs the simulated brokerage as a child process from start to end. The constructor is private,
 * so callers get an instance only from the static start, which first polls the port until a
 * connection succeeds. If the process ends early or the time runs out, start rejects instead.
 * Stopping and waiting for the end both rest on the state and the exit event of the same child
 * process.
 */
import { ChildProcess } from 'node:child_process';
import { setTimeout as pause } from 'node:timers/promises';
import { isTaken } from './ports';
import { start } from './program';

const START_LIMIT_MS = 30_000;
const END_LIMIT_MS = 5_000;

export interface BrokerageOptions {
  readonly port: number;
  /** Starts anew whenever its sources change. */
  readonly watch?: boolean;
  /** Further options of `simulator/main.ts`. */
  readonly args?: readonly string[];
}

/** The simulated brokerage in a process of its own. */
export class Brokerage {
  private constructor(private readonly process: ChildProcess) {}

  /** Resolves when the brokerage answers. */
  static async start({ port, watch, args = [] }: BrokerageOptions): Promise<Brokerage> {
    const node = [...(watch ? ['--watch', '--watch-preserve-output'] : []), '--import', 'tsx'];
    const options = ['--control', '--always-open', '--port', String(port), ...args];
    const brokerage = new Brokerage(
      start('node', [...node, 'simulator/main.ts', ...options], { stdio: ['ignore', 'ignore', 'inherit'] }),
    );
    await brokerage.answers(port);
    return brokerage;
  }

  /** Resolves once the process has ended, whoever ended it. */
  get ended(): Promise<void> {
    const { process } = this;
    // The exit event is not repeated, so waiting for it after the process has ended would never
    // resolve.
    if (process.exitCode !== null || process.signalCode !== null) return Promise.resolve();
    return new Promise(resolve => process.once('exit', () => resolve()));
  }

  async stop(): Promise<void> {
    this.process.kill('SIGTERM');
    // Whoever ignores SIGTERM for 5 s is killed. The timer is cleared after the end, as it would
    // otherwise keep Node running.
    const forced = setTimeout(() => this.process.kill('SIGKILL'), END_LIMIT_MS);
    await this.ended;
    clearTimeout(forced);
  }

  private async answers(port: number): Promise<void> {
    // With pauses of 50 ms this makes at most 600 attempts; the time that the attempts themselves
    // take is not counted.
    for (let waitedMs = 0; waitedMs < START_LIMIT_MS; waitedMs += 50) {
      if (await isTaken(port)) return;
      if (this.process.exitCode !== null) throw new Error('The simulated brokerage ended; the reason stands above.');
      await pause(50);
    }
    await this.stop();
    throw new Error(`The simulated brokerage did not answer within ${START_LIMIT_MS / 1000} s.`);
  }
}
