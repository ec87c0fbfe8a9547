import { signal } from '@angular/core';
import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { ConnectionStatus } from '@app/constants/connections';

/** One message, as it arrived. */
export interface ConnectionData {
  readonly channel: Channels;
  readonly data: string;
}

const PULSE_MISSED_MS = 30_000;
/** How long to wait before the first try to get a lost line back, the second, and every later one. */
const RETRY_DELAYS_MS = [3000, 10_000, 30_000] as const;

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

  constructor(
    readonly channel: Channels,
    readonly urlCount: number,
  ) {}

  get status(): ConnectionStatus {
    return this.currentStatus();
  }

  /** A user is logged in on this channel; a lost line leaves it so, a close on purpose ends it. */
  get isLoggedIn(): boolean {
    return this.loggedIn();
  }

  /** False once as many tries have failed as the channel is given. */
  get mayRetry(): boolean {
    return this.connectionAttempts < 2 * this.urlCount;
  }

  changeStatus(status: ConnectionStatus): void {
    this.currentStatus.set(status);
    this.statusStream.next(status);
  }

  noteLogin(): void {
    this.loggedIn.set(true);
    this.connectionAttempts = 0;
    this.numberOfDisconnections = 0;
  }

  noteLoss(): void {
    this.reconnectInterval = RETRY_DELAYS_MS[Math.min(this.connectionAttempts, RETRY_DELAYS_MS.length - 1)] ?? 0;
    this.changeStatus(ConnectionStatus.Disconnected);
  }

  /** The first try goes to the address that was lost, each later one to the next. */
  noteRetry(): void {
    if (this.connectionAttempts > 0) this.useNextAddress();
    this.connectionAttempts++;
  }

  useNextAddress(): void {
    this.activeURLIndex = (this.activeURLIndex + 1) % this.urlCount;
  }

  /** The line was closed on purpose: nobody is logged in, and nothing tries to get it back. */
  end(keepCounters: boolean): void {
    this.loggedIn.set(false);
    if (!keepCounters) {
      this.connectionAttempts = 0;
      this.numberOfDisconnections = 0;
      this.activeURLIndex = 0;
    }
    this.changeStatus(ConnectionStatus.Initiate);
  }
}
