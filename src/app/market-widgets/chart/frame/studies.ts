import { TranslationKey } from '@app/core/localization/translations';
import { ChartStudy } from '@app/constants/technical-indicator-study';

/** A study that the chart can draw. */
interface StudyKind {
  readonly text: TranslationKey;
  /** Its name in the library. */
  readonly name: string;
  /** On the candles; the others stand below them. */
  readonly isOnPrice?: boolean;
  /** The usual number of candles; none where there is no single one. */
  readonly period?: number;
  /** Further figures of the calculation, after the period. */
  readonly rest?: readonly number[];
  /** Counts volumes. */
  readonly isLarge?: boolean;
}

export const studyKinds = {
  volume: { text: 'VOLUME', name: 'VOL', isOnPrice: true },
  sma: { text: 'STUDY_SMA', name: 'MA', isOnPrice: true, period: 20 },
  ema: { text: 'STUDY_EMA', name: 'EMA', isOnPrice: true, period: 20 },
  bollinger: { text: 'STUDY_BOLLINGER', name: 'BOLL', isOnPrice: true, period: 20, rest: [2] },
  sar: { text: 'STUDY_SAR', name: 'SAR', isOnPrice: true, rest: [2, 2, 20] },
  macd: { text: 'STUDY_MACD', name: 'MACD', rest: [12, 26, 9] },
  rsi: { text: 'STUDY_RSI', name: 'RSI', period: 14 },
  cci: { text: 'STUDY_CCI', name: 'CCI', period: 20 },
  adx: { text: 'STUDY_ADX', name: 'DMI', period: 14, rest: [6] },
  momentum: { text: 'STUDY_MOMENTUM', name: 'MTM', period: 12, rest: [6] },
  obv: { text: 'STUDY_OBV', name: 'OBV', rest: [30], isLarge: true },
  williams: { text: 'STUDY_WILLIAMS', name: 'WR', period: 14 },
  chaikin: { text: 'STUDY_CHAIKIN', name: 'CHV', period: 10 },
} as const satisfies Readonly<Record<string, StudyKind>>;

export type StudyId = keyof typeof studyKinds;

export interface Study {
  readonly id: StudyId;
  readonly period?: number;
}

export function isStudyId(id: unknown): id is StudyId {
  return typeof id === 'string' && Object.hasOwn(studyKinds, id);
}

export function kindOf({ id }: Pick<Study, 'id'>): StudyKind {
  return studyKinds[id];
}

/** None where there is no single one. */
export function periodOf(study: Study): number | undefined {
  const { period } = kindOf(study);
  return period === undefined ? undefined : (study.period ?? period);
}

/** What the library calculates with. */
export function parametersOf(study: Study): number[] {
  return [periodOf(study) ?? [], kindOf(study).rest ?? []].flat();
}

/** Studies as signals and strategies name them, in small letters without blanks and signs. */
const studyCodes: Readonly<Record<string, StudyId>> = {
  adx: 'adx',
  bollingerbands: 'bollinger',
  cci: 'cci',
  chaikinvol: 'chaikin',
  ma: 'sma',
  macd: 'macd',
  momentum: 'momentum',
  onbalvol: 'obv',
  psar: 'sar',
  rsi: 'rsi',
  volume: 'volume',
  williamsr: 'williams',
};

/** The study that a page wants to see; none for one that the chart doesn't know. */
export function toStudy({ type, inputs }: ChartStudy): Study | undefined {
  const id = studyCodes[type.toLowerCase().replaceAll(/[^a-z]/g, '')];
  if (!id) return undefined;
  return { id: id === 'sma' && inputs?.Type === 'exponential' ? 'ema' : id, period: inputs?.Period };
}
