/*
 * Sends searches and one lookup by symbol as HTTP requests to a single test world, which all tests
 * share and which is closed after the last. Each search starts from the same broad query and page
 * settings, and a test overrides just the fields it is about.
 */
import type { SignalsAnswer, SignalsRecord } from '@protocol/services/signals';
import { TestWorld } from '../../price-server/testing/test-world';

describe('signals service', () => {
  const world = new TestWorld();
  afterAll(() => world.close());

  const query = { klp: [0, 1], chp: [0, 1], direction: [-1, 1], intervals: [1440], exchanges: ['NSDQ', 'GLF'] };
  const properties = { sortColumn: 'return', sortOrder: -1, page: 1, limit: 20, mode: 'search' };
  async function search(changes: object = {}, page: object = {}): Promise<SignalsAnswer> {
    const body = JSON.stringify({ query: { ...query, ...changes }, properties: { ...properties, ...page } });
    return (await world.request('POST', '/signals/search', undefined, body)).body as SignalsAnswer;
  }

  it('finds signals that lead somewhere, sorted, in pages that fit together', async () => {
    const found: SignalsRecord[] = [];
    // Starts at 1 so that the first page is fetched; from then on the `more` of each answer
    // decides, and 0 ends the loop.
    let more = 1;
    for (let page = 1; more; page++) {
      const answer = await search({}, { page });
      found.push(...answer.records);
      more = answer.properties.more;
    }
    // More records than the limit of 20 per page, so the checks below also cover the seam between
    // pages.
    expect(found.length).toBeGreaterThan(20);
    expect(new Set(found.map(({ _id }) => _id)).size).toBe(found.length);
    const returns = found.map(record => record.return);
    expect(returns).toEqual(returns.toSorted((one, other) => other - one));
    for (const { direction, target, stoploss, 'market-price': price } of found) {
      // Multiplying by the direction lets one check serve both: for -1 with price 100 and target
      // 90, (90 - 100) * -1 = 10, which is positive.
      expect((target - price) * direction).toBeGreaterThan(0);
      expect((price - stoploss) * direction).toBeGreaterThan(0);
    }
  });

  it.each([[{ exchanges: [] }], [{ direction: [] }], [{ klp: [], chp: [] }]])(
    'takes an empty list as none: %o',
    async changes => {
      expect((await search(changes)).records).toEqual([]);
    },
  );

  it('tells all signals of one symbol', async () => {
    const [first] = (await search({ exchanges: ['NSDQ'] })).records;
    const address = `/signals/symbol?EXG=NSDQ&SYM=${first?.symbol ?? ''}`;
    const { records } = (await world.request('GET', address)).body as SignalsAnswer;
    expect(records).toContainEqual(first);
  });
});
