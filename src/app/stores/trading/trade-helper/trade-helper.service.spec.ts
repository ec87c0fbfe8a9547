/*
 * Runs `TradeHelperService` in Angular's test injector, with the clock, page location, inquiries,
 * version request and navigation replaced by small fakes. The fakes read variables of the suite
 * when they are called, so a test steers them by assignment even after the module is built. What
 * the service asks for or navigates to collects in `asked` and `shown`, and dialogs in `windows`.
 * Customer data, quotes and ticks are written straight into the injected stores before the service
 * is questioned.
 */
import { TestBed } from '@angular/core/testing';
import { AccountCategory, Entitlements } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { Level2AuthMode } from '@protocol/codes/passwords';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { AdminServiceResponseTypes } from '@protocol/trade/response-types';
import { UserState } from '@auth/user-state';
import { AppConfig } from '@app/core/configuration/app-config';
import { ConfigService } from '@app/core/configuration/config.service';
import { DataService } from '@app/core/connections/data.service';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NavigationService, ViewParameters } from '@app/core/navigation/navigation.service';
import { CLOCK, LOCATION } from '@app/core/platform/browser';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { PriceTicks } from '../../market-data/quotes/price-ticks';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { TradeInquiries } from '../response-handler/trade-inquiries.service';
import { OutcomeMessages } from '../submission/outcome-messages';
import { TradingSurroundings, loadCurrencies } from '../testing';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { TradeHelperService } from './trade-helper.service';

/** Texts that read like their keys. */
const language = new Proxy(
  {},
  { get: (_, key) => (key === 'VERSION_UPDATE_NEW_MSG' ? 'New: |VERSION|' : String(key)) },
);

