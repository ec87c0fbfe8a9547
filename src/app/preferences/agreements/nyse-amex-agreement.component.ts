/*
 * Combines personal data, employment data and the eligibility questions in one form. The
 * employment status decides whether the employer fields appear, and the eligibility answers decide
 * whether the base class may sign. Personal and employment answers travel as separate fields of
 * the record, while the questions travel together as one JSON text; the two overrides at the end
 * add that text on sending and unpack it on recall.
 */
import { Component, computed } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { RequestRecord } from '@app/core/trade/request-values';
import { AgreementField, AnswerRecord } from './agreement-answers';
import { AgreementFrameComponent } from './agreement-frame.component';
import { isEligible, questionFields, readQuestionnaire, writeQuestionnaire } from './eligibility-questions';
import { ExchangeAgreementFormBase } from './exchange-agreement-form-base';

const OCCUPATION = 'subscriberOccupation';
/**
 * The position in this list is the code that is sent: 'Self Employed' is '0' and 'Retired' is '2'.
 * Reordering it would change the meaning of saved records and of the working codes below; new
 * entries belong at the end.
 */
const empStatusTypes = ['Self Employed', 'Employed', 'Retired', 'Student', 'Homemaker'];
/** Codes of those who have work to tell of. */
const WORKING = ['0', '1'];

const personalFields: readonly AgreementField[] = [
  { name: 'subscriberFirstName', label: 'First name', kind: 'name' },
  { name: 'subscriberLastName', label: 'Last name', kind: 'name' },
  { name: 'subscriberAddress1', label: 'Address' },
  { name: 'subscriberAddress2', label: 'Address, second line', isOptional: true },
  {
    name: OCCUPATION,
    label: 'Employment status',
    options: empStatusTypes.map((viewValue, code) => ({ value: String(code), viewValue })),
  },
];
/**
 * Required of those who work, since none of them is marked as optional.
 */
const employmentFields: readonly AgreementField[] = [
  { name: 'employerName', label: 'Employer' },
  { name: 'employerStreet', label: 'Street of the employer' },
  { name: 'employerCity', label: 'City of the employer' },
  { name: 'subscriberTitle', label: 'Job title' },
  { name: 'employementDescription', label: 'Description of your work' },
];

/** The agreement on real-time prices that NYSE and AMEX share. Their questions say who may sign it. */
@Component({
  selector: 'app-nyse-amex-exchange-subscriptions-agreement',
  imports: [AgreementFrameComponent],
  template: `
    <app-agreement-frame name="Agreement for market data, non-professional subscribers" [form]="this">
      <p>
        You receive real-time prices for your personal investments alone. You do not sell, publish or pass them on. The
        exchanges may end the service at any time, and are not liable for prices that are late, wrong or missing.
      </p>
      @if (!eligibleToSubscribeExchange()) {
        <p refusal class="red-text" role="alert">
          Based on your answers, you are not eligible to change the feed level of this exchange. Please contact our call
          center for assistance.
        </p>
      }
    </app-agreement-frame>
  `,
  host: { class: 'agreement' },
})
export class NyseAmexAgreementComponent extends ExchangeAgreementFormBase {
  override readonly fields = computed(() => {
    // With '1' the employer fields appear; with '3', or before the status is chosen, they are left
    // out. The base class neither checks nor sends what isn't shown, so hidden fields can't block
    // the signature.
    const isWorking = WORKING.includes(this.agreementForm.valueOf(OCCUPATION));
    return [...personalFields, ...(isWorking ? employmentFields : []), ...questionFields];
  });
  /**
   * One unexpected answer is enough to refuse, even while other questions are still open.
   */
  override readonly eligibleToSubscribeExchange = computed(() => isEligible(key => this.agreementForm.valueOf(key)));
  /**
   * This form asks for the last name and the second address line itself, so its answers replace
   * the blanks that the base class puts there. The eligibility questions are missing here on
   * purpose of their own path, the questionnaire.
   */
  protected override readonly answerNames = {
    firstName: 'subscriberFirstName',
    lastName: 'subscriberLastName',
    employerName: 'employerName',
    jobTitle: 'subscriberTitle',
    nature: 'employementDescription',
    employerStreet: 'employerStreet',
    employerCity: 'employerCity',
    addressLine1: 'subscriberAddress1',
    addressLine2: 'subscriberAddress2',
    employmentStatus: OCCUPATION,
  };

  protected override setReqData(exchange: string): RequestRecord {
    // Runs only after the form was found complete, so the questions have their answers by then.
    const agreementQuestionnaire = writeQuestionnaire(key => this.agreementForm.valueOf(key));
    return { ...super.setReqData(exchange), agreementQuestionnaire };
  }

  protected override onExchangeSubDataUpdate(record: TradeRecord): AnswerRecord {
    // The keys of the questions differ from the field names above, so neither part overwrites the
    // other. A questionnaire that can't be read adds nothing, and the personal answers still come
    // back.
    return { ...super.onExchangeSubDataUpdate(record), ...readQuestionnaire(record['agreementQuestionnaire']) };
  }
}
