/*
 * Puts the common base of the frames to work in a component with an empty template and checks what
 * it does by itself: results of deposits, urgent messages, popups, the remembered symbol and the
 * icon of the tab. Each test runs on fake timers, so waiting means advancing them, and advancing
 * by 0 lets promises that are already due run on. Where windows matter, FakeWindows takes their
 * place and records what was opened. The user state is one object for all the tests, so what a
 * test writes there stays until something clears it.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { CacheService } from '@app/core/cache/cache.service';
import { FakeWindows } from '@app/core/dialogs/testing';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { SnackBarMessage } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { writeLocalDate } from '@app/core/formatting/date-pattern';
import { LocalizationService } from '@app/core/localization/localization.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PriceEntitlements } from '@app/core/price/login/price-entitlements';
import { PriceService } from '@app/core/price/price.service';
import { AuthStatus } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { InquiryOutcome, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { UserState } from '@auth/user-state';
import { FrameBase } from './frame-base';

/**
 * The overrides add nothing to the base class, but they are public here, so a test can call them
 * directly on the instance.
 */
@Component({ template: '' })
class FrameComponent extends FrameBase {
  /**
   * A mock, so that the test about the layout can prove that it was not called.
   */
  override onLayoutUpdate = vi.fn();
  override openAgreementSignAttemptsPopup(exgList: readonly string[]): Promise<void> {
    return super.openAgreementSignAttemptsPopup(exgList);
  }
  override showCAUpcomingEventsPopup(): Promise<void> {
    return super.showCAUpcomingEventsPopup();
  }
  override getPortfolioList(): Promise<void> {
    return super.getPortfolioList();
  }
  /**
   * The base class leaves this abstract and calls it for each key pressed in the document, so it
   * must exist even though no test needs it.
   */
  protected override hotKeys(): void {}
}

/**
 * The newer message stands last on purpose: a frame that simply took the first entry would show
 * 'Welcome' instead of 'Margin call'.
 */
const messageLog = [
  { messageSubject: 'Welcome', messageLog: 'Good morning', date: '20260304080000' },
  { messageSubject: 'Margin call', messageLog: 'Please pay in 500 KWD.', date: '20260304090000' },
];
/**
 * The silent outcome carries this promise along; it is settled with nothing, so no later answer
 * comes of it.
 */
const late = Promise.resolve(undefined);

