/*
 * Draws the two symbol columns with the preferences and stores of the test bed and checks what a
 * user would see: pictures, text and tooltips. Each test first writes the preferences it is about
 * and then draws, as the cell reads them while it is set up. Only the active workspace and the
 * permission for bonds are mocked. The exchange "GLF" and its stock "1010" serve as the common
 * row, which a test may replace by its own data.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { UserState } from '@auth/user-state';
import { GridDisplayMode } from '@app/constants/grids';
import { LogoFlagMode } from '@app/constants/logo-flag-mode';
import { WatchlistColumn } from '@app/constants/watchlists';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { WidgetLibraryService } from '../../workspace/widget-library.service';
import { drawCell, textOf } from '../testing';
import { SymbolCellRendererComponent } from './symbol-cell-renderer.component';
import { WatchlistSymbolCellRendererComponent } from './watchlist-symbol-cell-renderer.component';

const { ClassicMode, ClosedPositionsSymbolExchangeCode, GMSMode, LazyMode, PortfolioAssetClass } = GridDisplayMode;

describe('symbol cells', () => {
  let preferences: PreferenceService;
  let exchanges: ExchangeDataStore;
  let stock: StockEntity;

  beforeEach(() => {
    preferences = TestBed.inject(PreferenceService);
    exchanges = TestBed.inject(ExchangeDataStore);
    // The display code differs from the exchange code on purpose, so that a test can tell which of
    // the two was shown. The country is in capitals here, while the flag and the row are expected
    // to have it in small letters.
    exchanges.getOrAddExchange('GLF').setValues({ countryCode: 'KW', dispExgCode: 'GULF' });
    stock = exchanges.getOrAddStock(['GLF', '1010']);
    // There is no short name, which the test of the long name depends on.
    stock.setReferenceData({ dispCode: '1010', longDesc: 'Gulf Bank of Kadria', assetClass: 1 });
  });

  afterEach(() => {
    // The user state is a single instance outside the test bed and outlives it, so the workstation
    // test would otherwise change the tests after it.
    UserState.getInstance().enableFaceLift = false;
  });

  // The parameters of a test are spread last and so replace the common row and value. The pictures
  // come back as three answers in a fixed order: a company logo, a flag anywhere, and icons that
  // follow a flag under the same parent. The last one tells where the flag stands.
  function draw(renderer: Parameters<typeof drawCell>[0], mode: GridDisplayMode, params: object = {}) {
    const cell = drawCell(renderer, { mode, data: stock, value: '1010', ...params });
    const element = cell.nativeElement as HTMLElement;
    const pictures = ['.company-logo-providers', '.flag', 'app-flag ~ app-symbol-icons'];
    return { cell, element, text: textOf(cell), pictures: pictures.map(name => !!element.querySelector(name)) };
  }

  describe('SymbolCellRendererComponent', () => {
    // 7 is no known mode and must show nothing, like None.
    it.each([
      [LogoFlagMode.CompanyLogo, [false, false, false]], // 0 was never chosen
      [LogoFlagMode.CountryFlag, [false, true, true]],
      [LogoFlagMode.Both, [true, true, true]],
      [LogoFlagMode.None, [false, false, false]],
      [7, [false, false, false]],
    ])('shows logo and flag by the one choice for all lists (%d)', (choice, pictures) => {
      // The preference is kept as text, so the cell has to turn it back into a number before it
      // compares modes.
      preferences.setStringPref(Preferences.SelectedWatchlistFlagType, String(choice));
      expect(draw(SymbolCellRendererComponent, ClassicMode).pictures).toEqual(pictures);
    });

    it('gives symbols on "GLOBAL" the flag of their home exchange', () => {
      // The country is missing at first. The second expectation then proves that drawing wrote it
      // into the row, found by way of the base exchange and not of "GLOBAL".
      const data = { exchangeCode: 'GLOBAL', symbolCode: 'X', baseExchange: 'GLF', countryCode: undefined };
      expect(draw(SymbolCellRendererComponent, GMSMode, { data }).element.querySelector('.flag.kw')).not.toBeNull();
      expect(data.countryCode).toBe('kw');
    });

    // The value comes with and without a slash, and both must lead to the same two flags: EUR
    // gives EU and USD gives US.
    it.each(['EURUSD', 'EUR/USD'])('shows two flags for %s, also when the column asks by its widget', value => {
      const data = { exchangeCode: 'FX', symbolCode: 'EURUSD', assetClass: AssetClassTypes.Forex };
      const { element } = draw(SymbolCellRendererComponent, ClassicMode, { data, value, widget: 'QVD_GMS' });
      expect(Array.from(element.querySelectorAll<HTMLImageElement>('.flag img'), ({ alt }) => alt)).toEqual([
        'EU',
        'US',
      ]);
    });

    it.each([
      [false, '1010.GULF', ''],
      [true, '1010.FI', 'qty'],
    ])('names a closed position (bond: %s)', (fixedIncome, text, tooltip) => {
      // Closed positions name their fields "exchange" and "symbol", unlike the other rows here.
      // The text joins the symbol to the display code of the exchange, 1010 and GULF, or to FI for
      // a bond.
      const data = { exchange: 'GLF', symbol: '1010', fixedIncome, qty: 'qty' };
      const { element, text: shown } = draw(SymbolCellRendererComponent, ClosedPositionsSymbolExchangeCode, { data });
      expect(shown).toBe(text);
      expect(element.querySelector<HTMLElement>('.sym')?.title).toContain(tooltip);
    });
  });

  describe('WatchlistSymbolCellRendererComponent', () => {
    // Puts an object where the cell looks for its owner, the grid's context.
    const owned = (componentParent: object) => ({ context: { componentParent } });

    // The list under test stands third, behind one with another id and one whose id is no number,
    // so a search by place instead of by id would fail. It is also made the selected list.
    function saveLists(settings: object): void {
      const list = { id: '7', watchListName: 'Mine', ...settings };
      preferences.setStringPrefArray(Preferences.SharedWatchlist, [{ id: '3' }, { id: 'x' }, list] as never);
      preferences.setStringPref(Preferences.SelectedWatchlist, '7');
    }

    // The low rows of ClassicMode have no picture when both are chosen, whereas LazyMode shows
    // both, with the flag ahead of the icons.
    it.each([
      [ClassicMode, LogoFlagMode.CompanyLogo, [true, false, false]],
      [ClassicMode, LogoFlagMode.Both, [false, false, false]],
      [LazyMode, LogoFlagMode.Both, [true, true, true]],
      [LazyMode, LogoFlagMode.CountryFlag, [false, true, false]],
    ])('shows logo and flag by the settings of its list (mode %d, choice %d)', (mode, flagMode, pictures) => {
      saveLists({ flagMode: String(flagMode) });
      expect(draw(WatchlistSymbolCellRendererComponent, mode).pictures).toEqual(pictures);
    });

    it('shows the name where the list keeps that in place, the long one without a short one', () => {
      saveLists({ stickyColumn: WatchlistColumn.SymbolDescription });
      expect(draw(WatchlistSymbolCellRendererComponent, ClassicMode).text).toBe('Gulf Bank of Kadria');
    });

    it('takes the settings of a whole market in every look, which then has no icons of kinds', () => {
      preferences.setStringPref(Preferences.SelectedWatchlist, 'GLF');
      // Settings of markets are a record by market code and no array, so the selected id "GLF" is
      // itself the key.
      const markets = { GLF: { flagMode: LogoFlagMode.CountryFlag } };
      preferences.setStringPrefArray(Preferences.FullMarketWatchlist, markets);
      const { element } = draw(WatchlistSymbolCellRendererComponent, ClassicMode, owned({ isFullMarket: true }));
      expect(element.querySelector('.flag.kw')).not.toBeNull();
      expect(element.querySelector('.asset-icon-small')).toBeNull();
      // A position keeps its symbol in stockObject. It gets its icon although the owner still says
      // full market, because the mode of positions is asked first.
      const position = { data: { stockObject: stock }, ...owned({ isFullMarket: true }) };
      const { element: portfolio } = draw(WatchlistSymbolCellRendererComponent, PortfolioAssetClass, position);
      expect(portfolio.querySelector('.asset-icon-small')).not.toBeNull();
    });

    it('takes the list of its own area in the workstation', () => {
      UserState.getInstance().enableFaceLift = true;
      saveLists({ stickyColumn: WatchlistColumn.SymbolDescription });
      // The general choice is list 3, which has no settings of its own. Only the choice of the
      // area "widget2" leads to list 7 and so to the name.
      preferences.setStringPref(Preferences.SelectedWatchlist, '3');
      vi.spyOn(TestBed.inject(WidgetLibraryService), 'getActiveWorkspaceConfig', 'get').mockReturnValue({
        id: 'ws',
      } as never);
      const draws = () => draw(WatchlistSymbolCellRendererComponent, ClassicMode, owned({ outletId: 'widget2' })).text;
      preferences.setStringPref(Preferences.SelectedWatchlistInEachWorkspaceWidget, '{"ws":{"widget2":"7"}}');
      expect(draws()).toBe('Gulf Bank of Kadria');
      // Text that can't be parsed must not break the cell: it falls back to the general choice,
      // list 3, and shows the plain value.
      preferences.setStringPref(Preferences.SelectedWatchlistInEachWorkspaceWidget, 'spoilt');
      expect(draws()).toBe('1010');
    });

    // Each pair is an id and its place in the stored array. The list "x" gets no entry, as its id
    // is no number, but it still takes up place 1, so 7 stays at 2. The bond list 9 appears only
    // when bonds are enabled.
    it.each([
      [false, [[3, 0], [7, 2]]], // prettier-ignore
      [true, [[3, 0], [7, 2], [9, 3]]], // prettier-ignore
    ])('counts every stored list, so that settings reach the right one (bonds: %s)', (withBonds, indexes) => {
      const lists = ['3', 'x', '7', '9'].map(id => ({
        id,
        watchListName: id,
        type: id === '9' ? 'fixedIncomeWL' : '',
      }));
      preferences.setStringPrefArray(Preferences.SharedWatchlist, lists);
      vi.spyOn(TestBed.inject(TradeHelperService), 'isFixedIncomeEnabled').mockReturnValue(withBonds);
      const { componentInstance } = drawCell(WatchlistSymbolCellRendererComponent, { mode: ClassicMode });
      componentInstance.updateSharedWatchlistIndexToIdMap();
      expect([...componentInstance.sharedWatchlistIndexToIdMap]).toEqual(indexes);
    });
  });
});
