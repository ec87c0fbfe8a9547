/*
 * Puts the partner's JSON endpoints and its two customer pages on the environment's HTTP routes.
 * An endpoint call first resolves customer_number to a known customer and then runs the answer for
 * its name. The pages find their session or transfer by the id in the query or form, hand the
 * customer's choice to the partner and redirect to the client. No state is kept here: it lives in
 * the partner, and amounts are turned from minor to major units only on the way out.
 */
import { PartnerPaymentEndpoint, setupSessionQuery } from '@protocol/services/partner-payment';
import { PARTNER_CURRENCY } from '../accounts/cash-desk';
import { major } from '../accounts/money';
import { Fields } from '../orders/fields';
import { choicePage, formOf, languageOfPage, leadTo } from '../server/choice-page';
import type { Environment } from '../server/environment';
import type { HttpAnswer, HttpRequest } from '../server/routes';
import { httpFailure, readBody } from '../services/http-answers';
import type { Choice } from './partner';
import type { PartnerTransfer, TransferKind } from './partner-transfer';

const texts = {
  en: {
    link: 'Link your accounts',
    linkText: 'Do you want to link your account with us and the one at your brokerage?',
    confirm: 'Confirm your payment',
    confirmText: 'We will pay to your brokerage: ',
    choices: ['Confirm', 'Decline', 'Let it expire'],
  },
  ar: {
    link: 'ربط حساباتك',
    linkText: 'هل تريد ربط حسابك لدينا بحسابك لدى شركة الوساطة؟',
    confirm: 'تأكيد الدفع',
    confirmText: 'سندفع إلى شركة الوساطة: ',
    choices: ['تأكيد', 'رفض', 'ترك المهلة تنتهي'],
  },
} as const;
/**
 * The order must match the choices in both languages above, since labels are paired with these
 * values by position.
 */
const CHOICES: readonly Choice[] = ['confirm', 'decline', 'expire'];

/**
 * The user id has been checked against the customers before an answer runs.
 */
type Answer = (userId: string, fields: Fields) => HttpAnswer;

/** The payment partner's own interface, and the pages on which customers decide. */
export function registerPartner(environment: Environment): void {
  const { partner } = environment;
  // The port is known only once the server listens.
  const pageAddress = (page: string): string => `${environment.httpAddress}/pravo/pages/${page}&locale=en`;

  const start =
    (kind: TransferKind): Answer =>
    (userId, fields) => {
      // Comparing the id before partner.start means that a wrong one leaves no transfer behind and
      // uses up no reference.
      if (fields.text('customer_id') !== partner.customerId(userId))
        return httpFailure(403, 'These accounts are not linked');
      // A repeated reference gives the transfer that exists, so a caller who tries again gets the
      // same id and, for a collection, the same page.
      const transfer = partner.start(kind, userId, fields.text('reference_number'), fields.number('amount'));
      // Nothing begins for an amount that is not above zero, for an empty reference, or for a
      // payout that the brokerage refuses.
      if (!transfer) return httpFailure(400, 'There is no such payment');
      // pageAddress appends the locale with an ampersand, so the page passed to it must already
      // carry a query.
      const redirect_url = pageAddress(`confirm?id=${transfer.id}`);
      // Only a collection waits for the customer's confirmation; a disbursement goes ahead without
      // a page.
      return { body: { ...recordOf(transfer), ...(kind === 'collection' ? { redirect_url } : {}) } };
    };

  const inquire: Answer = (userId, fields) => {
    const transfer = partner.transfer(fields.text('id'));
    // An unknown id gives undefined here, which differs from the user id too, so a missing
    // transfer and somebody else's get the same answer.
    if (transfer?.userId !== userId) return httpFailure(404, 'There is no such payment');
    // Asking is also what claims a paid collection for a portfolio. The partner ignores the call
    // in any other state, so polling is harmless, and the record below shows the state after the
    // claim.
    partner.claim(transfer, fields.text('security_account_number'));
    return { body: recordOf(transfer) };
  };

  // The Record type demands an entry for every endpoint of the protocol, and the keys become the
  // last part of the paths below.
  const endpoints: Readonly<Record<PartnerPaymentEndpoint, Answer>> = {
    setupSession: userId => {
      const { id } = partner.beginSetup(userId);
      return { body: { url: pageAddress(`link?session=${id}`) } };
    },
    getSetupSession: (userId, fields) => {
      const session = partner.session(fields.text('id'));
      if (session?.userId !== userId) return httpFailure(404, 'There is no such session');
      return { body: { state: session.state, customer_id: partner.customerId(userId) } };
    },
    collection: start('collection'),
    disbursement: start('disbursement'),
    getCollection: inquire,
    getDisbursement: inquire,
  };

  environment.routes.http(
    ...Object.entries(endpoints).map(([name, answer]) => ({
      method: 'POST' as const,
      path: `/pravo/${name}`,
      answer: (request: HttpRequest) => {
        const fields = new Fields(readBody(request) ?? {});
        const userId = fields.text('customer_number');
        return environment.accounts.customer(userId) ? answer(userId, fields) : httpFailure(404, 'Unknown customer');
      },
    })),
    { method: 'GET', path: '/pravo/pages/link', answer: request => linkPage(environment, request) },
    { method: 'POST', path: '/pravo/pages/link', answer: request => link(environment, request) },
    { method: 'GET', path: '/pravo/pages/confirm', answer: request => confirmPage(environment, request) },
    { method: 'POST', path: '/pravo/pages/confirm', answer: request => confirm(environment, request) },
  );
}

