/*
 * Runs price sockets against a simulated market and compares what a client pieces together from
 * its frames with what the market itself holds. The first group shares one world, so its tests
 * drain each line with takeTexts before the step they measure and move time only through the
 * clock. The second group builds a new world for each run, which lets it compare two runs with
 * each other and measure the processor time of a busy market.
 */
import { readDepthFrame } from '@protocol/price/depth-frame';
import { readFieldFrame } from '@protocol/price/field-frame';
import { readWritten } from '@protocol/price/written-values';
import { atUsualSpeed } from '../../../tools/checks/machine-speed';
import { Message, TestWorld } from '../testing/test-world';

const OMAR = '700124';
const MINUTE_MS = 60_000;

/** What a client knows of each symbol after these frames. */
function applyFrames(texts: readonly string[], known = new Map<string, Message>()): Map<string, Message> {
  for (const text of texts) {
    const { HED, DAT } = JSON.parse(text) as { readonly HED?: string; readonly DAT?: string };
    // Answers without a header and data, such as a no-data status or a list of past trades, hold
    // no fields to merge.
    if (HED === undefined || DAT === undefined) continue;
    const values = readFieldFrame(HED, DAT);
    const key = `${String(values['exchangeCode'])}~${String(values['symbolCode'])}`;
    // A later frame may carry only the changed fields, so it is laid over what is known already.
    // Fields it does not mention keep their earlier value.
    known.set(key, { ...known.get(key), ...values });
  }
  return known;
}

/** A quote of the market in the form in which clients read it. */
function asRead(quote: object = {}): Message {
  const values = Object.entries(quote) as readonly (readonly [string, string | number | boolean])[];
  // Numbers and texts go through readWritten, so that the market's value is compared in the form
  // it has after being written to a frame and read again. Booleans are compared as they are.
  return Object.fromEntries(
    values.map(([name, value]) => [name, typeof value === 'boolean' ? value : readWritten(name, value)]),
  );
}

