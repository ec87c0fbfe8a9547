import { signal } from '@angular/core';
import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { TimeIntervals } from '@app/config/time-intervals';
import { ConnectionStatus } from '@app/constants/connections';
import { Chance, Clock } from '../platform/browser';

/** One message, as it arrived. */
export interface ConnectionData {
  readonly channel: Channels;
  readonly data: string;
}

const PULSE_MISSED_MS = 30_000;
/** How long to wait at least before the first try to get a lost line back, the second, and every later one. */
const RETRY_DELAYS_MS = [3000, 10_000, 30_000] as const;
/** By up to this share each wait is longer, or all customers would come back in the same instant after an outage. */
const SPREAD = 0.5;
/** A line that is lost sooner after its login than this has not recovered. */
const STEADY_MS = TimeIntervals.ThirtySeconds;

/** The state of one channel's connection. Others read it, and set the counters back when they give up on the channel. */
export class Connection {
  activeURLIndex = 0;
  /** Tries to get the line back since the last login. */
  connectionAttempts = 0;
  /** Losses since the last login. */
  numberOfDisconnections = 0;
  /** Milliseconds to wait after a disconnection before acting on it. */
  reconnectInterval: number = RETRY_DELAYS_MS[0];
  /** Milliseconds within which the other side must have been heard. */
  pulseInterval = PULSE_MISSED_MS;
  /** When the other side was heard last, milliseconds since the epoch. */
  lastPulseTime = 0;

  readonly dataStream = new Subject<ConnectionData>();
  readonly statusStream = new Subject<ConnectionStatus>();

  private readonly currentStatus = signal(ConnectionStatus.Initiate);
  private readonly loggedIn = signal(false);
  /** Tries whose logins did not last, so that the next ones wait as long as after failures. */
  private shortLivedTries = 0;
  private readonly silent = signal(false);
  private loggedInSince = Infinity;

  constructor(
    readonly channel: Channels,
    readonly urlCount: number,
    private readonly clock: Clock,
    private readonly chance: Chance,
  ) {}

  get status(): ConnectionStatus {
    return this.currentStatus();
  }

  /** A user is logged in on this channel; a lost line leaves it so, a close on purpose ends it. */
  get isLoggedIn(): boolean {
    return this.loggedIn();
  }

  /** The line is lost or stands still, and nothing has arrived on it since. */
  get isSilent(): boolean {
    return this.silent();
  }

  /** False once as many tries have failed as the channel is given. */
  get mayRetry(): boolean {
    return this.connectionAttempts < 2 * this.urlCount;
  }

  /** Tries since the line was steady last. */
  private get triesInRow(): number {
    return this.shortLivedTries + this.connectionAttempts;
  }

  changeStatus(status: ConnectionStatus): void {
    this.currentStatus.set(status);
    this.statusStream.next(status);
  }

  noteLogin(): void {
    this.loggedIn.set(true);
    this.loggedInSince = this.clock.now();
    this.shortLivedTries += this.connectionAttempts;
    this.connectionAttempts = 0;
    this.numberOfDisconnections = 0;
  }

  /** Something was due and did not come. */
  noteSilence(): void {
    this.silent.set(true);
  }

  /** Data flow; called with every message. */
  noteData(): void {
    if (this.silent()) this.silent.set(false);
  }

  noteLoss(): void {
    this.noteSilence();
    if (this.clock.now() - this.loggedInSince >= STEADY_MS) this.shortLivedTries = 0;
    this.loggedInSince = Infinity;
    const delayMs = RETRY_DELAYS_MS[Math.min(this.triesInRow, RETRY_DELAYS_MS.length - 1)] ?? 0;
    this.reconnectInterval = delayMs * (1 + SPREAD * this.chance());
    this.changeStatus(ConnectionStatus.Disconnected);
  }

  /** The first try goes to the address that was lost, each later one to the next. */
  noteRetry(): void {
    if (this.triesInRow > 0) this.useNextAddress();
    this.connectionAttempts++;
  }

  /** For who asks for a try himself: it must not be the one too many that ends his session. */
  allowTry(): void {
    this.connectionAttempts = Math.min(this.connectionAttempts, 2 * this.urlCount - 2);
  }

  useNextAddress(): void {
    this.activeURLIndex = (this.activeURLIndex + 1) % this.urlCount;
  }

  /** The line was closed on purpose: nobody is logged in, and nothing tries to get it back. */
  end(keepCounters: boolean): void {
    this.loggedIn.set(false);
    this.loggedInSince = Infinity;
    this.silent.set(false);
    if (!keepCounters) {
      this.connectionAttempts = 0;
      this.shortLivedTries = 0;
      this.numberOfDisconnections = 0;
      this.activeURLIndex = 0;
    }
    this.changeStatus(ConnectionStatus.Initiate);
  }
}
