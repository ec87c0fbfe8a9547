import { Component, inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { UserSettings } from '@app/config/user-settings';
import { writeDate } from '@app/core/formatting/date-pattern';
import { CLOCK } from '@app/core/platform/browser';
import { FormatDatePipe } from '@app/stores/formatting/price-pipes';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { partInLanguage } from './message-parts';

interface AdminMessage {
  readonly messageSubject?: string;
  readonly messageLog?: string;
  /** "YYYYMMDDHHmmss" in UTC. */
  readonly date: string;
}

const REQUEST_TIME = 'YYYYMMDDHHmmss';

/** What the administrators of the institution have written to the user since yesterday. */
@Component({
  selector: 'app-admin-messages',
  imports: [DataStateComponent, FormatDatePipe, WIDGET_FRAME],
  templateUrl: './admin-messages.component.html',
  styleUrl: './admin-messages.component.scss',
})
export class AdminMessagesComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);

  protected readonly dateFormat = UserSettings.dateTime.defaultDateTimeFormat;
  /** The newest first; undefined until they have arrived. */
  protected readonly messages = signal<readonly AdminMessage[] | undefined>(undefined);
  protected readonly selectedMessage = signal<AdminMessage | undefined>(undefined);
  protected readonly inquiry = new LatestInquiry();

  protected override onInit(): void {
    void this.sendRequest();
  }

  protected onSelectMessage(message: AdminMessage): void {
    this.selectedMessage.set(message);
  }

  protected async sendRequest(): Promise<void> {
    const endDate = new Date(this.clock.now());
    const startDate = new Date(endDate);
    startDate.setDate(startDate.getDate() - 1);
    const answer = await this.inquiry.ask(TradeRequests.MessageLog, {
      fromDate: writeDate(startDate.getTime(), REQUEST_TIME),
      toDate: writeDate(endDate.getTime(), REQUEST_TIME),
    });
    if (answer) this.showMessages(answer['messageLog']);
  }

  private showMessages(list: unknown): void {
    const messages = Array.isArray(list) ? (list as readonly AdminMessage[]).toReversed() : [];
    this.messages.set(messages.map(message => this.seperateMessageFromLanguage(message)));
    this.selectedMessage.set(this.messages()?.[0]);
  }

  private seperateMessageFromLanguage(message: AdminMessage): AdminMessage {
    const isArabic = this.localizationService.activeLanguageCode === 'AR';
    return {
      ...message,
      messageSubject: partInLanguage(message.messageSubject ?? '', isArabic),
      messageLog: partInLanguage(message.messageLog ?? '', isArabic),
    };
  }
}