describe('live feeds', () => {
  const world = new TestWorld();
  const { market, clock } = world;
  afterAll(() => world.close());
  afterEach(() => {
    // The tests of this group share one market, so a rate left on would mix random events into the
    // frames that the next test counts.
    market.setRate(0);
  });

  const trade = (key: string, times = 1) => {
    const price = market.quote(key)?.lastTradePrice ?? 0;
    // Steps are counted from the starting price, so each trade changes it: from 10 with a tick of
    // 0.01, three trades go to 10.01, 10.02 and 10.03.
    for (let count = 1; count <= times; count++) market.tradeTo(key, price + count * market.tickSize(key, price));
  };

  it('send a snapshot and then changes that keep a client equal to the market', () => {
    const line = world.connect('/price');
    const keys = [
      'NSDQ~ACME',
      'GLF~1010',
      'US~SPX5',
      ...market
        .symbolsOf('BINANCE')
        .map(({ key }) => key)
        .slice(0, 2),
    ];
    line.ask({ MT: 10, RT: 1, SYM: keys.join(',') });
    market.setRate(2000);
    clock.advance(20_000);
    // No event can come between the advance and the comparison below, so frames and quotes
    // describe the same moment although the rate is still on.
    const known = applyFrames(line.takeTexts());
    // isSnapshotFrame comes from the first frame of each symbol and survives the merging, which
    // shows that the client did begin with a snapshot.
    for (const key of keys)
      expect(known.get(key)).toMatchObject({ ...asRead(market.quote(key)), isSnapshotFrame: true });
  });

  it('count a subscription once, end it at the release and forget it when the line closes', () => {
    const line = world.connect('/price');
    const other = world.connect('/price');
    other.ask({ MT: 10, RT: 1, SYM: 'NSDQ~ACME' });
    // Releasing an item that was never subscribed must neither fail nor cancel the subscription
    // that follows, nor touch the one of the other line.
    line.ask({ MT: 10, RT: 0, SYM: 'NSDQ~ACME' });
    line.ask({ MT: 10, RT: 1, SYM: 'NSDQ~ACME' });
    // A repeated request brings one fresh snapshot but no second entry. After the trade this line
    // must therefore get exactly the frames of the line that subscribed once.
    expect(line.askAll({ MT: 10, RT: 1, SYM: 'NSDQ~ACME' })).toHaveLength(1);
    [line, other].forEach(each => each.takeTexts());
    trade('NSDQ~ACME');
    expect(line.takeTexts()).toEqual(other.takeTexts());
    line.ask({ MT: 10, RT: 0, SYM: 'NSDQ~ACME' });
    trade('NSDQ~ACME');
    expect(line.takeTexts()).toEqual([]);
    expect(other.takeTexts()).not.toEqual([]);
    other.hangUp();
    trade('NSDQ~ACME');
    expect(other.takeTexts()).toEqual([]);
  });

  it('send a symbol once to whoever subscribed it and its whole exchange', () => {
    const line = world.connect('/price');
    const snapshot = line.askAll({ MT: 10, RT: 1, EXG: 'GLF`PM' });
    // The part after the grave accent narrows the exchange, so only symbols with the marketID PM
    // may be answered, one snapshot each.
    expect(snapshot).toHaveLength(market.symbolsOf('GLF').filter(each => each.marketID === 'PM').length);
    line.ask({ MT: 10, RT: 1, EXG: 'GLF' });
    line.ask({ MT: 10, RT: 1, SYM: 'GLF~1010' });
    line.takeTexts();
    trade('GLF~1010');
    const texts = line.takeTexts();
    // The symbol is now reached through its own key and through its exchange. A frame sent once
    // for each of them would appear twice and make the set smaller than the list.
    expect(new Set(texts).size).toBe(texts.length);
    expect(applyFrames(texts).get('GLF~1010')).toHaveProperty('lastTradePrice');
  });

  it('show everything of a delayed exchange a quarter of an hour late', () => {
    const line = world.connect('/price');
    const key = market.symbolsOf('SND')[0]?.key ?? '';
    line.ask({ MT: 10, RT: 1, SYM: key });
    line.ask({ MT: 30, RT: 1, SYM: key });
    trade(key);
    // Copied, so that the later trades cannot change the values that the delayed frames are
    // compared with.
    const before = { ...market.quote(key) };
    // After 14 minutes the first trade is still too young to be shown, so the client must not know
    // its price yet.
    clock.advance(14 * MINUTE_MS);
    const early = applyFrames(line.takeTexts()).get(key);
    trade(key, 3);
    // Now the first trade is 15 minutes and 2 seconds old and public, while the three later ones
    // are only 62 seconds old. The 2 seconds leave room for the delayed work, which runs once a
    // second.
    clock.advance(MINUTE_MS + 2000);
    const known = applyFrames(line.takeTexts()).get(key);
    expect(early?.['lastTradePrice']).not.toBe(before.lastTradePrice);
    expect(known).toMatchObject({ lastTradePrice: before.lastTradePrice, volume: before.volume });
    expect(market.quote(key)?.lastTradePrice).not.toBe(before.lastTradePrice);
  });

  it('hold back what the customer has not subscribed', () => {
    const line = world.connect('/price', OMAR);
    const levels = world.environment.accounts.customer(OMAR)?.feedLevels ?? {};
    // An exchange without a feed level for this customer gives no access at all, which differs
    // from level 0, where data come late.
    const closed = market.exchangeCodes.find(code => levels[code] === undefined);
    expect(line.ask({ MT: 20, RT: 1, SYM: 'GLF~1010' })).toEqual({ MT: 20, SYM: 'GLF~1010', STC: -119 });
    expect(line.ask({ MT: 10, RT: 1, SYM: 'NSDQ~NOBODY' })).toEqual({ MT: 10, SYM: 'NSDQ~NOBODY', STC: -119 });
    if (closed) expect(line.ask({ MT: 10, RT: 1, EXG: closed })).toEqual({ MT: 10, EXG: closed, STC: -119 });
    // The symbol refused above as a book is shown here as a quote, though a delayed one: access is
    // decided for each kind of data.
    const shown = line.ask({ MT: 10, RT: 1, SYM: 'GLF~1010' });
    expect(readFieldFrame(String(shown['HED']), String(shown['DAT']))).toMatchObject({ isDelayed: true });
  });

  it('send whole books, at most ten a second, with an end for each side that became shorter', () => {
    const line = world.connect('/price');
    line.ask({ MT: 20, RT: 1, SYM: 'NSDQ~ACME' });
    line.takeTexts();
    market.setRate(5000);
    clock.advance(5000);
    market.setRate(0);
    // With the rate at 0 no new changes arise, and 200 ms are enough for the last changed book to
    // go out. The 5,200 ms in all allow 52 frames at ten a second.
    clock.advance(200);
    const frames = line.takeTexts().map(text => JSON.parse(text) as { readonly HED: string; readonly DAT: string });
    expect(frames.length).toBeGreaterThan(5);
    expect(frames.length).toBeLessThanOrEqual(52);
    const last = readDepthFrame(frames.at(-1)?.HED ?? '', frames.at(-1)?.DAT ?? '');
    const { bids, asks } = market.depth('NSDQ~ACME');
    // Rows with quantity 0 mark the end of a side and are no price levels, so they are left out
    // before the comparison with the market's book.
    const shown = (side: number) =>
      last.rows
        .filter(row => row.depthType === side && row.depthQtyRaw > 0)
        .map(row => ({ price: row.depthValueRaw, quantity: row.depthQtyRaw, splits: row.depthSplit }));
    expect(shown(0)).toEqual(bids);
    expect(shown(1)).toEqual(asks);
  });

  it('end the side of a book that gets shorter also while somebody else subscribes it', () => {
    const [line, other] = [world.connect('/price'), world.connect('/price')];
    const request = { MT: 20, RT: 1, SYM: 'NSDQ~ACME' };
    const best = market.depth('NSDQ~ACME').bids[0]?.price ?? 0;
    const order = { id: 'best', key: 'NSDQ~ACME', side: 'BUY', quantity: 1, onFill: () => undefined } as const;
    // A bid slightly above the best one opens a level of its own, and withdrawing it later makes
    // the side exactly one level shorter.
    market.place({ ...order, limit: best + 0.005 });
    const levels = market.depth('NSDQ~ACME').bids.length;
    line.ask(request);
    market.withdraw('best');
    // The second client asks after the book became shorter but before the next frame is due. Its
    // snapshot must not use up the end that the first client still has to be told.
    const { HED, DAT } = other.ask(request) as { readonly HED: string; readonly DAT: string };
    line.takeTexts();
    clock.advance(200);
    const frame = JSON.parse(line.takeTexts().at(-1) ?? '{}') as { readonly HED: string; readonly DAT: string };
    const lastBid = ({ HED: hed, DAT: dat }: { readonly HED: string; readonly DAT: string }) =>
      readDepthFrame(hed, dat).rows.findLast(row => row.depthType === 0);
    // With 6 levels before the withdrawal, 5 remain with the numbers 0 to 4, so the last bid row
    // must have number 5 and quantity 0, in the running frames and in the snapshot alike.
    for (const each of [frame, { HED, DAT }]) {
      expect(lastBid(each)).toMatchObject({ depthID: levels - 1, depthQtyRaw: 0 });
    }
  });

  it('list the last trades and then tell each new one', () => {
    const line = world.connect('/price');
    const backlog = line.ask({ MT: 30, RT: 1, SYM: 'NSDQ~ACME' })['TNS'] as readonly Message[];
    expect(backlog.map(each => each['tradeSequence'])).toEqual(
      market.trades('NSDQ~ACME', 50).map(each => each.sequence),
    );
    line.takeTexts();
    trade('NSDQ~ACME');
    const newest = market.trades('NSDQ~ACME', 1)[0];
    expect(applyFrames(line.takeTexts()).get('NSDQ~ACME')).toMatchObject({
      tradeSequence: newest?.sequence,
      lastTradePrice: newest?.price,
      typeString: newest?.side,
    });
    const page = world.connect('/meta').ask({ MT: 30, TKN: '1', SYM: 'NSDQ~ACME', PGI: 1, PGS: 10 });
    expect(page['NOR']).toBe(market.trades('NSDQ~ACME').length);
    // Checks the tenth entry of the page against the newest trade: if that has sequence 500, the
    // entry must have 490.
    expect((page['TNS'] as readonly Message[])[9]?.['tradeSequence']).toBe((newest?.sequence ?? 0) - 10);
  });

  it('let go a client that cannot keep up', () => {
    const line = world.connect('/price');
    line.ask({ MT: 10, RT: 1, SYM: 'NSDQ~ACME' });
    line.takeTexts();
    // Far above the limit of 8,000,000 waiting bytes, so the first frame is dropped and closes the
    // line. The channel has then left the feeds, and the other two trades find no listener.
    line.waitingBytes = 100_000_000;
    trade('NSDQ~ACME', 3);
    expect(line.takeTexts()).toEqual([]);
    expect(line.closeCode).toBe(1013);
  });

  it('tell the time of an exchange at least every ten seconds', () => {
    const line = world.connect('/price');
    expect(line.ask({ MT: 14, RT: 1, EXG: 'GLF' })).toMatchObject({ MT: 14, HED: '4|5|60|8|61|22|21|23|62|63|64|65' });
    line.takeTexts();
    clock.advance(30_000);
    // Thirty seconds with a message at least every ten give three or more, even with no trading in
    // between.
    expect(line.takeTexts().length).toBeGreaterThanOrEqual(3);
  });
});

