import { Component, ElementRef, Injector, computed, inject, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { arabicNumbersToEnglish } from '@app/core/formatting/values';
import { BondProfileEntity } from '@app/stores/market-data/profiles/bond-profile-entity';
import { Change } from '@app/stores/trading/submission/change';
import { readTypedNumber } from '@app/stores/trading/tickets/typed-number';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { leadToWrongField } from '@app/widget-framework/shared-controls/first-wrong-field';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';

const LONGEST_MESSAGE = 1000;
const LONGEST_NUMBER = 12;

const nothingAsked = {
  tickerContent: '',
  isinContent: '',
  actionContent: '',
  priceContent: '',
  notionalContent: '',
  messageContent: '',
};
type Inquiry = typeof nothingAsked;
type InquiryField = keyof Inquiry;

/** A question about a bond to those who deal in it. It stays as typed until the brokerage has taken it. */
@Component({
  selector: 'app-fixed-income-inquiry',
  imports: [ChoiceFieldComponent, FIELD],
  templateUrl: './fixed-income-inquiry.component.html',
  styleUrl: './fixed-income-inquiry.component.scss',
})
export class FixedIncomeInquiryComponent extends BaseWidgetComponent {
  declare readonly popupData: { readonly storeObj?: BondProfileEntity } | undefined;

  private readonly change = new Change({ accepted: 'INQUIRY_SUCCESS_MESSAGE', refused: 'UN_KNOWN_ERROR' });
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  protected readonly isSending = this.change.isSending;
  protected readonly inquiryModel = signal(this.formInit());
  protected readonly isChecked = signal(false);
  protected readonly longestMessage = LONGEST_MESSAGE;
  protected readonly actions = computed(() =>
    (['BUY', 'SELL'] as const).map(value => ({ value, viewValue: this.texts[value] })),
  );
  protected readonly remaining = computed(() => LONGEST_MESSAGE - this.inquiryModel().messageContent.length);

  protected type(field: InquiryField, text: string): void {
    this.inquiryModel.update(model => ({ ...model, [field]: text }));
  }

  /** Undefined for what can be sent, and until he wants to send it. */
  protected problemOf(field: 'priceContent' | 'notionalContent'): string | undefined {
    return this.isChecked() && !isNumberOrEmpty(this.inquiryModel()[field]) ? this.texts.NOT_A_NUMBER : undefined;
  }

  protected async onClickSend(): Promise<void> {
    const inquiry = this.inquiryModel();
    this.isChecked.set(true);
    if (!isNumberOrEmpty(inquiry.priceContent) || !isNumberOrEmpty(inquiry.notionalContent)) {
      leadToWrongField(() => this.element, this.injector);
      return;
    }
    if (!Object.values(inquiry).some(text => text.trim())) {
      this.showSnackBar(this.texts.INQUIRY_TEXT_MISSING, 'snack-fail');
      return;
    }
    const outcome = await this.change.send(TradeRequests.SendFixedIncomeInquiry, inWireDigits(inquiry));
    if (outcome?.kind === 'accepted') this.closeComponent();
  }

  private formInit(): Inquiry {
    const { bondName = '', isin = '', lastPercentage, minInvest } = this.popupData?.storeObj ?? {};
    return {
      ...nothingAsked,
      tickerContent: bondName,
      isinContent: isin,
      priceContent: lastPercentage ? String(lastPercentage) : '',
      notionalContent: minInvest ? String(minInvest) : '',
    };
  }
}

/** All but the message, which people read as he wrote it. */
function inWireDigits(inquiry: Inquiry): Inquiry {
  const fields = Object.entries(inquiry).map(([name, text]) => [name, arabicNumbersToEnglish(text)]);
  return { ...(Object.fromEntries(fields) as Inquiry), messageContent: inquiry.messageContent };
}

function isNumberOrEmpty(text: string): boolean {
  if (!text.trim()) return true;
  return text.trim().length <= LONGEST_NUMBER && readTypedNumber(text) !== undefined;
}
