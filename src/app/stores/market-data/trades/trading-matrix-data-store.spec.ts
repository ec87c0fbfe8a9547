import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { DepthRow, writeDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { PriceSurroundings } from '../testing';
import { TradingMatrixRow } from './trading-matrix';
import { TradingMatrixDataStore } from './trading-matrix-data-store';

const { DepthByPriceAllRecords, TimeAndSalesSymbol } = PriceMessageTypes;
const BANK: SymbolPair = ['GLF', '1010'];

describe('TradingMatrixDataStore', () => {
  let price: PriceSurroundings;
  let shown: (readonly TradingMatrixRow[])[];

  beforeEach(() => {
    vi.useFakeTimers();
    price = new PriceSurroundings();
    shown = [];
    TestBed.configureTestingModule({ providers: price.providers });
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  const follow = () =>
    TestBed.inject(TradingMatrixDataStore)
      .getTradingMatrixData(BANK)
      .subscribe(rows => shown.push(rows));
  const receiveBook = (...rows: readonly (readonly [type: number, price: number, quantity: number])[]) => {
    const depth = rows.map(([depthType, depthValueRaw, depthQtyRaw]): DepthRow => {
      return { depthID: 0, depthType, depthValueRaw, depthQtyRaw };
    });
    price.receive(writeDepthFrame(DepthByPriceAllRecords, ...BANK, depth));
  };
  let tradeSequence = 0;
  const receiveTrade = (lastTradePrice: number, lastQty: number) => {
    tradeSequence += 1;
    price.receive({ MT: 30, exchangeCode: 'GLF', symbolCode: '1010', tradeSequence, lastTradePrice, lastQty });
  };

  it('joins waiting quantities with traded volume, highest price first', () => {
    follow();
    receiveTrade(250, 10);
    receiveTrade(250, 5);
    receiveTrade(252, 7);
    receiveTrade(249, 1);
    receiveBook([0, 250, 300], [1, 251, 200]);
    vi.advanceTimersByTime(250);
    expect(shown.at(-1)?.map(row => [row.type, row.price, row.quantity, row.volume])).toEqual([
      [2, 252, '-', 7],
      [2, 251, 200, 0],
      [1, 250, 300, 15],
      [1, 249, '-', 1],
    ]);
    expect(shown.at(-1)?.[1]?.depthEntity?.cssPercentage).toBe(10);
  });

  it('counts every trade of the day once, however many pages and repeats bring them', () => {
    const trades = (from: number, to: number) =>
      Array.from({ length: to - from + 1 }, (_, index) => ({
        exchangeCode: 'GLF',
        symbolCode: '1010',
        lastTradedTime: '101500',
        tradeSequence: from + index,
        lastTradePrice: 250,
        lastQty: 1,
      }));
    const pages = () => price.requests.flatMap(({ parameters }) => (parameters.token ? [parameters] : []));
    const answer = (page: number, TNS: object[]) => {
      price.receive({ MT: 30, TKN: pages()[page]?.token, NOR: 450, PGI: page, TNS });
    };
    follow();
    price.receive({ MT: 30, TNS: trades(401, 450) });
    answer(0, trades(251, 450));
    price.receive({ MT: 30, ...trades(451, 451)[0] });
    answer(1, trades(52, 251));
    vi.advanceTimersByTime(10_000); // the last page is lost
    answer(3, trades(1, 51));
    vi.advanceTimersByTime(10_000);
    expect(pages().map(({ pgi }) => pgi)).toEqual([0, 1, 2, 2]);
    expect(shown.at(-1)?.map(({ volume }) => volume)).toEqual([451]);
  });

  it('tells changes at most four times a second, and never loses the last one', () => {
    follow();
    for (let count = 0; count < 100; count++) {
      receiveTrade(250, 1);
      vi.advanceTimersByTime(10);
    }
    vi.advanceTimersByTime(1000);
    expect(shown.length).toBeLessThanOrEqual(5);
    expect(shown.at(-1)?.[0]?.volume).toBe(100);
  });

  it('holds the feeds of the symbol for as long as somebody listens', () => {
    const sent = () =>
      price.requests
        .filter(({ channel }) => channel === Channels.Price)
        .map(({ subscribe, type }) => [subscribe, type]);
    const following = follow();
    expect(sent()).toEqual([
      [true, DepthByPriceAllRecords],
      [true, TimeAndSalesSymbol],
    ]);
    following.unsubscribe();
    expect(sent().slice(2)).toEqual([
      [false, DepthByPriceAllRecords],
      [false, TimeAndSalesSymbol],
    ]);
  });
});
