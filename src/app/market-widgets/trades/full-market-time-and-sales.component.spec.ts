/*
 * Drives the widget for the trades of many symbols through the price feed of WidgetStage and reads
 * back what the grid holds. Before a test the widget is shown with two exchanges and one watchlist
 * to choose from. The tests push messages in, change the filter or the source, and compare the
 * rows as a short text and the requests as a list of signed keys. New trades reach the grid with a
 * frame, so most rows are polled for instead of read at once.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { SymbolPair } from '@protocol/price/symbol-key';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { FullMarketTimeAndSalesComponent } from './full-market-time-and-sales.component';
import { TradeFilterFormComponent } from './trade-filter-form.component';
import { everyTrade } from './trade-filter';

const BANK: SymbolPair = ['GLF', '1010'];
const MARKET = 31;
const SYMBOL = 30;

Object.assign(Element.prototype, { getClientRects: () => [{}] }); // nothing is laid out here

describe('FullMarketTimeAndSalesComponent', () => {
  let stage: WidgetStage<FullMarketTimeAndSalesComponent>;
  let count = 0;

  beforeEach(async () => {
    count = 0;
    stage = new WidgetStage(FullMarketTimeAndSalesComponent);
    // The two symbols lie on different exchanges, so following this list takes two requests.
    const lists = [{ id: '1', watchListName: 'GLF', symbols: ['GLF~1010', 'NSDQ~ACME'] }];
    TestBed.configureTestingModule({
      providers: [{ provide: SharedWatchlists, useValue: { getGeneralLists: () => lists } }],
    });
    for (const code of ['GLF', 'NSDQ']) {
      TestBed.inject(ExchangeDataStore).getOrAddExchange(code).setValues({ offered: '2', enabled: '2' });
    }
    UserState.getInstance().defaultExchangeList = ['GLF', 'NSDQ'];
    await stage.show(BANK);
  });

  // The counter makes every default time unique and rising: 101501, 101502 and so on. What is
  // passed in values comes last and wins, also over the exchange code.
  const trade = (symbolCode: string, values: object = {}) => ({
    exchangeCode: 'GLF',
    symbolCode,
    lastTradedTime: String(101500 + ++count),
    lastTradePrice: 250,
    lastQty: 10,
    decimalPlaces: 1,
    ...values,
  });
  // Rows from the top, joined by blanks, with a star behind a marked trade: "A* A* B". A grid
  // without rows gives an empty text.
  const shown = () => {
    const rows: string[] = [];
    const grid = stage.fixture.debugElement.query(By.directive(GridComponent));
    (grid.componentInstance as GridComponent<TimeAndSalesEntity>).api?.forEachNode(({ data }) => {
      if (data) rows.push(data.symbolCode + (data.isSuccessiveTransaction ? '*' : ''));
    });
    return rows.join(' ');
  };
  const isShown = (expected: string) =>
    vi.waitFor(() => {
      expect(shown()).toBe(expected);
    });
  // Opens the form by its header button, waits until it is rendered, then emits the filter in its
  // place without filling in fields. Fields not given come from everyTrade, so apply({}) takes an
  // earlier filter back.
  const apply = async (filter: object) => {
    (stage.fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('.widget-header .icon-btn')?.click();
    await stage.fixture.whenStable();
    const form = stage.fixture.debugElement.query(By.directive(TradeFilterFormComponent));
    (form.componentInstance as TradeFilterFormComponent).applied.emit({ ...everyTrade, ...filter });
    await stage.fixture.whenStable();
  };
  // Subscriptions get a plus and unsubscriptions a minus, in the order they were sent. A market is
  // told by exgs, a symbol by exgSym, whose exchange and code are joined by a comma.
  const feeds = () =>
    stage.price.requests
      .filter(({ type }) => [MARKET, SYMBOL].includes(type))
      .map(({ subscribe, parameters: { exgs, exgSym } }) => `${subscribe ? '+' : '-'}${String(exgs ?? exgSym)}`);

  it('marks trades of one symbol that follow each other, also within one frame', async () => {
    stage.price.receive({ MT: MARKET, TNS: [trade('A'), trade('B')] });
    await isShown('B A');
    await apply({ successiveTransactions: true });
    // All three come before the next frame, so they wait together and are marked as one group.
    for (const symbol of ['A', 'B', 'A']) stage.price.receive({ MT: MARKET, ...trade(symbol) });
    await isShown('A B A B A');
    // This one comes in a later frame than its neighbour, so the row already on top has to gain
    // its mark too.
    stage.price.receive({ MT: MARKET, ...trade('A') });
    await isShown('A* A* B A B A');
  });

  it('keeps what a filter hides, and shows it again without a new request', async () => {
    stage.price.receive({ MT: MARKET, TNS: [trade('A', { lastQty: 5 }), trade('B', { lastQty: 50 })] });
    // Of the quantities 5, 50, 6 and 60 only 50 and 60 pass, which leaves D and B.
    await apply({ tradeQuantityAbove: 10 });
    stage.price.receive({ MT: MARKET, ...trade('C', { lastQty: 6 }) });
    stage.price.receive({ MT: MARKET, ...trade('D', { lastQty: 60 }) });
    await isShown('D B');
    await apply({});
    await isShown('D C B A');
    expect(feeds()).toEqual(['+GLF']);
  });

  it('never lets more than 50 trades wait', async () => {
    stage.price.receive({ MT: MARKET, TNS: [trade('B')] });
    await isShown('B');
    for (let each = 0; each < 50; each++) stage.price.receive({ MT: MARKET, ...trade('A') });
    // Read at once, without polling: the 50th waiting trade must bring all of them into the grid
    // by itself, and 50 and the first one make 51.
    expect(shown().split(' ')).toHaveLength(51);
  });

  it('follows the symbols of a watchlist, newest trade first, and lets go of what it showed before', async () => {
    stage.price.receive({ MT: MARKET, TNS: [trade('B')] });
    await isShown('B');
    const select = (stage.fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('mat-select');
    select?.click();
    await stage.fixture.whenStable();
    // Watchlists stand behind the exchanges, so the last option is the list.
    [...document.querySelectorAll<HTMLElement>('mat-option')].at(-1)?.click();
    await stage.fixture.whenStable();
    expect(feeds()).toEqual(['+GLF', '-GLF', '+GLF,1010', '+NSDQ,ACME']);
    const early = { isSnapshotFrame: true, tradeSequence: 2, lastTradedTime: '080000' };
    const late = { ...early, lastTradedTime: '090000', exchangeCode: 'NSDQ' };
    // Its time is the highest of the three although the trade is the oldest. A plain sort by time
    // would give "ACME ACME 1010".
    const yesterday = { ...late, tradeSequence: 1, lastTradedTime: '235900' };
    stage.price.receive({ MT: SYMBOL, TNS: [trade('ACME', yesterday), trade('ACME', late)] });
    stage.price.receive({ MT: SYMBOL, TNS: [trade('1010', early)] });
    // This symbol is not in the list, so its trade must not turn up.
    stage.price.receive({ MT: SYMBOL, TNS: [trade('1011', early)] });
    await isShown('ACME 1010 ACME');
    stage.fixture.destroy();
    // The first four entries are those checked above; leaving the page must give back both
    // symbols.
    expect(feeds().slice(4)).toEqual(['-GLF,1010', '-NSDQ,ACME']);
  });
});
