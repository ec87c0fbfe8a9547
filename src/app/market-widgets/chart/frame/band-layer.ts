import type { Chart, OverlayTemplate } from 'klinecharts';

/** A price at which the market has turned before. */
export interface Band {
  readonly level: number;
  readonly text: string;
  readonly colour: 'ch-resistance' | 'ch-support';
}

const GROUP = 'bands';

export const bandLine: OverlayTemplate<Record<'text' | 'colour' | 'textColour', string>> = {
  name: 'bandLine',
  totalStep: 2,
  createPointFigures: ({ overlay: { extendData }, coordinates: [place], bounding }) => {
    if (!place) return [];
    const coordinates = [0, bounding.width].map(x => ({ x, y: place.y }));
    const text = { x: bounding.width - 4, y: place.y - 3, text: extendData.text, align: 'right', baseline: 'bottom' };
    const half = `color-mix(in srgb, ${extendData.colour} 50%, transparent)`;
    return [
      { type: 'line', attrs: { coordinates }, styles: { color: half, size: 4 }, ignoreEvent: true },
      {
        type: 'text',
        attrs: text,
        styles: { color: extendData.textColour, backgroundColor: 'transparent', size: 10 },
        ignoreEvent: true,
      },
    ];
  },
};

/** Support and resistance. */
export class BandLayer {
  constructor(
    private readonly chart: Chart,
    private readonly valueOf: (colour: string) => string,
  ) {}

  drawSupportAndResistenceBands(bands: readonly Band[]): void {
    this.chart.removeOverlay({ groupId: GROUP });
    this.chart.createOverlay(
      bands.map(band => ({
        name: bandLine.name,
        groupId: GROUP,
        points: [{ value: band.level }],
        extendData: { text: band.text, colour: this.valueOf(band.colour), textColour: this.valueOf('text-2') },
        lock: true,
        zLevel: -1,
      })),
    );
  }
}