describe('TradeHelperService', () => {
  // The institution's number has to match the part before the bar in the published versions below,
  // such as '12|0'.
  const config: AppConfig = { institutionParams: { institutionId: '12' } };
  let surroundings: TradingSurroundings;
  // This instance comes from outside the test injector, so a new module doesn't renew it and its
  // values outlive a test.
  const userState = UserState.getInstance();
  let now = 0;
  let isWithoutHashing = false;
  // `asked` takes the arguments of each inquiry, `shown` the navigations and reloads in the order
  // they happen.
  let asked: unknown[][];
  let shown: unknown[];
  let published: string;
  let windows: FakeWindows;
  let service: TradeHelperService;
  let users: TradeUserDataStore;

  // Serves both ways of navigating, so `shown` doesn't record which method was called. The
  // arguments tell: a page has a third one with its address.
  const navigate = (...view: [string, ViewParameters?]) => {
    shown.push(view);
    return Promise.resolve(true);
  };

  beforeEach(() => {
    surroundings = new TradingSurroundings();
    windows = new FakeWindows();
    [asked, shown, published] = [[], [], '12|0'];
    // Reads `published` at the time of the request, which lets a test change the version after
    // this setup.
    const answer = () => Promise.resolve({ data: { response: { DAT: { 'INST|VER': published } } }, status: 200 });
    // The answer carries only a status and no word on validity, which the password test below
    // expects to be read as not valid.
    const ask = (...request: unknown[]) => {
      asked.push(request);
      return Promise.resolve({ kind: 'answered', data: { level2AuthStatus: 2 } });
    };
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.providers,
        { provide: CLOCK, useValue: { now: () => now } },
        { provide: LOCATION, useValue: { reload: () => shown.push('reload') } },
        { provide: BUILD_ENVIRONMENT, useValue: { appVersion: '4.5.6' } },
        { provide: TradeInquiries, useValue: { ask } },
        { provide: DataService, useValue: { sendAjaxRequest: answer } },
        windows.provider,
        { provide: NavigationService, useValue: { navigateToChildView: navigate, openPage: navigate } },
        { provide: LocalizationService, useValue: { language, activeLanguageCode: 'EN' } },
        {
          provide: ConfigService,
          useValue: {
            configObj: config,
            backOfficeUrl: 'http://bo',
            // With a key the value comes from `institutionParams`, whatever part is asked for;
            // without one the whole part is returned.
            getConfigVal: (part: keyof AppConfig, key?: 'institutionId') =>
              Promise.resolve(key ? config.institutionParams?.[key] : config[part]),
          },
        },
        {
          provide: CommonHelperService,
          useValue: { getWidgetConfig: () => ({}), isFeatureDisabledForCustomisation: () => isWithoutHashing },
        },
      ],
    });
    // The service must exist before a test feeds in an administrator's message, because its
    // constructor registers the handler for them.
    service = TestBed.inject(TradeHelperService);
    users = TestBed.inject(TradeUserDataStore);
  });

  // The guard against duplicates would otherwise stay on for later tests, since the user state is
  // shared by all of them.
  afterEach(() => {
    Object.assign(userState, { blockDuplicationOrders: false });
  });

  describe('brackets', () => {
    // `values` come last and may replace the symbol: 'NEW' has no quotes in the store, so no price
    // can be found for it.
    const order = (values: object) => new OrderTicketEntity({ exchangeCode: 'GLF', symbolCode: '1010', ...values });

    beforeEach(() => {
      // Distances in percent of the starting price: 10 for the profit, 5 for the loss.
      Object.assign(users.userEntity, { takeProfitLimit: 10, stopLossLimit: 5 });
      const stock = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
      Object.assign(stock, { decimalPlaces: 1, bestAskPrice: 251, bestBidPrice: 249, lastTradePrice: 250 });
      // One band for all prices from 0, where a `maxPrice` of -1 sets no upper end. Results have
      // to land on steps of 0.5.
      const band = { minPrice: 0, maxPrice: -1, decimalPlaces: 1, tickValue: 0.5 };
      TestBed.inject(PriceTicks).map = new Map([['GLF', [band]]]);
    });

    // Results go to the nearest tick. A purchase at 240.5 gives 264.55 and 228.475, hence 264.5
    // and 228.5. Without a price of its own, it starts from the ask: 251 gives 276.1 and 238.45,
    // hence 276 and 238.5. A sale turns the directions round and starts from the bid: 249 gives
    // 224.1 and 261.45, hence 224 and 261.5. Both '--' and 0 count as no price.
    it.each([
      ['the price of the order', { side: OrderSides.Buy, orderPrice: 240.5 }, [264.5, 228.5]],
      ['the best ask of a market order', { side: OrderSides.Buy, orderPrice: '--' }, [276, 238.5]],
      ['the best bid of a sale', { side: OrderSides.Sell, orderPrice: 0 }, [224, 261.5]],
      ['nothing without any price', { side: OrderSides.Buy, symbolCode: 'NEW' }, [null, null]],
    ])('start from %s', (_, values, prices) => {
      const bracket = order(values);
      service.setTakeProfitValue(bracket);
      service.setStopLossValue(bracket);
      expect([bracket.takeProfitVal, bracket.stopLossVal]).toEqual(prices);
    });

    it('have no price on a side for which the customer has chosen no distance', () => {
      // Zero means that no distance is chosen: the setter leaves the price null although the order
      // has one, and the getter gives undefined instead of 0.
      users.userEntity.stopLossLimit = 0;
      const bracket = order({ side: OrderSides.Buy, orderPrice: 100 });
      service.setStopLossValue(bracket);
      expect([bracket.stopLossVal, service.getStopLossLImit()]).toEqual([null, undefined]);
    });

    it('are offered to entitled customers, for shares and ETFs', () => {
      const isOffered = () =>
        [AssetClassTypes.ETF, AssetClassTypes.Options].map(assetClass =>
          service.allowBracketOrdersFromSymbol({ assetClass }),
        );
      // Both conditions must hold: without the entitlement even the ETF is refused, and with it
      // the option still is.
      expect(isOffered()).toEqual([false, false]);
      users.userEntity.entitlementArray = [Entitlements.BRACKET_ORDERS];
      expect(isOffered()).toEqual([true, false]);
      const stockObject = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
      stockObject.assetClass = AssetClassTypes.Equity;
      // The sign of the quantity counts for holdings: 30 shares may be bracketed, a position of
      // -30 may not.
      const onHoldings = [30, -30].map(qty => service.allowBracketOrdersFromHolding({ qty, stockObject }));
      expect(onHoldings).toEqual([true, false]);
    });
  });

  it('stops an identical order within the window and notes it', () => {
    Object.assign(userState, { blockDuplicationOrders: true, uniqueOrderSkippingTimeout: 3000 });
    // The order at 0 starts a window of 3000 ms, and the one at 1000 falls into it. The one at
    // 3500 passes though it comes just 2500 after the refused one, so a refusal doesn't start the
    // window anew.
    const passed = [0, 1000, 3500].map(time => {
      now = time;
      return service.validateOrderTimeout('key');
    });
    expect(passed).toEqual([true, false, true]);
    expect(surroundings.console.lines.join()).toContain('Order with key: key skipped due to duplication (Diff: 1000)');
    // The clock still stands at 3500, the moment of the last admitted order, so only the
    // switched-off guard can let this one pass.
    userState.blockDuplicationOrders = false;
    expect(service.validateOrderTimeout('key')).toBe(true);
  });

  it('takes the rules of the broker behind the chosen portfolio, also after a second login', () => {
    const notifications = TestBed.inject(NotificationService);
    const [exchange, key] = ['NSDQ', TradingRuleTypes.OrderSide] as const;
    users.updateTradingRulesData({ ruleList: [{ exchange, ruleId: key, condition: '1,2' }] });
    // The portfolio update sent further down must still be heard after this call.
    notifications.unsubscribeNotifications();
    // As long as no portfolio is chosen, the lookup falls back to the customer's own rule.
    expect(service.getTradingRuleFromExecBrokerLevel(exchange, key)).toBe('1,2');
    users.executingBrokerList = [{ exchange, brokerId: '9', side: '1' }];
    // The way to the rule leads from the exchange to the portfolio's account there, and from its
    // `brokerId` 9 to the broker's entry with side '1'.
    const selectedPortfolio = { securityAccountNumber: 'S1', tradeAccountList: [{ exchange, brokerId: '9' }] };
    notifications.notify(NotificationTypes.OrderTicketPortfolioUpdate, { selectedPortfolio });
    expect(service.getTradingRuleFromExecBrokerLevel(exchange, key)).toBe('1');
    // The plain lookup keeps ignoring the broker, so the two methods now differ for the same key.
    expect(service.getTradingRule(exchange, key)).toBe('1,2');
  });

  it('knows with which accounts the customer may trade', () => {
    const account = (exchange: string, tradeEnabledStatus = 1) => ({ exchange, brokerId: '9', tradeEnabledStatus });
    // Only S1 holds its cash in USD. The others hold KWD, so the search for KWF at the end passes
    // over S1 and finds S2.
    const portfolio = (
      securityAccountNumber: string,
      accountCategory: AccountCategory,
      ...tradeAccountList: object[]
    ) => ({
      securityAccountNumber,
      accountCategory,
      tradeAccountList,
      isTradeEnabled: 1,
      cashAccountCurrency: securityAccountNumber === 'S1' ? 'USD' : 'KWD',
    });
    loadCurrencies();
    users.updateCustomer({
      data: {
        userId: '1',
        portfolioList: [
          portfolio('S1', AccountCategory.EQUITY, account('GLF', 0), account('NSDQ')),
          portfolio('S2', AccountCategory.EQUITY, account('GLF')),
          portfolio('S3', AccountCategory.INVESTMENT, account('CFSFUNDS'), account('NYSE')),
          portfolio('S4', AccountCategory.EQUITY, account('SND', 0)),
        ],
      },
    });
    const numbers = (list: readonly { readonly securityAccountNumber: string }[]) =>
      list.map(entry => entry.securityAccountNumber);
    // One enabled account is enough: S1 stays for NSDQ although GLF is disabled. S4 has no enabled
    // account, and S3 is left out as an investment portfolio.
    expect(numbers(service.getTradeEnabledPortfolioList())).toEqual(['S1', 'S2']);
    // Here the account on that very exchange must be enabled, so S1 drops out.
    expect(numbers(service.getTradeEnabledPortfolioListForExchange('GLF'))).toEqual(['S2']);
    expect(numbers(service.getTradeEnabledStorePortfolioListForExchange('CFSFUNDS'))).toEqual(['S3']);
    // Follows the order of the portfolios and leaves out the exchanges of S3, enabled though they
    // are.
    expect(service.getTradeEnabledExchangeList()).toEqual(['NSDQ', 'GLF']);
    // Disabled accounts and investments count here, and GLF appears once although two portfolios
    // have it.
    expect(service.getTradeExgList()).toEqual(['GLF', 'NSDQ', 'CFSFUNDS', 'NYSE', 'SND']);
    const fund = TestBed.inject(ExchangeDataStore).getOrAddStock(['NYSE', 'WRLD']);
    // Without a portfolio the answer is no, S1 has no account on NYSE, and S3 has an enabled one.
    const holders = [undefined, 'S1', 'S3'].map(portfolio => service.isTradeEnabledStock(fund, portfolio));
    expect(holders).toEqual([false, false, true]); // ETFs stand among investments too
    expect(
      service.getPortfolioFromSymbolCurrency(service.getTradeEnabledPortfolioList(), 'KWF')?.securityAccountNumber,
    ).toBe('S2');
    expect([service.isStorePortfolio('S3'), service.isStorePortfolio('S1')]).toEqual([true, false]);
  });

  it.each([
    [OrderSides.Sell, 10.5, false, OrderTypes.Limit, 'ORD_SIDE_50 @ 10.5'],
    [OrderSides.Sell, undefined, false, OrderTypes.Limit, 'ORD_SIDE_50'],
    [undefined, '--', false, OrderTypes.Market, 'ORD_SIDE_49 @ MARKET_SHORTEN_TXT'],
    [OrderSides.Sell, '--', false, OrderTypes.TrailingStop, 'ORD_SIDE_50'],
    [OrderSides.Buy, 5, true, OrderTypes.Market, 'AMEND_ATMARKET_SHORTEN_TXT'],
    [OrderSides.Buy, '0', true, OrderTypes.Limit, 'AMEND'],
  ])('names the submission of side %s at %s (amendment: %s, type %s)', (side, price, isAmendment, orderType, text) => {
    // A new order names its side and adds a price if there is one. For '--' a market order adds
    // the market text, a trailing stop nothing. An amendment leaves out the side; there the market
    // type outweighs a price of 5, and a price of '0' adds nothing.
    expect(service.getOrderSubmitButtonText(side, price, isAmendment, orderType)).toBe(text);
  });

  it('tells when an order ends', () => {
    // Months count from 0, so 5 is June.
    const day = new Date(2025, 5, 30, 23, 59);
    // The first order takes the date of its ticket, the second the fourth argument. In the third
    // the time stamp wins over both dates, and with nothing to go by a placeholder comes out.
    const texts = [
      service.getOrderExpireDate(TifTypes.GOOD_TILL_DATE, 0, day),
      service.getOrderExpireDate(TifTypes.DAY_ORDER, 1, null, day),
      service.getOrderExpireDate(TifTypes.DAY_ORDER, 0, day, day, '20250601235959'),
      service.getOrderExpireDate(TifTypes.DAY_ORDER),
    ];
    expect(texts).toEqual(['30-06-2025', '30-06-2025', '01-06-2025', '--']);
  });

  describe('the published version', () => {
    // A dialog opens only for the last version: its final three parts, 4.5.7, differ from the
    // running 4.5.6. A zero, a version of just three parts and a missing one count as no news.
    it.each([
      ['12|1.2.3.4.5.6', 0],
      ['12|0', 0],
      ['12|1.2.3', 0],
      ['12', 0],
      ['12|1.2.3.4.5.7', 1],
    ])('%s opens %s dialogs', async (text, count) => {
      published = text;
      // An offer waits for the customer, who never answers here, so awaiting the check alone would
      // hang in the last case. The timer ends the wait after the pending promise steps have run.
      await Promise.race([service.checkVersionUpdate(), new Promise(resolve => setTimeout(resolve))]);
      expect(windows.opened).toHaveLength(count);
    });

    it('is offered once at a time, and comes with a fresh page', async () => {
      const answers = [service.onServiceVerionIsDiffer('1.2.3.4.5.7'), service.onServiceVerionIsDiffer('1.2.3.4.5.8')];
      // The second call adds no window while the first is open, and the text keeps the first
      // version.
      expect(windows.opened).toMatchObject([{ data: { content: 'New: 1.2.3.4.5.7' } }]);
      // Accepting leads to one more window and a single reload, although two calls were waiting.
      windows.opened[0]?.close(DialogBoxResult.First);
      await Promise.all(answers);
      expect([windows.opened.length, shown]).toEqual([2, ['reload']]);
      // Once the first offer is settled, a further version opens a window again. Nobody closes it,
      // so its promise isn't awaited.
      void service.onServiceVerionIsDiffer('1.2.3.4.5.9');
      expect(windows.opened).toHaveLength(3);
    });
  });

  it.each([
    [false, TradeRequests.VerifyTradingPassword, 'hash'],
    [true, TradeRequests.VerifyTradingPasswordLegacy, 'secret'],
  ])('has the trading password verified (without hashing: %s)', async (isPlain, request, secret) => {
    isWithoutHashing = isPlain;
    users.userEntity.level2AuthType = Level2AuthMode.ONCE;
    const verdict = service.isValidTradingPassword('hash', ' secret ');
    // The request is already out before the verdict is awaited. The hash goes unchanged, while the
    // plain password loses its outer blanks.
    expect(asked).toEqual([[request, Level2AuthMode.ONCE, secret, true]]);
    expect(await verdict).toEqual({ validTradePassword: false, passwordStatus: 2 });
  });

  it('opens standing orders as a view on phones and in a window elsewhere', async () => {
    // The faked widget configuration is an empty object, which counts as present; without it the
    // phone would get a dialog too.
    await service.openRecurringPaymentDialog(true, true, 'NSDQ', 'ACME');
    await service.openRecurringPaymentDialog(false, false, 'NSDQ', 'ACME');
    expect(shown).toMatchObject([
      ['recurringPaymentsCreation', { exchangeSymbol: '["NSDQ","ACME"]', isCommonStock: true, isChildView: true }],
    ]);
    // The dialog receives the symbol as an array, whereas the view above gets it as a JSON string.
    const data = { exchangeSymbol: ['NSDQ', 'ACME'], isCommonStock: false, mainTitle: 'NEW_RECURRING_PAYMENT' };
    expect(windows.opened).toMatchObject([{ data }]);
  });

  it('leads to the list of standing orders, a tab of the requests', () => {
    service.navigateRecurringPaymentList(false);
    // Checked before the phone's turn, which stores the same tab and could hide that the first
    // call failed to.
    expect(surroundings.preferences.values.get(Preferences.WidgetActiveChildTabs)).toBe(
      '{"tradeRequests":{"activeTab":"recurring"}}',
    );
    service.navigateRecurringPaymentList(true);
    expect(shown).toEqual([
      ['tradeRequests', undefined, { navUrl: '/secure/trade-requests/requests/recurring' }],
      ['tradeRequests'],
    ]);
  });

  it('announces messages of the administrator, below what became of a request', () => {
    const heard: unknown[] = [];
    const notifications = TestBed.inject(NotificationService);
    notifications.listen(NotificationTypes.AdminMessage, message => heard.push(message), true);
    notifications.listen(NotificationTypes.SnackBar, message => heard.push(message?.signs), true);
    const texts = { name: '5 KWD', accepted: '', refused: 'Refused', notSent: '', unknown: '' };
    // Leaves a failure on the snack bar, so that the later message has something to stand below.
    TestBed.inject(OutcomeMessages).report(texts.name, { kind: 'refused', reason: '' }, texts);
    // With 1 the message is announced by an empty notification of its own. With 0 it joins the
    // snack bar after the failure, which is why the last entry lists both signs.
    for (const shouldPopup of [1, 0]) {
      surroundings.answers.receive(TradeMetaGroups.AdminService, AdminServiceResponseTypes.AdminMessage, {
        shouldPopup,
      });
    }
    expect(heard).toEqual([['snack-fail'], {}, ['snack-fail', 'snack-success']]);
  });
});
