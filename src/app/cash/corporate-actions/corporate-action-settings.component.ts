/*
 * Shows two groups of boxes, for the times and the ways of a notice, and keeps what is ticked in
 * one signal for each group. Loading fills both from the answer of the brokerage, ticking replaces
 * one list, and saving sends the two together. A save that was accepted closes the dialog; after
 * another outcome the lists are loaded again.
 */
import { Component, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import {
  NotificationDeliveryChannel as Channel,
  NotificationDeliveryChannelText as ChannelText,
  NotificationPeriod as Period,
  NotificationPeriodText as PeriodText,
} from '@protocol/codes/corporate-actions';
import { TradeRequests } from '@protocol/trade/requests';
import { Change, settledChange } from '@app/stores/trading/submission/change';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { shownState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';

/** When the customer hears of what companies are about to do, and in which ways. */
@Component({
  selector: 'app-corporate-action-settings',
  imports: [DataStateComponent, MatButton, MatCheckbox],
  templateUrl: './corporate-action-settings.component.html',
  styleUrl: './corporate-action-settings.component.scss',
  host: { '[class.dialog__body]': '!!dialogPlace.dialogRef' },
})
export class CorporateActionSettingsComponent extends BaseWidgetComponent {
  private readonly change = new Change({
    accepted: 'SAVED_SUCCESSFULLY',
    refused: 'SAVED_FILURE',
    status: 'notificationConfigResponseStatus',
  });
  protected readonly inquiry = new LatestInquiry();
  /**
   * The template can reach members of the class but not imports, so the function is passed on as a
   * member.
   */
  protected readonly shownState = shownState;

  protected readonly timeIntervals = [
    { value: Period.AsItsRecieved, label: PeriodText.AsItsRecieved },
    { value: Period.SameDay, label: PeriodText.SameDay },
    { value: Period.OneDay, label: PeriodText.OneDay },
    { value: Period.OneWeek, label: PeriodText.OneWeek },
  ];
  protected readonly notificationTypes = [
    { value: Channel.Popup, label: ChannelText.Popup },
    { value: Channel.MobilePushNotifications, label: ChannelText.MobilePushNotifications },
    { value: Channel.Email, label: ChannelText.Email },
  ];
  readonly selectedTimeIntervals = signal<readonly Period[]>([]);
  readonly selectedNotificationTypes = signal<readonly Channel[]>([]);
  /**
   * The same signal that stops a second save is offered for disabling the buttons, so the two
   * cannot disagree.
   */
  readonly disableBtns = this.change.isSending;

  protected override onInit(): void {
    void this.load();
  }

  async load(): Promise<void> {
    const answer = await this.inquiry.ask(TradeRequests.CorporateActionsNotifications);
    // Without an answer the ticks stay as they are.
    if (!answer) return;
    const { notificationScheduleList: periods, notificationChannelsList: channels } = answer;
    // Both lists count or neither: if one is missing, the other is dropped too, and no box is
    // ticked.
    const areThere = Array.isArray(periods) && Array.isArray(channels);
    // `includes` compares strictly, so a code that arrives as the text "2" would not match the
    // number 2 of its box.
    this.selectedTimeIntervals.set(areThere ? periods.map(Number) : []);
    this.selectedNotificationTypes.set(areThere ? channels.map(Number) : []);
  }

  onSelectTimeInterval(period: Period): void {
    this.selectedTimeIntervals.update(periods => toggled(periods, period));
  }

  onSelectNotificationType(channel: Channel): void {
    this.selectedNotificationTypes.update(channels => toggled(channels, channel));
  }

  async save(): Promise<void> {
    if (this.disableBtns()) return;
    // The whole of both lists is sent, not the difference, so unticking works by leaving a value
    // out.
    const outcome = await this.change.send(
      TradeRequests.SaveCANotificationConfiguration,
      this.selectedTimeIntervals(),
      this.selectedNotificationTypes(),
    );
    if (outcome?.kind === 'accepted') this.closeDialog();
    else if (outcome) await this.load(); // the boxes show what holds
    // The load above may have been answered before a late save took effect. So the late answer is
    // awaited, and if `settledChange` reports success the lists are read once more.
    if (outcome?.kind === 'unknown' && (await settledChange(outcome))) await this.load();
  }
}

function toggled<Value>(values: readonly Value[], value: Value): readonly Value[] {
  // A new list comes back each time, because a signal given the same array would not notify. From
  // [1, 2], toggling 2 gives [1] and toggling 3 gives [1, 2, 3].
  return values.includes(value) ? values.filter(other => other !== value) : [...values, value];
}
