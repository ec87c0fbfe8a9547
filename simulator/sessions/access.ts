import type { Clock } from '../clock/clock';
import { LoginGuard } from './login-guard';
import { Logins } from './logins';
import { OneTimeCodes } from './one-time-codes';
import { Outbox } from './outbox';
import { PartnerIdentities } from './partner-identities';
import { PasswordChanges } from './password-changes';
import { SessionBook } from './session-book';
import { TradingPassword } from './trading-password';
import { UserDirectory } from './user-directory';

/** Everything that decides who may do what in one environment. */
export interface Access {
  readonly users: UserDirectory;
  readonly sessions: SessionBook;
  readonly logins: Logins;
  readonly passwords: PasswordChanges;
  readonly tradingPassword: TradingPassword;
  /** Codes and mails to users, shown on the control page. */
  readonly outbox: Outbox;
  /** Identities that the redirector registered. */
  readonly partners: PartnerIdentities;
}

/** `changed` is called when something changed that must survive a restart. */
export function createAccess(clock: Clock, environment: string, changed: () => void): Access {
  const users = new UserDirectory(changed);
  const sessions = new SessionBook(clock, environment);
  const guard = new LoginGuard(clock);
  const outbox = new Outbox(clock);
  const partners = new PartnerIdentities(clock);
  return {
    users,
    sessions,
    logins: new Logins({ clock, users, sessions, guard, codes: new OneTimeCodes(clock), outbox, partners }),
    passwords: new PasswordChanges(users, guard),
    tradingPassword: new TradingPassword(users, guard),
    outbox,
    partners,
  };
}
