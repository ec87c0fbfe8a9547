/*
 * Collects a message, its kind and the wished way of answering, and sends them to the brokerage as
 * one inquiry. The three signals hold the form, and a Change does the sending and tells whether it
 * is under way. Only an accepted inquiry empties the message and closes the component; otherwise
 * the text remains for another try.
 */
import { Component, computed, signal } from '@angular/core';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { ContactPreference, FeedbackType } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { Change } from '@app/stores/trading/submission/change';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { TextDirective } from '@app/widget-framework/shared-controls/field.component';

const { BugOrIssue, General, Suggestions } = FeedbackType;
const { Email, NotRequired, PhoneCall } = ContactPreference;

/** A message to the brokerage. It stays here until the brokerage has taken it. */
@Component({
  selector: 'app-help-support-inquiry',
  imports: [MatRadioButton, MatRadioGroup, TextDirective],
  templateUrl: './help-support-inquiry.component.html',
  styleUrl: './help-support-inquiry.component.scss',
})
export class HelpSupportInquiryComponent extends BaseWidgetComponent {
  private readonly change = new Change({ accepted: 'INQUIRY_SENT', refused: 'INQUIRY_NOT_SENT' });
  /**
   * The same signal serves the template and the check in onClickSend, so the two can't disagree.
   */
  protected readonly isSending = this.change.isSending;
  protected readonly inquiryType = signal(General);
  protected readonly inquiryChannel = signal(Email);
  protected readonly messageContent = signal('');

  /**
   * The options keep the order given here, and the first one, General, is also the one selected at
   * the start.
   */
  protected readonly kinds = computed(() =>
    [General, BugOrIssue, Suggestions].map(value => ({ value, text: this.textOf('INQUIRY_MESSAGE_TYPE_', value) })),
  );
  protected readonly channels = computed(() =>
    [Email, PhoneCall, NotRequired].map(value => ({ value, text: this.textOf('INQUIRY_RESPONSE_TYPE_', value) })),
  );

  protected async onClickSend(): Promise<void> {
    // A second click during sending would otherwise send the inquiry twice.
    if (this.isSending()) return;
    // Trimmed before the check, so a message of spaces alone counts as missing, and the trimmed
    // text is what gets sent.
    const messageContent = this.messageContent().trim();
    if (!messageContent) {
      this.showSnackBar(this.texts.INQUIRY_TEXT_MISSING, 'snack-fail');
      return;
    }
    const inquiry = { inquiryType: this.inquiryType(), inquiryChannel: this.inquiryChannel(), messageContent };
    const outcome = await this.change.send(TradeRequests.SendInquiry, inquiry);
    // A refusal, an unknown outcome and no outcome at all end here with the form untouched.
    if (outcome?.kind !== 'accepted') return;
    this.messageContent.set(''); // a page may have nothing to close to
    this.closeComponent();
  }

  /**
   * The key is the prefix followed by a suffix made from the code, so each new kind or channel
   * needs a text under such a key. A missing text gives an empty label instead of undefined.
   */
  private textOf(prefix: string, value: number): string {
    return this.texts[prefix + getLocalizationKeySuffix(value)] ?? '';
  }
}
