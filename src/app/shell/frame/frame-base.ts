import { DestroyRef, Directive, computed, effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Subscription, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ConnectionStatusMonitorService } from '@app/core/connections/connection-status-monitor.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { SnackBarHost } from '@app/widget-framework/snack-bar/snack-bar-host.service';
import { SymbolPopups } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { PostLoginPopupsBase } from '../popups/post-login-popups-base';
import { FrameActions } from './frame-actions.service';
import { TabIcon } from './tab-icon.service';

/** What the frames around the pages of a logged-in user have in common, whatever they look like. */
@Directive({ host: { '(document:keydown)': 'hotKeys($event)' } })
export abstract class FrameBase extends PostLoginPopupsBase {
  private readonly initialization = toSignal(this.userState.getAppInitializeStatus(), { requireSync: true });

  protected readonly frameActions = inject(FrameActions);
  protected readonly symbolPopups = inject(SymbolPopups);

  /** Everything that the pages rely on has arrived. */
  protected readonly appReady = computed(() => this.initialization().appInitCompleted);
  protected readonly connection = toSignal(inject(ConnectionStatusMonitorService).status());

  constructor() {
    super();
    const listening = [inject(SnackBarHost).listen(), inject(TabIcon).follow(), this.listenForAdminMessages()];
    inject(DestroyRef).onDestroy(() => {
      for (const subscription of listening) subscription.unsubscribe();
    });
    timer(TimeIntervals.TwoSeconds)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.showDepositResult();
      });
    effect(() => {
      const { defaultSymbol } = this.userState;
      untracked(() => {
        if (defaultSymbol) this.keepForNextLogin(defaultSymbol);
      });
    });
    const readiness = effect(() => {
      if (!this.appReady()) return;
      readiness.destroy();
      untracked(() => {
        this.executeOnAppReady();
      });
    });
  }

  protected abstract hotKeys(event: Event): void;

  /** Frames that do more then call this too. */
  protected executeOnAppReady(): void {
    this.showPostLoginPopups();
    void this.frameActions.announceReleaseNotes();
  }

  private keepForNextLogin({ exchangeCode, symbolCode }: SymbolReference): void {
    void this.cacheService.put({ token: 'SelectedSymbol', data: { exchangeCode, symbolCode } });
  }

  /** For a user who comes back from a partner's payment page. */
  private showDepositResult(): void {
    const { isUserRedirected, isSuccessTransaction } = this.userState;
    if (!isUserRedirected) return;
    Object.assign(this.userState, { isUserRedirected: null, isSuccessTransaction: null });
    const { DEPOSIT_SUCCESS, DEPOSIT_FAIL } = this.texts;
    const [message, panelClass] =
      isSuccessTransaction === 'true'
        ? ([DEPOSIT_SUCCESS, 'snack-success'] as const)
        : ([DEPOSIT_FAIL, 'snack-fail'] as const);
    this.showSnackBarWithCustomDuration(message, panelClass, TimeIntervals.FiveSeconds);
  }

  private listenForAdminMessages(): Subscription {
    return this.notificationService.listen(NotificationTypes.AdminMessage, message => {
      if (message && WidgetTypes.AdminMessages in this.viewLoaders) void this.offerAdminMessages();
    });
  }

  private async offerAdminMessages(): Promise<void> {
    const { NEW_MESSAGE: title, NEW_MESSAGE_RECEIVED: content, VIEW, CLOSE } = this.texts;
    const isWanted = await this.dialog.ask({ title, content, btnLabel1: VIEW, btnLabel2: CLOSE });
    if (isWanted) await this.frameActions.openAdminMessages();
  }
}
