import { clientHash, matchesPassword, StoredPassword, storePassword } from './credentials';
import seed from '../seed/users.json';

/** How the login of a user ends although his password is right: a code of the login answers, or no answer at all. */
export interface SeededOutcome {
  readonly status: number | 'silent';
  readonly reason?: string;
  /** Seconds after which the login succeeds. */
  readonly retryTime?: number;
}

export interface User {
  readonly loginName: string;
  readonly userId: string;
  readonly civilId?: string;
  readonly email?: string;
  /** The number by which the bank behind the brokerage knows the customer. */
  readonly referenceId?: string;
  readonly outcome?: SeededOutcome;
  /** Life of the access token in the REST form. */
  readonly accessTokenSeconds?: number;
  /** The server ends the session this long after the login. */
  readonly logoutSeconds?: number;
}

export type PasswordKind = 'login' | 'trading';

interface UserChanges {
  readonly login?: StoredPassword;
  readonly trading?: StoredPassword;
  readonly outcome?: SeededOutcome | null;
}

/** The code that the users of the one-time code logins are told to type. */
export const seededOneTimeCode = seed.oneTimeCode;

const users: readonly User[] = seed.users as readonly User[];

/** Who may log in, with which passwords. Changes are kept apart from the seed, so that a new seed still counts. */
export class UserDirectory {
  private readonly seeded: Readonly<Record<PasswordKind, StoredPassword>> = {
    login: storePassword(clientHash(seed.loginPassword, seed.passwordHashSalt)),
    trading: storePassword(clientHash(seed.tradingPassword, seed.passwordHashSalt)),
  };
  private changes = new Map<string, UserChanges>();

  constructor(private readonly changed: () => void) {}

  byLoginName(loginName: string): User | undefined {
    const name = loginName.trim().toLowerCase();
    return this.current(users.find(user => user.loginName === name));
  }

  byId(userId: string): User | undefined {
    return this.current(users.find(user => user.userId === userId));
  }

  byCivilId(civilId: string): User | undefined {
    return this.current(users.find(user => user.civilId !== undefined && user.civilId === civilId));
  }

  byEmail(email: unknown): User | undefined {
    return this.current(users.find(user => user.email !== undefined && user.email === email));
  }

  byReference(referenceId: unknown): User | undefined {
    return this.current(users.find(user => user.referenceId !== undefined && user.referenceId === referenceId));
  }

  /** Compares also for an unknown user, so that the time tells nothing about the name. */
  isPassword(kind: PasswordKind, user: User | undefined, sentHash: string): boolean {
    const stored = (user && this.changes.get(user.userId)?.[kind]) ?? this.seeded[kind];
    return matchesPassword(stored, sentHash) && user !== undefined;
  }

  setPassword(kind: PasswordKind, user: User, sentHash: string): void {
    this.change(user, { [kind]: storePassword(sentHash) });
  }

  /** Gives the user's next logins another outcome; none means that they succeed. */
  setOutcome(user: User, outcome: SeededOutcome | undefined): void {
    this.change(user, { outcome: outcome ?? null });
  }

  snapshot(): unknown {
    return [...this.changes];
  }

  restore(data: unknown): void {
    this.changes = new Map(data as [string, UserChanges][]);
  }

  private current(user: User | undefined): User | undefined {
    const outcome = user && this.changes.get(user.userId)?.outcome;
    if (!user || outcome === undefined) return user;
    const { outcome: _seeded, ...rest } = user;
    return outcome === null ? rest : { ...rest, outcome };
  }

  private change(user: User, change: UserChanges): void {
    this.changes.set(user.userId, { ...this.changes.get(user.userId), ...change });
    this.changed();
  }
}

/** The hash of a password, whether the client sent it hashed or, in the old form, plain. */
export function sentHashOf(password: unknown, isHashed: unknown): string {
  const text = typeof password === 'string' ? password : '';
  return Number(isHashed) === 1 || isHashed === true ? text : clientHash(text, seed.passwordHashSalt);
}
