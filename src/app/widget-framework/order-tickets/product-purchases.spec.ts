/*
 * Drives purchases and sales through the real ProductPurchases and ProductObstacles, and compares
 * what the customer reads, which windows appear and which tickets open. Profiles, dialogs, tickets
 * and the questions to the brokerage are fakes that read the suite's variables when they are
 * called, so a test can change the scene between two orders. Answers of the brokerage and late
 * profiles are held back until a test releases them, which lets it choose their order or give
 * none. The setup before each test renews this shared state and must run before the service is
 * first injected.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { OrderSides } from '@protocol/codes/orders';
import { Entitlements } from '@protocol/codes/accounts';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TradeRequests } from '@protocol/trade/requests';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { RatedProduct, fitsRisk } from '@app/stores/trading/rules/store-offer';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { Inquiries } from '../component-util/inquiries.service';
import { NewOrder, OrderTickets } from './order-tickets.service';
import { ProductPurchases } from './product-purchases.service';
import { PurchaseCheckNotice } from './purchase-check-notice.service';

const { First, Second } = DialogBoxResult;
/**
 * Gives each text its own key as its words, so the tests expect keys. The keys hold no
 * placeholders: the classes put into RISK_CLASSES_DIFFER leave no trace, and the narration has to
 * prove them.
 */
const language = new Proxy({}, { get: (_, key) => String(key) });

