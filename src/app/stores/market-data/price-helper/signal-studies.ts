import { ChartStudy, TechnicalIndicatorStudy } from '@app/constants/technical-indicator-study';

const definitions: Readonly<Record<string, ChartStudy | undefined>> = TechnicalIndicatorStudy;
const LAST_PRICE = 'LAST';
const MIDDLE = 50;

/** The studies that a chart draws for a signal such as "CROSS~SMA,20/SMA,50" or "CROSS~RSI/70". */
export function signalStudies(strategy: string): ChartStudy[] {
  const separator = strategy.indexOf('~');
  if (separator <= 0) {
    const study = definitions[strategy];
    return study ? [{ ...study }] : [];
  }
  const pieces = strategy.slice(separator + 1).split('/');
  const [first = '', second = ''] = pieces;
  const level = parseInt(second, 10);
  if (first === LAST_PRICE) return studiesOf([second], level);
  return studiesOf(Number.isNaN(level) ? pieces : [first], level);
}

/** One ADX study draws both of its lines. */
function studiesOf(texts: readonly string[], level: number): ChartStudy[] {
  const studies = texts.flatMap(text => studyOf(text, level) ?? []);
  const adx = studies.findIndex(({ type }) => type === 'ADX');
  return adx < 0 ? studies : studies.slice(0, adx + 1);
}

/** A copy of the definition, with the period or the levels that the strategy names. */
function studyOf(text: string, level: number): ChartStudy | undefined {
  const [key = '', period] = text.split(',');
  const study = definitions[key];
  if (!study) return undefined;
  if ((key === 'SMA' || key === 'EMA') && period) {
    return { ...study, inputs: { ...study.inputs, Period: Number(period) } };
  }
  if (key !== 'RSI' || Number.isNaN(level)) return { ...study };
  const opposite = 2 * MIDDLE - level;
  const params = { studyOverBoughtValue: Math.max(level, opposite), studyOverSoldValue: Math.min(level, opposite) };
  return { ...study, params };
}
