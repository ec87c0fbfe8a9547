import type { AxisCreateRangeCallback, ChangeColor, Chart } from 'klinecharts';
import { Translations } from '@app/core/localization/translations';
import { PRICE_PANE } from './panes';
import { Study, kindOf, parametersOf } from './studies';

const VOLUME_AXIS = 'volume';
const USUAL_HEIGHT = 100;

/** Draws the studies: on the candles, or below them in panes of their own. */
export class StudyLayer {
  private drawn: readonly string[] = [];
  private readonly panes = new Set<string>();

  constructor(
    private readonly chart: Chart,
    private readonly texts: Translations,
    private readonly volumeColours: () => ChangeColor,
  ) {}

  show(studies: readonly Study[]): void {
    for (const id of this.drawn) this.chart.removeIndicator({ id });
    this.panes.clear();
    this.drawn = studies.map((study, index) => this.draw(study, `study-${index}`));
    this.shareHeight();
  }

  /** The candles keep at least half of the chart. */
  shareHeight(): void {
    const height = this.chart.getSize()?.height ?? 0;
    const share = Math.min(USUAL_HEIGHT, Math.floor(height / 2 / Math.max(1, this.panes.size)));
    for (const id of this.panes) this.chart.setPaneOptions({ id, height: share, minHeight: Math.min(30, share) });
  }

  private draw(study: Study, id: string): string {
    if (study.id === 'volume') return this.drawVolume(id);
    const { name, text, isOnPrice } = kindOf(study);
    const paneId = isOnPrice ? PRICE_PANE : `pane-${id}`;
    if (!isOnPrice) this.panes.add(paneId);
    const indicator = { id, name, paneId, shortName: this.texts[text], calcParams: parametersOf(study) };
    this.chart.createIndicator({ ...indicator, ...(!isOnPrice && { precision: 2 }) }, true);
    return id;
  }

  /** Volumes stand at the foot of the candles, without figures: those of the candle name them. */
  private drawVolume(id: string): string {
    const place = { paneId: PRICE_PANE, yAxisId: VOLUME_AXIS };
    const gap = { top: 0, bottom: 0 };
    this.chart.createYAxis({ paneId: PRICE_PANE, id: VOLUME_AXIS, needWidget: false, gap, createRange: foot });
    const styles = { bars: [this.volumeColours()] };
    const createTooltipDataSource = () => ({ name: '', calcParamsText: '', features: [], legends: [] });
    this.chart.createIndicator({ id, name: 'VOL', ...place, calcParams: [], styles, createTooltipDataSource }, true);
    return id;
  }
}

/** The highest volume reaches a quarter of the height. */
const foot: AxisCreateRangeCallback = ({ defaultRange }) => {
  const to = defaultRange.to * 4;
  return {
    ...defaultRange,
    ...{ to, range: to, realTo: to, realRange: to, displayTo: to, displayRange: to },
  };
};
