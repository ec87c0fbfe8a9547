import { VirtualClock } from './clock/virtual-clock';
import { registerControl } from './control/control';
import { isFromThisMachine } from './control/guard';
import { MessageLog } from './control/message-log';
import type { Area } from './server/area';
import { Faults } from './server/faults';
import { logFailure, type Log } from './server/log';
import { Origins } from './server/origins';
import { Routes } from './server/routes';
import { BrokerageServer } from './server/server';
import { TERSE } from './terse/terse';
import { createWorld, World } from './world';

export interface BrokerageOptions {
  /** Fixes every random choice but ids and tokens. */
  readonly seed?: number;
  /** Where time starts, in milliseconds since 1970; now when left out. */
  readonly start?: number;
  /** How fast time runs; 0 leaves it to the test, which calls `clock.advance()`. */
  readonly speed?: number;
  /** Keeps the regional and the US exchanges open at any hour. */
  readonly alwaysOpen?: boolean;
  /** Says no more than a brokerage must; see `terse`. */
  readonly terse?: boolean;
  /** Serves the control commands and their page. */
  readonly control?: boolean;
  /** Folder of the state files; without it nothing outlives the program. */
  readonly stateFolder?: string;
  /** Starts from the seed although there are state files. */
  readonly reset?: boolean;
  /** Where partners send their customers; http://localhost:4200 when left out. */
  readonly clientAddress?: string;
  /** Origins that may use the brokerage from a browser, beside those on this machine. */
  readonly origins?: readonly string[];
  readonly tls?: { readonly cert: string; readonly key: string };
  readonly log?: Log;
}

/** The whole brokerage: its world behind one server. */
export class Brokerage {
  private readonly log: Log;
  /** Lines, their limits and their faults live in real time, whatever the market's clock does. */
  private readonly lineClock = new VirtualClock(Date.now(), error => logFailure(this.log, 'A line', error));
  private readonly messages: MessageLog | undefined;
  private readonly server: BrokerageServer;
  private current: World;
  private port = 0;
  private speaksTersely: boolean;

  constructor(private readonly options: BrokerageOptions) {
    this.log = options.log ?? (() => undefined);
    this.speaksTersely = options.terse ?? false;
    this.lineClock.run();
    this.messages = options.control ? new MessageLog(this.lineClock) : undefined;
    this.current = this.createWorld(options.seed ?? 1, options.reset ?? false);
    const control = options.control ? [this.controlArea()] : [];
    this.server = new BrokerageServer({
      areas: () => [...control, ...this.current.areas],
      lineClock: this.lineClock,
      origins: new Origins(options.origins),
      log: this.log,
      tls: options.tls,
      traffic: this.messages,
      wording: () => (this.speaksTersely ? TERSE : undefined),
    });
  }

  get world(): World {
    return this.current;
  }

  /** Gives the port, which the system chooses for 0. */
  async listen(port: number): Promise<number> {
    this.port = await this.server.listen(port);
    return this.port;
  }

  async close(): Promise<void> {
    await this.server.close();
    await this.current.close();
    this.lineClock.stop();
  }

  /** Begins again with the start data; every line breaks. */
  async reset(seed = this.options.seed ?? 1): Promise<void> {
    await this.current.close();
    this.current = this.createWorld(seed, true);
    for (const line of this.server.lines) line.drop();
  }

  private createWorld(seed: number, reset: boolean): World {
    const { alwaysOpen = false, terse = false, stateFolder, start = Date.now(), speed = 1, tls } = this.options;
    const { clientAddress = 'http://localhost:4200' } = this.options;
    return createWorld({
      seed,
      start,
      speed,
      alwaysOpen,
      isTerse: terse,
      stateFolder,
      reset,
      clientAddress,
      isSecure: tls !== undefined,
      port: () => this.port,
      lineClock: this.lineClock,
      log: this.log,
    });
  }

  private controlArea(): Area {
    const routes = new Routes();
    registerControl(routes, {
      world: () => this.current,
      lines: () => [...this.server.lines],
      messages: () => this.messages?.list() ?? [],
      reset: seed => this.reset(seed),
      speakTersely: tersely => (this.speaksTersely = tersely),
    });
    return { prefix: '/control', routes, faults: new Faults(this.lineClock), admits: isFromThisMachine };
  }
}

export function createBrokerage(options: BrokerageOptions = {}): Brokerage {
  return new Brokerage(options);
}
