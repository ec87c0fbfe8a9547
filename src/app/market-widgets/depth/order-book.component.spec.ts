/*
 * Checks the order book widget from outside: the rows it shows, the reason it gives when it has
 * none, and the feeds it holds. The stage supplies the widget, its stocks and the price
 * connection, while small helpers write depth messages, set what an exchange offers and read the
 * rows back as text. Changes reach the page asynchronously, so what follows from a message or a
 * late value is polled with vi.waitFor.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { DepthRow, writeDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { OrderBookComponent } from './order-book.component';

/**
 * Of the three exchanges only that of ACME is entered below as one of the United States, which
 * brings in the best price across exchanges and a second feed.
 */
const BANK: SymbolPair = ['GLF', '1010'];
const ACME: SymbolPair = ['NSDQ', 'ACME'];
const COIN: SymbolPair = ['BINANCE', 'BTCUSD'];
const share = { assetClass: AssetClassTypes.Equity, decimalPlaces: 2 };

/** Rows of both sides around a price of 100. */
function frame([exchange, symbol]: SymbolPair, bids: readonly number[], asks: readonly number[], splits = 3): string {
  // The place of a quantity in its array becomes its level, and depthType is 0 for bids and 1 for
  // asks.
  const side = (quantities: readonly number[], depthType: number): DepthRow[] =>
    quantities.map((depthQtyRaw, depthID) => {
      // Bids fall from 100 and asks rise from 101, so bids of [500, 300] stand at 100 and 99.
      const depthValueRaw = depthType === 0 ? 100 - depthID : 101 + depthID;
      // The default of 3 is the number that leads rows such as '3 10 100.00'. With -1 a row shows
      // no count.
      return { depthID, depthType, depthValueRaw, depthQtyRaw, depthSplit: splits };
    });
  return writeDepthFrame(PriceMessageTypes.DepthByPriceAllRecords, exchange, symbol, [
    ...side(bids, 0),
    ...side(asks, 1),
  ]);
}

