/*
 * Stands between one WebSocket and the conversation its endpoint opens. Incoming frames pass the
 * standstill, then the request limit, and then reach the conversation. Outgoing answers pass the
 * planned faults, then the standstill, and are written as one or more frames. Time comes from the
 * clock handed in, and `lastFrame` lets the owner find lines that have gone silent.
 */
import type { WebSocket } from 'ws';
import type { Clock } from '../clock/clock';
import type { Faults } from './faults';
import type { ClientSocket, Conversation, SocketChannel, SocketEndpoint } from './routes';
import type { Wording } from './wording';

const REQUESTS_PER_SECOND = 100;

export type Direction = 'in' | 'out';

/** Watches the messages on lines; it must not keep their text. */
export interface Traffic {
  note(line: Line, direction: Direction, text: string): void;
}

/** One open socket: keeps the limits and plays the faults, so that the endpoints know of neither. */
export class Line implements ClientSocket {
  readonly channel: SocketChannel;
  userId: string | undefined;
  lastFrame: number;

  private readonly conversation: Conversation;
  private countedSecond = 0;
  private requests = 0;
  /** What waits while the line plays dead; undefined on a healthy line. */
  private standstill: (() => void)[] | undefined;

  constructor(
    private readonly socket: WebSocket,
    private readonly endpoint: SocketEndpoint,
    readonly faults: Faults,
    private readonly clock: Clock,
    private readonly traffic?: Traffic,
    private readonly wording?: Wording,
  ) {
    this.channel = endpoint.channel;
    this.lastFrame = clock.now();
    // Channel and time are set before this call, because the endpoint gets the line at once and
    // may already use it.
    this.conversation = endpoint.open(this);
    socket.on('message', data => this.whenAlive(() => this.receive(textOf(data))));
    socket.on('close', code => this.conversation.closed(code));
  }

  get waitingBytes(): number {
    return this.socket.bufferedAmount;
  }

  send(text: string, type?: string, gone?: () => void): void {
    const deliver = (): void => {
      this.write(text);
      gone?.();
    };
    // The fault is chosen at sending time, the standstill is checked only at delivery, so a
    // delayed answer can still be caught by a stall. With "overtake" `gone` runs before the answer
    // and again after it, and with "repeat" after each copy, so callers must bear a second call.
    this.faults.pass(type, () => this.whenAlive(deliver), gone);
  }

  identify(userId: string | undefined): void {
    this.userId = userId;
    // During an outage a socket is opened normally and falls only here, once its user is known.
    if (userId !== undefined && this.faults.isBroken(userId, this.channel)) this.drop();
  }

  close(code = 1000, reason = ''): void {
    this.socket.close(code, reason);
  }

  /** Ends the line without a word, as a lost network does. */
  drop(): void {
    this.socket.terminate();
  }

  /** Leaves the line open and silent; what was under way arrives afterwards. */
  stall(ms: number): void {
    this.standstill ??= [];
    this.clock.after(ms, () => this.wake());
  }

  private wake(): void {
    const waiting = this.standstill ?? [];
    // The queue is taken away before its actions run, so that answers to a waiting request go
    // straight out instead of queueing again.
    this.standstill = undefined;
    for (const action of waiting) action();
  }

  private whenAlive(action: () => void): void {
    if (this.standstill) this.standstill.push(action);
    else action();
  }

  private write(text: string): void {
    // Delayed or stalled answers may come due after the socket has closed; they are dropped
    // silently.
    if (this.socket.readyState !== this.socket.OPEN) return;
    for (const frame of this.wording?.frames(this.channel, text) ?? [text]) {
      this.traffic?.note(this, 'out', frame);
      this.socket.send(frame);
    }
  }

  private receive(text: string): void {
    if (this.socket.readyState !== this.socket.OPEN) return;
    this.lastFrame = this.clock.now();
    this.traffic?.note(this, 'in', text);
    // The refusal is written directly, so it uses up no planned fault, and the conversation never
    // sees the request.
    if (this.isTooFast()) this.write(this.endpoint.tooManyRequests);
    else this.conversation.text(text);
  }

  private isTooFast(): boolean {
    // Counts per whole second of the clock: 1999 ms belongs to second 1, and 2000 ms starts again
    // from zero. The 100th request in a second passes, the 101st is refused, and refused ones
    // count too.
    const second = Math.floor(this.clock.now() / 1000);
    if (second !== this.countedSecond) {
      this.countedSecond = second;
      this.requests = 0;
    }
    this.requests += 1;
    return this.requests > REQUESTS_PER_SECOND;
  }
}

function textOf(data: Buffer | ArrayBuffer | Buffer[]): string {
  // A message may come as several buffers; they are joined before decoding so that a character
  // split between two stays whole.
  if (Array.isArray(data)) return Buffer.concat(data).toString('utf8');
  return Buffer.from(data as Buffer).toString('utf8');
}
