/*
 * Checks which items a holding offers, what running them opens, and how the sheet for touch
 * screens presents them. The services around HoldingActions are replaced by small fakes that
 * answer from variables of the suite, so a test sets the device, the rights or the missing screens
 * and then asks. Calls that would open something are recorded as lists of arguments. A device has
 * to be set before the first injection, because HoldingActions reads it when it is created.
 */
import { TestBed } from '@angular/core/testing';
import { AccountCategory } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType } from '@protocol/codes/options';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { FakeWindows, OpenedWindow } from '@app/core/dialogs/testing';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { BondAccounts } from '@app/stores/trading/rules/bond-accounts.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { OptionsSheetData } from '@app/widget-framework/options-sheet/options-sheet.component';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';
import { HoldingActions } from './holding-actions';
import { HoldingSheet } from './holding-sheet.service';

const { Equity, FixedIncome, MutualFund, Options } = AssetClassTypes;
const investment = { accountCategory: AccountCategory.INVESTMENT };
/**
 * Screens that are missing unless a test says otherwise, so that the expected lists needn't name
 * recurring payments.
 */
const recurring = [WidgetTypes.RecurringPayments, WidgetTypes.RecurringPaymentsCreation];

describe('What can be done with a holding', () => {
  let device: Partial<Record<'isMobileDevice' | 'isTabletDevice', boolean>>;
  // The fakes read these at each call, so that a test can change them between two questions.
  let rights: { trade: boolean; bracket: boolean; bonds: boolean };
  let missing: readonly WidgetTypes[];
  let windows: FakeWindows;
  let opened: unknown[][];

  beforeEach(() => {
    // Everything is made anew, so that no right taken away and no recorded call reaches the next
    // test.
    [device, rights, windows, opened] = [{}, { trade: true, bracket: true, bonds: true }, new FakeWindows(), []];
    missing = recurring;
    // One recorder stands in for several services: each call adds its arguments as one entry, in
    // the order of the calls.
    const open = (...values: unknown[]) => opened.push(values);
    TestBed.configureTestingModule({
      providers: [
        windows.provider,
        {
          provide: AddToWatchlist,
          useValue: {
            // The two kinds of list answer with different names, by which a test can tell which of
            // them was asked.
            listsFor: () => ['Mine'],
            listsForBond: () => ['Bonds'],
            getSubmenuItems: (_: unknown, lists: readonly string[]) => lists.map(name => ({ name })),
          },
        },
        { provide: BondAccounts, useValue: { canTradeBond: () => rights.bonds } },
        { provide: DeviceInformationService, useFactory: () => device },
        { provide: ExchangeDataStore, useValue: { getOrAddStock: ([, symbolCode]: SymbolPair) => ({ symbolCode }) } },
        { provide: LocalizationService, useValue: { language: { DETAIL_VIEW: 'Details', SELL: 'Sell' } } },
        { provide: NavigationService, useValue: { navigateToChildView: open } },
        {
          provide: OrderTickets,
          useValue: { canOpen: (view: WidgetTypes) => !missing.includes(view), openOrder: open },
        },
        { provide: ProductPurchases, useValue: { sell: open } },
        { provide: RecurringPaymentDataStore, useValue: { isShownForSymbol: () => true } },
        {
          provide: SymbolPopups,
          useValue: {
            // Only two views can be opened, which is why charts, profiles and the like are absent
            // from the expected items. The profile of an underlying share is refused on larger
            // screens for the same reason.
            canOpen: (view: string) => [WidgetTypes.DetailQuote, 'marketDepth'].includes(view),
            phonePageOf: () => WidgetTypes.StockProfileMobile,
          },
        },
        {
          provide: TradeHelperService,
          useValue: {
            allowBracketOrdersFromHolding: () => rights.bracket,
            // The exchange alone decides here; the strategy is judged by HoldingActions.
            isOptionExerciseEnabled: (exchange?: string) => exchange === 'NSDQ',
            recurringPaymentOf: ({ tcl1 }: { readonly tcl1?: number }) => tcl1,
            // Each fund passes, so that only the category of the account tells the two fund cases
            // below apart.
            canInvestIn: ({ assetClass }: { readonly assetClass: number }) => assetClass === Number(MutualFund),
            isTradeEnabledStock: () => rights.trade,
          },
        },
      ],
    });
  });

  // A row with just the fields that are read here. The first argument becomes the stock, the
  // second is spread into the holding beside it.
  const rowOf = (stockObject: object | undefined, values: object = {}) =>
    ({ key: 'K', currency: 'KWD', securityAccountNumber: 'S1', holding: { stockObject, ...values } }) as HoldingRow;
  // The ids are joined into one text, so that a comparison checks their order as well as their
  // presence.
  const offered = (row: HoldingRow) =>
    TestBed.inject(HoldingActions)
      .itemsFor(row)
      .map(({ id }) => id)
      .join(' ');

  // Each case has the stock, the other values of the holding and the ids expected. The option and
  // the covered call offer no order because they carry no strategy that could be closed. The
  // contract on a deposit has its specification in the very place of the quote.
  it.each([
    ['a share', { assetClass: Equity }, {}, 'Buy Sell BracketOrder DetailQuote MarketDepth AddToWatchlist'],
    ['a fund', { assetClass: MutualFund }, investment, 'Buy Sell DetailQuote MarketDepth AddToWatchlist'],
    ['a fund among shares', { assetClass: MutualFund }, {}, 'DetailQuote MarketDepth AddToWatchlist'],
    ['an option', { assetClass: Options }, {}, 'DetailQuote MarketDepth AddToWatchlist'],
    ['a bond', { assetClass: FixedIncome }, {}, 'Buy Sell DetailQuote MarketDepth AddToWatchlist'],
    [
      'a whole covered call',
      { assetClass: Equity },
      { isCoveredCallMaster: true },
      'DetailQuote MarketDepth AddToWatchlist',
    ],
    [
      'a contract on a deposit',
      { assetClass: Equity, isCFD: true },
      {},
      'Buy Sell BracketOrder ContractSpecification MarketDepth AddToWatchlist',
    ],
    [
      'a part of a built portfolio',
      { assetClass: Equity },
      { accountCategory: AccountCategory.PORTFOLIO_BUILDER },
      'DetailQuote MarketDepth AddToWatchlist',
    ],
    ['something unknown', undefined, {}, ''],
  ])('depends on what it is: %s', (_, stock, values, expected) => {
    expect(offered(rowOf(stock, values))).toBe(expected);
  });

  // The rights are taken away one after the other and stay away. Without the bracket right plain
  // orders remain; without the trade right no order does. The bond is asked about last, since it
  // depends on a right of its own.
  it('depends on what the customer may do', () => {
    rights.bracket = false;
    expect(offered(rowOf({ assetClass: Equity }))).toBe('Buy Sell DetailQuote MarketDepth AddToWatchlist');
    rights.trade = false;
    expect(offered(rowOf({ assetClass: Equity }))).toBe('DetailQuote MarketDepth AddToWatchlist');
    rights.bonds = false;
    expect(offered(rowOf({ assetClass: FixedIncome }))).toBe('DetailQuote MarketDepth AddToWatchlist');
  });

  // Bought puts pass only on the exchange that the fake allows. A written put and a straddle fail
  // there too, so the strategy has to be right as well as the exchange.
  it.each([
    [OptionStrategyType.LongPut, 'NSDQ', true],
    [OptionStrategyType.LongPut, 'GLF', false],
    [OptionStrategyType.ShortPut, 'NSDQ', false],
    [OptionStrategyType.LongStraddle, 'NSDQ', false],
  ])('has contracts exercised that were bought alone: strategy %s on %s', (optionStrategyType, exchange, isOffered) => {
    const option = rowOf({ assetClass: Options, underlyingExchange: exchange }, { optionStrategyType });
    // Both ids are sought as one text: they have to come together and in this order.
    expect(offered(option).includes('ExerciseOption ShowOptionExerciseRequest')).toBe(isOffered);
  });

  it('grows with the screens that there are', () => {
    // No screen is missing any more, so the recurring items can appear.
    missing = [];
    expect(offered(rowOf({ assetClass: FixedIncome }))).toMatch(/^Buy Sell .* RecurringSubscriptionList$/);
    // The spaces on both sides demand that something follows, so setting up a payment isn't the
    // last item.
    expect(offered(rowOf({ assetClass: MutualFund, tcl1: 5 }, investment))).toMatch(/ RecurringPayment /);
    const accountCategory = AccountCategory.PORTFOLIO_BUILDER;
    // The same tcl1 that gave the fund its item gives none to a part of a built portfolio.
    expect(offered(rowOf({ assetClass: Equity, tcl1: 5 }, { accountCategory }))).not.toContain('Recurring');
  });

  it('adds bonds to lists of bonds alone', () => {
    const lists = [Equity, FixedIncome].map(assetClass =>
      TestBed.inject(HoldingActions).getSubmenuItems(rowOf({ assetClass })),
    );
    expect(lists).toEqual([[{ name: 'Mine' }], [{ name: 'Bonds' }]]);
  });

  it('leads a phone from an option to its share', () => {
    // It has to precede the first call of offered, which creates the service.
    device.isMobileDevice = true;
    const option = rowOf({ assetClass: Options, underlyingExchange: 'NSDQ', underlingStock: 'ACME' });
    // Market depth is gone although the fake would open it, because a phone is offered only one of
    // the views.
    expect(offered(option)).toBe('DetailQuote BaseSymbolStockProfile AddToWatchlist');
    TestBed.inject(HoldingActions).run('BaseSymbolStockProfile', option);
    const symbol = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };
    // What opens is the page of the share, with the exchange and the symbol of the underlying and
    // not of the option.
    expect(opened).toEqual([[WidgetTypes.StockProfileMobile, symbol]]);
  });

  it('stands below its details for a finger, which open at once where nothing else is offered', async () => {
    device.isTabletDevice = true;
    const sheet = TestBed.inject(HoldingSheet);
    await sheet.open(rowOf({ assetClass: Equity }), { portfolio: 'ALL' });
    const [{ data }] = windows.opened as unknown as readonly [OpenedWindow<OptionsSheetData>];
    expect(data.entries.map(({ name }) => name).slice(0, 3)).toEqual(['Details', '', 'Sell']);
    // The entry is run as a tap would run it, and the recorder of sales receives the holding.
    data.entries[2]?.action?.();
    expect(opened).toMatchObject([[{ stockObject: { assetClass: Equity } }]]);
    // Without a stock there are no items, so no sheet comes between. The details get 'ALL' from
    // the options and not the row's own account 'S1'.
    await sheet.open(rowOf(undefined), { portfolio: 'ALL' });
    expect(windows.opened[1]).toMatchObject({
      view: WidgetTypes.PortfolioDetails,
      data: { portfolio: 'ALL', key: 'K' },
    });
  });
});