describe('OrderBookComponent', () => {
  let stage: WidgetStage<OrderBookComponent>;

  beforeEach(() => {
    stage = new WidgetStage(OrderBookComponent);
    // This state comes from getInstance and not from TestBed, so it is set anew before each test.
    UserState.getInstance().usExchanges = ['NSDQ'];
    for (const code of ['GLF', 'NSDQ', 'BINANCE']) offer(code, '3,20');
  });

  // What is enabled for the user equals what the exchange offers unless a test passes both. The
  // values go into the exchange object that the widget already reads, so a call after the widget
  // is shown acts as a late update.
  function offer(code: string, offered: string, enabled = offered, showMarketCenter = false): void {
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange(code);
    const priceSubscriptionLevel = PriceSubscriptionLevels.LevelTwo;
    exchange.setValues({ offered, enabled, showMarketCenter, priceSubscriptionLevel });
  }

  /** The texts of each row. */
  const cells = (side: string) =>
    [...(stage.fixture.nativeElement as HTMLElement).querySelectorAll(`app-depth-side${side} > div`)].map(row =>
      [...row.children].flatMap(({ textContent }) => textContent.trim() || []).join(' '),
    );
  // Gives undefined where no button has the text, which is how a test proves that a choice isn't
  // offered.
  const button = (name: string) =>
    [...(stage.fixture.nativeElement as HTMLElement).querySelectorAll('button')].find(({ textContent }) =>
      textContent.includes(name),
    );

  it('shows both sides with their totals, and no count that is not known', async () => {
    stage.stock(BANK, share);
    await stage.show(BANK);
    stage.price.receive(frame(BANK, [500, 300], [0], -1));
    await vi.waitFor(() => {
      // The first row holds the titles and the last one the total, here 500 + 300 = 800.
      expect(cells(':not(.ask)')).toEqual(['# QUANTITY BID', '500 100.00', '300 99.00', '800']);
    });
    // The only ask has the quantity 0, and a total of nothing is left blank.
    expect(cells('.ask').at(-1)).toBe('');
    // With quantities of 0 on both sides no row is left, so the message takes the place of the
    // book although an answer has come.
    stage.price.receive(frame(BANK, [0], [0]));
    await vi.waitFor(() => {
      expect(stage.text).toContain('MARKET_DEPTH: NO_DATA_AVAILABLE');
    });
    // The right is withdrawn while the widget is on show, and its message has to replace the one
    // about empty data.
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF');
    exchange.setValues({ priceSubscriptionLevel: PriceSubscriptionLevels.LevelOne });
    await vi.waitFor(() => {
      expect(stage.text).toContain('MARKET_DEPTH: CONTACT_CUST_SUPP_ACTIVATE');
    });
  });

  it('waits for the first answer, and tells the best prices once where the book holds them', async () => {
    const acme = stage.stock(ACME, share);
    await stage.show(ACME);
    // Nothing has been received yet, so the element marked as busy has to be there.
    expect((stage.fixture.nativeElement as HTMLElement).querySelector('[aria-busy]')).not.toBeNull();
    stage.price.receive(frame(ACME, [10, 20], [30]));
    // The best bid, 10 at 100, equals the first row of the book and isn't repeated. The best ask
    // has 90 where the book has 30, so it gets a row of its own above.
    acme.setValues({ bestBidPrice: 100, bestBidQty: 10, bestAskPrice: 101, bestAskQty: 90 });
    await vi.waitFor(() => {
      // The slice cuts off the titles and the total.
      expect(cells(':not(.ask)').slice(1, -1)).toEqual(['3 10 100.00', '3 20 99.00']);
      expect(cells('.ask').slice(1, -1)).toEqual(['90 101.00', '3 30 101.00']);
    });
  });

  it('says that the right is missing without waiting for an answer', async () => {
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF');
    exchange.setValues({ priceSubscriptionLevel: PriceSubscriptionLevels.LevelOne });
    stage.stock(BANK, share);
    await stage.show(BANK);
    // No message was received and nothing is polled: the reason has to stand there as soon as the
    // widget is shown.
    expect(stage.text).toContain('MARKET_DEPTH: CONTACT_CUST_SUPP_ACTIVATE');
  });

  it('takes the feed of what it shows, once the symbol is known, and lets go of what it showed before', async () => {
    // The symbol is chosen before its stock is defined, and until then no feed may be held.
    await stage.show(BANK);
    expect(stage.held()).toEqual([]);
    stage.stock(BANK, share);
    await vi.waitFor(() => {
      expect(stage.held()).toEqual(['DepthByPriceAllRecords GLF~1010']);
    });
    button('DEPTH_BY_ORDER')?.click();
    await vi.waitFor(() => {
      expect(stage.held()).toEqual(['DepthByOrderAllRecords GLF~1010']);
    });
    stage.stock(ACME, share);
    await stage.choose(ACME);
    // The choice of orders outlives the change of symbol. For the United States exchange a
    // snapshot of the symbol is held as well, and nothing of the bank remains.
    expect(stage.held()).toEqual(['DepthByOrderAllRecords NSDQ~ACME', 'SnapshotSymbol NSDQ~ACME']);
    stage.fixture.destroy();
    expect(stage.held()).toEqual([]);
  });

  it('shows nobody else’s book while it is not known yet what a symbol is', async () => {
    stage.stock(BANK, share);
    await stage.show(BANK);
    stage.price.receive(frame(BANK, [500], [300]));
    await vi.waitFor(() => {
      expect(cells('.ask')).toContain('3 300 101.00');
    });
    // This stock was never defined on the stage, so the rows and the feed of the bank have to go
    // before anything can replace them.
    await stage.choose(ACME);
    expect(cells('.ask')).toEqual([]);
    expect(stage.held()).toEqual([]);
  });

  it('takes the feed as soon as the exchange is known to have it', async () => {
    offer('GLF', '');
    stage.stock(BANK, share);
    await stage.show(BANK);
    expect(stage.held()).toEqual([]);
    // Neither the symbol nor the widget is touched here: the change of the exchange alone has to
    // lead to the feed.
    offer('GLF', '3');
    await vi.waitFor(() => {
      expect(stage.held()).toEqual(['DepthByPriceAllRecords GLF~1010']);
    });
  });

  it('shows as many levels as the user has chosen', async () => {
    const preferences = TestBed.inject(PreferenceService);
    // Set before the widget is shown, because the level is read when the view appears. Five levels
    // ask for the limited message instead of the one with all records.
    preferences.setStringPref(Preferences.DepthDisplayLevel, DepthDisplayLevels.ShowFiveLevels);
    stage.stock(BANK, share);
    await stage.show(BANK);
    expect(stage.held()).toEqual(['DepthByPriceLimitedRecords GLF~1010']);
  });

  it('puts the best price of all United States exchanges above the book, in place of its last row', async () => {
    const acme = stage.stock(ACME, share);
    await stage.show(ACME);
    stage.price.receive(frame(ACME, [10, 20, 30, 40, 50], [10]));
    // A bid of 700 at 100.5 beats the book's best of 100. The side keeps its five rows, so the bid
    // of 50 at 96 falls out.
    acme.setValues({ bestBidPrice: 100.5, bestBidQty: 700 });
    await vi.waitFor(() => {
      expect(cells(':not(.ask)').slice(1, -1)).toEqual([
        '700 100.50',
        '3 10 100.00',
        '3 20 99.00',
        '3 30 98.00',
        '3 40 97.00',
      ]);
    });
  });

  it('offers the orders of a coin by price only, also when it is known late that it is one', async () => {
    stage.stock(BANK, share);
    await stage.show(BANK);
    // The choice is made on a share, where it is allowed, and is still in force when the coin
    // comes.
    button('DEPTH_BY_ORDER')?.click();
    await stage.choose(COIN);
    // The asset class arrives after the symbol was chosen. Only then can the widget know that the
    // orders have to be shown by price.
    stage.stock(COIN, { assetClass: AssetClassTypes.Crypto });
    await vi.waitFor(() => {
      expect(stage.held()).toEqual(['DepthByPriceAllRecords BINANCE~BTCUSD']);
    });
    await stage.fixture.whenStable();
    expect(button('DEPTH_BY_PRICE')).toBeDefined();
    expect(button('DEPTH_BY_ORDER')).toBeUndefined();
  });

  it.each([
    ['its exchange has none', '4', '4', share, 'FEATURE_NOT_SUPPORTED'],
    ['the user has not subscribed to it', '3', '4', share, 'CONTACT_CUST_SUPP_ACTIVATE'],
    ['nobody bids for an index', '3', '3', { assetClass: AssetClassTypes.Index }, 'FEATURE_NOT_SUPPORTED'],
  ])('says why there is no book: %s', async (_case, offered, enabled, kind, reason) => {
    // Replaces the offer made before each test. With '4' in both the exchange has no book, with
    // '3' against '4' the exchange has it and the user doesn't, and with '3' in both only the
    // asset class stands against it.
    offer('GLF', offered, enabled);
    stage.stock(BANK, kind);
    await stage.show(BANK);
    expect(stage.text).toContain(`MARKET_DEPTH: ${reason}`);
    expect(stage.held()).toEqual([]);
  });

  it('offers the market centres where the book names them, and ticks their box again with each symbol', async () => {
    const { DepthByOrderAllRecords } = PriceMessageTypes;
    // The mmId is what makes the box appear; the rows written by frame() carry none.
    const order = { depthID: 0, depthType: 0, depthValueRaw: 100, depthQtyRaw: 10, mmId: 'MM1' };
    const isKept = () => TestBed.inject(PreferenceService).getPrefAsBool(Preferences.MarketDepthCenterAvalebility);
    const box = () =>
      (stage.fixture.nativeElement as HTMLElement).querySelector<HTMLInputElement>('mat-checkbox input');
    offer('NSDQ', '3,20', '3,20', true);
    stage.stock(ACME, share);
    await stage.show(ACME);
    stage.price.receive(frame(ACME, [10], [10]));
    await vi.waitFor(() => {
      // Titles, one ask and the total: the book by price has arrived, so the missing box below
      // isn't due to a missing answer.
      expect(cells('.ask').length).toBe(3);
    });
    expect(box()).toBeNull();
    button('DEPTH_BY_ORDER')?.click();
    await stage.fixture.whenStable();
    stage.price.receive(writeDepthFrame(DepthByOrderAllRecords, ...ACME, [order]));
    await vi.waitFor(() => {
      expect(box()?.checked).toBe(true);
    });
    // Unticking writes the preference at once.
    box()?.click();
    expect(isKept()).toBe(false);
    // The offer for this exchange leaves showMarketCenter false, so there is no box even though
    // orders are still chosen.
    await stage.choose(BANK);
    expect(box()).toBeNull();
    await stage.choose(ACME);
    // The earlier refusal isn't remembered. The change of symbol takes over the flag of the
    // exchange and stores it as the preference too.
    expect(box()?.checked).toBe(true);
    expect(isKept()).toBe(true);
  });
});
