import type { ClientSocket } from '../server/routes';
import type { Session } from '../sessions/sessions';

/** One trade socket and the session that belongs to it. */
export interface TradeLine {
  readonly socket: ClientSocket;
  session: Session | undefined;
  /** Of the last request that named one. */
  language: string | undefined;
}

/** Which session speaks on which socket; a session has one at a time. */
export class TradeLines {
  private readonly bySession = new Map<Session, TradeLine>();

  /** The session moves to this socket; one that it had before can't use it any more. */
  bind(line: TradeLine, session: Session): void {
    const former = this.bySession.get(session);
    if (former) former.session = undefined;
    line.session = session;
    this.bySession.set(session, line);
    line.socket.identify(session.userId);
  }

  release(session: Session): TradeLine | undefined {
    const line = this.bySession.get(session);
    this.bySession.delete(session);
    if (line) line.session = undefined;
    return line;
  }

  ofUser(userId: string): readonly TradeLine[] {
    return this.all().filter(line => line.session?.userId === userId);
  }

  all(): readonly TradeLine[] {
    return [...this.bySession.values()];
  }
}