describe('ProductPurchases', () => {
  /** By symbol; of others nobody knows it yet. */
  const overviews: Readonly<Record<string, RatedProduct>> = {
    SAFE: { riskClass: 2, risk: 4 },
    OTHER: { riskClass: 3 },
    RISKY: { risk: 5 },
    UNRATED: {},
  };
  // The resolvers of open questions to the brokerage, by symbol. Calling one is the brokerage's
  // answer.
  let answers: Map<string, (outcome: object | undefined) => void>;
  let button: DialogBoxResult | undefined;
  let messages: unknown[];
  let opened: unknown[][];
  // Matters for symbols without an overview: profileOf then waits for profileAnswers until this
  // state is 'none' or 'failed', or time runs out.
  let profileState: AnswerState;
  let profileAnswers: Subject<boolean>;
  let windows: FakeWindows;
  let visibility: number;
  let hasAccount: boolean;
  const inquiries = { isOffered: false, open: vi.fn() };
  const notice = { begin: vi.fn(), end: vi.fn() };
  let userEntity: { corvaneStoreRiskCategory?: number; institutionalData: object };
  const ownClass = () => userEntity.corvaneStoreRiskCategory;

  beforeEach(() => {
    [answers, messages, opened, button] = [new Map(), [], [], First];
    windows = new FakeWindows(() => button);
    // The notice is created once for the whole suite, so calls from earlier tests would otherwise
    // count in the one that expects exactly one begin.
    for (const told of Object.values(notice)) told.mockClear();
    [profileState, profileAnswers] = ['awaited', new Subject()];
    const products = {
      // An unlisted symbol gets a profile whose overview is undefined, which counts as not loaded.
      // UNRATED has an empty overview: loaded, but without a class.
      get: ([, symbol]: SymbolPair) => {
        const overview = overviews[symbol];
        return { ...overview, overview };
      },
      stateOf: () => profileState,
      isAnswered$: () => profileAnswers,
    };
    // Stays pending until the test answers. A second question about the same symbol would replace
    // the first resolver.
    const ask = (_request: TradeRequests, _exchange: string, symbol: string) =>
      new Promise(resolve => answers.set(symbol, resolve));
    userEntity = {
      corvaneStoreRiskCategory: 3,
      institutionalData: { storeDisableError: 'Too risky', assetClassList: [], DDPhoneNo: '555' },
    };
    [visibility, hasAccount, inquiries.isOffered] = [2, true, false];
    const tradeHelperService = {
      // The real rule compares the product with the class the customer has at that moment, so
      // changing the class changes who is warned.
      isStoreTradeEnabled: (product: RatedProduct) => fitsRisk(ownClass(), product),
      getVisibilityLevelFromSymbolTcl: () => visibility,
      canInvestIn: () => hasAccount,
    };
    // Holdings and plain symbols reach the tickets by different methods. Both write the same
    // triple, so a test needn't care which way was taken.
    const openOrder = ({ symbol }: HoldingEntity, side: OrderSides, note: object) => opened.push([symbol, side, note]);
    const openOrderTicket = ({ symbolCode, orderSide }: NewOrder, note: object) =>
      opened.push([symbolCode, orderSide, note]);
    TestBed.configureTestingModule({
      providers: [
        windows.provider,
        { provide: Inquiries, useValue: inquiries },
        { provide: LocalizationService, useValue: { language } },
        { provide: OrderTickets, useValue: { openOrder, openOrderTicket, canOpen: () => true } },
        { provide: PurchaseCheckNotice, useValue: notice },
        { provide: StoreProfileDataStore, useValue: { products } },
        { provide: TradeHelperService, useValue: tradeHelperService },
        { provide: TradeInquiries, useValue: { ask } },
        { provide: TradeUserDataStore, useValue: { userEntity } },
      ],
    });
    // The first inject fixes the testing module, so the providers must be complete before this.
    TestBed.inject(EntitlementService).addEntitlement(Entitlements.STORE, 1);
    const notifications = TestBed.inject(NotificationService);
    notifications.listen(NotificationTypes.SnackBar, message => messages.push(message?.data), true);
  });

  // A fund unless told otherwise, and so a purchase that ends with the question about nationality.
  // Tests that don't want to answer it pass an investment strategy.
  function buy(symbol: string, tcl1: number = StoreProfileType.mutualFunds): Promise<void> {
    return TestBed.inject(ProductPurchases).buy(holdingOf(symbol, { tcl1 }));
  }

  // Must be a real HoldingEntity, because the service tells holdings apart with instanceof. The
  // loaded stock object spares it the wait for reference data.
  function holdingOf(symbol: string, values: Partial<StockEntity>): HoldingEntity {
    const holding = new HoldingEntity();
    const pair = { exchangeCode: 'CFSFUNDS', symbolCode: symbol };
    const stockObject = { ...pair, assetClass: AssetClassTypes.MutualFund, isMetaLoaded: true, ...values };
    return Object.assign(holding, { exchange: 'CFSFUNDS', symbol, ...pair, stockObject });
  }

  // Whatever status isn't Fail lets the purchase go on.
  const accept = { kind: 'answered', data: { status: 1 } };
  const sides = () => opened.map(([symbol, side]) => [symbol, side]);

  it('opens the ticket of the fund that was chosen last, whichever answer comes first', async () => {
    // Both start before either gets past its first await, so the second has already outdated the
    // first when that one goes on.
    const purchases = [buy('SAFE'), buy('OTHER')];
    await vi.waitFor(() => {
      expect(answers.has('OTHER')).toBe(true);
    });
    // The optional call is needed: SAFE gives up right after its stock is found and never asks the
    // brokerage.
    answers.get('SAFE')?.(accept);
    answers.get('OTHER')?.(accept);
    await Promise.all(purchases);
    expect(sides()).toEqual([['OTHER', OrderSides.Buy]]);
  });

  // One row for each way to a refusal: the brokerage's own reason, a failed answer with a reason,
  // one without, and no answer at all.
  it.each([
    [{ kind: 'refused', reason: 'Not for residents' }, 'Not for residents'],
    [{ kind: 'answered', data: { status: 0, rejectReason: 'Closed to you' } }, 'Closed to you'],
    [{ kind: 'answered', data: { status: 0 } }, 'UN_KNOWN_ERROR'],
    [{ kind: 'silent', reason: '' }, 'PURCHASE_NOT_CHECKED'],
  ])('says why a fund can not be bought: %o', async (outcome, text) => {
    const purchase = buy('SAFE');
    // The resolver returns undefined, so the expectation runs in either case. It fails while
    // nothing has been asked, which makes waitFor try again, and passes once the answer is given.
    await vi.waitFor(() => answers.get('SAFE')?.(outcome) ?? expect(answers.size).toBe(1));
    await purchase;
    expect([messages, opened]).toEqual([[text], []]);
  });

  it('warns of what is too risky, and tells the brokerage that it has done so', async () => {
    const strategy = StoreProfileType.investmentStrategy;
    // The fake dialog asks for the button each time, so the same purchase is first declined and
    // then accepted.
    button = Second;
    await buy('RISKY', strategy);
    expect(opened).toEqual([]);
    button = First;
    await buy('RISKY', strategy);
    expect(windows.opened).toHaveLength(2);
    expect(windows.opened[0]?.data).toMatchObject({ content: 'RISK_CLASSES_DIFFER\n\nToo risky' });
    // Own class 3, then the product's 5, then the consent: '3|5|yes'.
    expect(opened).toEqual([['RISKY', OrderSides.Buy, { warningMode: true, storeNarration: '3|5|yes' }]]);
    expect(answers.size).toBe(0); // only funds depend on the nationality
  });

  // RISKY is chosen because it would bring up a warning. That no window opens proves that the
  // obstacles are checked first.
  it.each([
    ['by telephone alone', 1, true, 'CONTACT_DEALING_ROOM'],
    ['not at all', 0, true, 'PRODUCT_NOT_OFFERED'],
    ['to others', 2, false, 'NO_ACCOUNT_FOR_PRODUCT'],
  ])('says before any other question that a fund is sold %s', async (_, level, isOpen, text) => {
    [visibility, hasAccount] = [level, isOpen];
    await buy('RISKY');
    expect([messages, windows.opened, opened]).toEqual([[text], [], []]);
  });

  it('leads who lacks an account to those who can open one', async () => {
    [hasAccount, inquiries.isOffered] = [false, true];
    await buy('SAFE');
    // The purchase doesn't wait for this dialog, so it may be over before the inquiry opens.
    await vi.waitFor(() => {
      expect(inquiries.open).toHaveBeenCalled();
    });
    expect([windows.opened[0]?.data['content'], messages, opened]).toEqual(['NO_ACCOUNT_FOR_PRODUCT', [], []]);
  });

  // Both kinds, since a sale otherwise passes without further checks. The bond gets this far
  // because the fake tickets can always be opened.
  it.each([AssetClassTypes.MutualFund, AssetClassTypes.FixedIncome])(
    'neither buys nor sells a suspended product of class %s',
    async assetClass => {
      const holding = holdingOf('SAFE', { assetClass, isSuspended: true });
      await TestBed.inject(ProductPurchases).buy(holding);
      await TestBed.inject(ProductPurchases).sell(holding);
      expect([messages, opened]).toEqual([['NOT_TRADABLE_STOCK', 'NOT_TRADABLE_STOCK'], []]);
    },
  );

  // A missing class is told as 0. SAFE has riskClass 2 and risk 4, so '0|2|yes' also shows that
  // riskClass goes first.
  it.each([
    ['a customer who has no class of risk yet', undefined, 'SAFE', 'RISK_CLASS_OPEN_PURCHASE', '0|2|yes'],
    ['of a product that nobody has rated', 3, 'UNRATED', 'PRODUCT_RISK_UNKNOWN', '3|0|yes'],
  ])('warns %s, also in the words of the institution', async (_, riskClass, symbol, reason, storeNarration) => {
    // Changes the object in place: the service holds a reference to it, and a new object in the
    // variable would not reach it.
    Object.assign(userEntity, { corvaneStoreRiskCategory: riskClass });
    await buy(symbol, StoreProfileType.investmentStrategy);
    expect(windows.opened[0]?.data).toMatchObject({ content: `${reason}\n\nToo risky` });
    expect(opened).toEqual([[symbol, OrderSides.Buy, { warningMode: true, storeNarration }]]);
  });

  it('asks nothing before a sale, nor about what is no product', async () => {
    const stocks = TestBed.inject(ExchangeDataStore);
    // A plain symbol brings no stock object, so the service looks it up in the store, which has to
    // know its kind by then.
    stocks.getOrAddStock(['CFSFUNDS', 'RISKY']).setReferenceData({ assetClass: AssetClassTypes.MutualFund, tcl1: 5 });
    stocks.getOrAddStock(['NSDQ', 'ACME']).setReferenceData({ assetClass: AssetClassTypes.Equity, tcl1: 1 });
    const purchases = TestBed.inject(ProductPurchases);
    await purchases.sell({ exchangeCode: 'CFSFUNDS', symbolCode: 'RISKY' });
    // Level 0 would stop the purchase of a fund; a share leaves the checks before that.
    visibility = 0;
    await purchases.trade({ exchangeCode: 'NSDQ', symbolCode: 'ACME', orderSide: OrderSides.Buy });
    expect([sides(), windows.opened]).toEqual([
      [
        ['RISKY', OrderSides.Sell],
        ['ACME', OrderSides.Buy],
      ],
      [],
    ]);
  });

  it('tells who waits that it is still checking, and sells nothing whose risk it could not learn', async () => {
    // Must come before the purchase, so that its time limit runs on the fake clock.
    vi.useFakeTimers();
    const purchase = buy('UNKNOWN');
    await vi.advanceTimersByTimeAsync(1000);
    // One begin without arguments and no end: after a second the customer is still being told to
    // wait.
    expect([notice.begin.mock.calls, notice.end.mock.calls]).toEqual([[[]], []]);
    // Takes the clock past the time limit. The profile is still unknown then, and the purchase
    // ends with a message instead of a ticket.
    await vi.advanceTimersByTimeAsync(10_000);
    await purchase;
    vi.useRealTimers();
    expect(notice.end).toHaveBeenCalled();
    expect([messages, opened]).toEqual([['PURCHASE_NOT_CHECKED'], []]);
  });

  it('opens nothing for who comes after the customer', async () => {
    const purchase = buy('UNKNOWN');
    // Buying has created the service, so it already listens for the end of the session and
    // outdates the wish. The failure that follows would otherwise be told to the next customer.
    await TestBed.inject(SessionEndService).endSession();
    profileState = 'failed';
    profileAnswers.next(false);
    await purchase;
    expect([messages, opened]).toEqual([[], []]);
  });

  it('says at once that the question about the risk was refused', async () => {
    const purchase = buy('UNKNOWN');
    await vi.waitFor(() => {
      // A Subject doesn't repeat what it has sent. An answer given before the service subscribes
      // would be lost, and the purchase would wait for its time limit.
      expect(profileAnswers.observed).toBe(true);
    });
    // Set before the signal, because the service reads the state when the signal arrives and
    // ignores it while the state is still 'awaited'.
    profileState = 'failed';
    profileAnswers.next(false);
    await purchase;
    expect([messages, opened]).toEqual([['PURCHASE_NOT_CHECKED'], []]);
  });
});
