import type { Chart, KLineData } from 'klinecharts';
import { stepTo } from '@app/widget-framework/charts/point-steps';
import { PRICE_PANE } from './panes';

/** Leads the cross-hair by keys from candle to candle, so that each can be read. */
export class CandleCursor {
  /** Not its place: older candles may come before it. */
  private timestamp: number | undefined;

  constructor(private readonly chart: Chart) {}

  /** The candle to which the key has led; undefined for another key, or without candles. */
  move(key: string): KLineData | undefined {
    const candles = this.chart.getDataList();
    const former = candles.findIndex(({ timestamp }) => timestamp === this.timestamp);
    const index = stepTo(key, former < 0 ? undefined : former, candles.length);
    if (index === undefined) return undefined;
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
