/*
 * Runs a whole brokerage in the test process and lets three random customers trade with it over a
 * real port. Each step lets them act in turn and then moves the simulated clock, with an audit of
 * the books now and then. At the end every customer settles, and the order states it was told are
 * compared with the brokerage's own.
 */
import { createBrokerage } from './brokerage';
import { SeededRandom } from './clock/random';
import { auditBooks } from './testing/books-audit';
import { RandomCustomer } from './testing/random-customer';

/** More hours make a longer trial: `SIMULATED_HOURS=48`. */
const HOURS = Number(process.env['SIMULATED_HOURS'] ?? 2);
const STEP_MS = 20_000;

describe('hours of random trading with lost lines', () => {
  it(
    'leave books that balance, and customers who know how their orders stand',
    async () => {
      const failures: string[] = [];
      const brokerage = createBrokerage({
        start: Date.UTC(2025, 5, 4, 14),
        speed: 0,
        alwaysOpen: true,
        // Every line that the brokerage logs counts as a failure; the list must still be empty at
        // the end.
        log: line => failures.push(line),
      });
      const { clock, market, environments } = brokerage.world;
      const [live] = environments;
      if (!live) throw new Error('There is no live environment');
      market.setRate(20);
      // Port 0 lets the system choose a free one, and `listen` gives the number for the customers
      // to connect to.
      const port = await brokerage.listen(0);
      const random = new SeededRandom(HOURS);
      const names = ['sara', 'huda', 'rest'];
      const customers = await Promise.all(
        names.map(name => RandomCustomer.enter(port, market, random.fork(name), name)),
      );

      // Two hours make 7,200,000 / 20,000 = 360 steps.
      for (let time = 0; time < HOURS * 3_600_000; time += STEP_MS) {
        for (const customer of customers) await customer.act();
        clock.advance(STEP_MS);
        // True at every 30th step, beginning with the first: 12 audits in two hours.
        if (time % 600_000 === 0) expect(auditBooks(live)).toEqual([]);
      }

      expect(auditBooks(live)).toEqual([]);
      for (const [index, customer] of customers.entries()) {
        await customer.settle();
        // The ids stand in the order of `names`, so a change to one list needs the same change in
        // the other.
        const { securityAccounts = [] } = live.accounts.customer(['700123', '700125', '700128'][index] ?? '') ?? {};
        const orders = live.orders
          .list(securityAccounts)
          .filter(order => customer.told.has(String(order['clientOrderId'])));
        // Keeps the loop below from passing merely because there was little or nothing to compare.
        expect(orders.length).toBeGreaterThan(20);
        for (const { clientOrderId, orderStatus } of orders) {
          expect(customer.told.get(String(clientOrderId)), String(clientOrderId)).toBe(orderStatus);
        }
        await customer.leave();
      }
      expect(failures).toEqual([]);
      await brokerage.close();
    },
    HOURS * 60_000,
  );
});
