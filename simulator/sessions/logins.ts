/*
 * Turns credentials into a login result. An identity from a partner or a checked password leads to
 * a user, and the outcome set for that user then decides: without one a session opens at once,
 * otherwise the client gets a status, a wait or a code to type back. A login with a code takes two
 * calls: the first keeps the device under the id of the code, and `confirm` fetches it to open the
 * session.
 */
import type { Clock } from '../clock/clock';
import { LoginGuard } from './login-guard';
import { LoginStatus } from './login-status';
import { PartnerIdentities } from './partner-identities';
import { SessionBook } from './session-book';
import type { Device, LoginOutcome, Session } from './sessions';
import { UserCodes } from './user-codes';
import { SeededOutcome, sentHashOf, User, UserDirectory } from './user-directory';

/**
 * Most fields are unknown because they come from the client unchecked; each is tested where it is
 * used.
 */
export interface Credentials {
  readonly loginName?: string;
  readonly loginPassword?: unknown;
  readonly isPasswordHashed?: unknown;
  readonly civilID?: unknown;
  readonly ssoToken?: unknown;
  readonly deviceId?: unknown;
  readonly deviceName?: unknown;
}

/**
 * The session is set only when the status is `Good`.
 */
export interface LoginResult extends LoginOutcome {
  readonly session?: Session;
}

const LONGEST_TEXT = 100;
/**
 * One answer for an unknown name and for a wrong password, so that it doesn't tell which names
 * exist.
 */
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
  readonly codes: UserCodes;
  readonly partners: PartnerIdentities;
}

/** Decides about logins. What a good one gives to the client is up to the form of the connection. */
export class Logins {
  /**
   * The time at which the wait of a user ends, by user id, in milliseconds of the clock.
   */
  private readonly waitUntil = new Map<string, number>();
  /** Of the logins that wait for a code, by the code's id. */
  private readonly devices = new Map<string, Device | undefined>();

  constructor(private readonly parts: LoginParts) {}

  /** Nothing comes back for the user whose login is never answered. */
  login(credentials: Credentials): LoginResult | undefined {
    const { civilID, ssoToken } = credentials;
    const device = deviceOf(credentials);
    // An empty string counts as not given. When several credentials are sent, the civil ID goes
    // first, then the token, then the password.
    if (typeof civilID === 'string' && civilID !== '') return this.partnerLogin('civil', civilID, device);
    if (typeof ssoToken === 'string' && ssoToken !== '') return this.partnerLogin('sso', ssoToken, device);
    return this.passwordLogin(credentials, device);
  }

  /** Ends a login that asked for a code. */
  confirm(otpId: unknown, code: unknown): LoginResult {
    // The purpose keeps codes apart: one sent for a forgotten password or an activation can't open
    // a session.
    const check = this.parts.codes.check('login', otpId, code);
    const user = check.right ? this.parts.users.byId(check.userId) : undefined;
    if (user) {
      const device = this.devices.get(String(otpId));
      this.devices.delete(String(otpId));
      // Opens directly instead of asking `outcomeOf`, where the outcome still demands a code and
      // would send the next one without end.
      return this.open(user, device);
    }
    const reason = !check.right && !check.over ? 'Wrong code' : 'This code is no longer valid. Please log in again.';
    return { status: LoginStatus.Refused, reason };
  }

  private passwordLogin(credentials: Credentials, device?: Device): LoginResult | undefined {
    // Trimmed and in lower case before the guard sees it, so that " Sara" and "sara" share one
    // count of failures.
    const name = (credentials.loginName ?? '').trim().toLowerCase();
    if (this.parts.guard.isLocked(name)) return LOCKED_NAME;
    const user = this.parts.users.byLoginName(name);
    const hash = sentHashOf(credentials.loginPassword, credentials.isPasswordHashed);
    // A name without a user goes through the same check and counts as a failure too, so unknown
    // names get locked like known ones.
    if (!this.parts.users.isPassword('login', user, hash) || !user) {
      this.parts.guard.failed(name);
      return WRONG_LOGIN;
    }
    // The failures are forgotten as soon as the password is right, even if the outcome then
    // withholds the session.
    this.parts.guard.succeeded(name);
    return this.outcomeOf(user, device);
  }

  private partnerLogin(kind: 'civil' | 'sso', value: string, device?: Device): LoginResult | undefined {
    // Redeeming uses the identity up, whatever the outcome of the user turns out to be.
    const userId = this.parts.partners.redeem(kind, value);
    const user = userId === undefined ? undefined : this.parts.users.byId(userId);
    return user ? this.outcomeOf(user, device) : UNKNOWN_IDENTITY;
  }

  private outcomeOf(user: User, device?: Device): LoginResult | undefined {
    const outcome = user.outcome;
    if (!outcome) return this.open(user, device);
    switch (outcome.status) {
      case 'silent':
        return undefined;
      case LoginStatus.ServerFull:
        return this.waitOutcome(user, outcome, device);
      case LoginStatus.OneTimeCode:
      case LoginStatus.TwoFactor: {
        const otpId = this.parts.codes.send('login', user);
        this.devices.set(otpId, device);
        return { status: outcome.status, userId: user.userId, otpId };
      }
      case LoginStatus.ActivationRequired:
        this.parts.codes.send('activation', user);
        return { status: outcome.status, reason: outcome.reason, userId: user.userId };
      default:
        return { status: outcome.status, reason: outcome.reason, userId: user.userId };
    }
  }

  private waitOutcome(user: User, outcome: SeededOutcome, device?: Device): LoginResult {
    const now = this.parts.clock.now();
    const until = this.waitUntil.get(user.userId);
    // With a retry time of 5, a first login at 0 s sets the end to 5 s. A try at 4 s is still
    // refused and one at 5 s opens. The entry is then deleted, so the next login waits again.
    if (until !== undefined && now >= until) {
      this.waitUntil.delete(user.userId);
      return this.open(user, device);
    }
    const retryTime = outcome.retryTime ?? 0;
    // An end that is already set stays, or each early retry would push it further away.
    this.waitUntil.set(user.userId, until ?? now + retryTime * 1000);
    return { status: LoginStatus.ServerFull, reason: outcome.reason, userId: user.userId, retryTime };
  }

  private open(user: User, device?: Device): LoginResult {
    const session = this.parts.sessions.open(user.userId, device);
    if (user.logoutSeconds !== undefined) {
      // Runs from the opening of this session and ends just this one; other sessions of the user
      // are left alone by it.
      this.parts.clock.after(user.logoutSeconds * 1000, () =>
        this.parts.sessions.end(session, 'The server ended your session.'),
      );
    }
    return { status: LoginStatus.Good, userId: user.userId, session };
  }
}

/**
 * Without an id there is no device, even if a name was sent. Both texts come from the client and
 * are cut to 100 characters.
 */
function deviceOf({ deviceId, deviceName }: Credentials): Device | undefined {
  if (typeof deviceId !== 'string' || deviceId === '') return undefined;
  const name = typeof deviceName === 'string' ? deviceName.slice(0, LONGEST_TEXT) : '';
  return { id: deviceId.slice(0, LONGEST_TEXT), name };
}
