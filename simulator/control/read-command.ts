/*
 * Answers a read command with a snapshot of an exchange, a symbol or a user, depending on which
 * fields the body has. The symbol and user readers put several parts of the brokerage's state into
 * one plain object. Nothing is pushed to a client on the way.
 */
import { auditBooks } from '../testing/books-audit';
import { inLanguage } from '../trade-server/language';
import type { LiveEnvironment } from '../world';
import type { CommandBody } from './body';
import { Command, ControlParts, environmentOf, userIdOf } from './command';
import { knownSymbol } from './market-commands';

/** The brokerage's own figures, for tests to compare with what a client shows. */
export const readCommand: Command = (body, parts) => {
  // An exchange wins over a symbol when the body names both; the user is read when it names
  // neither.
  const exchange = body.optionalText('exchange');
  if (exchange !== undefined) return parts.world().market.exchange(exchange);
  return body.optionalText('symbol') === undefined ? readUser(body, parts) : readSymbol(body, parts);
};

function readSymbol(body: CommandBody, { world }: ControlParts): unknown {
  const { market } = world();
  const key = knownSymbol(body.text('symbol'), world());
  // At most the last fifty trades are given, and a shorter list is given whole.
  return {
    instrument: market.instruments.get(key),
    quote: market.quote(key),
    depth: market.depth(key),
    trades: market.trades(key).slice(-50),
  };
}

function readUser(body: CommandBody, parts: ControlParts): unknown {
  const environment: LiveEnvironment = environmentOf(body, parts);
  const { accounts, access, orders } = environment;
  const userId = userIdOf(body, environment);
  // Without a customer record both lists are empty, so the account figures below are asked for no
  // accounts.
  const { securityAccounts = [], cashAccounts = [] } = accounts.customer(userId) ?? {};
  const { languagePreference } = accounts.userRecord(userId);
  // Orders pass through `inLanguage` with the user's own preference, so their texts can be
  // compared with a client in that language. The ledgers of several cash accounts are joined into
  // one list, account after account.
  return {
    orders: inLanguage(languagePreference, orders.list(securityAccounts)),
    holdings: accounts.holdings(securityAccounts),
    summaries: accounts.summaries(securityAccounts),
    bills: orders.treasuryBills(securityAccounts),
    ledger: cashAccounts.flatMap(account => accounts.ledger(account)),
    requests: accounts.requestHistory(userId),
    codes: access.outbox.list(userId),
    /** What contradicts something else in the books of all customers. */
    faults: auditBooks(environment),
  };
}
