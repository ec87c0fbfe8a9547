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

/** What tells answers apart, and counts what they hold. */
export const FRAME_NUMBERS = ['MT', 'TYP', 'STS', 'STC', 'NOR', 'PGI'];

/** The parts of an answer's token. No token gives an empty list. */
export function splitPriceToken(token: unknown): readonly string[] {
  return typeof token === 'string' ? token.split('|') : [];
}