describe('Every frame', () => {
  const userState = UserState.getInstance();

  // This must come before a frame is made, because its constructor starts a timer that would
  // otherwise run in real time.
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  // Upper and lower case do not matter, so 'FALSE' is a failure, while 'pending' is neither result
  // and shows nothing.
  it.each([
    ['true', ['snack-success']],
    ['FALSE', ['snack-fail']],
    ['pending', []],
  ] as const)('tells the result of a deposit once, and none that nobody has told (%s)', async (told, shown) => {
    const messages: (SnackBarMessage | null)[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => messages.push(message), true);
    Object.assign(userState, { isUserRedirected: 'true', isSuccessTransaction: told });
    // The first frame clears what it has told, so the second finds nothing left. Without that,
    // 'true' would give two messages instead of the one expected.
    for (let times = 0; times < 2; times++) {
      const frame = TestBed.createComponent(FrameComponent);
      await vi.advanceTimersByTimeAsync(2000);
      // Ends what the first frame listens to, so that only the second one can act in the next
      // round.
      frame.destroy();
    }
    expect(messages.map(message => message?.panelClass)).toEqual(shown);
  });

  it.each<[string, InquiryOutcome, string, string]>([
    ['the newest message', { kind: 'answered', data: { messageLog } }, 'Margin call', 'Please pay in 500 KWD.'],
    ['only that there is one', { kind: 'silent', reason: '', late }, 'New message', 'Something new'],
  ])('tells of a message that the customer must read now: %s', async (_case, outcome, title, content) => {
    const windows = new FakeWindows();
    // The key is what counts: without a loader for this view the frame would ignore the
    // notification, and no window would open.
    const viewLoaders = { [WidgetTypes.AdminMessages]: () => Promise.resolve(FrameComponent) };
    TestBed.configureTestingModule({
      providers: [
        windows.provider,
        { provide: VIEW_LOADERS, useValue: viewLoaders },
        { provide: TradeInquiries, useValue: { ask: () => Promise.resolve(outcome) } },
      ],
    });
    const language = { NEW_MESSAGE: 'New message', NEW_MESSAGE_RECEIVED: 'Something new' };
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(language as never);
    TestBed.createComponent(FrameComponent);
    // An empty object is enough, as the frame only checks that there is a payload and then asks
    // for the messages itself.
    TestBed.inject(NotificationService).notify(NotificationTypes.AdminMessage, {});
    // No delay has to pass here; this lets the promises run from the inquiry to the opening of the
    // window.
    await vi.advanceTimersByTimeAsync(0);
    expect(windows.opened.map(({ data }) => data)).toMatchObject([{ title, content }]);
  });

  it('waits for the entitlements before it leaves out what companies are about to do', async () => {
    const ask = vi.fn().mockResolvedValue(undefined);
    TestBed.configureTestingModule({ providers: [{ provide: TradeInquiries, useValue: { ask } }] });
    // Nothing goes out to the price connection, so the entitlements requested next stay pending
    // until the test adds one.
    vi.spyOn(TestBed.inject(PriceService), 'sendToPrice').mockReturnValue();
    TestBed.inject(PriceEntitlements).request();
    const frame = TestBed.createComponent(FrameComponent).componentInstance;
    const shown = frame.showCAUpcomingEventsPopup();
    await vi.advanceTimersByTimeAsync(1000);
    // It arrives a second after the popup was asked for. A frame that decided at once would have
    // found no entitlement, and the inquiry expected below would be missing.
    TestBed.inject(EntitlementService).addEntitlement('corporateActions', 1);
    await vi.advanceTimersByTimeAsync(5000);
    // Awaited only after the clock has moved on: timers that it may be waiting for stand still by
    // themselves, and the test would hang.
    await shown;
    expect(ask).toHaveBeenCalledWith(TradeRequests.UpcomingCorporateActionPopupEvents);
  });

  it('tells of an option that expires today also when holdings come late', async () => {
    const windows = new FakeWindows();
    TestBed.configureTestingModule({ providers: [windows.provider] });
    const frame = TestBed.createComponent(FrameComponent).componentInstance;
    const loaded = new Subject<boolean>();
    const store = TestBed.inject(PortfolioDataStore);
    // The test decides with this subject when the holdings have loaded; until it emits, the frame
    // has to do without them.
    vi.spyOn(store, 'getDataStoreUpdateNotify').mockReturnValue(loaded);
    const isGoingOn = vi.fn();
    void frame.getPortfolioList().then(isGoingOn);
    await vi.advanceTimersByTimeAsync(6000);
    // After six seconds without holdings the method has given up waiting, so whatever follows it
    // is not held up.
    expect(isGoingOn).toHaveBeenCalled();
    // Written from the same clock that the frame runs on, so the option expires today on whatever
    // day the test is run.
    const expireDate = writeLocalDate(new Date(), 'YYYY-MM-DD');
    const option = Object.assign(new HoldingEntity(), {
      displaySymbol: 'ACME 131 C',
      exchange: 'OPRA',
      qty: 1,
      expireDate,
    });
    // The option appears only after the method has already resolved, so the window expected below
    // proves that the frame still listens for a late load.
    vi.spyOn(store, 'getHoldingList').mockReturnValue([option]);
    loaded.next(true);
    await vi.advanceTimersByTimeAsync(0);
    expect(windows.opened).toMatchObject([{ data: { nearExpiryHoldingsList: [{ displaySymbol: 'ACME 131 C' }] } }]);
  });

  it('has the next login begin with the symbol that was shown last', async () => {
    const put = vi.spyOn(TestBed.inject(CacheService), 'put');
    const frame = TestBed.createComponent(FrameComponent);
    // Two symbols in turn show that the later one replaces the earlier; detectChanges runs the
    // effect that saves them.
    for (const symbolCode of ['AVRB', 'TLMR']) {
      userState.defaultSymbol = { exchangeCode: 'KAD', symbolCode };
      await vi.advanceTimersByTimeAsync(0);
      frame.detectChanges();
    }
    // Having no symbol must not wipe out the remembered one, so the last call still carries TLMR.
    // It also leaves the shared user state without a symbol.
    userState.defaultSymbol = null;
    frame.detectChanges();
    const data = { exchangeCode: 'KAD', symbolCode: 'TLMR' };
    expect(put.mock.lastCall).toEqual([{ token: 'SelectedSymbol', data }]);
  });

  it('keeps its layout when a popup recalls how often it was shown', async () => {
    const windows = new FakeWindows();
    const viewLoaders = { marketDataSubscriptions: () => Promise.resolve(FrameComponent) };
    TestBed.configureTestingModule({
      providers: [windows.provider, { provide: VIEW_LOADERS, useValue: viewLoaders }],
    });
    const { componentInstance: frame } = TestBed.createComponent(FrameComponent);
    // The popup counts how often it was shown: twice the customer may pass it by, the third time
    // he must answer.
    for (let times = 0; times < 3; times++) await frame.openAgreementSignAttemptsPopup(['NSDQ']);
    expect(windows.opened.map(({ options }) => options?.mustAnswer)).toEqual([false, false, true]);
    expect(frame.onLayoutUpdate).not.toHaveBeenCalled();
  });

  it('warns in the tab of the browser while the network is lost', () => {
    // The link has to be in the document for its address to be changed, and it is found by this
    // id.
    const icon = document.head.appendChild(Object.assign(document.createElement('link'), { id: 'appFaviconVelta' }));
    const NETWORK_ERROR = 'The connection was lost';
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue({ NETWORK_ERROR } as never);
    TestBed.createComponent(FrameComponent);
    // The status is the same both times and only the reason differs: the text for a network error
    // brings the warning, any other reason the usual icon.
    const icons = [NETWORK_ERROR, 'Your session has ended'].map(reason => {
      const result = { authenticated: false, reason, status: AuthStatus.NetworkError };
      TestBed.inject(AuthService).authenticationStatus.next(result);
      return icon.getAttribute('href');
    });
    expect(icons).toEqual(['assets/images/favicon_warning.ico', 'assets/images/favicon.ico']);
    // The document is shared with the other tests, which would otherwise find this icon too.
    icon.remove();
  });
});
