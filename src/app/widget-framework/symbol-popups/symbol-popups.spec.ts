/*
 * Drives SymbolPopups and compares what it opens for a symbol with what the frame has room for.
 * Apart from the windows and a few replaced services, it runs on real root services, so the tests
 * steer it through shared state: the UserState singleton, the active symbol in
 * CentralizedConfigDataService and the entities in ExchangeDataStore. That state has to be set
 * before the call under test, because the service reads it during the call. FakeWindows records
 * what is opened, and its `opened` list is what most assertions read.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { CentralizedConfigDataService } from '@app/core/navigation/centralized-config-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { UserState } from '@auth/user-state';
import { SymbolPopups } from './symbol-popups.service';

const ACME = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
const { DetailQuote, StockProfile, StockProfileMobile } = WidgetTypes;
const { CoveredCall, LongStraddle } = OptionStrategyType;
const { Buy, BuyToCover, Sell, ShortSell } = OrderSides;

describe('SymbolPopups', () => {
  // TestBed does not recreate this singleton. If the flag stayed on, a later openView on a desktop
  // would announce a tab for a view without a window size instead of navigating to its page.
  afterEach(() => {
    UserState.getInstance().enableFaceLift = false;
  });

  // DetailQuote has a window size and StockProfile has none. So on both desktop frames the quote
  // is a window, while the profile is a tab with enableFaceLift and a page without it. On a phone
  // openView asks phonePageOf before it looks at the size, and both views end at
  // StockProfileMobile, hence the same page twice.
  it.each([
    { frame: 'workstation', windows: [DetailQuote], tabs: [{ id: StockProfile, exgSym: 'NSDQ~ACME' }], pages: [] },
    { frame: 'classic', windows: [DetailQuote], tabs: [], pages: [[StockProfile, ACME]] },
    {
      frame: 'phone',
      windows: [],
      tabs: [],
      pages: [
        [StockProfileMobile, ACME],
        [StockProfileMobile, ACME],
      ],
    },
  ])('opens the quote and the profile of a symbol where the frame has a place for them: $frame', expected => {
    const fake = new FakeWindows();
    const device = { isMobileDevice: expected.frame === 'phone' };
    TestBed.configureTestingModule({
      providers: [
        ...[provideRouter([]), fake.provider, { provide: VIEW_LOADERS, useValue: {} }],
        { provide: DeviceInformationService, useValue: device },
      ],
    });
    UserState.getInstance().enableFaceLift = expected.frame === 'workstation';
    const tabs: unknown[] = [];
    const { FaceliftNewWidgetNavigation } = NotificationTypes;
    TestBed.inject(NotificationService).listen(FaceliftNewWidgetNavigation, tab => tabs.push(tab), true);
    // The spy takes the place of the real navigation. Its recorded arguments, the view and then
    // the exchange and symbol codes, are the pairs listed under `pages`.
    const open = vi.spyOn(TestBed.inject(NavigationService), 'navigateToChildView').mockResolvedValue(true);
    for (const view of [DetailQuote, StockProfile] as const) TestBed.inject(SymbolPopups).openView(view, ACME);
    const windows = fake.opened.map(({ view }) => view);
    expect({ windows, tabs, pages: open.mock.calls }).toEqual({
      windows: expected.windows,
      tabs: expected.tabs,
      pages: expected.pages,
    });
  });

  it('means the share whose chart takes the place of that of a bond, also by its ticket', () => {
    const providers = [provideRouter([]), new FakeWindows().provider, { provide: VIEW_LOADERS, useValue: {} }];
    TestBed.configureTestingModule({ providers });
    const user = UserState.getInstance();
    // Listing BOND makes canOpen refuse the chart for B1, since the chart is marked as not for
    // bonds. The preferred symbol is needed as well: without one, chooseChartSymbol returns the
    // bond unchanged.
    Object.assign(user, { preferredSymbol: ACME, fixedIncomeExchangeList: ['BOND'] });
    TestBed.inject(CentralizedConfigDataService).activeStockEntity = { exchangeCode: 'BOND', symbolCode: 'B1' };
    const popups = TestBed.inject(SymbolPopups);
    // The order of the two elements matters: chooseChartSymbol first writes ACME as the active
    // stock, then the getter reads it back. That getter is also where openOrderTicketPopup takes
    // its symbol from.
    expect([popups.chooseChartSymbol(), popups.activeSymbol]).toEqual([ACME, ACME]);
    Object.assign(user, { preferredSymbol: null, fixedIncomeExchangeList: [] });
  });

  it('names a contract in its window as lists do, not by its code', () => {
    const fake = new FakeWindows();
    const providers = [provideRouter([]), fake.provider, { provide: VIEW_LOADERS, useValue: {} }];
    TestBed.configureTestingModule({ providers });
    const contract = { exchangeCode: 'OPRA', symbolCode: 'ACME\\27N19\\100' };
    const stock = TestBed.inject(ExchangeDataStore).getOrAddStock([contract.exchangeCode, contract.symbolCode]);
    // The name goes on the store's entity because openWindow looks the pair up there. It does so
    // only as the contract passed below has no `dispCode` of its own, which would take precedence.
    stock.setValues({ dispCode: 'ACME 19 Feb 100 P' });
    TestBed.inject(SymbolPopups).openView(DetailQuote, contract);
    expect(fake.opened).toMatchObject([{ data: { secondaryTitle: 'ACME 19 Feb 100 P' } }]);
  });

  // After the name come the strategy, the side that the key asks for and the side expected on the
  // ticket. For the written call Buy has to arrive as BuyToCover and Sell as ShortSell; the
  // straddle is held long, so Sell stays as it is.
  it.each([
    ['a written call', CoveredCall, Buy, BuyToCover],
    ['a written call', CoveredCall, Sell, ShortSell],
    ['a straddle', LongStraddle, Sell, Sell],
  ])('opens the ticket of %s for the strategy of its row (%s, side %s)', async (_, strategy, key, orderSide) => {
    const fake = new FakeWindows();
    const loader = () => Promise.resolve(SymbolPopups);
    const loaders = { [WidgetTypes.OptionOrderTicket]: loader, [WidgetTypes.DynamicOrderTikect]: loader };
    const providers = [provideRouter([]), fake.provider, { provide: VIEW_LOADERS, useValue: loaders }];
    TestBed.configureTestingModule({ providers });
    const contract = { exchangeCode: 'OPRA', symbolCode: 'ACME\\27A15\\100' };
    const assetClass = AssetClassTypes.Options;
    TestBed.inject(ExchangeDataStore).getOrAddStock(['OPRA', contract.symbolCode]).setReferenceData({ assetClass });
    const holding = new HoldingEntity();
    const place = { exchange: 'OPRA', symbol: contract.symbolCode, securityAccountNumber: 'S2' };
    const holdingType = strategy === CoveredCall ? HoldingType.Short : HoldingType.Long;
    const kind = { optionType: 1, optionStrategyType: strategy, holdingType };
    // The holding must pass isOptionPosition. Otherwise strategyIn returns undefined and the
    // ticket is asked for with the bare symbol, without strategy or account.
    holding.setValues({ ...place, ...kind, uniqueStrategyID: 'NONE' });
    const order = new OptionOrderEntity({ ...contract, optionStrategy: strategy, strategyId: 'NONE' });
    order.securityAccountNumber = 'S2';
    // These are the two shapes of row that strategyIn understands: an object with a `holding`, and
    // an order entity itself. Both carry the same strategy, id and account, so both must lead to
    // the same ticket data.
    for (const row of [{ holding }, order]) {
      TestBed.inject(CentralizedConfigDataService).activeStockEntity = { ...contract, row };
      // Awaited so that the ticket of the first row is there before the next pass replaces the
      // active symbol.
      await TestBed.inject(SymbolPopups).openOrderTicketPopup(key);
    }
    const optionOrder = { selectedStrategy: strategy, strategyId: 'NONE', securityAccountNumber: 'S2', orderSide };
    const data = { ...contract, optionOrder };
    // The array must match in length too, so one ticket per row is required. Which of the two
    // ticket views was opened is not compared.
    expect(fake.opened).toMatchObject([{ data }, { data }]);
  });
});
