import { Signal, computed, inject, resource } from '@angular/core';
import { ResponseStatus } from '@protocol/codes/connections';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { AdvisoryAnswer } from '@protocol/services/advisory-answers';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { retryWithLine } from '@app/widget-framework/data-state/retry-with-line';
import { AdvisoryCustomer } from './advisory-customer.service';
import { AdvisoryRequests } from './advisory-requests.service';

export interface AwaitedAnswer<Data> {
  /** Nothing until it has come; the one before stays while the same is asked again. */
  readonly data: Signal<Data | undefined>;
  /** For `<app-data-state>`. */
  readonly state: Signal<AnswerState>;
  readonly ask: () => void;
}

/**
 * What the advisory back end answers to a question, anew whenever the question is another one; without a question
 * nothing is asked. To be called in a constructor:
 * `landing = advisoryAnswer(RovoRequestTypes.LandingPageData, customerNumber => ({ customerNumber }))`.
 */
export function advisoryAnswer<Type extends RovoRequestTypes>(
  type: Type,
  question: (customerNumber: string) => object | undefined,
): AwaitedAnswer<AdvisoryAnswer<Type>['data']> {
  const customer = inject(AdvisoryCustomer);
  const advisoryRequests = inject(AdvisoryRequests);
  const answer = resource({
    params: () => {
      const customerNumber = customer.number();
      return customerNumber === undefined ? undefined : question(customerNumber);
    },
    loader: async ({ params }) => {
      const { header, data } = (await advisoryRequests.ask(type, params)) ?? {};
      return header?.responseStatus === ResponseStatus.Success ? { data } : 'failed';
    },
  });
  const outcome = computed(() => (answer.hasValue() ? answer.value() : undefined));
  const state = computed((): AnswerState => {
    if (customer.state() !== 'there') return customer.state();
    const known = outcome();
    if (known === 'failed') return answer.isLoading() ? 'awaited' : 'failed';
    return known ? 'there' : 'awaited';
  });
  const ask = () => {
    if (customer.state() === 'there') answer.reload();
    else customer.tryAgain();
  };
  customer.register();
  retryWithLine(state, ask);
  const data = computed(() => {
    const known = outcome();
    return known === 'failed' ? undefined : known?.data;
  });
  return { data, state, ask };
}
