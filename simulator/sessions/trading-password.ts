import { LoginGuard } from './login-guard';
import type { Session } from './sessions';
import { sentHashOf, UserDirectory } from './user-directory';

/** Codes of `Level2AuthMode` that ask for the trading password; the others ask for none. */
const ONCE = 2;
const ALWAYS = 3;

/** Under which wrong trading passwords of a user are counted. */
export function guardedName(userId: string): string {
  return `trading:${userId}`;
}

/** Asks for the trading password as the customer's `level2AuthType` says. */
export class TradingPassword {
  private readonly shown = new WeakSet<Session>();

  constructor(
    private readonly users: UserDirectory,
    private readonly guard: LoginGuard,
  ) {}

  /** After too many wrong ones none counts, until the customer has chosen a new one or some time has passed. */
  isLocked({ userId }: Session): boolean {
    return this.guard.isLocked(guardedName(userId));
  }

  /** Whether the password is right; a right one counts for the rest of the session. */
  verify(session: Session, password: unknown, isHashed: unknown): boolean {
    const name = guardedName(session.userId);
    if (this.guard.isLocked(name)) return false;
    const right = this.users.isPassword('trading', this.users.byId(session.userId), sentHashOf(password, isHashed));
    if (!right) {
      this.guard.failed(name);
      return false;
    }
    this.guard.succeeded(name);
    this.shown.add(session);
    return true;
  }

  /** Whether a request with this data may go ahead. */
  admits(session: Session, level2AuthType: number, data: Readonly<Record<string, unknown>>): boolean {
    if (level2AuthType !== ONCE && level2AuthType !== ALWAYS) return true;
    const password = data['tradingPassword'];
    if (password !== undefined && password !== null && password !== '') {
      return this.verify(session, password, data['isPasswordHashed'] ?? 1);
    }
    return level2AuthType === ONCE && this.shown.has(session);
  }
}
