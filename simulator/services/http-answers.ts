import { parseRecord } from '@protocol/json';
import type { Customer } from '../accounts/accounts';
import type { Environment } from '../server/environment';
import type { HttpAnswer, HttpRequest, HttpRoute } from '../server/routes';

export function httpFailure(status: number, reason: string): HttpAnswer {
  return { status, body: { status: 'FAIL', reason } };
}

type CustomerAnswer = (request: HttpRequest, customer: Customer) => HttpAnswer;

/** Lets only a live session through: the session id in the socket form, the access token in the REST form. */
export function forCustomers({ sessions, accounts }: Environment, answer: CustomerAnswer): HttpRoute['answer'] {
  return request => {
    const session = request.bearer === undefined ? undefined : sessions.bearer(request.bearer);
    const customer = session && accounts.customer(session.userId);
    return customer ? answer(request, customer) : httpFailure(401, 'Not logged in');
  };
}

/** The JSON object in a body; undefined when there is none. */
export function readBody(request: HttpRequest): Readonly<Record<string, unknown>> | undefined {
  return parseRecord(request.body);
}
