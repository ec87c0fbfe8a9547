import type { Clock } from '../clock/clock';
import { LoginGuard } from './login-guard';
import { OneTimeCodes } from './one-time-codes';
import { Outbox } from './outbox';
import { PartnerIdentities } from './partner-identities';
import { SessionBook } from './session-book';
import type { LoginOutcome, Session } from './sessions';
import { seededOneTimeCode, sentHashOf, SeededOutcome, User, UserDirectory } from './user-directory';

/** The `responseStatus` of login answers. */
export enum LoginStatus {
  Refused = 0,
  Good = 1,
  FirstTimePassword = 2,
  OneTimeCode = 3,
  PasswordExpired = 7,
  LoginPasswordReset = 8,
  TradingPasswordReset = 9,
  ServerFull = 14,
  TwoFactor = 1001,
  ActivationRequired = 1002,
}

/** Purposes of codes: a code typed for one of them is of no use for another. */
export type CodePurpose = 'login' | 'two-factor' | 'activation' | 'password' | 'request';

export interface Credentials {
  readonly loginName?: string;
  readonly loginPassword?: unknown;
  readonly isPasswordHashed?: unknown;
  readonly civilID?: unknown;
  readonly ssoToken?: unknown;
}

export interface LoginResult extends LoginOutcome {
  readonly session?: Session;
}

const WRONG_LOGIN: LoginResult = { status: LoginStatus.Refused, reason: 'Wrong user name or password' };
const LOCKED_NAME: LoginResult = {
  status: LoginStatus.Refused,
  reason: 'Too many wrong logins. Please wait a minute and try again.',
};
const UNKNOWN_IDENTITY: LoginResult = { status: LoginStatus.Refused, reason: 'Your identity could not be confirmed' };

export interface LoginParts {
  readonly clock: Clock;
  readonly users: UserDirectory;
  readonly sessions: SessionBook;
  readonly guard: LoginGuard;
  readonly codes: OneTimeCodes;
  readonly outbox: Outbox;
  readonly partners: PartnerIdentities;
}

/** Decides about logins. What a good one gives to the client is up to the form of the connection. */
export class Logins {
  private readonly waitUntil = new Map<string, number>();

  constructor(private readonly parts: LoginParts) {}

  /** Nothing comes back for the user whose login is never answered. */
  login(credentials: Credentials): LoginResult | undefined {
    if (typeof credentials.civilID === 'string') return this.partnerLogin('civil', credentials.civilID);
    if (typeof credentials.ssoToken === 'string') return this.partnerLogin('sso', credentials.ssoToken);
    return this.passwordLogin(credentials);
  }

  /** Ends a login that asked for a code. */
  confirm(purpose: 'login' | 'two-factor', otpId: unknown, code: unknown): LoginResult {
    const check = this.parts.codes.check(purpose, otpId, code);
    const user = check.right ? this.parts.users.byId(check.userId) : undefined;
    if (user) return this.open(user);
    const reason = !check.right && !check.over ? 'Wrong code' : 'This code is no longer valid. Please log in again.';
    return { status: LoginStatus.Refused, reason };
  }

  /** Sends a code to the user and gives the id under which he types it back. */
  sendCode(purpose: CodePurpose, user: User): string {
    const fixed = user.outcome ? seededOneTimeCode : undefined;
    const { otpId, code } = this.parts.codes.issue(purpose, user.userId, fixed);
    this.parts.outbox.send(user.userId, 'Your code', code);
    return otpId;
  }

  checkCode(purpose: CodePurpose, otpId: unknown, code: unknown): User | undefined {
    const check = this.parts.codes.check(purpose, otpId, code);
    return check.right ? this.parts.users.byId(check.userId) : undefined;
  }

  private passwordLogin(credentials: Credentials): LoginResult | undefined {
    const name = (credentials.loginName ?? '').trim().toLowerCase();
    if (this.parts.guard.isLocked(name)) return LOCKED_NAME;
    const user = this.parts.users.byLoginName(name);
    const hash = sentHashOf(credentials.loginPassword, credentials.isPasswordHashed);
    if (!this.parts.users.isPassword('login', user, hash) || !user) {
      this.parts.guard.failed(name);
      return WRONG_LOGIN;
    }
    this.parts.guard.succeeded(name);
    return this.outcomeOf(user);
  }

  private partnerLogin(kind: 'civil' | 'sso', value: string): LoginResult | undefined {
    const userId = this.parts.partners.redeem(kind, value);
    const user = userId === undefined ? undefined : this.parts.users.byId(userId);
    return user ? this.outcomeOf(user) : UNKNOWN_IDENTITY;
  }

  private outcomeOf(user: User): LoginResult | undefined {
    const outcome = user.outcome;
    if (!outcome) return this.open(user);
    switch (outcome.status) {
      case 'silent':
        return undefined;
      case LoginStatus.ServerFull:
        return this.waitOutcome(user, outcome);
      case LoginStatus.OneTimeCode:
        return { status: outcome.status, userId: user.userId, otpId: this.sendCode('login', user) };
      case LoginStatus.TwoFactor:
        return { status: outcome.status, userId: user.userId, otpId: this.sendCode('two-factor', user) };
      default:
        return { status: outcome.status, reason: outcome.reason, userId: user.userId };
    }
  }

  private waitOutcome(user: User, outcome: SeededOutcome): LoginResult {
    const now = this.parts.clock.now();
    const until = this.waitUntil.get(user.userId);
    if (until !== undefined && now >= until) {
      this.waitUntil.delete(user.userId);
      return this.open(user);
    }
    const retryTime = outcome.retryTime ?? 0;
    this.waitUntil.set(user.userId, until ?? now + retryTime * 1000);
    return { status: LoginStatus.ServerFull, reason: outcome.reason, userId: user.userId, retryTime };
  }

  private open(user: User): LoginResult {
    const session = this.parts.sessions.open(user.userId);
    if (user.logoutSeconds !== undefined) {
      this.parts.clock.after(user.logoutSeconds * 1000, () =>
        this.parts.sessions.end(session, 'The server ended your session.'),
      );
    }
    return { status: LoginStatus.Good, userId: user.userId, session };
  }
}
