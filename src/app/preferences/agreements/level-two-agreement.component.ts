/*
 * Asks who subscribes and then shows the fields that suit the answer, for a person or for an
 * organisation. The same answer, and for a person the status too, is checked against the account
 * type; a contradiction shows the refusal and keeps the base class from signing. Validation,
 * sending and recalling are left to the base class, which works from the fields and the answer
 * names given here.
 */
import { Component, computed } from '@angular/core';
import { AgreementField } from './agreement-answers';
import { AgreementFrameComponent } from './agreement-frame.component';
import { AgreementSupportContactComponent } from './agreement-support-contact.component';
import { INDIVIDUAL, ORGANISATION, customerTypeField, fitsAccount, statusField } from './customer-types';
import { ExchangeAgreementFormBase } from './exchange-agreement-form-base';

const [NAME, SIGNATURE] = ['userName', 'individualSignature'];

const individualFields: readonly AgreementField[] = [
  statusField,
  { name: NAME, label: 'Your full name', kind: 'name' },
  { name: SIGNATURE, label: 'Signature: your full name', kind: 'name' },
];
const organisationFields: readonly AgreementField[] = [
  { name: NAME, label: 'Name of the organisation' },
  { name: 'orgRepresentativeTitle', label: 'Title of its representative' },
  { name: SIGNATURE, label: 'Signature: full name of its representative', kind: 'name' },
];

/** The agreement on the order books of all US exchanges, TotalView. */
@Component({
  selector: 'app-level-two-exchange-subscriptions-agreement',
  imports: [AgreementFrameComponent, AgreementSupportContactComponent],
  template: `
    <app-agreement-frame name="Agreement for the order books of the US exchanges" [form]="this">
      <p>
        TotalView shows all orders in the books of NASDAQ, NYSE and AMEX. You use them for your own investments alone,
        and do not sell, publish or pass them on. The exchanges are not liable for data that are late, wrong or missing.
        The agreement ends with your subscription.
      </p>
      @if (!eligibleToSubscribeExchange()) {
        <app-agreement-support-contact refusal class="red-text" role="alert" />
      }
    </app-agreement-frame>
  `,
  host: { class: 'agreement' },
})
export class LevelTwoAgreementComponent extends ExchangeAgreementFormBase {
  private readonly userType = computed(() => this.agreementForm.valueOf(customerTypeField.name));

  override readonly fields = computed(() => {
    // As long as no type is chosen, the lookup finds no list and the type question stands alone.
    const fields = { [INDIVIDUAL]: individualFields, [ORGANISATION]: organisationFields }[this.userType()] ?? [];
    return [customerTypeField, ...fields];
  });
  override readonly eligibleToSubscribeExchange = computed(() => {
    const isAsked = this.userType() === INDIVIDUAL;
    // Only individuals are asked for the status. Should a '0' from before a switch to organisation
    // still be held, it would contradict the expected '1', so it is passed as unanswered.
    const status = isAsked ? this.agreementForm.valueOf(statusField.name) : '';
    return fitsAccount(this.userEntity.clientAccountType, this.userType(), status);
  });
  /**
   * The title of the representative is shown to organisations only, and the base class sends only
   * answers of shown fields, so a person's request has no jobTitle. Type and status have no entry
   * here: they are neither sent nor recalled.
   */
  protected override readonly answerNames = {
    firstName: 'userName',
    jobTitle: 'orgRepresentativeTitle',
    subscriberSignature: 'individualSignature',
  };
}
