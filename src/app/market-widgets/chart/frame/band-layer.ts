import type { Chart, OverlayTemplate } from 'klinecharts';

import { LOW_CANDLES } from './panes';

/** A price at which the market has turned before. */
export interface Band {
  readonly level: number;
  readonly text: string;
  readonly colour: 'ch-resistance' | 'ch-support';
}

interface DrawnBand {
  readonly text: string;
  /** As the canvas takes it. */
  readonly colour: string;
}

interface DrawnBands {
  /** In the order of the points. */
  readonly bands: readonly DrawnBand[];
  readonly textColour: string;
  /** Behind the labels: they stand on candles. */
  readonly ground: string;
}

const GROUP = 'bands';
const LABEL_PIXELS = 13;
/** Between a line and the foot of its label. */
const LABEL_GAP = 3;
/** Prices of the candle stand on the other side of the first line. Narrower charts have no room for both in it. */
const WIDE_PIXELS = 560;
const FIRST_LINE_PIXELS = 22;

/** All at once: labels have to make room for each other. */
export const bandLines: OverlayTemplate<DrawnBands> = {
  name: 'bandLines',
  totalStep: 2,
  createPointFigures: ({ overlay, coordinates, bounding: { width, height } }) => {
    const { bands, textColour, ground } = overlay.extendData;
    const inSight = bands
      .map((band, index) => ({ ...band, y: coordinates[index]?.y ?? -1 }))
      .filter(({ y }) => y >= 0 && y <= height)
      .sort((one, other) => one.y - other.y);
    const wanted = inSight.map(({ y }) => y - LABEL_GAP);
    const feet = spreadLabels(wanted, width < WIDE_PIXELS ? FIRST_LINE_PIXELS : 0);
    const lines = inSight.map(({ y, colour }) => ({
      type: 'line',
      attrs: { coordinates: [0, width].map(x => ({ x, y })) },
      styles: { color: `color-mix(in srgb, ${colour} 50%, transparent)`, size: 4 },
      ignoreEvent: true,
    }));
    if (height < LOW_CANDLES) return lines;
    const labels = inSight.map(({ text }, index) => ({
      type: 'text',
      attrs: { x: width - 4, y: feet[index], text, align: 'right', baseline: 'bottom' },
      styles: { color: textColour, backgroundColor: `color-mix(in srgb, ${ground} 75%, transparent)`, size: 10 },
      ignoreEvent: true,
    }));
    return [...lines, ...labels];
  },
};

/** The feet of labels, from the top down, so that none stands on another one or above the top. */
export function spreadLabels(wanted: readonly number[], top = 0): readonly number[] {
  const raised = wanted.reduceRight<number[]>(
    (feet, foot) => [Math.min(foot, (feet[0] ?? Infinity) - LABEL_PIXELS), ...feet],
    [],
  );
  return raised.reduce<number[]>((feet, foot) => [...feet, Math.max(foot, (feet.at(-1) ?? top) + LABEL_PIXELS)], []);
}

/** Support and resistance. */
export class BandLayer {
  constructor(
    private readonly chart: Chart,
    private readonly valueOf: (colour: string) => string,
  ) {}

  drawSupportAndResistenceBands(bands: readonly Band[]): void {
    this.chart.removeOverlay({ groupId: GROUP });
    if (!bands.length) return;
    this.chart.createOverlay({
      name: bandLines.name,
      groupId: GROUP,
      points: bands.map(({ level }) => ({ value: level })),
      extendData: {
        bands: bands.map(({ text, colour }): DrawnBand => ({ text, colour: this.valueOf(colour) })),
        textColour: this.valueOf('text-2'),
        ground: this.valueOf('surface-1'),
      },
      lock: true,
      zLevel: -1,
    });
  }
}
