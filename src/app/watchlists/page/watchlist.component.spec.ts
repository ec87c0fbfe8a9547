/*
 * Checks the watchlist page through the real component and mostly real services, with faked
 * windows and spies where requests, trades or device facts matter. Each test begins with three
 * stored lists and two exchanges, opens one or more areas and compares two things: the rows an
 * area shows and the symbols the preferences hold. These differ on purpose in several tests, since
 * a symbol may be hidden and still be kept. The user state is one object shared by the tests, so
 * whatever a test changes there has to be put back.
 */
import { provideHttpClient } from '@angular/common/http';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { CellContextMenuEvent, IRowNode } from 'ag-grid-community';
import { OrderSides } from '@protocol/codes/orders';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { FakeWindows } from '@app/core/dialogs/testing';
import { GridDisplayMode } from '@app/constants/grids';
import { ALL_BONDS } from '@app/constants/watchlists';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { FrameBatch } from '@app/core/live/frame-batch';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { WatchlistChoice } from '@app/core/preferences/watchlist-choice.service';
import { PriceService } from '@app/core/price/price.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { WatchedBonds } from '@app/stores/store-lists/watched-bonds';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { UserState } from '@auth/user-state';
import { WatchlistLibrary } from '../lists/watchlist-library.service';
import { ListLooks } from '../look/list-looks.service';
import { TileWallComponent } from '../tiles/tile-wall.component';
import { WatchlistPageComponent } from './watchlist-page.component';

/** Two contracts that are watched together. */
const STRADDLE = 'GLF|1~GLF|2~3';
/**
 * An area opens on this list here, although the list of bonds is stored before it.
 */
const FIRST = '12345678';

