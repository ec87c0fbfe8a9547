/*
 * Turns whatever was saved about a chart into an arrangement the chart can use, and holds the
 * arrangement it starts from. Each field is read by itself: an unknown size, form or scale kind
 * falls back to the usual one, while unknown studies, comparisons and drawings are dropped from
 * their lists one at a time. So one bad entry doesn't cost the customer the rest.
 */
import type { CandleType } from 'klinecharts';
import { isObject, listOf } from '@protocol/json';
import { SymbolKey, readSymbolKey } from '@protocol/price/symbol-key';
import { tradingViewResolutions } from '@app/config/chart-resolutions';
import { Drawing, drawingKinds, isDrawingLook } from './drawings';
import { ChartScale, isScaleKind, usualScale } from './scales';
import { Study, isStudyId } from './studies';

export const DAYS = '1D';

/**
 * Serves as type and as check at run time: readArrangement looks the saved form up here, so a form
 * that is added is accepted at once.
 */
const chartForms = ['candle_solid', 'candle_stroke', 'ohlc', 'area'] as const satisfies readonly CandleType[];
export type ChartForm = (typeof chartForms)[number];

/** Everything about a chart that the customer arranges, as it is saved. */
export interface ArrangementData {
  /** Label of the size of the candles. */
  readonly size: string;
  readonly form: ChartForm;
  readonly scale: ChartScale;
  readonly studies: readonly Study[];
  readonly comparisons: readonly SymbolKey[];
  /**
   * A symbol without drawings may have no entry, so a lookup can give undefined.
   */
  readonly drawings: Readonly<Partial<Record<SymbolKey, readonly Drawing[]>>>;
}

export const usualArrangement: ArrangementData = {
  size: DAYS,
  form: 'candle_solid',
  scale: usualScale,
  studies: [{ id: 'volume' }],
  comparisons: [],
  drawings: {},
};

/** What was saved by this version or a later one; what it doesn't know is left out. */
export function readArrangement(saved: unknown): ArrangementData {
  if (!isObject(saved)) return usualArrangement;
  const { size, form, scale, studies, comparisons, drawings } = saved;
  return {
    size: typeof size === 'string' && size in tradingViewResolutions ? size : usualArrangement.size,
    form: chartForms.find(known => known === form) ?? usualArrangement.form,
    scale: readScale(scale),
    studies: listOf(studies).filter(isStudy),
    comparisons: listOf(comparisons).filter(isSymbolKey),
    drawings: isObject(drawings)
      ? Object.fromEntries(Object.entries(drawings).map(([key, list]) => [key, listOf(list).filter(isDrawing)]))
      : {},
  };
}

/**
 * Flags count only as a real true: a saved 1 or 'true' reads as false.
 */
function readScale(saved: unknown): ChartScale {
  if (!isObject(saved)) return usualScale;
  const { kind, isInverted, isAtLeft, isPriceOnly } = saved;
  return {
    kind: isScaleKind(kind) ? kind : usualScale.kind,
    isInverted: isInverted === true,
    isAtLeft: isAtLeft === true,
    isPriceOnly: isPriceOnly === true,
  };
}

/**
 * The period may be missing, but a saved null fails, as its type is 'object'.
 */
function isStudy(value: unknown): value is Study {
  return isObject(value) && isStudyId(value['id']) && ['number', 'undefined'].includes(typeof value['period']);
}

function isSymbolKey(value: unknown): value is SymbolKey {
  return typeof value === 'string' && readSymbolKey(value) !== undefined;
}

/**
 * A drawing without a look passes; one whose look is not valid is dropped as a whole.
 */
function isDrawing(value: unknown): value is Drawing {
  return (
    isObject(value) &&
    drawingKinds.some(({ name }) => name === value['name']) &&
    Array.isArray(value['points']) &&
    value['points'].every(isObject) &&
    (value['look'] === undefined || isDrawingLook(value['look']))
  );
}
