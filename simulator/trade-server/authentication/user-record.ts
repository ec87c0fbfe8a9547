/*
 * Assembles the record that a client receives after its login. The user details can be had on
 * their own, and the login adds what is needed to go on: price addresses, a token for the price
 * connection and the portfolios.
 */
import type { TradeRecord } from '../../accounts/accounts';
import type { Environment } from '../../server/environment';
import { passwordPolicy } from '../../sessions/password-policy';
import type { Session } from '../../sessions/sessions';
import { executingBrokers } from '../../orders/master-data';
import { contactFlags } from '../contact-flags';
import { masterDataVersions } from '../inquiry/master-data';

/** Everything that the client learns of its user after a login. */
export function userRecord(environment: Environment, session: Session): TradeRecord {
  return {
    ...userDetails(environment, session),
    priceFeeds: priceFeeds(environment),
    priceSessionToken: environment.access.sessions.issuePriceToken(session),
    portfolioList: environment.accounts.portfolios(session.userId),
  };
}

/**
 * Order matters: the contact flags come after the account record, so their verification fields
 * replace those of the same name there.
 */
export function userDetails(environment: Environment, session: Session): TradeRecord {
  return {
    ...environment.accounts.userRecord(session.userId),
    ...contactFlags(environment, session.userId),
    executingBrokerList: executingBrokers(environment.accounts.portfolios(session.userId)),
    loginPwPolicy: passwordPolicy,
    tradePwPolicy: passwordPolicy,
    masterDataVersionList: masterDataVersions,
  };
}

/** Pairs of price and reference data address; the client tries them in their order. */
export function priceFeeds(environment: Environment): string {
  // Each address serves for both halves of its pair: the addresses a and b become "a~a,b~b".
  return environment.socketAddresses.map(address => `${address}~${address}`).join(',');
}
