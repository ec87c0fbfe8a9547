/*
 * Tests three groups of pure functions with tables of input and expected result: ages in words,
 * names of option strategies, and the chart studies that belong to a trading signal. None of them
 * needs Angular's test setup.
 */
import { OptionStrategyType } from '@protocol/codes/options';
import { TechnicalIndicatorStudy } from '@app/constants/technical-indicator-study';
import { ageText } from './age-text';
import { signalStudies } from './signal-studies';
import { multilegStrategyName, strategyLineName } from './strategy-names';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const { CoveredCall, LongStraddle, LongStrangle, LongCall } = OptionStrategyType;

// Negative ages and those up to a full minute count as just now. The unit is chosen before
// rounding: 59.6 minutes are below an hour, so they become "60 minutes" and not "1 hour". 90
// seconds are 1.5 minutes and round to 2, while 800 days are 2.19 years and round to 2.
it.each([
  [-5000, 'JUST_NOW'],
  [MINUTE_MS, 'JUST_NOW'],
  [90_000, '2 minutes ago'],
  [80_000, '1 minute ago'],
  [59.6 * MINUTE_MS, '60 minutes ago'],
  [23 * HOUR_MS, '23 hours ago'],
  [40 * 24 * HOUR_MS, '1 month ago'],
  [800 * 24 * HOUR_MS, '2 years ago'],
])('tells an age of %d ms as "%s"', (ageMs, text) => {
  expect(ageText(ageMs, 'EN', 'JUST_NOW')).toBe(text);
});

// Arabic has a dual without a number for 2, a plural for 4 and the singular form for 16. The
// digits stay Latin.
it.each([
  [2, 'قبل ساعتين'],
  [4, 'قبل 4 ساعات'],
  [16, 'قبل 16 ساعة'],
])('tells an age of %d hours in Arabic', (hours, text) => {
  expect(ageText(hours * HOUR_MS, 'AR', '')).toBe(text);
});

describe('names of option strategies', () => {
  // The group "-" means that there is no description, and the names then begin with `dispCode`.
  const stock = (group: string, strike = '100') => ({
    dispCode: 'ACME 100 C',
    formattedStrikePrice: strike,
    optionSymbolGroupDescription: group,
  });
  const line = { exchange: 'OPRA', symbol: 'X', uniqueStrategyID: 'U1', holdingsDisplayName: 'ACME Strangle' };

  // Without a group, a covered call keeps its strike but a straddle loses it. A strangle takes the
  // display name of the holding in both cases.
  it.each([
    { type: CoveredCall, grouped: 'ACME 20 Jun Covered Call 100', plain: 'ACME 100 C Covered Call 100' },
    { type: LongStraddle, grouped: 'ACME 20 Jun Straddle 100', plain: 'ACME 100 C Straddle' },
    { type: LongStrangle, grouped: 'ACME Strangle', plain: 'ACME Strangle' },
    { type: LongCall, grouped: 'ACME 100 C', plain: 'ACME 100 C' },
  ])('of a holding (type $type)', ({ type, grouped, plain }) => {
    expect(strategyLineName({ ...line, optionStrategyType: type }, stock('ACME 20 Jun'))).toBe(grouped);
    expect(strategyLineName({ ...line, optionStrategyType: type }, stock('-'))).toBe(plain);
  });

  // The texts "NONE" and "null" count as no strategy ID, just like an empty or missing one.
  it.each(['', 'NONE', 'null', undefined])('are left out for a single symbol (%s)', uniqueStrategyID => {
    const single = { ...line, uniqueStrategyID, optionStrategyType: CoveredCall };
    expect(strategyLineName(single, stock('ACME 20 Jun'))).toBe('ACME 100 C');
  });

  // Unlike for a holding, a covered call without a group has no strike here. A strangle names the
  // strikes of both legs, and an unknown type leaves the name of the first leg.
  it.each([
    { type: CoveredCall, grouped: 'ACME 20 Jun Covered Call 100', plain: 'ACME 100 C Covered Call' },
    { type: LongStraddle, grouped: 'ACME 20 Jun Straddle 100', plain: 'ACME 100 C Straddle' },
    { type: LongStrangle, grouped: 'ACME 20 Jun Strangle 100/110', plain: 'ACME 100 C Strangle' },
    { type: '99', grouped: 'ACME 100 C', plain: 'ACME 100 C' },
  ])('of two legs (type $type)', ({ type, grouped, plain }) => {
    // The second leg has no group in either case, so the first one alone decides between the two
    // forms.
    expect(multilegStrategyName(stock('ACME 20 Jun'), stock('-', '110'), type)).toBe(grouped);
    expect(multilegStrategyName(stock('-'), stock('-', '110'), type)).toBe(plain);
  });
});

describe('studies of a trading signal', () => {
  const { ADX_PLUS, EMA, MACD, RSI, SMA } = TechnicalIndicatorStudy;
  // The signal gives one level and the other is its mirror at 100: RSI/70 leads to 70 and 30,
  // RSI/20 to 80 and 20.
  const levels = (studyOverBoughtValue: number, studyOverSoldValue: number) => ({
    ...RSI,
    params: { studyOverBoughtValue, studyOverSoldValue },
  });

  // Two averages with different periods give two studies, but the two ADX lines give a single one.
  // LAST adds no study, and an unknown name gives an empty list.
  it.each([
    ['MACD', [MACD]],
    ['UNKNOWN', []],
    [
      'CROSS~SMA,20/SMA,50',
      [
        { ...SMA, inputs: { ...SMA.inputs, Period: 20 } },
        { ...SMA, inputs: { ...SMA.inputs, Period: 50 } },
      ],
    ],
    ['CROSS~LAST/EMA,9', [{ ...EMA, inputs: { ...EMA.inputs, Period: 9 } }]],
    ['ABOVE~RSI/70', [levels(70, 30)]],
    ['BELOW~RSI/20', [levels(80, 20)]],
    ['CROSS~ADX_PLUS/ADX_MINUS', [ADX_PLUS]],
  ])('are right for "%s"', (strategy, studies) => {
    expect(signalStudies(strategy)).toEqual(studies);
  });
});
