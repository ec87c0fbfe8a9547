/*
 * Builds market, accounts and orders once from the real seeds and checks what comes out. The three
 * share one clock and are created in that order, because each takes the earlier ones as arguments.
 * A fixed random seed makes the results repeatable.
 */
import { createAccounts } from '../accounts/create-accounts';
import { kindOf } from '../accounts/instrument-kind';
import { SeededRandom } from '../clock/random';
import { VirtualClock } from '../clock/virtual-clock';
import { createMarket } from '../market/create-market';
import { createOrders } from '../orders/create-orders';
import { customerSeed } from './customers';
import { orderSeed } from './customers-orders';

describe('start data of the customers', () => {
  // Months count from 0 here, so this is 4 June 2025, 08:00 UTC.
  const clock = new VirtualClock(Date.UTC(2025, 5, 4, 8));
  const market = createMarket(clock, new SeededRandom(1), { alwaysOpen: true });
  const accounts = createAccounts(clock, market, customerSeed);
  const orders = createOrders(clock, market, accounts, orderSeed);
  const { securityAccounts = [] } = accounts.customer('700123') ?? {};
  // Runs while the tests are being collected, so each of them sees the state one second after the
  // start.
  clock.advance(1000);

  it('gives every account to one customer and every ledger the sum of its balance', () => {
    const data = accounts.books.data();
    // A set drops duplicates, so equal sizes mean that no account number occurs twice.
    expect(new Set(customerSeed.securities.map(({ number }) => number)).size).toBe(customerSeed.securities.length);
    for (const { number, balance, entries } of Object.values(data.cash)) {
      expect(entries.reduce((sum, entry) => sum + entry.amount, 0)).toBe(balance);
      // `toSorted` works on a copy, so the ledger itself stays as it was and is compared with its
      // sorted times.
      expect(entries.map(entry => entry.time)).toEqual(entries.map(entry => entry.time).toSorted((a, b) => a - b));
      expect(balance, number).toBeGreaterThanOrEqual(0);
    }
  });

  it.each([2, 42, 815])('leaves nobody in debt with seed %i either', seed => {
    // Other seeds give other prices, and the cost of past purchases may change with them. Balances
    // must hold for these as well.
    const other = createMarket(clock, new SeededRandom(seed), { alwaysOpen: true });
    const { cash } = createAccounts(clock, other, customerSeed).books.data();
    for (const { number, balance } of Object.values(cash)) expect(balance, number).toBeGreaterThanOrEqual(0);
  });

  it('holds something of every kind, with a short position and a covered call', () => {
    const held = accounts.books.data().positions.filter(({ account }) => securityAccounts.includes(account));
    const kinds = held.map(({ key }) => {
      const instrument = market.instruments.get(key);
      return instrument && kindOf(instrument);
    });
    // Comparing sets fails for a kind too many as well as for one that is missing.
    expect(new Set(kinds)).toEqual(new Set(['share', 'option', 'fund', 'strategy', 'bond', 'crypto']));
    expect(held.some(({ quantity, key }) => quantity < 0 && key.startsWith('NYSE'))).toBe(true);
    expect(accounts.holdings(securityAccounts).filter(record => record['isCoveredCallMaster'])).toHaveLength(1);
    expect(accounts.dividends('700123').length).toBeGreaterThan(2);
  });

  it('has an order in every state that lasts', () => {
    // Covers the accounts of customer 700123 alone, so her orders have to show all these states by
    // themselves.
    const statuses = new Set(orders.list(securityAccounts).map(order => order['orderStatus']));
    expect(statuses).toEqual(new Set(['0', '1', '2', '4', '8', 'A', 'C', 'T', 'r']));
  });
});
