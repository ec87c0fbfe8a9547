import { PriceMessageTypes } from './message-types';

/** `STC` of price answers; none at all is good too. */
export enum PriceAnswerStatus {
  Good = 200,
  NoData = -119,
  Failed = -1,
}

/** What every answer to a request may carry; its sections stand beside it. */
export interface PriceAnswer {
  readonly MT: PriceMessageTypes;
  /** The token of the request. */
  readonly TKN?: string;
  /** Kind of a `CommonDataRequest`. */
  readonly TYP?: number;
  /** Number of all matches, of which this answer may hold one page. */
  readonly NOR?: number;
  /** Page, counted from 0. */
  readonly PGI?: number;
  readonly STC?: number;
  readonly DSC?: string;
}

/** The parts of an answer's token. No token gives an empty list. */
export function splitPriceToken(token: unknown): readonly string[] {
  return typeof token === 'string' ? token.split('|') : [];
}