describe('a busy market', () => {
  /** Lets a client listen to the whole market for some seconds. */
  function listen(seconds: number, rate: number) {
    const world = new TestWorld();
    const line = world.connect('/price');
    for (const code of world.market.exchangeCodes) line.ask({ MT: 10, RT: 1, EXG: code });
    line.ask({ MT: 14, RT: 1, EXG: 'GLF,NSDQ' });
    line.ask({ MT: 20, RT: 1, SYM: 'NSDQ~ACME' });
    line.ask({ MT: 31, RT: 1, EXG: 'GLF' });
    world.market.setRate(rate);
    world.clock.advance(seconds * 1000);
    return { world, texts: line.texts };
  }

  it('sends the same messages for the same seed, clock and requests', () => {
    // Each call builds its own world, so equal texts show that neither the real time nor unseeded
    // chance gets into a frame.
    expect(listen(5, 500).texts).toEqual(listen(5, 500).texts);
  });

  it('sends 5,000 ticks a second on one core, and all that was sent agrees with the market', () => {
    const seconds = 4;
    // Processor time is measured instead of elapsed time, so waiting for other processes does not
    // count. Building the world and sending the first snapshots do count.
    const before = process.cpuUsage();
    // Not every event of the market is one that its clients see.
    const { world, texts } = listen(seconds, 7800);
    const { user, system } = process.cpuUsage(before);
    // Microseconds become seconds, which are then divided by the simulated time: 2,000,000 over 4
    // seconds would be 0.5, half a core, before atUsualSpeed adjusts it.
    const busy = atUsualSpeed((user + system) / 1_000_000) / seconds;
    // The prefix is left open after the 1, so it matches the frames of type 14 as well as those of
    // type 10.
    const ticks = texts.filter(text => text.startsWith('{"MT":1'));
    const share = Math.round(busy * 100);
    process.stdout.write(`feeds: ${ticks.length / seconds} ticks a second keep ${share} % of a core busy\n`);
    expect(busy).toBeLessThan(1);
    expect(ticks.length / seconds).toBeGreaterThan(5000);

    const { market } = world;
    const quotes = applyFrames(ticks);
    // Exchanges that publish late are left out, because their clients rightly hold older values
    // than the market.
    const followed = market.exchangeCodes
      .filter(code => (market.exchange(code)?.delayTime ?? 0) === 0)
      .flatMap(code => market.symbolsOf(code));
    expect(followed.length).toBeGreaterThan(1000);
    for (const { key } of followed) expect(quotes.get(key)).toMatchObject(asRead(market.quote(key)));
    // Requiring HED straight after the type leaves out the opening list of past trades and keeps
    // the single new ones.
    const lastTrades = applyFrames(texts.filter(text => text.startsWith('{"MT":31,"HED"')));
    expect(lastTrades.size).toBeGreaterThan(50);
    for (const [key, trade] of lastTrades) {
      // Trades and quotes travel in separate frames, so the last trade told for a symbol must
      // match its last quote in price, and its sequence must equal the quote's count of trades.
      expect(trade['lastTradePrice']).toBe(quotes.get(key)?.['lastTradePrice']);
      expect(trade['tradeSequence']).toBe(quotes.get(key)?.['trades']);
    }
  });
});