describe('WatchlistComponent', () => {
  // TestBed does not renew this instance, unlike the services it injects.
  const userState = UserState.getInstance();
  let windows: FakeWindows;
  // Texts of the windows opened so far, read anew at each call.
  const said = () => windows.opened.map(({ data }) => data['content']);
  let exchanges: ExchangeDataStore;
  let preferences: PreferenceService;
  let fixture: ComponentFixture<WatchlistPageComponent>;

  beforeEach(() => {
    windows = new FakeWindows();
    // The loaders know marketDepth alone, which the test of the row menu expects among the offered
    // entries.
    TestBed.configureTestingModule({
      providers: [
        ...[provideHttpClient(), provideRouter([]), windows.provider],
        { provide: VIEW_LOADERS, useValue: { marketDepth: vi.fn() } },
      ],
    });
    exchanges = TestBed.inject(ExchangeDataStore);
    preferences = TestBed.inject(PreferenceService);
    // Stored before a component exists, so that the first rendering already finds the lists.
    preferences.setStringPrefArray(Preferences.SharedWatchlist, [
      { id: '1', watchListName: 'Bonds', type: 'fixedIncomeWL', symbols: ['BOND~1'] },
      { id: FIRST, watchListName: 'Mine', symbols: ['NSDQ~ACME', 'GLF~1', STRADDLE] },
      { id: '2', watchListName: 'Other', symbols: ['GLF~2'] },
    ]);
    Object.assign(userState, { exchangeList: ['GLF', 'NSDQ'], defaultExchangeList: ['GLF'], enableFaceLift: true });
  });

  afterEach(() => {
    // Covers the fields that beforeEach sets and the default symbol. Tests that set
    // fixedIncomeExchangeList or preDefinedWatchListSymbols clear those at their own end.
    Object.assign(userState, { exchangeList: [], defaultExchangeList: [], enableFaceLift: false, defaultSymbol: null });
  });

  // The ids are assigned before the first change detection, because the component should know its
  // area when it starts. The tick then runs pending effects. After several calls, fixture belongs
  // to the area opened last.
  function open(outletId: string): WatchlistPageComponent {
    fixture = TestBed.createComponent(WatchlistPageComponent);
    Object.assign(fixture.componentInstance, { widgetId: 'watchList', outletId });
    fixture.detectChanges();
    TestBed.tick();
    return fixture.componentInstance;
  }

  const rowsOf = (list: WatchlistPageComponent) => list.rowData().map(({ exgStock }) => exgStock);
  // What is stored for a list, whether or not its exchange can be shown; rowsOf gives what is
  // visible.
  const symbolsOf = (id: string) =>
    TestBed.inject(SharedWatchlists)
      .lists()
      .find(list => list.id === id)?.symbols;

  it('hides symbols of an exchange that the customer lacks today, and keeps them', () => {
    const list = open('widget1');
    expect(rowsOf(list)).toEqual(['NSDQ~ACME', 'GLF~1', STRADDLE]);
    userState.exchangeList = ['GLF'];
    expect(rowsOf(list)).toEqual(['GLF~1', STRADDLE]);
    // Removed while NSDQ~ACME is hidden. Saving just the visible rows would lose that symbol, so
    // the stored list is checked at the end: it must hold NSDQ~ACME and the straddle, without
    // GLF~1.
    list.removeSymbol({ exgStock: 'GLF~1' });
    userState.exchangeList = ['NSDQ'];
    expect(rowsOf(list)).toEqual(['NSDQ~ACME']);
    expect(symbolsOf(FIRST)).toEqual(['NSDQ~ACME', STRADDLE]);
  });

  it('shows in every area what is added in one', () => {
    const [here, there] = [open('widget1'), open('widget2')];
    here.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '8' });
    there.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '9' });
    // The same symbol a second time: the list keeps one GLF~9, yet a window opens for this attempt
    // too, which makes three in all.
    there.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '9' });
    expect(rowsOf(here)).toEqual(['NSDQ~ACME', 'GLF~1', STRADDLE, 'GLF~8', 'GLF~9']);
    expect(rowsOf(there)).toEqual(rowsOf(here));
    expect(said()).toHaveLength(3);
  });

  it('takes up a searched symbol only where it was searched', () => {
    const [here, there] = [open('widget1'), open('widget2')];
    const notify = (event: object) => {
      // The event carries no symbol, so the one to be taken up has to stand in the user state
      // before the notification goes out.
      userState.defaultSymbol = { exchangeCode: 'GLF', symbolCode: '7' };
      TestBed.inject(NotificationService).notify(NotificationTypes.SymbolChange, { widgetId: 'watchList', ...event });
    };
    // Neither event may add a row: the first names a list that this area does not show, the second
    // says that no update is needed. The three rows stay.
    notify({ outletId: 'widget1', selectedWatchlist: '2' });
    notify({ outletId: 'widget1', selectedWatchlist: FIRST, noUpdateNeeded: true });
    expect(rowsOf(here)).toHaveLength(3);
    there.onSelectedWatchListChange('2');
    // Now area and list both match, so GLF~7 goes behind GLF~2.
    notify({ outletId: 'widget2', selectedWatchlist: '2' });
    expect(rowsOf(there)).toEqual(['GLF~2', 'GLF~7']);
    expect(rowsOf(here)).toHaveLength(2);
  });

  it('never shows a list in the place of a deleted one that had the same number, also not in closed workspaces', () => {
    const [lists, choice] = [TestBed.inject(SharedWatchlists), TestBed.inject(WatchlistChoice)];
    const areas = [open('widget1'), open('widget2')];
    const closed = { workspaceId: 'closed', outletId: 'widget1' };
    const id = lists.create('Old')?.id ?? '';
    for (const area of areas) area.onSelectedWatchListChange(id);
    // Stands for an area that no component shows, so its remembered id has to be corrected in the
    // store itself.
    choice.remember(closed, id);
    lists.delete(id, 'GLF');
    // The precondition of the whole test: the new list gets the id of the deleted one. An id that
    // was still remembered anywhere would now lead to the wrong list.
    expect(lists.create('New')?.id).toBe(id);
    expect([...areas.map(area => area.selectedWatchList), choice.getListId(closed)]).toEqual(['GLF', 'GLF', 'GLF']);
  });

  it('keeps the order that the customer gives the rows, with what is not shown in its place', () => {
    const list = open('widget1');
    const rows = exchanges.getOrAddExchange('GLF').stockStore;
    // Orders the rows as a save after dragging would, without a grid. The list is looked up at
    // each call, as the test changes to another one in between, and codes that the store lacks are
    // skipped.
    const put = (...codes: string[]) => {
      const shown = TestBed.inject(WatchlistLibrary).find(list.selectedWatchList);
      const stocks = codes.flatMap(code => rows.get(code) ?? []);
      if (shown) TestBed.inject(ListLooks).keepOrder(shown, stocks);
    };
    list.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '8' });
    userState.exchangeList = ['GLF'];
    // Stored are NSDQ~ACME, GLF~1, the straddle and GLF~8. The two given rows share the second and
    // fourth place, so GLF~8 goes to the second and GLF~1 to the fourth, while the symbols that
    // were not passed stay where they are.
    put('8', '1');
    expect(symbolsOf(FIRST)).toEqual(['NSDQ~ACME', 'GLF~8', STRADDLE, 'GLF~1']);

    // A whole market leaves out symbols without reference data, so these three need some before
    // the list GLF can show them.
    for (const code of ['1', '2', '8']) exchanges.getOrAddStock(['GLF', code]).setReferenceData({ sectorCode: code });
    list.onSelectedWatchListChange('GLF');
    const before = rowsOf(list);
    put('8', '1');
    // Another order, but the same symbols: a partial order must not drop or double a row of the
    // market.
    expect(rowsOf(list)).not.toEqual(before);
    expect(rowsOf(list).toSorted()).toEqual(before.toSorted());
  });

  it('keeps the columns that the customer has moved or resized, not those that a sort has drawn anew', async () => {
    open('widget1');
    const grid = fixture.debugElement.query(By.directive(GridComponent)).componentInstance as GridComponent;
    // The grid creates its api some time after the first rendering.
    await vi.waitFor(() => {
      expect(grid.api).toBeDefined();
    });
    const keepColumns = vi.spyOn(TestBed.inject(ListLooks), 'keepColumns');
    // Both calls are finished changes of width and differ in their source. The one by "api" comes
    // first, so if it were kept as well, the count after the wait would be two.
    grid.api?.setColumnWidths([{ key: 'change', newWidth: 90 }], true, 'api');
    grid.api?.setColumnWidths([{ key: 'change', newWidth: 95 }], true, 'uiColumnResized');
    await vi.waitFor(() => {
      expect(keepColumns).toHaveBeenCalled();
    });
    expect(keepColumns).toHaveBeenCalledOnce();
  });

  it('shows the same rows as tiles, with the same menu but for their order', () => {
    const list = open('widget1');
    const shown = TestBed.inject(WatchlistLibrary).find(FIRST);
    // Kept as the look of the list, the way a customer's choice is, instead of being set on the
    // component.
    if (shown) TestBed.inject(ListLooks).keep(shown, { viewMode: GridDisplayMode.Tiles });
    fixture.detectChanges();
    expect(fixture.debugElement.query(By.directive(GridComponent))).toBeNull();
    const wall = fixture.debugElement.query(By.directive(TileWallComponent)).componentInstance as TileWallComponent;
    // Compares identity, not content: the tiles must get the very array of the page and no copy.
    expect(wall.rows()).toBe(list.rowData());
    const data = exchanges.getOrAddStock(['GLF', '1']);
    const offered = list.contextMenu({ data } as unknown as CellContextMenuEvent).map(({ id }) => id);
    expect(offered).toContain('Remove');
    expect(offered).not.toContain('Order');
  });

  it('asks once for all bonds, also when that is refused', () => {
    vi.spyOn(TestBed.inject(TradeHelperService), 'isFixedIncomeEnabled').mockReturnValue(true);
    const { lists } = TestBed.inject(WatchedBonds);
    // The request is swallowed, so it stays open until the test itself delivers an answer.
    const ask = vi.spyOn(TestBed.inject(PriceService), 'ask').mockReturnValue();
    userState.fixedIncomeExchangeList = ['BOND'];
    open('widget1').onSelectedWatchListChange(ALL_BONDS);
    TestBed.tick();
    const [, request] = ask.mock.lastCall ?? [];
    // Answers under the token of the captured request, because the store has to match the refusal
    // to what it asked.
    lists.take(String(request && Reflect.get(request, 'token')), PriceAnswerStatus.Failed, () => undefined);
    TestBed.tick();
    // The tick before this gives effects the chance to ask again. A count above one would mean
    // that a refusal starts the next request, without end.
    expect([ask.mock.calls.length, lists.stateOf('all')]).toEqual([1, 'failed']);
    userState.fixedIncomeExchangeList = [];
  });

  it('takes nothing but bonds into a list of bonds', () => {
    vi.spyOn(TestBed.inject(TradeHelperService), 'isFixedIncomeEnabled').mockReturnValue(true);
    // The exchange BOND must be both available to the customer and known as one for bonds, or
    // BOND~1 would not be visible to begin with.
    Object.assign(userState, { exchangeList: ['GLF', 'NSDQ', 'BOND'], fixedIncomeExchangeList: ['BOND'] });
    const list = open('widget1');
    list.onSelectedWatchListChange('1');
    // Refused, since GLF is not among the exchanges for bonds; the next call is accepted and gives
    // the second row.
    list.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '1' });
    list.onSymbolSearchSuccess({ exchangeCode: 'BOND', symbolCode: '2' });
    expect(rowsOf(list)).toEqual(['BOND~1', 'BOND~2']);
    userState.fixedIncomeExchangeList = [];
  });

  it('leaves options out once they have expired, and keeps them', () => {
    const list = open('widget1');
    // The option date has long passed, which is what makes the symbol expire.
    exchanges.getOrAddStock(['GLF', '1']).setReferenceData({ assetClass: 3, optionDate: '20200117' });
    // Announces the changed stock at once instead of waiting for the next batch of live data.
    TestBed.inject(FrameBatch).flushed.next(new Set([exchanges.getOrAddStock(['GLF', '1'])]));
    // The straddle goes as well, as GLF|1 is one of its two contracts. The stored list still has
    // the symbol.
    expect(rowsOf(list)).toEqual(['NSDQ~ACME']);
    expect(symbolsOf(FIRST)).toContain('GLF~1');
  });

  it('takes a symbol away or trades it when its row is swiped', () => {
    const list = open('widget1');
    const trade = vi.spyOn(TestBed.inject(ProductPurchases), 'trade').mockResolvedValue();
    const isTradeEnabled = vi.spyOn(TestBed.inject(TradeHelperService), 'isTradeEnabledStock').mockReturnValue(true);
    const rowNode = { data: exchanges.getOrAddStock(['GLF', '1']) } as IRowNode<StockEntity>;
    list.onSwipeRow({ clickedButton: 'S', rowNode });
    // From here on the stock cannot be traded, so the swipe to buy must do nothing and the sale
    // stays the one recorded call.
    isTradeEnabled.mockReturnValue(false);
    list.onSwipeRow({ clickedButton: 'B', rowNode });
    expect(trade.mock.calls).toEqual([[{ exchangeCode: 'GLF', symbolCode: '1', orderSide: OrderSides.Sell }]]);
    const openOption = vi.spyOn(TestBed.inject(OrderTickets), 'openOptionTicket').mockResolvedValue();
    // A strategy takes another way than a single stock: it opens an option ticket, with its first
    // contract, symbol 1, as the instrument.
    const straddle = list.rowData().find(({ isOptionStrategy }) => isOptionStrategy);
    list.onSwipeRow({ clickedButton: 'S', rowNode: { data: straddle } as IRowNode<StockEntity> });
    expect(openOption.mock.calls).toMatchObject([[{ symbolCode: '1' }, { orderSide: OrderSides.Sell }]]);
    // Taking a symbol away does not depend on whether it can be traded; the mock still answers no.
    list.onSwipeRow({ clickedButton: 'DELETE', rowNode });
    expect(symbolsOf(FIRST)).not.toContain('GLF~1');
  });

  it('picks rows with a finger that rests on them, unless they are being put in order', () => {
    // Set before the page is opened, because the grid options and the constructor read the kind of
    // device while the component is created.
    vi.spyOn(TestBed.inject(DeviceInformationService), 'isMobileDevice', 'get').mockReturnValue(true);
    const list = open('widget1');
    const node = { data: exchanges.getOrAddStock(['GLF', '1']), setSelected: vi.fn() };
    const press = () => list.contextMenu({ data: node.data, node } as unknown as CellContextMenuEvent);
    press();
    expect(node.setSelected).toHaveBeenCalledTimes(1);
    // Turns the handles on, which makes canPick false. The next press leaves the count at one,
    // although picking has been stopped and could otherwise start again.
    list.enableRowDragMenu();
    press();
    expect(node.setSelected).toHaveBeenCalledTimes(1);
  });

  it('adds a row to the list that was chosen, also when the lists have changed since the menu was made', () => {
    const list = open('widget1');
    const data = exchanges.getOrAddStock(['GLF', '1']);
    const lists = TestBed.inject(SharedWatchlists);
    const added = lists.create('Added');
    // Made while all lists exist; the deletion below makes the second entry outdated. The list of
    // bonds is not offered for this stock.
    const entries = list.getSubmenuItems({ data } as CellContextMenuEvent<StockEntity>);
    expect(entries.map(({ name }) => name)).toEqual(['Mine', 'Other', 'Added']);
    lists.delete('2');
    // The three outcomes in turn: Mine already holds GLF~1, Other is gone, and Added takes it. If
    // entries went by position instead of by list, the last one would miss its target after the
    // deletion.
    for (const { action } of entries) action?.();
    expect(symbolsOf(added?.id ?? '')).toEqual(['GLF~1']);
    const { SYMBOL_ALREADY_EXISTS_IN_WL, WATCHLIST_IS_GONE, SYMBOL_ADDED_TO_WATCHLIST } = list.texts;
    expect(said()).toEqual([SYMBOL_ALREADY_EXISTS_IN_WL, WATCHLIST_IS_GONE, SYMBOL_ADDED_TO_WATCHLIST]);
  });

  it('offers for a row only what its market has and what can be shown', () => {
    const list = open('widget1');
    const data = exchanges.getOrAddStock(['GLF', '1']);
    const offered = () => list.contextMenu({ data } as unknown as CellContextMenuEvent).map(({ id }) => id);
    const hasFeature = vi.spyOn(TestBed.inject(PriceHelperService), 'isFeatureEnabledForExchange');
    // One answer for all features of the exchange. With true the market depth is offered, with
    // false just that entry disappears and the others keep their order.
    hasFeature.mockReturnValue(true);
    expect(offered()).toEqual(['Alert', 'marketDepth', 'AddToList', 'Order', 'Remove']);
    hasFeature.mockReturnValue(false);
    expect(offered()).toEqual(['Alert', 'AddToList', 'Order', 'Remove']);
  });

  it('shows the first list in the place of one that is gone', () => {
    const list = open('widget1');
    list.onSelectedWatchListChange(TestBed.inject(SharedWatchlists).create('New')?.id ?? '');
    expect(list.selectedWatchlistName).toBe('New');
    // No other list is chosen afterwards, so the page has to find the replacement by itself.
    TestBed.inject(SharedWatchlists).delete(list.selectedWatchList);
    expect(list.selectedWatchList).toBe(FIRST);
  });

  it('shows a whole market without indices and symbols that nobody has defined, on one feed', () => {
    const sent = vi.spyOn(TestBed.inject(PriceService), 'sendToPrice');
    const define = (symbolCode: string, values: object) => {
      exchanges.getOrAddStock(['GLF', symbolCode]).setReferenceData(values);
    };
    define('1', { sectorCode: '10,20' });
    define('2', { sectorCode: '30' });
    // This one and the symbol without reference data below are the two that the market list must
    // leave out.
    define('ALL', { instrumentType: 7 });
    exchanges.getOrAddStock(['GLF', 'unknown']);
    const list = open('widget1');
    list.onSelectedWatchListChange('GLF');
    TestBed.tick();
    expect(rowsOf(list)).toEqual(['GLF~1', 'GLF~2']);
    // One request names the whole exchange, in place of one for each symbol.
    expect(sent).toHaveBeenCalledWith(true, expect.anything(), { exgs: ['GLF'] }, PriceMessageTypes.SnapshotSymbol);
    // Sectors are stored as a text with commas: "10,20" contains 20 and keeps GLF~1, while "30"
    // drops GLF~2.
    list.onSelectedExchangeSectorChange('20');
    expect(rowsOf(list)).toEqual(['GLF~1']);
  });

  it('fills the first list again when its last symbol goes, and says so', () => {
    // Replaces the lists of beforeEach with a single one of one symbol, so that the removal below
    // empties it.
    preferences.setStringPrefArray(Preferences.SharedWatchlist, [
      { id: FIRST, watchListName: 'M', symbols: ['GLF~1'] },
    ]);
    Object.assign(preferences, { isInitialPrefSet: true });
    // The space after the first comma must not become part of a symbol, and NYSE~X is not shown
    // because the customer lacks that exchange. Two of the three remain visible.
    userState.preDefinedWatchListSymbols = 'GLF~5, NSDQ~ACME,NYSE~X';
    const list = open('widget1');
    list.removeSymbol({ exgStock: 'GLF~1' });
    expect(rowsOf(list)).toEqual(['GLF~5', 'NSDQ~ACME']);
    expect(said()).toHaveLength(1);
    userState.preDefinedWatchListSymbols = '';
  });
});
