import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { FrameworkDialogs } from '@app/core/dialogs/framework-dialogs';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { WatchlistPageComponent } from './watchlist-page.component';

const FIRST = '12345678';

describe('WatchlistComponent', () => {
  const userState = UserState.getInstance();
  const said: (string | undefined)[] = [];
  let exchanges: ExchangeDataStore;
  let preferences: PreferenceService;

  beforeEach(() => {
    said.length = 0;
    const openMessage = ({ content }: { content?: string }) => Promise.resolve(said.push(content) && undefined);
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideRouter([]), { provide: FrameworkDialogs, useValue: { openMessage } }],
    });
    exchanges = TestBed.inject(ExchangeDataStore);
    preferences = TestBed.inject(PreferenceService);
    preferences.setStringPrefArray(Preferences.SharedWatchlist, [
      { id: '1', watchListName: 'Bonds', type: 'fixedIncomeWL', symbols: ['BOND~1'] },
      { id: FIRST, watchListName: 'Mine', symbols: ['NSDQ~ACME', 'GLF~1', 'GLF|1~GLF|2~3'] },
      { id: '2', watchListName: 'Other', symbols: ['GLF~2'] },
    ]);
    Object.assign(userState, { exchangeList: ['GLF', 'NSDQ'], defaultExchangeList: ['GLF'], enableFaceLift: true });
  });

  afterEach(() => {
    Object.assign(userState, { exchangeList: [], defaultExchangeList: [], enableFaceLift: false, defaultSymbol: null });
  });

  function open(outletId: string): WatchlistPageComponent {
    const fixture = TestBed.createComponent(WatchlistPageComponent);
    Object.assign(fixture.componentInstance, { widgetId: 'watchList', outletId });
    fixture.detectChanges();
    TestBed.tick();
    return fixture.componentInstance;
  }

  const rowsOf = (list: WatchlistPageComponent) => list.rowData().map(({ exgStock }) => exgStock);
  const symbolsOf = (id: string) =>
    TestBed.inject(SharedWatchlists)
      .lists()
      .find(list => list.id === id)?.symbols;

  it('hides symbols of an exchange that the customer lacks today, and keeps them', () => {
    const list = open('widget1');
    expect(rowsOf(list)).toEqual(['NSDQ~ACME', 'GLF~1']);
    userState.exchangeList = ['GLF'];
    expect(rowsOf(list)).toEqual(['GLF~1']);
    list.removeSymbol({ exchangeCode: 'GLF', symbolCode: '1' });
    userState.exchangeList = ['GLF', 'NSDQ'];
    expect(rowsOf(list)).toEqual(['NSDQ~ACME']);
    expect(symbolsOf(FIRST)).toEqual(['NSDQ~ACME', 'GLF|1~GLF|2~3']);
  });

  it('shows in every area what is added in one', () => {
    const [here, there] = [open('widget1'), open('widget2')];
    here.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '8' });
    there.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '9' });
    there.onSymbolSearchSuccess({ exchangeCode: 'GLF', symbolCode: '9' });
    expect(rowsOf(here)).toEqual(['NSDQ~ACME', 'GLF~1', 'GLF~8', 'GLF~9']);
    expect(rowsOf(there)).toEqual(rowsOf(here));
    expect(said).toHaveLength(3);
  });

  it('takes up a searched symbol only where it was searched', () => {
    const [here, there] = [open('widget1'), open('widget2')];
    const notify = (event: object) => {
      userState.defaultSymbol = { exchangeCode: 'GLF', symbolCode: '7' };
      TestBed.inject(NotificationService).notify(NotificationTypes.SymbolChange, { widgetId: 'watchList', ...event });
    };
    notify({ outletId: 'widget1', selectedWatchlist: '2' });
    notify({ outletId: 'widget1', selectedWatchlist: FIRST, noUpdateNeeded: true });
    expect(rowsOf(here)).toHaveLength(2);
    there.onSelectedWatchListChange('2');
    notify({ outletId: 'widget2', selectedWatchlist: '2' });
    expect(rowsOf(there)).toEqual(['GLF~2', 'GLF~7']);
    expect(rowsOf(here)).toHaveLength(2);
  });

  it('shows the first list in the place of one that is gone', () => {
    const list = open('widget1');
    list.createNewWatchlist('New');
    expect(list.selectedWatchlistName).toBe('New');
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
    define('ALL', { instrumentType: 7 });
    exchanges.getOrAddStock(['GLF', 'unknown']);
    const list = open('widget1');
    list.onSelectedWatchListChange('GLF');
    TestBed.tick();
    expect(rowsOf(list)).toEqual(['GLF~1', 'GLF~2']);
    expect(sent).toHaveBeenCalledWith(true, expect.anything(), { exgs: ['GLF'] }, PriceMessageTypes.SnapshotSymbol);
    list.onSelectedExchangeSectorChange('20');
    expect(rowsOf(list)).toEqual(['GLF~1']);
  });

  it('fills the first list again when its last symbol goes, and says so', () => {
    preferences.setStringPrefArray(Preferences.SharedWatchlist, [
      { id: FIRST, watchListName: 'M', symbols: ['GLF~1'] },
    ]);
    Object.assign(preferences, { isInitialPrefSet: true });
    userState.preDefinedWatchListSymbols = 'GLF~5, NSDQ~ACME,NYSE~X';
    const list = open('widget1');
    list.removeSymbol({ exchangeCode: 'GLF', symbolCode: '1' });
    expect(rowsOf(list)).toEqual(['GLF~5', 'NSDQ~ACME']);
    expect(said).toHaveLength(1);
    userState.preDefinedWatchListSymbols = '';
  });
});
