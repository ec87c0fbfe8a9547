import type { Clock } from '../clock/clock';
import { AccountHelp } from './account-help';
import { ContactCodes } from './contact-codes';
import { LoginGuard } from './login-guard';
import { Logins } from './logins';
import { Outbox } from './outbox';
import { PartnerIdentities } from './partner-identities';
import { PasswordChanges } from './password-changes';
import { SessionBook } from './session-book';
import { TradingPassword } from './trading-password';
import { UserCodes } from './user-codes';
import { UserDirectory } from './user-directory';

/** Everything that decides who may do what in one environment. */
export interface Access {
  readonly users: UserDirectory;
  readonly sessions: SessionBook;
  readonly logins: Logins;
  readonly passwords: PasswordChanges;
  readonly tradingPassword: TradingPassword;
  readonly codes: UserCodes;
  readonly help: AccountHelp;
  /** Mail addresses and numbers that customers confirmed. */
  readonly contacts: ContactCodes;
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
  const codes = new UserCodes(clock, outbox);
  const partners = new PartnerIdentities(clock);
  return {
    users,
    sessions,
    logins: new Logins({ clock, users, sessions, guard, codes, partners }),
    passwords: new PasswordChanges(users, guard),
    tradingPassword: new TradingPassword(users, guard),
    codes,
    help: new AccountHelp(users, codes, outbox),
    contacts: new ContactCodes(clock),
    outbox,
    partners,
  };
}
