import { randomBytes } from 'node:crypto';
import { LoginStatus } from './login-status';
import type { Outbox } from './outbox';
import type { UserCodes } from './user-codes';
import { sentHashOf, UserDirectory } from './user-directory';

/** Help for users who can't log in: a forgotten password, an account that is not active yet. */
export class AccountHelp {
  constructor(
    private readonly users: UserDirectory,
    private readonly codes: UserCodes,
    private readonly outbox: Outbox,
  ) {}

  /** Sends a code. A stranger gets an id too, so that nobody learns who is a customer. */
  askForCode(loginName: string, email: unknown, referenceId?: unknown): string {
    const user = referenceId
      ? this.users.byReference(referenceId)
      : (this.users.byLoginName(loginName) ?? this.users.byEmail(email));
    return user ? this.codes.send('password', user) : this.codes.pretend();
  }

  /** Sends a new password to the owner of the code; he has to replace it at his next login. */
  resetPassword(otpId: unknown, code: unknown): boolean {
    const check = this.codes.check('password', otpId, code);
    const user = check.right ? this.users.byId(check.userId) : undefined;
    if (!user) return false;
    const password = `New1${randomBytes(6).toString('hex')}`;
    this.users.setPassword('login', user, sentHashOf(password, false));
    this.users.setOutcome(user, { status: LoginStatus.LoginPasswordReset, reason: 'Choose a new login password.' });
    this.outbox.send(user.userId, 'Your new password', password);
    return true;
  }

  activate(loginName: string, code: unknown): boolean {
    const user = this.users.byLoginName(loginName);
    if (!user || !this.codes.checkLatest('activation', user, code)) return false;
    if (user.outcome?.status === LoginStatus.ActivationRequired) this.users.setOutcome(user, undefined);
    return true;
  }
}
