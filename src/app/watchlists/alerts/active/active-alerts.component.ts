/*
 * Lists the customer's active alerts page by page and lets him change or delete them. While the
 * widget is shown it listens to the alerts store: an update goes through take, which notes the
 * page, sets the state and fills the alerts from which the rows are computed. Loading only sends a
 * request, and its answer comes back through that subscription, which is why subscribing precedes
 * the first load. Deleting asks the customer first and speaks up only when it has not plainly
 * succeeded.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { AlertTypeCode } from '@protocol/codes/alerts';
import { criterionOf, isKnownAlert } from '@app/stores/market-data/alerts/alert-criteria';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { AlertsDataStore, AlertsListState } from '@app/stores/market-data/alerts/alerts-data-store';
import { VerificationStatus } from '@app/stores/trading/user/contact-verification';
import { EmailVerification } from '@app/stores/trading/user/email-verification';
import { AlertWindows } from '@app/widget-framework/alert-windows/alert-windows.service';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { sameRows } from '../same-rows';
import { activeAlertColumns } from './active-alert-columns';
import { ActiveAlertRow, AlertAction } from './active-alert-row';
import { AlertPages, PAGE_SIZE } from './alert-pages';
import { ChannelIconsComponent } from './channel-icons.component';

/** The alerts of the customer that have yet to go off. */
@Component({
  selector: 'app-active-alerts',
  imports: [
    ChannelIconsComponent,
    DataStateComponent,
    GridComponent,
    IconButtonComponent,
    PagerComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './active-alerts.component.html',
  styleUrl: './active-alerts.component.scss',
})
export class ActiveAlertsComponent extends BaseWidgetComponent {
  declare readonly popupData: { readonly alertType?: AlertTypeCode } | undefined;

  private readonly alertDataStore = inject(AlertsDataStore);
  private readonly alertWindows = inject(AlertWindows);
  private readonly emailVerification = new EmailVerification();
  private readonly pages = new AlertPages();

  protected readonly columns = activeAlertColumns;
  /**
   * The action columns know onRowAction only by its name; the context hands the grid the object
   * that has it.
   */
  protected readonly gridOptions: OwnerOptions<ActiveAlertRow> = { context: { componentParent: this } };
  protected readonly alertId = ({ alertobj }: ActiveAlertRow) => alertobj.alertId;
  private readonly alerts = signal<readonly AlertEntity[]>([]);
  /** In the language of the user, with the names of symbols as soon as they are known. */
  protected readonly rows = computed(() => this.alerts().map(alert => this.getDataInBindFormat(alert)), {
    equal: sameRows,
  });
  /**
   * Goes back to 'awaited' with each request; an answer turns it into 'there', 'none' or the
   * failure itself.
   */
  protected readonly state = signal<DataState>('awaited');
  protected readonly paginationData = this.pages.paginationData;
  /**
   * The popup's type wins over the one in the query parameters, and without either all types are
   * asked for.
   */
  private readonly alertType = computed(
    () =>
      this.popupData?.alertType ?? (this.queryParams['alertType'] as AlertTypeCode | undefined) ?? AlertTypeCode.All,
  );
  /**
   * Ids of alerts whose deletion is on its way to the back end.
   */
  private readonly deleting = new Set<string>();

  protected override onViewAppear(): void {
    this.untilHidden(
      this.alertDataStore.$activeData.subscribe(update => {
        this.take(update);
      }),
    );
    this.load();
    void this.customerEmailVerificationSTS();
  }

  /**
   * Without an argument the current page is asked for again. The old alerts stay in the signal
   * until the answer replaces them.
   */
  protected load(page = this.paginationData().currentPage): void {
    this.state.set('awaited');
    const alertType = this.alertType();
    // Besides giving the index and the cursor, goTo makes the page the current one, so the pager
    // has moved before the answer is there.
    this.alertDataStore.requestAlertsList({ alertType, noOfRows: PAGE_SIZE, ...this.pages.goTo(page) });
  }

  onRowAction(action: AlertAction, row: ActiveAlertRow): void {
    // Deleting works for an alert of any kind; only one that isKnownAlert accepts can be opened
    // for a change.
    if (action === 'delete') void this.delete(row);
    else if (isKnownAlert(row.alertobj)) this.alertWindows.openEdit(row.alertobj);
    else this.showSnackBar(this.texts.ALERT_NOT_CHANGEABLE, 'snack-warning');
  }

  private async delete({ alertobj, details }: ActiveAlertRow): Promise<void> {
    // The set is looked at first, so that nobody is asked about an alert that is already being
    // deleted.
    if (this.deleting.has(alertobj.alertId) || !(await this.isSure(details.join(' · ')))) return;
    this.deleting.add(alertobj.alertId);
    const outcome = await this.alertDataStore.delete(alertobj);
    this.deleting.delete(alertobj.alertId);
    // No row is taken away here: the list changes only with an update from the store.
    if (!outcome || outcome.kind === 'done') return;
    this.showSnackBar(outcome.reason, outcome.kind === 'unknown' ? 'snack-warning' : 'snack-fail');
  }

  private isSure(content: string): Promise<boolean> {
    const { ALERT_DELETE_CONFIRM: title, DELETE: btnLabel1, BTN_CANCEL: btnLabel2 } = this.texts;
    return this.dialog.ask({ title, content, btnLabel1, btnLabel2 });
  }

  private take({ paginationData, failure }: AlertsListState): void {
    // A failure empties the list but leaves the pages as they were, with their cursors and counts,
    // so the same page can be asked for again.
    const alerts = failure ? [] : this.alertDataStore.getActiveAlertsList();
    const { currentPage } = this.paginationData();
    // When the last alert of page 2 is gone, its empty answer leads to page 1. The first page is
    // never left this way, so an empty one ends as 'none' and the steps back come to an end.
    if (!failure && !alerts.length && currentPage > 1) {
      this.load(currentPage - 1);
      return;
    }
    // This needs the alerts in the order in which they came: the last of them becomes the cursor
    // of the next page, and after the sort below another one would stand there.
    if (!failure) this.pages.take(alerts, paginationData);
    this.state.set(failure ?? (alerts.length ? 'there' : 'none'));
    this.alerts.set(alerts.toSorted((one, other) => other.created - one.created)); // the newest is looked for first
  }

  private getDataInBindFormat(alertobj: AlertEntity): ActiveAlertRow {
    // A kind that criterionOf doesn't know has no name to show, so its type stays empty, as it
    // does for alerts on orders.
    const kind = criterionOf(alertobj.type);
    const isForOrders = alertobj.type === AlertTypeCode.TradingTransactions;
    return {
      alertobj,
      type: kind && !isForOrders ? this.texts[kind.lanKey] : '',
      universe: this.alertDataStore.describeUniverse(alertobj),
      details: this.alertDataStore.describe(alertobj) ?? [],
    };
  }

  /** Mails go out only to an address that is confirmed. */
  private async customerEmailVerificationSTS(): Promise<void> {
    // If the address can't be loaded, the flag in the store keeps what it said before.
    if (!(await this.emailVerification.load())) return;
    this.alertDataStore.isEmailVerified = this.emailVerification.status() === VerificationStatus.Verified;
  }
}
