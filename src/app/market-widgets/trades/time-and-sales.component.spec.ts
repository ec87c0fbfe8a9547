/*
 * Checks the widget for the trades of one symbol against the price feed of WidgetStage. The widget
 * asks for trades only after a short pause, so the tests show a symbol, wait with isFollowing
 * until its feed is held, and only then send answers. Rows are compared by their sequence numbers,
 * from the top of the grid downwards.
 */
import { DebugElement } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { WidgetStage } from '../../../testing/widget-stage';
import { TimeAndSalesComponent } from './time-and-sales.component';

const BANK: SymbolPair = ['GLF', '1010'];
const WALL: SymbolPair = ['GLF', '1011'];

/**
 * The sequence number serves as the price too, so one number tells a trade apart.
 */
function trade([exchangeCode, symbolCode]: SymbolPair, tradeSequence: number): object {
  return { exchangeCode, symbolCode, tradeSequence, lastTradePrice: tradeSequence, lastQty: 10, decimalPlaces: 0 };
}

/**
 * Both ends are included, oldest first: from 5 to 7 gives the three trades 5, 6 and 7.
 */
const trades = (pair: SymbolPair, from: number, to: number): object[] =>
  Array.from({ length: to - from + 1 }, (_, index) => trade(pair, from + index));

describe('TimeAndSalesComponent', () => {
  let stage: WidgetStage<TimeAndSalesComponent>;

  beforeEach(() => {
    stage = new WidgetStage(TimeAndSalesComponent);
    const exchange = TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF');
    exchange.setValues({ offered: '2', enabled: '2', isDefaultMarket: true });
  });

  /** By the sequence numbers, as the grid shows them from its top. */
  function rows(): number[] {
    // There is no grid while a message stands in its place; rows then gives an empty list.
    const grid = stage.fixture.debugElement.query(By.directive(GridComponent)) as DebugElement | null;
    const found: number[] = [];
    (grid?.componentInstance as GridComponent<TimeAndSalesEntity> | undefined)?.api?.forEachNode(({ data }) => {
      if (data) found.push(data.tradeSequence);
    });
    return found;
  }
  const isShown = (expected: readonly number[]) =>
    vi.waitFor(() => {
      expect(rows()).toEqual(expected);
    });
  const receive = (answer: object) => {
    stage.price.receive({ MT: 30, ...answer });
  };
  const isFollowing = (pair: SymbolPair) =>
    vi.waitFor(() => {
      expect(stage.held()).toEqual([`TimeAndSalesSymbol ${symbolKey(...pair)}`]);
    });

  it('asks for the trades of the last symbol only, and for none in the end', async () => {
    await stage.show(BANK);
    // Ten symbols follow without a pause, so each change cancels the waiting request of the one
    // before, the first symbol included. A single subscription is left, for the tenth.
    for (let number = 1; number <= 10; number++) await stage.choose(['GLF', String(number)]);
    await isFollowing(['GLF', '10']);
    expect(stage.price.requests.filter(({ subscribe }) => subscribe)).toHaveLength(1);
    stage.fixture.destroy();
    expect(stage.held()).toEqual([]);
  });

  it('puts new trades on top of the list of the feed, and earlier ones below', async () => {
    await stage.show(BANK);
    await isFollowing(BANK);
    // The feed sends the oldest first, while the grid shows the newest on top.
    receive({ TNS: trades(BANK, 5, 7) });
    await isShown([7, 6, 5]);
    receive(trade(BANK, 8));
    receive(trade(BANK, 9));
    // A trade of another symbol must not show up among the rows.
    receive(trade(WALL, 1));
    await isShown([9, 8, 7, 6, 5]);

    const button = (stage.fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('button.icon-btn');
    button?.click();
    await stage.fixture.whenStable();
    expect(button?.disabled).toBe(true);
    // Trades 5 and 6 are known already and must not appear twice: the five rows 9 to 5 grow to
    // seven, down to 3.
    receive({ TKN: 'Earlier|GLF~1010', TNS: trades(BANK, 3, 6) });
    await isShown([9, 8, 7, 6, 5, 4, 3]);
    await stage.fixture.whenStable();
    // The longer list has freed the button here, well before the five seconds after which it would
    // be freed anyway.
    expect(button?.disabled).toBe(false);
  });

  it('keeps 500 trades', async () => {
    await stage.show(BANK);
    await isFollowing(BANK);
    receive({ TNS: trades(BANK, 1, 500) });
    // 500 trades and 3 new ones are 503, so 1, 2 and 3 drop out and 4 is the last.
    for (let number = 501; number <= 503; number++) receive(trade(BANK, number));
    await vi.waitFor(() => {
      expect([rows()[0], rows().at(-1), rows().length]).toEqual([503, 4, 500]);
    });
  });

  it('says that a symbol has no trades, and why there can be none', async () => {
    await stage.show(BANK);
    await isFollowing(BANK);
    // An empty list is an answer as well: it ends the loading, and the widget can say that there
    // is nothing.
    receive({ SYM: 'GLF~1010', TNS: [] });
    await vi.waitFor(() => {
      expect(stage.text).toContain('NO_DATA_AVAILABLE');
    });
    // This exchange was not set up before, so the reason names the feature instead of missing
    // data.
    await stage.choose(['ELSEWHERE', '1']);
    expect(stage.text).toContain('TIME_N_SALES: FEATURE_NOT_SUPPORTED');
  });
});
