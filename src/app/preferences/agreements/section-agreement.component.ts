/*
 * Lists the sections of an agreement as boxes to tick, followed by name and address. No answer
 * changes which fields are shown or who may sign, so the fields are a fixed list and the base
 * class's eligibility stays true. The base class does the rest: it checks the fields, signs and
 * reports.
 */
import { Component, signal } from '@angular/core';
import { AgreementField } from './agreement-answers';
import { AgreementFrameComponent } from './agreement-frame.component';
import { ExchangeAgreementFormBase } from './exchange-agreement-form-base';

const sections: readonly AgreementField[] = [
  {
    name: 'section1_0_agree',
    label:
      '1. I receive these prices as a private person who invests his own money. I will tell you at once when I begin to use them for a business or a profession.',
  },
  {
    name: 'section2_0_agree',
    label: '2.1 I use the prices for my own investments alone. I do not sell, publish or pass them on.',
  },
  {
    name: 'section2_1_agree',
    label: '2.2 I keep my access to myself, and answer for what is done with it.',
  },
  {
    name: 'section2_2_agree',
    label:
      '2.3 Prices may be late, wrong or missing. Neither the exchange nor those who pass its prices on are liable for losses that follow from it.',
  },
  {
    name: 'section2_3_agree',
    label:
      '2.4 The exchange may change these terms or end the service. This agreement ends with my subscription; sections 2.1 and 2.3 go on.',
  },
];

/** The agreement on real-time prices of NASDAQ, and of all exchanges without a form of their own. */
@Component({
  selector: 'app-nasdaq-exchange-subscriptions-agreement',
  imports: [AgreementFrameComponent],
  template: `
    <app-agreement-frame name="Subscriber agreement for real-time prices" [form]="this">
      <p>The exchanges named above let us pass their prices on to you if you agree to each of these sections.</p>
    </app-agreement-frame>
  `,
  host: { class: 'agreement' },
})
export class SectionAgreementComponent extends ExchangeAgreementFormBase {
  /**
   * The kind is added here once for all sections; as const keeps 'tick' a literal type instead of
   * widening it to string.
   */
  override readonly fields = signal<readonly AgreementField[]>([
    ...sections.map(section => ({ ...section, kind: 'tick' }) as const),
    { name: 'signatoryName', label: 'Your full name', kind: 'name' },
    { name: 'subscriberAddress', label: 'Your address' },
  ]);
  /**
   * The ticks have no entry, so they are neither sent nor recalled. Name and address come back
   * from an earlier record, but each section has to be ticked anew.
   */
  protected override readonly answerNames = { firstName: 'signatoryName', addressLine1: 'subscriberAddress' };
}
