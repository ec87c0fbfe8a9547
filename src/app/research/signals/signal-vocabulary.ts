import { SignalsRecord, SignalsRequest } from '@protocol/services/signals';
import { TranslationKey } from '@app/core/localization/translations';

/** What the customer looks for: five lists, of which an empty one would find nothing. */
export type SignalsQuery = Required<SignalsRequest['query']>;

export enum SignalSortOrder {
  Ascending = 1,
  Descending = -1,
}

type Signal = Pick<SignalsRecord, 'pattern' | 'completed'>;

/** The words for the codes of the signals service, in the order in which they are offered. */
export const SignalVocabulary = {
  periodicities: [
    { value: 1440, text: 'PERIODICITY_DAY' },
    { value: 240, text: '4H' },
    { value: 60, text: '1H' },
  ],
  keyLevelStates: [
    { value: 0, text: 'APPROACHING', tooltip: 'AP_SIGNALS_FILTER_APPROACHING_TOOLTIP' },
    { value: 1, text: 'BREAKOUT', tooltip: 'AP_SIGNALS_FILTER_BREAKOUT_TOOLTIP' },
  ],
  chartPatternStates: [{ value: 1, text: 'COMPLETED' }],
  directions: [
    { value: 1, text: 'BULLISH', icon: 'uni-bull', colour: 'green-text' },
    { value: -1, text: 'BEARISH', icon: 'uni-bear', colour: 'red-text' },
  ],
} as const;

/** These come too, but nobody can look for them alone. */
const shorterPeriodicities = [
  { value: 30, text: '30M' },
  { value: 15, text: '15M' },
] as const;

const patternTypes: Readonly<Record<string, TranslationKey>> = {
  klp: 'KEY_LEVELS',
  chp: 'CHART_PATTERN',
  fbp: 'FIBONACCI_PATTERN',
};

const patternStates: Readonly<Record<string, readonly TranslationKey[]>> = {
  klp: ['APPROACHING', 'BREAKOUT'],
  chp: ['EMERGING', 'COMPLETED'],
};

export function patternTypeKey({ pattern }: Signal): TranslationKey | '' {
  return patternTypes[pattern] ?? '';
}

/** Some patterns have no states. */
export function patternStateKey({ pattern, completed }: Signal): TranslationKey | '' {
  return patternStates[pattern]?.[completed] ?? '';
}

export function directionOf({ direction }: Pick<SignalsRecord, 'direction'>) {
  const [bullish, bearish] = SignalVocabulary.directions;
  return direction > 0 ? bullish : bearish;
}

/** The candles of its chart, in minutes. */
export function signalPeriodKey(interval: number): TranslationKey | '' {
  const periodicities = [...SignalVocabulary.periodicities, ...shorterPeriodicities];
  return periodicities.find(({ value }) => value === interval)?.text ?? '';
}

/** Names of patterns are codes too: "Double Top" has the text "DOUBLE_TOP". */
export function signalCodeKey(code: string): string {
  return code.toUpperCase().replaceAll(' ', '_');
}

export function defaultCriteria(exchanges: readonly string[]): SignalsQuery {
  return { klp: [0, 1], chp: [1], direction: [-1, 1], intervals: [1440, 240, 60], exchanges };
}
