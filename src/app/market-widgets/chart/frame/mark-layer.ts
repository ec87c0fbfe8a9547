import { signal } from '@angular/core';
import type { Chart, OverlayTemplate } from 'klinecharts';
import { TimescaleMark } from '../feed/timescale-marks';

const GROUP = 'timescale-marks';
const RADIUS = 8;
/** The theme's own blue and orange, on which a letter can be read; whatever else there is is green. */
const tokens: Readonly<Partial<Record<string, string>>> = { blue: 'unchanged', orange: 'warn' };
const OTHER_TOKEN = 'up';

interface DrawnMark extends TimescaleMark {
  readonly ground: string;
}

/** A letter in a circle, above the time axis. */
export const timescaleMark: OverlayTemplate<DrawnMark> = {
  name: 'timescaleMark',
  totalStep: 2,
  createPointFigures: ({ overlay: { extendData }, coordinates: [place], bounding }) => {
    if (!place) return [];
    const centre = { x: place.x, y: bounding.height - RADIUS - 2 };
    return [
      { type: 'circle', attrs: { ...centre, r: RADIUS }, styles: { style: 'fill', color: extendData.color } },
      {
        type: 'text',
        attrs: { ...centre, text: extendData.label, align: 'center', baseline: 'middle' },
        styles: { color: extendData.ground, backgroundColor: 'transparent', size: 10 },
      },
    ];
  },
};

export interface ShownMark {
  readonly mark: TimescaleMark;
  /** Pixels from the left of the chart. */
  readonly x: number;
}

/** Corporate actions under the candles. */
export class MarkLayer {
  /** The one under the pointer, which is explained. */
  readonly pointed = signal<ShownMark | undefined>(undefined);

  constructor(
    private readonly chart: Chart,
    private readonly valueOf: (colour: string) => string,
  ) {}

  show(marks: readonly TimescaleMark[]): void {
    this.pointed.set(undefined);
    this.chart.removeOverlay({ groupId: GROUP });
    const ground = this.valueOf('surface-1');
    this.chart.createOverlay(
      marks.map(mark => {
        const point = ({ x = 0 }: { readonly x?: number }) => {
          this.pointed.set({ mark, x });
        };
        return {
          name: timescaleMark.name,
          groupId: GROUP,
          points: [{ timestamp: mark.timestamp }],
          extendData: { ...mark, color: this.valueOf(tokens[mark.color] ?? OTHER_TOKEN), ground },
          lock: true,
          onMouseEnter: point,
          onClick: point,
          onMouseLeave: () => {
            this.pointed.set(undefined);
          },
        };
      }),
    );
  }
}
