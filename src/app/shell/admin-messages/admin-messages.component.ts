import { Component, inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { CLOCK } from '@app/core/platform/browser';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AdminMessage, lastDay, readMessages } from './message-log';

/** What the administrators of the institution have written to the user since yesterday. */
@Component({
  selector: 'app-admin-messages',
  imports: [DataStateComponent, WIDGET_FRAME],
  templateUrl: './admin-messages.component.html',
  styleUrl: './admin-messages.component.scss',
})
export class AdminMessagesComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly pageClock = inject(PageClock);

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

  protected writeTime({ date }: AdminMessage): string {
    return this.pageClock.writeTime(date, this.pageClock.exchangeCode);
  }

  protected async sendRequest(): Promise<void> {
    const answer = await this.inquiry.ask(TradeRequests.MessageLog, lastDay(this.clock.now()));
    if (!answer) return;
    this.messages.set(readMessages(answer, this.localizationService.activeLanguageCode));
    this.selectedMessage.set(this.messages()?.[0]);
  }
}
