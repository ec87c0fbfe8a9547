import { Component, computed, inject, signal } from '@angular/core';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { ContactPreference, FeedbackType } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';

const { BugOrIssue, General, Suggestions } = FeedbackType;
const { Email, NotRequired, PhoneCall } = ContactPreference;

/** A message to the brokerage. It stays here until the brokerage has taken it. */
@Component({
  selector: 'app-help-support-inquiry',
  imports: [MatRadioButton, MatRadioGroup],
  templateUrl: './help-support-inquiry.component.html',
  styleUrl: './help-support-inquiry.component.scss',
})
export class HelpSupportInquiryComponent extends BaseWidgetComponent {
  private readonly tradeInquiries = inject(TradeInquiries);

  protected readonly isSending = signal(false);
  protected readonly inquiryType = signal(General);
  protected readonly inquiryChannel = signal(Email);
  protected readonly messageContent = signal('');

  protected readonly kinds = computed(() =>
    [General, BugOrIssue, Suggestions].map(value => ({ value, text: this.textOf('INQUIRY_MESSAGE_TYPE_', value) })),
  );
  protected readonly channels = computed(() =>
    [Email, PhoneCall, NotRequired].map(value => ({ value, text: this.textOf('INQUIRY_RESPONSE_TYPE_', value) })),
  );

  protected async onClickSend(): Promise<void> {
    if (this.isSending()) return;
    const messageContent = this.messageContent().trim();
    if (!messageContent) {
      this.showSnackBar(this.texts.INQUIRY_TEXT_MISSING, 'snack-fail');
      return;
    }
    this.isSending.set(true);
    const inquiry = { inquiryType: this.inquiryType(), inquiryChannel: this.inquiryChannel(), messageContent };
    const outcome = await this.tradeInquiries.ask(TradeRequests.SendInquiry, inquiry);
    this.isSending.set(false);
    if (outcome?.kind === 'answered') {
      this.showSnackBar(this.texts.INQUIRY_SENT, 'snack-success');
      this.messageContent.set(''); // a page may have nothing to close to
      this.closeComponent();
    } else if (outcome) this.showSnackBar(outcome.reason, outcome.kind === 'silent' ? 'snack-warning' : 'snack-fail');
  }

  private textOf(prefix: string, value: number): string {
    return this.texts[prefix + getLocalizationKeySuffix(value)] ?? '';
  }
}
