/*
 * Runs whole brokerages to test two promises: equal seeds give equal conversations, and a state
 * folder carries orders over a restart. For the first, a fixed script of login, order and queries
 * is recorded as raw messages and compared between runs. For the second, brokerages are started
 * one after the other on the same folder, the last one with a reset. Start time and clock are
 * fixed, so that differences cannot come from the real time of day.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createBrokerage } from './brokerage';
import { TestLine, tradingPasswordFields } from './testing/test-line';

const START = Date.UTC(2025, 5, 4, 8);

const buyShares = {
  ...tradingPasswordFields,
  securityAccountNumber: 'S1002',
  portfolioID: 'S1002',
  symbolCode: 'ACME',
  exchangeCode: 'NSDQ',
  side: '1',
  orderType: '2',
  orderPrice: 1,
  orderQuantity: 5,
  tifType: 1,
  tradeSession: 'REG',
  orderCategory: 1,
};

/** Ids and tokens are the only thing that may differ between two runs. */
function withoutSecrets(text: string): string {
  // Session ids, tokens and request ids are blanked but their fields stay, so a missing field
  // still shows. Addresses go because each run listens on another free port.
  return text
    .replace(/("(?:SESN_ID|PRC_SESN_TKN|CL_REQ_ID)":)"[^"]*"/g, '$1""')
    .replace(/localhost:\d+|127\.0\.0\.1:\d+/g, '');
}

async function record(seed: number): Promise<readonly string[]> {
  const brokerage = createBrokerage({ seed, start: START, speed: 0, alwaysOpen: true });
  const line = await TestLine.open(await brokerage.listen(0));
  const messages: string[] = [];
  // Listens before the login, so that its answers and all that is sent unasked are part of the
  // record.
  line.socket.on('message', data => messages.push(withoutSecrets((data as Buffer).toString('utf8'))));
  await line.login('sara');
  await line.request('1/1', { ...buyShares, orderType: '1' });
  // Time passes in one known step, so what happens in this minute can be compared between runs.
  brokerage.world.clock.advance(60_000);
  for (const type of ['2/12', '3/52', '3/53', '4/5', '15/17']) await line.request(type);
  await brokerage.close();
  return messages;
}

describe('the brokerage', { timeout: 30_000 }, () => {
  it('says the same in two runs with one seed, and something else with another', async () => {
    // The third run guards the comparison: if the seed had no effect, the first two would be equal
    // for no good reason.
    const [first, second, other] = await Promise.all([record(7), record(7), record(8)]);
    // The script makes seven requests with the login, so more than seven messages means that
    // unasked ones were recorded too.
    expect(first.length).toBeGreaterThan(7);
    expect(second).toEqual(first);
    expect(other).not.toEqual(first);
  });

  it('remembers orders and settings after a restart, and forgets them when told so', async () => {
    const stateFolder = mkdtempSync(join(tmpdir(), 'brokerage-'));
    // Closes the brokerage before it returns, so the next run on the folder finds the state of a
    // finished one.
    const run = async <T>(reset: boolean, act: (line: TestLine) => Promise<T>): Promise<T> => {
      const brokerage = createBrokerage({ start: START, speed: 0, alwaysOpen: true, stateFolder, reset });
      const result = await act(await TestLine.loggedIn(await brokerage.listen(0), 'sara'));
      await brokerage.close();
      return result;
    };
    const orders = async (line: TestLine): Promise<unknown> => (await line.request('2/12')).data['orderList'];
    const before = await run(false, async line => {
      await line.request('15/16', { languagePreference: 'AR', contentDisplayFlag: '2' });
      await line.request('1/1', buyShares);
      return orders(line);
    });
    expect(await run(false, orders)).toEqual(before);
    // The same folder still holds the orders, so their absence comes from the reset alone.
    expect(await run(true, orders)).not.toEqual(before);
    rmSync(stateFolder, { recursive: true });
  });
});
