/*
 * Starts what a frame does in the background and ends it again with the frame: snack bars, the
 * icon of the tab, scrolling by keys and the wait for admin messages. Popups and release notes
 * come once, when the application has been initialized; the result of a deposit comes after two
 * seconds, whether or not that has happened. Each new default symbol is put into the cache for the
 * next login. A concrete frame must supply hotKeys and may extend executeOnAppReady, but has to
 * call the inherited one for the popups to appear.
 */
import { DOCUMENT, DestroyRef, Directive, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Subscription, timer } from 'rxjs';
import { TradeRequests } from '@protocol/trade/requests';
import { TimeIntervals } from '@app/config/time-intervals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConfigService } from '@app/core/configuration/config.service';
import { ConnectionStatusMonitorService } from '@app/core/connections/connection-status-monitor.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { CLOCK } from '@app/core/platform/browser';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { longSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { SnackBarHost } from '@app/widget-framework/snack-bar/snack-bar-host.service';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { lastDay, openingOf, readMessages } from '../admin-messages/message-log';
import { PostLoginPopupsBase } from '../popups/post-login-popups-base';
import { FrameActions } from './frame-actions.service';
import { scrollByKeys } from './key-scroll';
import { TabIcon } from './tab-icon.service';

/** What the frames around the pages of a logged-in user have in common, whatever they look like. */
@Directive({ host: { '(document:keydown)': 'hotKeys($event)' } })
export abstract class FrameBase extends PostLoginPopupsBase {
  /**
   * With requireSync the status must have a value at the moment of subscribing, or Angular throws.
   * In return the signals built on it never have to deal with undefined.
   */
  private readonly initialization = toSignal(this.userState.getAppInitializeStatus(), { requireSync: true });

  protected readonly frameActions = inject(FrameActions);
  protected readonly symbolPopups = inject(SymbolPopups);
  /** Spoken: where the page stays, only its widgets show what was found, perhaps below the fold. */
  protected readonly foundName = signal('');
  private readonly clock = inject(CLOCK);
  private readonly configService = inject(ConfigService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly tradeInquiries = inject(TradeInquiries);

  /** Everything that the pages rely on has arrived. */
  protected readonly appReady = computed(() => this.initialization().appInitCompleted);
  /** Of the pages, until then. Without hosts for prices they never come. */
  protected readonly waiting = computed((): DataState => {
    // Only the first missing setting is named. With none missing, the list is empty and the pages
    // simply count as awaited.
    const [setting] = this.configService.missingPriceHosts;
    return setting ? { kind: 'refused', reason: `${this.texts.SERVICE_NOT_SET_UP} (${setting})` } : 'awaited';
  });
  /**
   * No initial value is given, so this is undefined until a first status has come.
   */
  protected readonly connection = toSignal(inject(ConnectionStatusMonitorService).status());

  constructor() {
    super();
    // Each entry begins at once and returns its subscription. They are not tied to the frame by
    // themselves: unless all are ended, a next frame would listen beside the old one and act
    // twice.
    const listening = [
      inject(SnackBarHost).listen(),
      inject(TabIcon).follow(),
      scrollByKeys(inject(DOCUMENT)),
      this.listenForAdminMessages(),
    ];
    inject(DestroyRef).onDestroy(() => {
      for (const subscription of listening) subscription.unsubscribe();
    });
    // A frame that is left within these two seconds tells nothing and clears nothing, so the next
    // one can still tell the result.
    timer(TimeIntervals.TwoSeconds)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.showDepositResult();
      });
    effect(() => {
      // Read outside untracked, so this is what the effect follows; signals that are read while
      // saving do not make it run again.
      const { defaultSymbol } = this.userState;
      untracked(() => {
        if (defaultSymbol) this.keepForNextLogin(defaultSymbol);
      });
    });
    const readiness = effect(() => {
      // Read first, so that the effect runs again when readiness changes. It runs only after the
      // constructor has gone on, when the constant used in the next step has its value.
      if (!this.appReady()) return;
      // Ended before the work begins, so a later change of the status cannot show the popups a
      // second time.
      readiness.destroy();
      untracked(() => {
        this.executeOnAppReady();
      });
    });
  }

  protected abstract hotKeys(event: Event): void;

  protected nameFound({ exchangeCode, symbolCode }: SymbolReference): void {
    // Setting the name that is already there changes nothing, because a signal compares the old
    // value with the new one.
    this.foundName.set(longSymbolName(this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode])));
  }

  /** Frames that do more then call this too. */
  protected executeOnAppReady(): void {
    this.showPostLoginPopups();
    void this.frameActions.announceReleaseNotes();
  }

  private keepForNextLogin({ exchangeCode, symbolCode }: SymbolReference): void {
    // Just the two codes are stored, whatever else the symbol object may carry. Nobody waits for
    // the cache.
    void this.cacheService.put({ token: 'SelectedSymbol', data: { exchangeCode, symbolCode } });
  }

  /** For a user who comes back from a partner's payment page. */
  private showDepositResult(): void {
    const { isUserRedirected, isSuccessTransaction } = this.userState;
    if (!isUserRedirected) return;
    // Cleared as soon as both values have been taken and before they are judged, so an unclear
    // result is not looked at again either.
    Object.assign(this.userState, { isUserRedirected: null, isSuccessTransaction: null });
    // 'FALSE' becomes 'false' and shows the failure; 'pending' and a missing value, which becomes
    // an empty string, end the method below without a message.
    const told = isSuccessTransaction?.toLowerCase() ?? '';
    const isGood = told === 'true';
    // What nobody has called one or the other stands in the list of requests.
    if (!isGood && !['false', 'fail'].includes(told)) return;
    const { DEPOSIT_SUCCESS, DEPOSIT_FAIL } = this.texts;
    this.showSnackBarWithCustomDuration(
      isGood ? DEPOSIT_SUCCESS : DEPOSIT_FAIL,
      isGood ? 'snack-success' : 'snack-fail',
      TimeIntervals.FiveSeconds,
    );
  }

  private listenForAdminMessages(): Subscription {
    return this.notificationService.listen(NotificationTypes.AdminMessage, message => {
      // Without a loader for the messages there would be nothing to open for a customer who wants
      // to see them, so he is not asked.
      if (message && WidgetTypes.AdminMessages in this.viewLoaders) void this.offerAdminMessages();
    });
  }

  /** He reads at once what it is about: it may be a margin call. */
  private async offerAdminMessages(): Promise<void> {
    const outcome = await this.tradeInquiries.ask(TradeRequests.MessageLog, lastDay(this.clock.now()));
    if (!outcome) return; // he has left meanwhile
    const language = this.localizationService.activeLanguageCode;
    // This relies on readMessages giving the newest message first. With any outcome but an answer,
    // or with an empty log, newest is undefined and the general texts take over.
    const [newest] = outcome.kind === 'answered' ? readMessages(outcome.data, language) : [];
    const { NEW_MESSAGE, NEW_MESSAGE_RECEIVED, VIEW, CLOSE } = this.texts;
    const title = newest?.messageSubject ?? NEW_MESSAGE;
    const content = newest ? openingOf(newest) : NEW_MESSAGE_RECEIVED;
    // The frame waits here until the customer has chosen; the messages open only if he wants to
    // view them.
    const isWanted = await this.dialog.ask({ title, content, btnLabel1: VIEW, btnLabel2: CLOSE });
    if (isWanted) await this.frameActions.openAdminMessages();
  }
}
