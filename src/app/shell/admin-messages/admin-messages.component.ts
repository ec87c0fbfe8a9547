import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, timer } from 'rxjs';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { AdminServiceResponseTypes } from '@protocol/trade/response-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserSettings } from '@app/config/user-settings';
import { TradeBackends } from '@app/constants/connections';
import { writeDate } from '@app/core/formatting/date-pattern';
import { CLOCK } from '@app/core/platform/browser';
import { isResponse } from '@app/core/trade/trade-response';
import { TradeService } from '@app/core/trade/trade.service';
import { FormatDatePipe } from '@app/stores/formatting/price-pipes';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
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
  imports: [FormatDatePipe, NoDataAvailableComponent, WIDGET_FRAME],
  templateUrl: './admin-messages.component.html',
  styleUrl: './admin-messages.component.scss',
})
export class AdminMessagesComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly tradeService = inject(TradeService);
  private readonly tradeStreamResponseHandler = inject(TradeStreamingResponseHandler);

  protected readonly dateFormat = UserSettings.dateTime.defaultDateTimeFormat;
  /** The newest first; undefined until they have arrived. */
  protected readonly messages = signal<readonly AdminMessage[] | undefined>(undefined);
  protected readonly selectedMessage = signal<AdminMessage | undefined>(undefined);

  constructor() {
    super();
    this.tradeStreamResponseHandler
      .getTradeResponseStream()
      .pipe(
        filter(response => isResponse(response, TradeMetaGroups.AdminService, AdminServiceResponseTypes.MessageLog)),
        takeUntilDestroyed(),
      )
      .subscribe(({ data }) => {
        this.showMessages(data['messageLog']);
      });
    timer(TimeIntervals.FifteenSeconds)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.endSpinner();
      });
  }

  protected override onInit(): void {
    this.startSpinner();
    this.sendRequest();
  }

  protected onSelectMessage(message: AdminMessage): void {
    this.selectedMessage.set(message);
  }

  private sendRequest(): void {
    const endDate = new Date(this.clock.now());
    const startDate = new Date(endDate);
    startDate.setDate(startDate.getDate() - 1);
    this.tradeService.sendToTrade(TradeRequests.MessageLog, TradeBackends.TRS, {
      fromDate: writeDate(startDate.getTime(), REQUEST_TIME),
      toDate: writeDate(endDate.getTime(), REQUEST_TIME),
    });
  }

  private showMessages(list: unknown): void {
    this.endSpinner();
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
