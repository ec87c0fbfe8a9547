/*
 * Asks for type, status and the subscriber's details, the same fields for persons and
 * organisations. Type and status are checked against the account as soon as they are given, and a
 * contradiction shows the refusal and keeps the base class from signing. The remaining answers are
 * sent and recalled through the answer names, with one correction on recall for the telephone
 * number.
 */
import { Component, computed } from '@angular/core';
import { textOf } from '@protocol/json';
import { TradeRecord } from '@protocol/trade/data';
import { AgreementField, AnswerRecord } from './agreement-answers';
import { AgreementFrameComponent } from './agreement-frame.component';
import { AgreementSupportContactComponent } from './agreement-support-contact.component';
import { customerTypeField, fitsAccount, statusField } from './customer-types';
import { ExchangeAgreementFormBase } from './exchange-agreement-form-base';

const subscriberFields: readonly AgreementField[] = [
  { name: 'subscriberName', label: 'Name of the subscriber' },
  { name: 'subscriberTitle', label: 'Title or occupation' },
  { name: 'subscriberAddress', label: 'Address' },
  { name: 'subscriberPhone', label: 'Telephone', kind: 'tel' },
  { name: 'subscriberFax', label: 'Fax', kind: 'tel', isOptional: true },
  { name: 'subscriberEmail', label: 'E-mail', kind: 'email' },
  { name: 'copySender', label: 'E-mail for a copy of notices', kind: 'email' },
  { name: 'subscriberSignature', label: 'Signature: your full name' },
];

/** The agreement on the order books of an exchange, and on the prices of options. */
@Component({
  selector: 'app-total-view-agreement',
  imports: [AgreementFrameComponent, AgreementSupportContactComponent],
  template: `
    <app-agreement-frame name="Vendor agreement for market data" [form]="this">
      <p>
        You receive the data of the exchanges named above for your own use. You do not sell, publish or pass them on,
        and let the exchange check on request how you use them. Data may be late, wrong or missing; neither the exchange
        nor those who pass its data on are liable for it. The agreement ends with your subscription.
      </p>
      @if (!eligibleToSubscribeExchange()) {
        <app-agreement-support-contact refusal class="red-text" role="alert" />
      }
    </app-agreement-frame>
  `,
  host: { class: 'agreement' },
})
export class TotalViewAgreementComponent extends ExchangeAgreementFormBase {
  override readonly fields = computed(() => [customerTypeField, statusField, ...subscriberFields]);
  override readonly eligibleToSubscribeExchange = computed(() => {
    // The order matters, because the check takes the type first and the status second. On an
    // account that is neither corporate nor an organization, INDIVIDUAL with '1' is refused, while
    // INDIVIDUAL with no status yet passes. The empty strings only satisfy the type checker, which
    // can't tell that both places are filled.
    const [type, status] = [customerTypeField, statusField].map(({ name }) => this.agreementForm.valueOf(name));
    return fitsAccount(this.userEntity.clientAccountType, type ?? '', status ?? '');
  });
  /**
   * Type and status serve the eligibility check alone and have no entry, so the customer answers
   * them again in each new form.
   */
  protected override readonly answerNames = {
    firstName: 'subscriberName',
    jobTitle: 'subscriberTitle',
    addressLine1: 'subscriberAddress',
    telephoneNum: 'subscriberPhone',
    institutionFax: 'subscriberFax',
    email: 'subscriberEmail',
    copySender: 'copySender',
    subscriberSignature: 'subscriberSignature',
  };

  /** What is sent as his telephone comes back as that of his home. */
  protected override onExchangeSubDataUpdate(record: TradeRecord): AnswerRecord {
    // An empty homeTel falls through to telephoneNum. With '123' in homeTel and '456' in
    // telephoneNum, the form shows '123'.
    const telephoneNum = textOf(record['homeTel']) || record['telephoneNum'];
    // The number is put under the name by which it is sent, where the base class looks for it. The
    // copy leaves the record that was passed in unchanged.
    return super.onExchangeSubDataUpdate({ ...record, telephoneNum });
  }
}
