import type { Clock } from '../clock/clock';
import type { Direction, Line, Traffic } from '../server/line';
import type { SocketChannel } from '../server/routes';

export interface LoggedMessage {
  readonly time: number;
  readonly userId: string | undefined;
  readonly channel: SocketChannel;
  readonly direction: Direction;
  /** "1/101" or the number of a price message. */
  readonly type: string;
}

const KEPT = 500;
/** Group and type stand at the beginning of a message. */
const HEAD_LENGTH = 100;

/** The last messages by name, without their content. Ticks have no name and are left out. */
export class MessageLog implements Traffic {
  private readonly messages: LoggedMessage[] = [];

  constructor(private readonly clock: Clock) {}

  note({ userId, channel }: Line, direction: Direction, text: string): void {
    const type = nameOf(text.slice(0, HEAD_LENGTH));
    if (type === undefined) return;
    this.messages.push({ time: this.clock.now(), userId, channel, direction, type });
    if (this.messages.length > KEPT) this.messages.shift();
  }

  /** Newest first. */
  list(): readonly LoggedMessage[] {
    return this.messages.toReversed();
  }
}

function nameOf(head: string): string | undefined {
  const trade = /"MSG_GRP":(\d+),"MSG_TYP":(\d+)/.exec(head);
  return trade ? `${trade[1]}/${trade[2]}` : /^\{"MT":(\d+)/.exec(head)?.[1];
}
