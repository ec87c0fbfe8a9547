import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import {
  NotificationDeliveryChannel as Channel,
  NotificationDeliveryChannelText as ChannelText,
  NotificationPeriod as Period,
  NotificationPeriodText as PeriodText,
} from '@protocol/codes/corporate-actions';
import { ResponseStatus } from '@protocol/codes/connections';
import { TradeRequests } from '@protocol/trade/requests';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { InquiryAnswer, TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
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
  private readonly tradeInquiries = inject(TradeInquiries);
  protected readonly inquiry = new LatestInquiry();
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
  readonly disableBtns = signal(false);

  protected override onInit(): void {
    void this.load();
  }

  async load(): Promise<void> {
    const answer = await this.inquiry.ask(TradeRequests.CorporateActionsNotifications);
    if (!answer) return;
    const { notificationScheduleList: periods, notificationChannelsList: channels } = answer;
    const areThere = Array.isArray(periods) && Array.isArray(channels);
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
    this.disableBtns.set(true);
    const outcome = await this.tradeInquiries.ask(
      TradeRequests.SaveCANotificationConfiguration,
      this.selectedTimeIntervals(),
      this.selectedNotificationTypes(),
    );
    this.disableBtns.set(false);
    if (!outcome) return;
    if (outcome.kind === 'silent') {
      this.showSnackBar(outcome.reason, 'snack-warning');
      void outcome.late.then(async answer => {
        if (answer && this.tell(answer)) await this.load();
      });
    } else if (this.tell(outcome)) {
      this.closeDialog();
      return;
    }
    await this.load(); // the boxes show what holds
  }

  private tell({ kind, data }: InquiryAnswer): boolean {
    const status = Number(data['notificationConfigResponseStatus']);
    const isSaved = kind === 'answered' && status === Number(ResponseStatus.Success);
    if (isSaved) this.showSnackBar(this.texts.SAVED_SUCCESSFULLY, 'snack-success');
    else this.showSnackBar(this.texts.SAVED_FILURE, 'snack-fail');
    return isSaved;
  }
}

function toggled<Value>(values: readonly Value[], value: Value): readonly Value[] {
  return values.includes(value) ? values.filter(other => other !== value) : [...values, value];
}
