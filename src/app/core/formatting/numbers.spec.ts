/*
 * Pins in tables what texts numbers become on screen and which type an instrument gets from its
 * classification codes. The cases call the functions directly and share no state, so their order
 * doesn't matter. Expected display texts carry the typographic minus "−", which Number() can't
 * read, and "--" stands for a missing or unreadable number.
 */
import { InstrumentTypeKey } from '@app/constants/instruments';
import { getTclDefinition, getTypeBasedOnTCLLevel } from './instrument-type';
import { autoFormatToLongScaleNumber, formatToLongScaleNumber, shortAmount } from './long-scale';
import { conditionalClasses, formatNumberFilter } from './number-display';
import {
  formatNumber,
  formatNumberTrimDecimals,
  getNumberOfDecimalPlaces,
  percentText,
  rewriteNumber,
  roundNumber,
  signedPercentText,
} from './number-text';

describe('number texts', () => {
  // A negative count of decimals is an upper limit without padding, so 1.5 with -2 stays "1.5".
  // Halves are rounded by the decimal digits: 1.005 gives "1.01", although its binary value lies
  // slightly below. A result that rounds to zero loses its minus, an unusable count such as NaN or
  // 500 acts like 2, and the fourth parameter cuts instead of rounding.
  it.each<[Parameters<typeof formatNumber>, string]>([
    [[1234567.891, 2], '1,234,567.89'],
    [[1234567.891, 2, true], '1234567.89'],
    [[1.5, -2], '1.5'],
    [[2, -2], '2'],
    [[-0.5, 1], '−0.5'],
    [[-1234.5, 0], '−1,235'],
    [[-0.001, 2], '0.00'],
    [[-1234567, 2], '−1,234,567.00'],
    [[-123.4, 2], '−123.40'],
    [[1e21, 0], '1,000,000,000,000,000,000,000'],
    [[0.0000005, -8], '0.0000005'],
    [[1.005, 2], '1.01'],
    [[2.675, 2], '2.68'],
    [['1.2e-7', 8], '0.00000012'],
    [[1.239, 2, false, true], '1.23'],
    [[1.2, 2, false, true], '1.20'],
    [[1.239, NaN], '1.24'],
    [[1.239, 500], '1.24'],
    [[NaN, 2], '--'],
    [[undefined, 2], '--'],
    [['', 2], '--'],
    [['abc', 2], '--'],
    [[Infinity, 2], '--'],
  ])('formats %j as %s', (parameters, text) => {
    expect(formatNumber(...parameters)).toBe(text);
  });

  it('rounds for reading back, cuts without rounding and counts decimals', () => {
    expect(roundNumber(1234.565, 2)).toBe('1234.57');
    expect([formatNumberTrimDecimals(1299.999, 2), formatNumberTrimDecimals(1.5, 2)]).toEqual(['1299.99', '1.5']);
    // As text, 1e-8 has an exponent and no decimal point, so counting the characters behind a
    // point would not find its 8 places.
    expect([0.001, 1e-8, 5, 0.25].map(getNumberOfDecimalPlaces)).toEqual([3, 8, 0, 2]);
  });

  // Units do not switch at round powers: 150,000 is already "0.15 M", while exactly one billion is
  // still "1,000.00 M".
  it.each([
    [999, '999.00'],
    [1000, '1.00 K'],
    [100_000, '100.00 K'],
    [150_000, '0.15 M'],
    [1_000_000_000, '1,000.00 M'],
    [2_500_000_000, '2.50 B'],
    [3e12, '3.00 T'],
  ])('shortens %d to %s', (value, text) => {
    expect(autoFormatToLongScaleNumber(value)).toBe(text);
  });

  it('counts in millions from a million on, losses too', () => {
    // The arrow function matters: a bare map(shortAmount) would pass the index as the number of
    // decimals.
    expect([4900.5, -1_250_000].map(amount => shortAmount(amount))).toEqual(['4,901', '−1.3 M']);
    expect([4900, 1_000_000].map(amount => shortAmount(amount, 3))).toEqual(['4,900.000', '1.000 M']);
  });

  it('writes percentages, but no sign behind what is missing', () => {
    expect([percentText(41.5), percentText(40, 0), percentText(undefined)]).toEqual(['41.50%', '40%', '--']);
    // Here map does pass the index as a second argument, so an optional parameter for decimals
    // added to signedPercentText would break these results.
    expect([1.5, -1.5, 0.001, NaN].map(signedPercentText)).toEqual(['+1.50%', '−1.50%', '0.00%', '--']);
  });

  it('writes the numbers of a back end anew, and leaves its other texts', () => {
    // Only a text that is a number as a whole is rewritten. "1234.50" keeps its two decimals and
    // gains a separator, while the hyphen in "2-3 years" stays.
    expect(['-10.2 %', '1234.50', '2-3 years'].map(rewriteNumber)).toEqual(['−10.2%', '1,234.50', '2-3 years']);
  });

  it('gives a scaled number in a form that can be read back', () => {
    const billion = { divisor: 1e9, suffix: 'B' };
    expect(formatToLongScaleNumber(2.5e12, billion, 1)).toBe('2,500.0 B');
    // The last flag drops both separator and suffix; Number("2,500.0 B") would be NaN.
    expect(Number(formatToLongScaleNumber(2.5e12, billion, 1, true))).toBe(2500);
    expect(formatToLongScaleNumber(null, billion, 1)).toBe('--');
  });

  // Zero gives way to the placeholder only when one is passed, and a text that is no number passes
  // through. Billions stay in millions here, unlike in the automatic scaling above.
  it.each<[Parameters<typeof formatNumberFilter>, string]>([
    [['N/A', 2], 'N/A'],
    [[0, 2, '-'], '-'],
    [[0, 2], '0.00'],
    [[2.5e9, 2], '2,500.00 M'],
    [[2.5e9, 2, '-', true], '+2,500.00 M'],
    [[12.5, 1, undefined, true], '+12.5'],
    [[-12.5, 1, undefined, true], '−12.5'],
  ])('shows %j as %s', (parameters, text) => {
    expect(formatNumberFilter(...parameters)).toBe(text);
  });

  it.each([
    ['1,250.5', 'up'],
    ['1/2', ''],
    ['-2.50 M', 'down'],
    ['--', ''],
    [-3, 'down'],
    [0, ''],
  ])('gives %s the class "%s"', (value, className) => {
    expect(conditionalClasses(value, 'up', 'down')).toBe(className);
  });

  // The sign is judged after rounding: -0.004 reads as 0.00 with two decimals and gets the neutral
  // class, but with three it is "down".
  it.each([
    [0.004, undefined, 'none'],
    [-0.004, 2, 'none'],
    [-0.004, 3, 'down'],
    [0.005, 2, 'up'],
    [0.0004, -10, 'none'],
  ])('colours %s with %s decimals as it is read', (value, decimals, className) => {
    expect(conditionalClasses(value, 'up', 'down', 'none', decimals)).toBe(className);
  });
});

describe('kinds of instruments', () => {
  // The codes may come under either set of field names. The asset class decides when tcl1 is zero
  // or absent, and an unknown tcl1 falls to Others.
  it.each([
    [{ tcl1: 3, tcl2: 18, tcl3: 0 }, InstrumentTypeKey.Stock],
    [{ tcl1: 3, tcl2: 19, tcl3: 7 }, InstrumentTypeKey.PreferredStock],
    [{ level1Type: 8, level2Type: 51 }, InstrumentTypeKey.TradedProducts],
    [{ tcl1: 0, assetClass: 8 }, InstrumentTypeKey.Index],
    [{ assetClass: 1 }, InstrumentTypeKey.Stock],
    [{ tcl1: 77 }, InstrumentTypeKey.Others],
  ])('%j is %s', (symbol, type) => {
    expect(getTypeBasedOnTCLLevel(symbol)).toBe(type);
  });

  it('defines nothing for what is not classified', () => {
    expect(getTclDefinition({ tcl1: 0, tcl2: 18 })).toBeNull();
  });
});
