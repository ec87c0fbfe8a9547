import { randomBytes } from 'node:crypto';
import type { Session } from '../sessions/sessions';

/** Session ids of price sockets. They authorise pictures, and a client that lost its line goes on under its old one. */
export class PriceSessions {
  private readonly tradeSessions = new Map<string, Session>();

  /** The former id when it belongs to this user and is still known, else a new one. */
  open(session: Session, prefix: string, former: string | undefined): string {
    const isOwn = former !== undefined && this.tradeSessions.get(former)?.userId === session.userId;
    const id = isOwn ? former : `${prefix}-${randomBytes(8).toString('hex')}`;
    this.tradeSessions.set(id, session);
    return id;
  }

  isKnown(id: string): boolean {
    return this.tradeSessions.has(id);
  }

  /** Called when the trade session behind them is over. */
  forget(ended: Session): void {
    for (const [id, session] of this.tradeSessions) if (session.id === ended.id) this.tradeSessions.delete(id);
  }
}
