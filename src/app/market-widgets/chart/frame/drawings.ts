import { isObject } from '@protocol/json';
import { TranslationKey } from '@app/core/localization/translations';

interface DrawingKind {
  /** Its name in the library. */
  readonly name: string;
  readonly text: TranslationKey;
  readonly icon: string;
  /** It carries words of the customer. */
  readonly hasWords?: boolean;
}

/** What the customer can draw on the candles, the most usual first. */
export const drawingKinds: readonly DrawingKind[] = [
  { name: 'segment', text: 'DRAW_SEGMENT', icon: 'slash' },
  { name: 'horizontalStraightLine', text: 'DRAW_HORIZONTAL', icon: 'minus' },
  { name: 'parallelStraightLine', text: 'DRAW_PARALLEL', icon: 'uni-equal' },
  { name: 'fibonacciLine', text: 'DRAW_FIBONACCI', icon: 'rows-3' },
  { name: 'brush', text: 'DRAW_BRUSH', icon: 'brush' },
  { name: 'simpleAnnotation', text: 'DRAW_NOTE', icon: 'type', hasWords: true },
  { name: 'rayLine', text: 'DRAW_RAY', icon: 'arrow-up-right' },
  { name: 'straightLine', text: 'DRAW_LINE', icon: 'slash' },
  { name: 'horizontalRayLine', text: 'DRAW_HORIZONTAL_RAY', icon: 'minus' },
  { name: 'horizontalSegment', text: 'DRAW_HORIZONTAL_SEGMENT', icon: 'minus' },
  { name: 'verticalStraightLine', text: 'DRAW_VERTICAL', icon: 'columns-3' },
  { name: 'verticalRayLine', text: 'DRAW_VERTICAL_RAY', icon: 'columns-3' },
  { name: 'verticalSegment', text: 'DRAW_VERTICAL_SEGMENT', icon: 'columns-3' },
  { name: 'priceLine', text: 'DRAW_PRICE', icon: 'minus' },
  { name: 'priceChannelLine', text: 'DRAW_CHANNEL', icon: 'uni-equal' },
  { name: 'simpleTag', text: 'DRAW_TAG', icon: 'type', hasWords: true },
];

/** How a drawing looks. */
export interface DrawingLook {
  /** Number of one of the colours of series. */
  readonly colour: number;
  /** Pixels. */
  readonly width: number;
}

/** By their number among the colours of series, with their names for who can't see them. */
export const drawingColours = [
  { colour: 2, name: 'BLUE' },
  { colour: 1, name: 'GREEN' },
  { colour: 3, name: 'RED' },
  { colour: 4, name: 'YELLOW' },
  { colour: 5, name: 'PURPLE' },
  { colour: 10, name: 'GREY' },
] as const;
export const drawingWidths = [1, 2, 4] as const;
export const usualLook: DrawingLook = { colour: 2, width: 1 };

export function isDrawingLook(value: unknown): value is DrawingLook {
  return isObject(value) && typeof value['colour'] === 'number' && typeof value['width'] === 'number';
}

/** A drawing by its place in time and price, so that it stays there in every size of candles. */
export interface Drawing {
  readonly name: string;
  readonly points: readonly { readonly timestamp?: number; readonly value?: number }[];
  readonly words?: string;
  readonly look?: DrawingLook;
}
