/** `STC` of price answers; none at all is good too. */
export enum PriceAnswerStatus {
  Good = 200,
  NoData = -119,
  Failed = -1,
}

/** What tells answers apart, and counts what they hold. */
export const FRAME_NUMBERS = ['MT', 'TYP', 'STS', 'STC', 'NOR', 'PGI'];

/** The parts of an answer's token. No token gives an empty list. */
export function splitPriceToken(token: unknown): readonly string[] {
  return typeof token === 'string' ? token.split('|') : [];
}
