import type { Chart, KLineData } from 'klinecharts';
import { PRICE_PANE } from './panes';

const STEPS: Readonly<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1, Home: -Infinity, End: Infinity };

/** Leads the cross-hair by keys from candle to candle, so that each can be read. */
export class CandleCursor {
  /** Not its place: older candles may come before it. */
  private timestamp: number | undefined;

  constructor(private readonly chart: Chart) {}

  /** The candle to which the key has led; undefined for another key, or without candles. */
  move(key: string): KLineData | undefined {
    const step = STEPS[key];
    const candles = this.chart.getDataList();
    if (step === undefined || !candles.length) return undefined;
    const former = candles.findIndex(({ timestamp }) => timestamp === this.timestamp);
    const start = former < 0 ? candles.length - (step < 0 ? 0 : 1) : former;
    const index = Math.min(Math.max(start + step, 0), candles.length - 1);
    const candle = candles[index];
    this.timestamp = candle?.timestamp;
    if (candle) this.point(index, candle.close);
    return candle;
  }

  leave(): void {
    this.timestamp = undefined;
    this.chart.executeAction('onCrosshairChange', {});
  }

  private point(dataIndex: number, value: number): void {
    this.bringIntoView(dataIndex);
    const place = this.chart.convertToPixel({ dataIndex, value }, { paneId: PRICE_PANE });
    this.chart.executeAction('onCrosshairChange', { ...[place].flat()[0], paneId: PRICE_PANE });
  }

  private bringIntoView(dataIndex: number): void {
    const { realFrom, realTo } = this.chart.getVisibleRange();
    const hidden = Math.min(dataIndex - Math.ceil(realFrom), 0) + Math.max(dataIndex + 1 - Math.floor(realTo), 0);
    if (hidden) this.chart.scrollByDistance(-hidden * this.chart.getBarSpace().bar);
  }
}
