/*
 * Checks which strikes remain around a price, by the first, the last and the number of rows kept.
 * The cases cover prices inside, at the edges of and outside the table, a missing price, and a
 * limit that keeps everything.
 */
import { AllOption } from '@app/constants/filters';
import { StrikeLimit, sliceForNearMoney } from './near-money';

/** As many strikes from the first one on, in even steps. */
function strikes(first: number, step: number, count: number): number[] {
  return Array.from({ length: count }, (_, place) => first + place * step);
}

describe('sliceForNearMoney', () => {
  // With strikes 50 to 150 and a price of 104.5, place is 10 (strike 100), so slice(1, 21) keeps
  // 55 to 150. A price on strike 100 counts that row as neither side: 92 to 110 are 19 rows.
  it.each<[string, number[], number | undefined, StrikeLimit, [first: number, last: number, count: number]]>([
    ['between two strikes', strikes(50, 5, 21), 104.5, 10, [55, 150, 20]],
    ['near the lowest strikes', strikes(90, 5, 13), 104.5, 10, [90, 150, 13]],
    ['on a strike', strikes(70, 1, 60), 100, 10, [92, 110, 19]],
    ['above all strikes', strikes(70, 1, 40), 200, 10, [70, 109, 40]],
    ['on the highest strike', strikes(70, 1, 40), 109, 10, [70, 109, 40]],
    ['below all strikes', strikes(70, 1, 40), 5, 10, [70, 80, 11]],
    ['without a price', strikes(70, 1, 40), undefined, 10, [70, 109, 40]],
    ['in a table of one', [100], 100, 10, [100, 100, 1]],
    ['when all are wanted', strikes(70, 1, 40), 90.5, AllOption.All, [70, 109, 40]],
  ])('keeps the strikes around a price %s', (_where, rows, price, limit, expected) => {
    const kept = sliceForNearMoney(rows, strike => strike, price, limit);
    expect([kept[0], kept.at(-1), kept.length]).toEqual(expected);
  });
});
