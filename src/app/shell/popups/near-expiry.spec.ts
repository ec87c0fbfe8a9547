/*
 * Checks which distances in days count as near expiry, and how the found holdings are filtered,
 * sorted and written. Today is fixed to one late evening, so that the time of day and the change
 * of clocks would show up as a wrong day count.
 */
import { NearExpiryInterval, findNearExpiryHoldings } from './near-expiry';

const { sameDay, oneDay, oneWeek, twoWeeks } = NearExpiryInterval;
/**
 * Months count from 0, so 2 is March.
 */
const today = new Date(2026, 2, 28, 23, 30); // late in the evening before the clocks of Europe change

function holding(expireDate: string | undefined, qty = 1) {
  return { displaySymbol: 'ACME 100 C', exchange: 'OPRA', qty, expireDate };
}

describe('near expiry', () => {
  // The dates lie 0, 1, 2, 7, 8, 14, 15 and -14 days from 28 March: just 0, 1, 7 and 14 have a
  // notice, and their neighbours have none.
  it.each([
    ['2026-03-28', sameDay],
    ['2026-03-29', oneDay],
    ['2026-03-30', undefined],
    ['2026-04-04T00:00:00', oneWeek],
    ['2026-04-05', undefined],
    ['2026-04-11', twoWeeks],
    ['2026-04-12', undefined],
    ['2026-03-14', undefined], // has expired
    [undefined, undefined],
  ])('says of %s: %s', (date, interval) => {
    expect(findNearExpiryHoldings([holding(date)], today, 'DD-MM-YYYY')[0]?.expiresIn).toBe(interval);
  });

  it('leaves out what is not held any more and puts the first to expire first', () => {
    // A negative quantity is still a holding; the one with 0 is dropped.
    const holdings = [holding('2026-04-11'), holding('2026-03-29', 0), holding('2026-03-29', -2)];
    const found = findNearExpiryHoldings(holdings, today, 'DD-MM-YYYY');
    expect(found.map(({ displayExpiryDate, qty }) => [displayExpiryDate, qty])).toEqual([
      ['29-03-2026', -2],
      ['11-04-2026', 1],
    ]);
  });
});
