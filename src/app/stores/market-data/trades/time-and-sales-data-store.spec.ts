import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { TimeAndSalesDataStore, TradeUpdate } from './time-and-sales-data-store';

const { TimeAndSalesSymbol, TimeAndSalesFullMarket, SymbolMeta } = PriceMessageTypes;
const BANK: SymbolPair = ['GLF', '1010'];

function trade(tradeSequence: number, [exchangeCode, symbolCode] = BANK) {
  return { exchangeCode, symbolCode, tradeSequence, lastTradePrice: tradeSequence / 8, lastQty: 10, decimalPlaces: -1 };
}

function trades(from: number, to: number, exgSym = BANK) {
  return Array.from({ length: to - from + 1 }, (_, index) => trade(from + index, exgSym));
}

describe('TimeAndSalesDataStore', () => {
  const requests: unknown[][] = [];
  let store: TimeAndSalesDataStore;

  beforeEach(() => {
    requests.length = 0;
    const sendToPrice = (...parts: unknown[]) => requests.push(parts);
    TestBed.configureTestingModule({
      providers: [{ provide: PriceService, useValue: { sendToPrice, validateAndSendToPrice: sendToPrice } }],
    });
    store = TestBed.inject(TimeAndSalesDataStore);
  });

  const stock = (exgSym: SymbolPair) => TestBed.inject(ExchangeDataStore).getOrAddStock(exgSym);

  function receive(answer: ParsedPriceAnswer): void {
    for (const handle of TestBed.inject(PriceAnswerHandlers).find(answer)) handle(answer);
  }

  function follow(exgSym: SymbolPair): unknown[] {
    const heard: unknown[] = [];
    store.getLatestTradeEntitySubscription(exgSym).subscribe(({ entity, ...update }: TradeUpdate) => {
      const sequences = 'length' in entity ? entity.map(each => each.tradeSequence) : entity.tradeSequence;
      heard.push([sequences, update.isReset ?? update.isFullMarketSnapShotArray ?? false]);
    });
    return heard;
  }

  const kept = (exgSym = BANK) => store.getTimeAndSalesDataArray(exgSym).map(({ tradeSequence }) => tradeSequence);

  it('replaces the list by that of the feed, puts new trades in front and earlier ones behind', () => {
    const heard = follow(BANK);
    receive({ MT: TimeAndSalesSymbol, TNS: trades(5, 7) });
    receive({ MT: TimeAndSalesSymbol, ...trade(8) });
    expect(kept()).toEqual([8, 7, 6, 5]);
    receive({ MT: TimeAndSalesSymbol, TKN: ['Earlier', 'GLF~1010'], TNS: trades(3, 6) });
    expect(kept()).toEqual([8, 7, 6, 5, 4, 3]);
    expect(store.mapTimeAndSalesAccumulatedVolume.get('GLF~1010')).toBe(60);
    receive({ MT: TimeAndSalesSymbol, TNS: trades(9, 10) });
    expect(heard).toEqual([
      [[7, 6, 5], true],
      [8, false],
      [[8, 7, 6, 5, 4, 3], true],
      [[10, 9], true],
    ]);
    expect(store.mapTimeAndSalesAccumulatedVolume.get('GLF~1010')).toBe(20);
  });

  it('counts a trade that comes twice once, and asks for the list again where one is missing', () => {
    stock(BANK).setReferenceData({ decimalPlaces: 3 });
    receive({ MT: TimeAndSalesSymbol, TNS: trades(1, 5) });
    for (const number of [6, 6, 5, 9, 10]) receive({ MT: TimeAndSalesSymbol, ...trade(number) });
    expect([kept(), requests.length]).toEqual([[10, 9, 6, 5, 4, 3, 2, 1], 1]);
    expect(requests[0]).toEqual([true, Channels.Price, { exgSym: BANK }, TimeAndSalesSymbol]);
    receive({ MT: TimeAndSalesSymbol, TNS: trades(4, 10) });
    expect(kept()).toEqual([10, 9, 8, 7, 6, 5, 4, 3, 2, 1]);
    expect(store.mapTimeAndSalesAccumulatedVolume.get('GLF~1010')).toBe(100);
    receive({ MT: TimeAndSalesSymbol, ...trade(1), lastTradedTime: '060001' }); // the next day
    expect(requests).toHaveLength(2);
  });

  it('asks in vain only once where numbers are not given one by one', () => {
    stock(BANK).setReferenceData({ decimalPlaces: 3 });
    const market = (...numbers: readonly number[]) => numbers.map(number => trade(number));
    receive({ MT: TimeAndSalesFullMarket, TNS: market(3, 8) });
    for (const number of [12, 12, 15]) receive({ MT: TimeAndSalesFullMarket, ...trade(number) });
    receive({ MT: TimeAndSalesFullMarket, TNS: market(8, 12, 15) });
    receive({ MT: TimeAndSalesFullMarket, ...trade(20) });
    expect(requests).toEqual([[true, Channels.Price, { exgs: ['GLF'] }, TimeAndSalesFullMarket]]);
    const numbers = store.fullMarketTimeAndSalesData.get('GLF~GLF')?.map(({ tradeSequence }) => tradeSequence);
    expect(numbers).toEqual([20, 15, 12, 8, 3]);
  });

  it('tells that a symbol has not been traded, or cannot be followed', () => {
    const heard = follow(BANK);
    receive({ MT: TimeAndSalesSymbol, SYM: 'GLF~1010', TNS: [] });
    receive({ MT: TimeAndSalesSymbol, SYM: 'GLF~1010', STC: -119 });
    receive({ MT: TimeAndSalesSymbol, TKN: ['1'], STC: -119, NOR: 0 });
    expect(heard).toEqual([
      [[], true],
      [[], true],
    ]);
  });

  it('keeps the newest 500 trades of a symbol and 2000 of a market', () => {
    for (const each of trades(1, 510)) receive({ MT: TimeAndSalesSymbol, ...each });
    for (const each of trades(1, 2010)) receive({ MT: TimeAndSalesFullMarket, ...each });
    expect([kept().length, kept()[0], kept().at(-1)]).toEqual([500, 510, 11]);
    expect(store.fullMarketTimeAndSalesData.get('GLF~GLF')).toHaveLength(2000);
  });

  it('tells the trades of a market under the exchange of the first one, newest first', () => {
    const heard = follow(['GLF', 'GLF']);
    receive({ MT: TimeAndSalesFullMarket, TNS: [trade(1), trade(2, ['SND', '2222']), trade(3)] });
    receive({ MT: TimeAndSalesFullMarket, ...trade(4) });
    receive({ MT: TimeAndSalesFullMarket, TNS: [] });
    receive({ MT: TimeAndSalesFullMarket, EXG: 'GLF', STC: -119 });
    expect(heard).toEqual([
      [[3, 2, 1], true],
      [4, false],
      [[4, 3, 2, 1], true],
    ]);
  });

  it('writes prices with the decimals of their symbol as soon as these are there, and asks for them once', () => {
    receive({ MT: TimeAndSalesSymbol, TNS: [trade(1), trade(2)] });
    const [newest] = store.getTimeAndSalesDataArray(BANK);
    expect([newest?.decimalPlaces, newest?.displayLastTradePrice]).toEqual([-1, '0.25']);
    expect(requests.map(([, , parameters, type]) => [parameters, type])).toEqual([[{ exgSyms: [BANK] }, SymbolMeta]]);
    stock(BANK).setReferenceData({ decimalPlaces: 3 });
    expect([newest?.decimalPlaces, newest?.displayLastTradePrice]).toEqual([3, '0.250']);
    expect(store.$replaySubscription.size).toBe(0);
    receive({ MT: TimeAndSalesSymbol, ...trade(3) });
    expect(store.getTimeAndSalesDataArray(BANK)[0]?.displayLastTradePrice).toBe('0.375');
    expect(requests).toHaveLength(1);
  });

  it('tells the trades of a followed watchlist one by one', () => {
    store.isWatchlistSymbolTimeAndSales = true;
    store.selectedWatchlistObject = { watchListName: 'Mine', symbols: ['GLF~1010'] };
    const heard = follow(['Mine', 'Mine']);
    receive({ MT: TimeAndSalesSymbol, TNS: trades(1, 2) });
    receive({ MT: TimeAndSalesSymbol, ...trade(3) });
    receive({ MT: TimeAndSalesSymbol, ...trade(1, ['GLF', '2020']) });
    receive({ MT: TimeAndSalesSymbol, TNS: trades(2, 4) }); // after a lost line
    expect(heard).toEqual([
      [1, false],
      [2, false],
      [3, false],
      [4, false],
    ]);
    store.reset(BANK);
    receive({ MT: TimeAndSalesSymbol, TNS: trades(4, 4) });
    expect(heard).toHaveLength(5);
  });

  it('follows a feed that gives its trades no numbers, and joins its lists and pages by what they say', () => {
    const plain = (...prices: readonly number[]) =>
      prices.map(lastTradePrice => ({ ...trade(0), lastTradedTime: '060000', lastTradePrice }));
    store.isWatchlistSymbolTimeAndSales = true;
    store.selectedWatchlistObject = { watchListName: 'Mine', symbols: ['GLF~1010'] };
    const told: unknown[] = [];
    store.getLatestTradeEntitySubscription(['Mine', 'Mine']).subscribe(({ entity }) => {
      if ('lastTradePrice' in entity) told.push(entity.lastTradePrice);
    });
    receive({ MT: TimeAndSalesSymbol, TNS: plain(4, 5, 6) });
    for (const each of plain(7, 7)) receive({ MT: TimeAndSalesSymbol, ...each });
    receive({ MT: TimeAndSalesSymbol, TNS: plain(6, 7, 7, 8) }); // after a lost line
    expect(told).toEqual([4, 5, 6, 7, 7, 8]);
    receive({ MT: TimeAndSalesSymbol, TKN: ['Earlier', 'GLF~1010'], TNS: plain(2, 3, 4, 5) });
    const prices = store.getTimeAndSalesDataArray(BANK).map(({ lastTradePrice }) => lastTradePrice);
    expect(prices).toEqual([8, 7, 7, 6, 5, 4, 3, 2]);
  });

  it('forgets a symbol that nobody follows any more, and everything with the session', async () => {
    receive({ MT: TimeAndSalesSymbol, TNS: trades(1, 2) });
    const following = store.getLatestTradeEntitySubscription(BANK).subscribe();
    store.reset(BANK);
    expect(kept()).toEqual([2, 1]);
    following.unsubscribe();
    store.reset(BANK);
    expect(kept()).toEqual([]);
    receive({ MT: TimeAndSalesSymbol, TNS: trades(1, 2) });
    await TestBed.inject(SessionEndService).endSession();
    expect(kept()).toEqual([]);
  });

  it('asks for the page that continues what it has', () => {
    receive({ MT: TimeAndSalesSymbol, TNS: trades(60, 117) });
    requests.length = 0;
    store.requestEarlierTrades(BANK);
    expect(requests[0]?.[2]).toEqual({ exgSym: BANK, pgi: 1, pgs: 50, token: 'Earlier|GLF~1010' });
  });
});