function recordOf({ id, pravoState, omsState, amount }: PartnerTransfer) {
  return { id, pravo_state: pravoState, oms_state: omsState, amount: major(amount, PARTNER_CURRENCY) };
}

function linkPage({ partner }: Environment, { query }: HttpRequest): HttpAnswer {
  const session = partner.session(query.get('session') ?? '');
  if (!session) return httpFailure(404, 'There is no such session');
  const language = languageOfPage(query.get('locale'));
  const { link: title, linkText: text, choices } = texts[language];
  return choicePage({ language, title, text, fields: { session: session.id }, choices: named(choices) });
}

/** Leads back to the client with the session, which is decided by then. */
function link({ partner, clientAddress }: Environment, request: HttpRequest): HttpAnswer {
  const form = formOf(request);
  const session = partner.session(form.get('session') ?? '');
  if (!session) return httpFailure(404, 'There is no such session');
  // A second press changes nothing, because the partner decides a session once; the customer is
  // still led back with the same session.
  partner.decideSetup(session, choiceIn(form));
  return leadTo(`${clientAddress}/?${setupSessionQuery}=${session.id}`);
}

function confirmPage({ partner }: Environment, { query }: HttpRequest): HttpAnswer {
  const transfer = partner.transfer(query.get('id') ?? '');
  // The id of a disbursement is answered like an unknown one, as there is nothing for the customer
  // to confirm.
  if (transfer?.kind !== 'collection') return httpFailure(404, 'There is no such payment');
  const language = languageOfPage(query.get('locale'));
  const { confirm: title, confirmText, choices } = texts[language];
  // Three decimals are always shown, so 25 reads as 25.000.
  const text = `${confirmText}${major(transfer.amount, PARTNER_CURRENCY).toFixed(3)} ${PARTNER_CURRENCY}`;
  return choicePage({ language, title, text, fields: { id: transfer.id }, choices: named(choices) });
}

function confirm({ partner, clientAddress }: Environment, request: HttpRequest): HttpAnswer {
  const form = formOf(request);
  const transfer = partner.transfer(form.get('id') ?? '');
  if (transfer?.kind !== 'collection') return httpFailure(404, 'There is no such payment');
  // After the first decision the partner ignores further ones, so sending the form again only
  // repeats the redirect.
  partner.decide(transfer, choiceIn(form));
  return leadTo(clientAddress);
}

function named(labels: readonly string[]): readonly (readonly [Choice, string])[] {
  // A label that is missing falls back to the choice's own word.
  return CHOICES.map((choice, index) => [choice, labels[index] ?? choice]);
}

function choiceIn(form: URLSearchParams): Choice {
  // A missing or unknown value counts as declining, so money moves only on an explicit 'confirm'.
  return CHOICES.find(choice => choice === form.get('choice')) ?? 'decline';
}
