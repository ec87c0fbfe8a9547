import type { Outcome, Refusal } from './accounts';

/** Code of the trade protocol for wrong parameters, also given for what belongs to somebody else. */
const WRONG_PARAMETERS = 9;

export function done<T>(value: T): Outcome<T> {
  return { refused: false, value };
}

export function refuse(reason: string, errorCode = 0): Refusal {
  return { refused: true, errorCode, reason };
}

/** The answer for a foreign account, order or request: the same whether it exists or not. */
export function notFound(): Refusal {
  return refuse('Wrong parameters', WRONG_PARAMETERS);
}
