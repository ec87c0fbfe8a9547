/*
 * Changes login and trading passwords in one request. `change` first checks every old and new
 * password, and only then writes, so a refusal leaves all of them as they were. Wrong old
 * passwords count in the same guard as failed logins. A change can also clear the outcome that
 * forced it, so that the next login goes through.
 */
import { LoginGuard } from './login-guard';
import { meetsPolicy } from './password-policy';
import { guardedName } from './trading-password';
import { PasswordKind, sentHashOf, User, UserDirectory } from './user-directory';

/** `changePasswordMode`: which passwords a request changes. */
export const changedPasswords: Readonly<Record<number, readonly PasswordKind[]>> = {
  1: ['login'],
  2: ['trading'],
  3: ['login', 'trading'],
};

/** A password as a client sent it: hashed, or plain in the old form. */
export interface SentPassword {
  /**
   * Anything the client sent; it is turned into a hash or a string before it is compared.
   */
  readonly text: unknown;
  readonly isHashed: boolean;
}

export interface PasswordChange {
  readonly old: SentPassword;
  readonly new: SentPassword;
}

export type ChangeResult = { readonly done: true } | { readonly done: false; readonly reason: string };

/** Outcomes of a login that a new password of that kind settles. */
const settledOutcomes: Readonly<Record<number, readonly PasswordKind[]>> = {
  2: ['login'],
  7: ['login'],
  8: ['login'],
  9: ['trading'],
};

const LOCKED = 'Too many wrong passwords. Please wait a minute and try again.';

/** Changes passwords, all of a request or none. */
export class PasswordChanges {
  constructor(
    private readonly users: UserDirectory,
    private readonly guard: LoginGuard,
  ) {}

  change(loginName: string, changes: ReadonlyMap<PasswordKind, PasswordChange>): ChangeResult {
    const name = loginName.trim().toLowerCase();
    if (this.guard.isLocked(name)) return { done: false, reason: LOCKED };
    const user = this.users.byLoginName(name);
    for (const [kind, change] of changes) {
      if (!this.users.isPassword(kind, user, hashOf(change.old))) {
        this.guard.failed(name);
        return { done: false, reason: `The current ${kind} password is wrong` };
      }
      const reason = problemOf(change);
      if (reason) return { done: false, reason };
    }
    // An empty request passes the loop unchecked and is stopped here.
    if (!user || changes.size === 0) return { done: false, reason: 'Nothing to change' };
    for (const [kind, change] of changes) this.users.setPassword(kind, user, hashOf(change.new));
    // Wrong trading passwords are counted under a name of their own, so a new trading password
    // lifts that lock too.
    if (changes.has('trading')) this.guard.succeeded(guardedName(user.userId));
    this.settle(user, [...changes.keys()]);
    return { done: true };
  }

  private settle(user: User, changed: readonly PasswordKind[]): void {
    const status = user.outcome?.status;
    const settledBy = typeof status === 'number' ? settledOutcomes[status] : undefined;
    // Only a password of the fitting kind settles the outcome: status 9 stays after a new login
    // password and goes after a new trading password.
    if (settledBy?.some(kind => changed.includes(kind))) this.users.setOutcome(user, undefined);
  }
}

function problemOf(change: PasswordChange): string | undefined {
  const sent = hashOf(change.new);
  // A hash has to be 128 lower-case hex digits, which is 64 bytes.
  if (change.new.isHashed && !/^[0-9a-f]{128}$/.test(sent)) return 'The new password can’t be read';
  // The policy needs the typed text, so it can be applied only to a password sent plain.
  if (!change.new.isHashed && !meetsPolicy(String(change.new.text))) return 'The new password is too simple';
  if (sent === sentHashOf('', false)) return 'The new password is empty';
  // Both sides are hashes by now, so the comparison also works when one came plain and the other
  // hashed.
  if (sent === hashOf(change.old)) return 'The new password must differ from the current one';
  return undefined;
}

function hashOf(password: SentPassword): string {
  return sentHashOf(password.text, password.isHashed);
}
