/*
 * Serves the page on which a customer signs a market data agreement. The link carries customer and
 * exchange in its query, GET hands them to the page as fields, and POST signs with what the form
 * sends back.
 */
import { choicePage, formOf } from '../server/choice-page';
import type { Environment } from '../server/environment';
import type { HttpRoute } from '../server/routes';

const PATH = '/market-terms';

/** Where a market has its customers sign by itself, outside the client. */
export function agreementPageOf({ httpAddress }: Environment, customer: string, exchange: string): string {
  // URLSearchParams escapes both values, so an "&" inside one can't split the query.
  return `${httpAddress}${PATH}?${new URLSearchParams({ customer, exchange }).toString()}`;
}

export function agreementPageRoutes({ backOffice, state }: Environment): HttpRoute[] {
  return [
    {
      method: 'GET',
      path: PATH,
      answer: ({ query }) =>
        choicePage({
          title: 'Market data agreement',
          text: `You use the prices of ${query.get('exchange') ?? ''} for yourself and pass them on to nobody.`,
          fields: Object.fromEntries(query),
          choices: [['agree', 'Agree']],
        }),
    },
    {
      method: 'POST',
      path: PATH,
      answer: request => {
        const form = formOf(request);
        // A field missing from the form arrives as an empty string, and sign decides whether to
        // refuse it.
        const outcome = backOffice.subscriptions.sign(form.get('customer') ?? '', form.get('exchange') ?? '');
        state.changed();
        return outcome.refused
          ? choicePage({ status: 400, title: 'This agreement is not possible', text: 'Please open it again.' })
          : choicePage({ title: 'Thank you', text: 'The agreement is signed. You can close this page.' });
      },
    },
  ];
}
