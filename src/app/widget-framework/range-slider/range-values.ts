import { SliderMode } from '@app/constants/controls';
import { NO_NUMBER, NumberInput, formatNumber, percentText } from '@app/core/formatting/number-text';

export interface RangeInputs {
  readonly mode?: SliderMode;
  readonly lowVal?: NumberInput;
  readonly highVal?: NumberInput;
  readonly refVal?: NumberInput;
  readonly openVal?: NumberInput;
  readonly relativeVal?: NumberInput;
  readonly decimalPlaces: number;
}

/** What a range slider shows. Positions and widths are per cent of the bar; nothing holds them within it. */
export interface RangeValues {
  readonly percentage: number;
  readonly dispPercentage: string;
  readonly openPercentage: number;
  readonly closePercentage: number;
  readonly midRageWidthPercentage: number;
  readonly refValPercentage: number;
  readonly dispRefVal: string;
  readonly dispalyLowVal: string;
  readonly displayHighVal: string;
  readonly sliderInactive: boolean;
  readonly sliderInactiveVal: NumberInput;
}

type RangePlaces = Omit<RangeValues, 'refValPercentage' | 'dispRefVal' | 'dispalyLowVal' | 'displayHighVal'>;

/** Half of the relative bar, and how near its end a value may come; the nearest ones are kept visible. */
const HALF_BAR = 50;
const WIDEST_DISTANCE = 40;
const NEAR = 10;

const nothing: Omit<RangeValues, 'dispalyLowVal' | 'displayHighVal'> = {
  percentage: 0,
  dispPercentage: '',
  openPercentage: 0,
  closePercentage: 0,
  midRageWidthPercentage: 0,
  refValPercentage: 0,
  dispRefVal: '',
  sliderInactive: false,
  sliderInactiveVal: undefined,
};

export function calculatePercentage(inputs: RangeInputs): RangeValues {
  return {
    ...nothing,
    ...valuesOf(inputs),
    dispalyLowVal: formatNumber(inputs.lowVal, inputs.decimalPlaces),
    displayHighVal: formatNumber(inputs.highVal, inputs.decimalPlaces),
  };
}

function valuesOf(inputs: RangeInputs): Partial<RangeValues> {
  const { mode, refVal, relativeVal, decimalPlaces } = inputs;
  switch (mode) {
    case SliderMode.PercentageMode:
      return { dispPercentage: percentText(refVal), percentage: Math.round(Number(refVal ?? 0)) };
    case SliderMode.RelativeRangeSliderMode:
      return {
        dispRefVal: formatNumber(refVal, decimalPlaces),
        refValPercentage: distanceWidth(Math.abs(Number(refVal ?? 0) - Number(relativeVal ?? 0))),
      };
    default:
      return placeInRange(inputs);
  }
}

function distanceWidth(distance: number): number {
  if (distance > HALF_BAR) return WIDEST_DISTANCE;
  return distance < NEAR ? distance + NEAR : distance;
}

/** Where the opening and the last price lie between the lowest and the highest. */
export function placeInRange({ lowVal, highVal, refVal, openVal }: Omit<RangeInputs, 'decimalPlaces'>): RangePlaces {
  const [low, high, reference, open] = [lowVal, highVal, refVal, openVal].map(numberOf) as [
    number,
    number,
    number,
    number,
  ];
  const isRange = high > 0 && low >= 0 && high !== low;
  const positionOf = (value: number) => (100 * (value - low)) / (high - low);
  const closePercentage = isRange && reference >= 0 ? positionOf(reference) : 0;
  const openPercentage = isRange && open > 0 ? positionOf(open) : 0;
  return {
    percentage: Math.round(closePercentage),
    dispPercentage: closePercentage > 0 ? percentText(closePercentage) : NO_NUMBER,
    openPercentage,
    closePercentage,
    midRageWidthPercentage: Math.abs(closePercentage - openPercentage),
    sliderInactive: Object.is(high, low), // also when neither is there yet
    sliderInactiveVal: highVal,
  };
}

/** A late price may lie outside the bounds that came before it: it stands at their end. */
export function withinBar(percentage: number): number {
  return Math.min(100, Math.max(0, percentage));
}

function numberOf(value: NumberInput): number {
  return value === null || value === undefined || value === '' ? NaN : Number(value);
}
