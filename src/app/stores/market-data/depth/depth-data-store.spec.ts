/*
 * Tests the depth store from the text of a message to the rows, totals and bars of a table. A test
 * asks for its table first, since the store drops rows of a book without one, and then sends
 * frames through the registered price handlers. `PriceService` and `FrameBatch` are replaced by
 * recorders: requests land in `sent`, tables that are due for drawing in `redrawn`.
 */
import { TestBed } from '@angular/core/testing';
import { DepthRow, writeDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { LiveEntity } from '@app/core/live/live-entity';
import { FrameBatch } from '@app/core/live/frame-batch';
import { FeedStarts } from '@app/core/price/feed-starts';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { DepthDataStore } from './depth-data-store';
import { DepthDisplayEntity } from './depth-display-entity';

const { ShowAllLevels, ShowFiveLevels } = DepthDisplayLevels;
const { DepthByPriceAllRecords, DepthByPriceLimitedRecords, DepthByOrderAllRecords, CryptoDepth } = PriceMessageTypes;
const BANK: SymbolPair = ['GLF', '1010'];
/**
 * Its exchange is listed in `usExchanges` before each test, that of `BANK` is not. So quotes of
 * the stock enter the books of this symbol alone.
 */
const ACME: SymbolPair = ['NSDQ', 'ACME'];

/**
 * Indexed by `depthID`. An undefined quantity sends no row for its place, while 0 sends a row that
 * ends the side.
 */
type Quantities = readonly (number | undefined)[];

/** Rows of both sides around a price of 100. */
function rowsOf(bids: Quantities, asks: Quantities): DepthRow[] {
  const side = (quantities: Quantities, depthType: number) =>
    quantities.flatMap((depthQtyRaw, depthID) => {
      // Type 0 is the bid side and falls from 100; type 1 is the ask side and rises from 101. Two
      // quantities on each side give bids at 100 and 99, asks at 101 and 102.
      const depthValueRaw = depthType === 0 ? 100 - depthID : 101 + depthID;
      return depthQtyRaw === undefined ? [] : [{ depthID, depthType, depthValueRaw, depthQtyRaw, depthSplit: 1 }];
    });
  return [...side(bids, 0), ...side(asks, 1)];
}

describe('DepthDataStore', () => {
  const sent: unknown[] = [];
  // A set keeps a table once, in the order of its first redraw, however many messages it gets.
  const redrawn = new Set<LiveEntity>();
  let store: DepthDataStore;

  beforeEach(() => {
    sent.length = 0;
    redrawn.clear();
    // This singleton lives outside the `TestBed`, so `afterEach` has to clear it or the list would
    // leak into other tests.
    UserState.getInstance().usExchanges = ['NSDQ'];
    const sendToPrice = (wanted: boolean, _: number, { exgSyms }: { readonly exgSyms: unknown }, type: number) =>
      sent.push([wanted, type, exgSyms]);
    TestBed.configureTestingModule({
      providers: [
        { provide: PriceService, useValue: { sendToPrice } },
        { provide: FrameBatch, useValue: { add: (entity: LiveEntity) => redrawn.add(entity) } },
      ],
    });
    // Creating the store registers its handlers; without this, `receive` would find none of them.
    store = TestBed.inject(DepthDataStore);
  });

  afterEach(() => {
    UserState.getInstance().clearInstance(true);
  });

  // Runs the handlers synchronously, so an error of the store reaches the test that sent the text.
  function receive(text: string): void {
    const answer = JSON.parse(text) as ParsedPriceAnswer;
    for (const handle of TestBed.inject(PriceAnswerHandlers).find(answer)) handle(answer);
  }

  function receiveRows(bids: Quantities, asks: Quantities, type = DepthByPriceAllRecords, [exchange, symbol] = BANK) {
    receive(writeDepthFrame(type, exchange, symbol, rowsOf(bids, asks)));
  }

  const sideOf = ({ displayPoints }: DepthDisplayEntity, side: 0 | 1) => displayPoints.map(pair => pair[side]);

  // The replacement strips the pipe before a closing quote, so both the header and the data lose
  // their last separator.
  it.each([
    ['with', (text: string) => text],
    ['without', (text: string) => text.replaceAll('|"', '"')],
  ])('shows sums, totals and bars of each side down to its first empty row, %s a closing pipe', (_, write) => {
    const table = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    receive(write(writeDepthFrame(DepthByPriceAllRecords, ...BANK, rowsOf([100, 300, 500], [500, 500, 0]))));
    // Bars run from 10 for the smallest quantity to 90 for the largest. With 100 and 500 as the
    // ends, 300 gives 10 + 80 * 200 / 400 = 50. The empty third ask doesn't count as the smallest.
    expect(sideOf(table, 0).map(row => [row.depthAccumulatedVolume, row.cssPercentage])).toEqual([
      [100, 10],
      [400, 50],
      [900, 90],
    ]);
    expect(sideOf(table, 1).map(row => [row.depthQtyRaw, row.cssPercentage])).toEqual([
      [500, 90],
      [500, 90],
      [-1, 0],
    ]);
    // The row count is the index of the last row that a side fills: three bids give 2.
    expect(table).toMatchObject({ totalBidQty: 900, totalAskQty: 1000, rowCountForAugmentation: 2 });
    expect(table.displayPoints.map(([bid]) => bid.depthID)).toEqual([1, 2, 3]);
    // The third bid stands at 100 - 2 and the third ask at 101 + 2; the latter counts although its
    // quantity is 0.
    expect([table.minPriceValue, table.maxPriceValue]).toEqual([98, 103]);
  });

  it('keeps its rows while a book shrinks, grows and becomes empty, and counts no dead ones', () => {
    const table = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    const blank = table.displayPoints[0]?.[0];
    receiveRows([10, 20, 30], [10, 20, 30]);
    // The 0 in the second place ends the bids, so the 30 left behind it from the previous message
    // must not enter the total of 40.
    receiveRows([40, 0], [0]);
    expect(table).toMatchObject({ totalBidQty: 40, totalAskQty: 0, rowCountForAugmentation: 0 });
    // Compares identity: rows are refilled, not replaced, while the book changes.
    expect(table.displayPoints[0]?.[0]).toBe(blank);
    receiveRows([50, 60], [70]);
    expect(table).toMatchObject({ totalBidQty: 110, totalAskQty: 70, rowCountForAugmentation: 1 });
    receiveRows([0], [0]);
    expect(table).toMatchObject({ totalBidQty: 0, totalAskQty: 0, displayPoints: [], rowCountForAugmentation: -1 });
  });

  // Smallest and largest are equal here, so the span that scales the bars is zero and can't be
  // divided by.
  it('shows every bar at its full length while all quantities are the same', () => {
    const table = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    receiveRows([200, 200], [200]);
    expect(sideOf(table, 0).map(row => row.cssPercentage)).toEqual([90, 90]);
  });

  // Five rows have the places 0 to 4. Place 5 extends the table by one, while 7 would leave a gap
  // and -1 lies above the top; both are dropped.
  it('has no place for a row that lies more than one below the table', () => {
    const table = store.createDepthDisplayEntity(BANK, 5);
    const row = { depthType: 0, depthValueRaw: 1, depthQtyRaw: 5 };
    table.processMarketDepthRecord({ ...row, depthID: 7 });
    expect(sideOf(table, 0).every(({ depthQtyRaw }) => depthQtyRaw === -1)).toBe(true);
    table.processMarketDepthRecord({ ...row, depthID: 5 });
    expect(table.displayPoints[5]?.[0].depthQtyRaw).toBe(5);
    table.processMarketDepthRecord({ ...row, depthID: -1 });
    expect(table.qtyArray.filter(Boolean)).toEqual([[5, 0]]);
  });

  it('files each view of a symbol apart and tells of every message', () => {
    const notices: unknown[] = [];
    store.dataStoreUpdateNotify.subscribe(({ mt, exgSym }) => notices.push([mt, ...exgSym]));
    const whole = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    const best = store.getDepthByPriceSymbol(BANK, ShowFiveLevels);
    const orders = store.getDepthByOrderSymbol(BANK, ShowAllLevels);
    receiveRows([1], [1]);
    receiveRows([2], [2], DepthByPriceLimitedRecords);
    receiveRows([3], [3], DepthByOrderAllRecords);
    // Lands in the same table as the first message, which is why `whole` ends with 4 instead of 1.
    receiveRows([4], [4], CryptoDepth);
    // Has no table to fill or redraw, yet its notice is still expected.
    receiveRows([5], [5], DepthByPriceAllRecords, ['GLF', 'NOBODY-ASKED']);
    expect([whole, best, orders].map(table => table.totalBidQty)).toEqual([4, 2, 3]);
    expect(notices).toEqual([
      [20, ...BANK],
      [21, ...BANK],
      [22, ...BANK],
      [24, ...BANK],
      [20, 'GLF', 'NOBODY-ASKED'],
    ]);
    expect([...redrawn]).toEqual([whole, best, orders]);
  });

  it('begins anew with each subscription, and ends a side at a row without price or quantity', () => {
    const table = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    receiveRows([10, 20, 30], [10, 20]);
    // Without a new start a message changes just the rows it names: 11 + 20 + 30 = 61, and the
    // asks stay at 30.
    receiveRows([11], []);
    expect(table).toMatchObject({ totalBidQty: 61, totalAskQty: 30 });
    // Marks the table, so that the next message clears it first. The old third bid of 30 is gone
    // and 12 + 21 = 33 remains.
    TestBed.inject(FeedStarts).starts.next({ type: DepthByPriceAllRecords, items: ['GLF~1010'] });
    receiveRows([12, 21], [13]);
    expect(table).toMatchObject({ totalBidQty: 33, totalAskQty: 13, rowCountForAugmentation: 1 });
    const rows = (dat: string) => `{"MT":20,"HED":"4|3|227|230|231|232|227|230|231|232|","DAT":"GLF|1010|${dat}|"}`;
    // The second bid has no price and the first ask no quantity. Both end their side there,
    // leaving 12 and 0.
    receive(rows('1|0||0|0|1|101|'));
    expect(table).toMatchObject({ totalBidQty: 12, totalAskQty: 0 });
  });

  it('shows a symbol without a book as empty', () => {
    const table = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    expect(table.displayPoints[0]?.[0].depthValueRaw).toBe(-1);
    receiveRows([10], [10]);
    // Carries neither header nor data, so the store reads a message without rows and clears the
    // table.
    receive('{"MT":20,"SYM":"GLF~1010","STC":-119}');
    expect(table.displayPoints).toEqual([]);
  });

  it('keeps the rows before an unreadable one', () => {
    const table = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    const text = '{"MT":20,"HED":"4|3|227|230|231|232|227|230|231|232|","DAT":"GLF|1010|0|0|99|5|1|0|oops|5|"}';
    // The store applies the readable rows before it throws, and the error names the column and the
    // value.
    expect(() => {
      receive(text);
    }).toThrow('231: oops');
    expect(table.displayPoints[0]?.[0].depthQtyRaw).toBe(5);
  });

  it('writes prices with the decimals that are known when they are read', () => {
    const table = store.getDepthByPriceSymbol(ACME, ShowAllLevels);
    receiveRows([1200.5], [], DepthByPriceAllRecords, ACME);
    const texts = () => sideOf(table, 0).map(row => [row.depthValueDisplay, row.depthQtyDisplay]);
    expect(texts()).toEqual([['100.00', '1,200.5']]);
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(ACME);
    // No further frame is sent: the same row gives a new text because the price is formatted on
    // reading.
    stock.setReferenceData({ decimalPlaces: 3 });
    expect(texts()).toEqual([['100.000', '1,200.5']]);
    expect(sideOf(table, 1).map(row => [row.depthValueDisplay, row.depthQtyDisplay])).toEqual([['', '']]);
  });

  it('follows the best bid and offer of a United States symbol until it is released', () => {
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(ACME);
    const table = store.getDepthByPriceSymbol(ACME, ShowAllLevels);
    const release = store.subscribeForStockUpdate(ACME, true, ShowAllLevels);
    receiveRows([100, 500], [500], DepthByPriceAllRecords, ACME);
    // The quote widens the scale to 100 through 900, so the bid of 500 gets 10 + 80 * 400 / 800 =
    // 50. The offer at 120 also lifts the highest price above that of the book.
    stock.setValues({ bestBidPrice: 100, bestBidQty: 100, bestAskPrice: 120, bestAskQty: 900 });
    expect(table).toMatchObject({ l1BidValue: 100, l1OfferQty: 900, l1bidCssPercentage: 10, l1askCssPercentage: 90 });
    expect(table).toMatchObject({ maxValue: 900, maxPriceValue: 120 });
    expect(sideOf(table, 0).map(row => row.cssPercentage)).toEqual([10, 50]);
    // The first bid has the price of the best bid, 100; the first ask is at 101 while the best
    // offer is at 120.
    expect(table.displayPoints[0]?.map(row => row.isBidOfferUpdatedFromL1)).toEqual([true, false]);

    release();
    // A second call must do nothing: `sent` may hold a single withdrawal, and the later quote must
    // leave the table at 100.
    release();
    stock.setValues({ bestBidQty: 7, bestBidPrice: 1 });
    expect(table.l1BidQty).toBe(100);
    const request = [PriceMessageTypes.SnapshotSymbol, [ACME]];
    expect(sent).toEqual([
      [true, ...request],
      [false, ...request],
    ]);
  });

  it('forgets the books with the session', async () => {
    const table = store.getDepthByPriceSymbol(BANK, ShowAllLevels);
    await TestBed.inject(SessionEndService).endSession();
    // The store makes a fresh table on the next request, so a screen that kept the old one would
    // no longer be fed.
    expect(store.getDepthByPriceSymbol(BANK, ShowAllLevels)).not.toBe(table);
  });
});
