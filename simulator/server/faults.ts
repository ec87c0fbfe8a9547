import type { Clock } from '../clock/clock';
import type { SocketChannel } from './routes';

/** "1/101" on trade sockets, "41" or "99/12" on price sockets, the path for HTTP. */
export type MessageName = string;

/** Messages of all kinds of common data, which also have a name each: "99/12". */
const COMMON_DATA = '99';

export type AnswerFault = 'delay' | 'lose' | 'reorder' | 'overtake' | 'repeat';

interface Planned {
  readonly kind: AnswerFault;
  readonly ms: number;
  times: number;
}

/**
 * Bad days on demand: lost, late, swapped and doubled answers, refused requests, closed lines. It counts in real time, because
 * the clients that suffer do.
 */
export class Faults {
  private readonly planned = new Map<MessageName, Planned>();
  private readonly refusals = new Map<MessageName, { times: number; readonly reason: string }>();
  /** When new sockets are admitted again, by channel and user. */
  private readonly outages = new Map<string, number>();
  private held: (() => void) | undefined;
  private late = 0;

  constructor(private readonly lineClock: Clock) {}

  /** Answers that are on their way longer than usual, and will still come. */
  get lateAnswers(): number {
    return this.late + (this.held ? 1 : 0);
  }

  /** Plans what happens to the next answers of this type, nothing for 0 times; a swapped answer waits no longer than `ms`. */
  plan(type: MessageName, kind: AnswerFault, times: number, ms: number): void {
    if (times > 0) this.planned.set(type, { kind, times, ms });
    else this.planned.delete(type);
  }

  refuse(type: MessageName, times: number, reason: string): void {
    if (times > 0) this.refusals.set(type, { times, reason });
    else this.refusals.delete(type);
  }

  /** The reason to give when the next request of this type is to be refused; each call uses up one refusal. */
  refusal(type: MessageName): string | undefined {
    return takeOne(this.refusals, type)?.reason;
  }

  /**
   * Delivers an answer now, later, twice, after the next one, or not at all. `release` lets go of the news that follows
   * from the request: it may overtake a late answer, and need not wait for a lost one.
   */
  pass(type: MessageName | undefined, deliver: () => void, release: () => void = () => undefined): void {
    const fault = type === undefined ? undefined : takeOne(this.planned, type);
    switch (fault?.kind) {
      case 'lose':
        release();
        return;
      case 'overtake':
        release();
        this.deliverLater(deliver, fault.ms);
        return;
      case 'repeat':
        this.deliverLater(deliver, fault.ms);
        break;
      case 'delay':
        this.deliverLater(deliver, fault.ms);
        return;
      case 'reorder':
        this.hold(deliver, fault.ms);
        return;
      case undefined:
    }
    deliver();
    this.release();
  }

  /** Refuses new sockets of the user on that channel for some time, in place of what was said before. */
  breakLine(userId: string, channel: SocketChannel, ms: number): void {
    this.outages.set(`${channel} ${userId}`, this.lineClock.now() + ms);
  }

  isBroken(userId: string, channel: SocketChannel): boolean {
    return (this.outages.get(`${channel} ${userId}`) ?? 0) > this.lineClock.now();
  }

  clear(): void {
    this.planned.clear();
    this.refusals.clear();
    this.outages.clear();
    this.release();
  }

  private deliverLater(deliver: () => void, ms: number): void {
    this.late++;
    this.lineClock.after(ms, () => {
      this.late--;
      deliver();
    });
  }

  private hold(deliver: () => void, ms: number): void {
    this.release();
    this.held = deliver;
    this.lineClock.after(ms, () => this.held === deliver && this.release());
  }

  private release(): void {
    const held = this.held;
    this.held = undefined;
    held?.();
  }
}

/** What is planned for one kind goes before what is planned for all. */
function takeOne<T extends { times: number }>(table: Map<MessageName, T>, type: MessageName): T | undefined {
  const name = !table.has(type) && type.startsWith(`${COMMON_DATA}/`) ? COMMON_DATA : type;
  const entry = table.get(name);
  if (!entry) return undefined;
  entry.times -= 1;
  if (entry.times <= 0) table.delete(name);
  return entry;
}
