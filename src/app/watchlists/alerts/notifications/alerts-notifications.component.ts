/*
 * Shows one page of notifications for a chosen alert type, from either the new or the seen list,
 * and keeps a total for both. Choosing a type, a list or a page sends a request to the store. The
 * answer comes back through the store's stream, not from that call, and take sorts what arrives
 * into acknowledgements, list answers and news of a fresh notification. The stream must therefore
 * be subscribed to before the first request. Rows, labels and page links are computed from the
 * signals that those answers set.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { skip } from 'rxjs';
import { AlertTypeCode } from '@protocol/codes/alerts';
import { FrameBatch } from '@app/core/live/frame-batch';
import { criterionList } from '@app/stores/market-data/alerts/alert-criteria';
import { AlertNotificationEntity } from '@app/stores/market-data/alerts/alert-entity';
import { AlertsDataStore, NotificationsState } from '@app/stores/market-data/alerts/alerts-data-store';
import { AlertWindows } from '@app/widget-framework/alert-windows/alert-windows.service';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { listPages } from '@app/widget-framework/shared-controls/pagination';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { sameRows } from '../same-rows';

interface NotificationRow {
  readonly displayData: readonly string[];
  readonly notificationObj: AlertNotificationEntity;
}

const PAGE_SIZE = 9;

/** What the customer's alerts have told him: the new ones, and those that he has opened. */
@Component({
  selector: 'app-alerts-notifications',
  imports: [ChoiceFieldComponent, DataStateComponent, PagerComponent, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './alerts-notifications.component.html',
  styleUrl: './alerts-notifications.component.scss',
})
export class AlertsNotificationsComponent extends BaseWidgetComponent {
  /** The customer has chosen one, to read it or to look at what it is about. */
  readonly opened = output<AlertNotificationEntity>();

  private readonly alertDataStore = inject(AlertsDataStore);
  private readonly frameBatch = inject(FrameBatch);
  protected readonly alertWindows = inject(AlertWindows);

  protected readonly types = computed(() => [
    { value: AlertTypeCode.All, viewValue: this.texts.ALL },
    ...criterionList.map(({ code, lanKey }) => ({ value: code, viewValue: this.texts[lanKey] })),
  ]);
  /** A push message leads to the kind of alerts to which it belongs. */
  protected readonly selectedDropDownOption = signal(
    (this.route.snapshot.data['alertType'] as AlertTypeCode | undefined) ?? AlertTypeCode.All,
  );
  protected readonly isNew = signal(true);
  /** Undefined until the back end has said how many there are. */
  protected readonly newCount = signal<number | undefined>(undefined);
  protected readonly seenCount = signal<number | undefined>(undefined);
  protected readonly lists = computed(() => [
    { value: true, viewValue: withCount(this.texts.NEW, this.newCount()) },
    { value: false, viewValue: withCount(this.texts.SEEN, this.seenCount()) },
  ]);
  /**
   * Replaced as a whole when an answer comes; mark changes an entity inside it without setting the
   * signal.
   */
  private readonly notifications = signal<readonly AlertNotificationEntity[]>([]);
  /** In the language of the user, with the names of symbols as soon as they are known. */
  protected readonly rows = computed(() => this.notifications().map(each => this.rowOf(each)), { equal: sameRows });
  protected readonly state = signal<DataState>('awaited');
  private readonly currentPage = signal(1);
  /**
   * The total is that of the list on show and stays undefined until known, so the number of rows
   * at hand is passed along with it.
   */
  protected readonly pagination = computed(() =>
    listPages(
      this.currentPage(),
      PAGE_SIZE,
      this.isNew() ? this.newCount() : this.seenCount(),
      this.notifications().length,
    ),
  );
  /** Notifications whose opening is on its way to the back end. */
  private readonly opening = new Set<string>();

  protected override onViewAppear(): void {
    // What the store has told before belongs to another list.
    this.untilHidden(
      this.alertDataStore.$dataLoaded.pipe(skip(1)).subscribe(update => {
        this.take(update);
      }),
    );
    // Has to follow the subscription, so that the answers to its two requests are heard. It keeps
    // the chosen type but starts again with the first page of the new list.
    this.onSelectDropDownChange(this.selectedDropDownOption());
  }

  protected onSelectDropDownChange(type: AlertTypeCode): void {
    this.selectedDropDownOption.set(type);
    this.alertDataStore.setDropDownOption(type);
    // Both totals belong to the type chosen before; undefined takes the numbers off the labels
    // until the answers for this type arrive.
    this.newCount.set(undefined);
    this.seenCount.set(undefined);
    this.show(true);
    this.countOthers();
  }

  protected show(isNew: boolean): void {
    this.isNew.set(isNew);
    // load leaves the rows in place while it waits, as when turning a page. Here they belong to
    // another list or type, so they go first.
    this.notifications.set([]);
    this.load(1);
  }

  protected load(page = this.currentPage()): void {
    this.currentPage.set(page);
    this.state.set('awaited');
    this.request(!this.isNew(), page);
  }

  protected loadAgain(): void {
    this.load();
    this.countOthers();
  }

  /** The customer has read it. */
  protected async sendAcknowledgementRequest({ notificationObj }: NotificationRow): Promise<void> {
    // Comes before the checks below, so that a notification read long ago can still be opened.
    this.opened.emit(notificationObj);
    const { notificationId, acknowledged } = notificationObj;
    // The set stops a second click from sending the same request while the first is on its way,
    // since acknowledged turns true only once the store has reported success.
    if (!notificationId || acknowledged || this.opening.has(notificationId)) return;
    this.opening.add(notificationId);
    const outcome = await this.alertDataStore.acknowledge(notificationId);
    this.opening.delete(notificationId);
    // Just a refusal is handled here. Success arrives through the stream, where mark moves the
    // counts.
    if (outcome?.kind === 'refused') this.showSnackBar(outcome.reason, 'snack-fail');
  }

  /** The list that isn't shown is asked for its number alone. */
  private countOthers(): void {
    // Passing isNew as isSeen picks the opposite list: while the new ones are shown it is true, so
    // the seen ones are asked for. Page 1 will do, because takeList uses nothing but the total of
    // this answer.
    this.request(this.isNew(), 1);
  }

  private request(isSeen: boolean, pageIndex: number): void {
    const alertType = this.selectedDropDownOption();
    this.alertDataStore.requestAlertsList({
      isNotificationList: true,
      isSeen,
      alertType,
      noOfRows: PAGE_SIZE,
      pageIndex,
    });
  }

  /**
   * One update is handled as one kind, acknowledgement first. A fresh notification carries no row
   * that is used here; it makes the current page and the other total load again.
   */
  private take({ responseData = {}, ...list }: NotificationsState): void {
    if (responseData.isAcknowledgementSuccess) this.mark(responseData.notoficationId);
    else if (responseData.isSeenTriggeredData) this.takeList(list);
    else if (responseData.isNewNotification) this.loadAgain();
  }

  private takeList({ token = '', paginationData, failure }: NotificationsState): void {
    // The end of the token tells which list has answered, as answers for both come through the
    // same stream.
    const isSeen = token.endsWith('~true');
    // Runs for the hidden list too, whose label needs its number. A failure leaves the earlier
    // total standing.
    if (!failure) (isSeen ? this.seenCount : this.newCount).set(paginationData?.totalElements);
    // Equal flags mean that the hidden list has answered: with the new list shown, isNew is true,
    // and so is isSeen for an answer about seen ones. Its rows must not replace those on show.
    if (isSeen === this.isNew()) return;
    const notifications = failure ? [] : this.alertDataStore.getNotificationList(isSeen);
    // A page can run empty when its last notifications have moved to the other list. If page 3
    // comes back without rows, page 2 is requested, and so on down to page 1, where an empty
    // answer means that there are none.
    if (!failure && !notifications.length && this.currentPage() > 1) {
      this.load(this.currentPage() - 1);
      return;
    }
    this.state.set(failure ?? (notifications.length ? 'there' : 'none'));
    this.notifications.set(notifications);
  }

  private rowOf(notificationObj: AlertNotificationEntity): NotificationRow {
    return { displayData: this.alertDataStore.describe(null, notificationObj) ?? [], notificationObj };
  }

  private mark(id: string | undefined): void {
    const notification = this.notifications().find(({ notificationId }) => notificationId === id);
    // Without this check a repeated report of the same acknowledgement would move the counts
    // twice.
    if (!notification || notification.acknowledged) return;
    notification.acknowledged = true;
    this.frameBatch.add(notification);
    // One notification moves from one total to the other: 5 new and 2 seen become 4 and 3. It
    // stays among the rows until the list is loaded again. A total not yet known stays unknown.
    this.seenCount.update(count => (count === undefined ? undefined : count + 1));
    this.newCount.update(count => (count === undefined ? undefined : count - 1));
  }
}

/**
 * Zero is a known count and is written, as in "New (0)"; undefined leaves the text bare.
 */
function withCount(text: string, count: number | undefined): string {
  return count === undefined ? text : `${text} (${count})`;
}
