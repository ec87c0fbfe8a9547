import { Observable, Subscription, interval } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserSettings } from '@app/config/user-settings';
import { ConnectionStatus } from '@app/constants/connections';
import { ConnectionEntry } from '../configuration/connection-list';
import { SocketFactory } from '../platform/browser';
import { Connection } from './connection';
import { SocketListener, SocketStream } from './socket-stream';

const PULSE_PERIOD_MS = TimeIntervals.TenSeconds;
const MOST_UNANSWERED_PULSES = 3;
/** The answer to a pulse takes no longer on a line that lives. The line itself gets its full time. */
const PULSE_ANSWER_MS = TimeIntervals.FiveSeconds;
/** Tells the server that the user stays: it keeps his session for a while. */
const SESSION_GOES_ON = 4000;

/** What a connection needs of its surroundings. */
export interface SocketSurroundings {
  readonly openSocket: SocketFactory;
  readonly now: () => number;
  readonly isOnline: () => boolean;
  readonly createPulse: () => string;
}

/** The socket of one channel: opens it with the first login, keeps it alive with pulses and notices when it is gone. */
export class SocketConnection implements SocketListener {
  stream: SocketStream | null = null;
  /** Pulses go out while the socket is open. */
  sendPulse = false;
  /** Pulses that went out since the other side was heard. */
  heartbeats = 0;
  pulseTimer: Observable<number> | undefined;

  private isAccepted = false;
  private unsent: string[] = [];
  private untriedAddresses = 0;
  private pulses = Subscription.EMPTY;
  private deadline: ReturnType<typeof setTimeout> | undefined;
  private answerDeadline: ReturnType<typeof setTimeout> | undefined;

  constructor(
    readonly config: ConnectionEntry,
    private readonly connection: Connection,
    private readonly surroundings: SocketSurroundings,
  ) {}

  /** The other side has accepted a login, so any request may go out. */
  get isReady(): boolean {
    return this.isAccepted && !!this.stream?.isOpen;
  }

  /** Opens a socket. A first login tries every address; the way back after a loss takes one address a try. */
  initConnection(): void {
    this.untriedAddresses = this.connection.connectionAttempts > 0 ? 0 : this.config.urls.length - 1;
    this.openStream();
  }

  getPulseTimer(periodMs: number): Observable<number> {
    return (this.pulseTimer = interval(periodMs));
  }

  reset(): void {
    this.heartbeats = 0;
  }

  /** Messages of a login wait for the socket to open. */
  sendAuthentication(text: string): void {
    if (this.stream?.isOpen) {
      this.stream.next(text);
      return;
    }
    this.unsent.push(text);
    if (!this.stream) this.initConnection();
  }

  send(text: string): void {
    this.stream?.next(text);
  }

  accept(): void {
    this.isAccepted = true;
    clearTimeout(this.deadline);
  }

  /** Gives the line up when no login has been accepted in time: an open socket that stays silent helps nobody. */
  awaitLogin(): void {
    this.loseAfter(UserSettings.authenticationTimeout);
  }

  /** Closes the socket on purpose; the server ends a session whose line was closed normally. */
  disconnect(endsSession = true): void {
    this.stopTimers();
    this.unsent = [];
    this.stream?.complete(endsSession ? undefined : SESSION_GOES_ON);
    this.stream = null;
  }

  opened(): void {
    const { connection, surroundings, unsent } = this;
    clearTimeout(this.deadline);
    this.sendPulse = true;
    connection.lastPulseTime = surroundings.now();
    this.pulses = this.getPulseTimer(PULSE_PERIOD_MS).subscribe(() => {
      this.beat();
    });
    this.unsent = [];
    connection.changeStatus(ConnectionStatus.Connected);
    for (const text of unsent) this.send(text);
  }

  received(data: string): void {
    const { connection, isAccepted } = this;
    this.reset();
    connection.lastPulseTime = this.surroundings.now();
    connection.dataStream.next({ channel: connection.channel, data });
    if (isAccepted) connection.noteData(); // not yet with the answer to the login
  }

  lost(): void {
    const { connection, sendPulse: wasOpen, unsent } = this;
    this.disconnect(false);
    if (!wasOpen && this.untriedAddresses > 0) {
      this.untriedAddresses--;
      this.unsent = unsent;
      connection.useNextAddress();
      this.openStream();
      return;
    }
    if (wasOpen && this.surroundings.isOnline()) connection.numberOfDisconnections++;
    connection.noteLoss();
  }

  private openStream(): void {
    const { config, connection } = this;
    const address = config.urls[connection.activeURLIndex] ?? '';
    this.reset();
    connection.changeStatus(ConnectionStatus.Connecting);
    try {
      this.stream = new SocketStream(this.surroundings.openSocket(address), this);
      this.loseAfter(openingTimeMs(config.urls.length));
    } catch {
      this.loseAfter(0); // the browser refuses the address
    }
  }

  private beat(): void {
    if (!this.surroundings.isOnline()) return;
    if (this.heartbeats >= MOST_UNANSWERED_PULSES) {
      this.lost();
      return;
    }
    this.heartbeats++;
    this.send(this.surroundings.createPulse());
    clearTimeout(this.answerDeadline);
    this.answerDeadline = setTimeout(() => {
      if (this.heartbeats > 0) this.connection.noteSilence();
    }, PULSE_ANSWER_MS);
  }

  private loseAfter(delayMs: number): void {
    clearTimeout(this.deadline);
    this.deadline = setTimeout(() => {
      this.lost();
    }, delayMs);
  }

  private stopTimers(): void {
    clearTimeout(this.deadline);
    clearTimeout(this.answerDeadline);
    this.pulses.unsubscribe();
    this.sendPulse = false;
    this.isAccepted = false;
  }
}

/** Each address gets its share of the time that a login may take. */
function openingTimeMs(addresses: number): number {
  return Math.max(TimeIntervals.ThreeSeconds, UserSettings.authenticationTimeout / addresses);
}
