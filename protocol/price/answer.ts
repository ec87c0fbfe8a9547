import { numberOf } from '../json';

/** `STC` of price answers. */
export enum PriceAnswerStatus {
  Good = 200,
  Success = 1,
  NoData = -119,
  Failed = -1,
}

/** None at all is good too. */
export function isGoodStatus(status: number | undefined): boolean {
  return status === undefined || [PriceAnswerStatus.Good, PriceAnswerStatus.Success].includes(status);
}

/** Whatever is neither good nor "no data". */
export function isFailedStatus(status: number | undefined): boolean {
  return !isGoodStatus(status) && status !== Number(PriceAnswerStatus.NoData);
}

/** What tells answers apart, counts what they hold and says what is wrong. */
const HEAD = ['MT', 'TYP', 'STS', 'STC', 'NOR', 'PGI', 'DSC'];

/** The message with the numbers of its head as such; what says nothing is undefined. */
export function readHead<T extends Readonly<Record<string, unknown>>>(message: T): T {
  const written = HEAD.filter(name => typeof message[name] === 'string' || message[name] === null);
  const read = written.map(name => [name, message[name] ? numberOf(message[name]) : undefined] as const);
  return read.length ? { ...message, ...Object.fromEntries(read) } : message;
}

/** The parts of an answer's token. No token gives an empty list. */
export function splitPriceToken(token: unknown): readonly string[] {
  return typeof token === 'string' ? token.split('|') : [];
}
