/*
 * Draws what a trading strategy reports as overlays: lines as segments of the library, signals as
 * arrows by `signalMark`. Both go through `replace`, which clears a group and fills it again, so
 * each call has to bring the full list, and an empty list just clears. Lines and marks have groups
 * of their own and don't disturb each other.
 */
import type { Chart, OverlayCreate, OverlayTemplate } from 'klinecharts';

/** Times are in seconds since the epoch, as strategies are told. */
interface StrategyPoint {
  readonly time: number;
  readonly price: number;
}

export interface StrategyLine {
  readonly pointOne: StrategyPoint;
  readonly pointTwo: StrategyPoint;
  readonly color: string;
}

/** A signal of a strategy: green ones say that the price will rise. */
export interface StrategyMark {
  readonly time: number;
  readonly channel: number;
  readonly bgColor: string;
}

const LINES = 'strategy-lines';
const MARKS = 'strategy-marks';
const RISING = 'green';

/** An arrow at a price. */
export const signalMark: OverlayTemplate<StrategyMark> = {
  name: 'signalMark',
  totalStep: 2,
  // Only the exact text 'green' gives the arrow upwards; with another colour it points down.
  // Without a coordinate nothing is drawn.
  createPointFigures: ({ overlay: { extendData }, coordinates: [place] }) =>
    place
      ? {
          type: 'text',
          attrs: { ...place, text: extendData.bgColor === RISING ? '▲' : '▼', align: 'center', baseline: 'middle' },
          styles: { color: extendData.bgColor, backgroundColor: 'transparent', size: 16 },
        }
      : [],
};

/** Lines and signals of a trading strategy. */
export class StrategyLayer {
  constructor(private readonly chart: Chart) {}

  plotTradingStrategyLines(lines: readonly StrategyLine[]): void {
    this.replace(
      LINES,
      lines.map(({ pointOne, pointTwo, color }) => ({
        name: 'segment',
        points: [pointOne, pointTwo].map(({ time, price }) => ({ timestamp: time * 1000, value: price })),
        styles: { line: { color, size: 2 } },
        zLevel: -1,
      })),
    );
  }

  /**
   * The whole mark travels along as `extendData`, from which `signalMark` takes the colour and the
   * direction.
   */
  plotTradingStrategyMarks(marks: readonly StrategyMark[]): void {
    this.replace(
      MARKS,
      marks.map(mark => ({
        name: signalMark.name,
        points: [{ timestamp: mark.time * 1000, value: mark.channel }],
        extendData: mark,
        zLevel: 1,
      })),
    );
  }

  private replace(groupId: string, overlays: readonly OverlayCreate[]): void {
    this.chart.removeOverlay({ groupId });
    // The next `replace` finds the overlays by the group set here.
    this.chart.createOverlay(overlays.map(overlay => ({ ...overlay, groupId, lock: true })));
  }
}
