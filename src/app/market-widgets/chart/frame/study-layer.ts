import type { AxisCreateRangeCallback, ChangeColor, Chart, IndicatorCreate } from 'klinecharts';
import { Translations } from '@app/core/localization/translations';
import { LineLegend, emptyLegend, figuresOf } from './legend';
import { LOW_CANDLES, PRICE_PANE } from './panes';
import { Study, kindOf, parametersOf, periodOf } from './studies';

const VOLUME_AXIS = 'volume';
const USUAL_HEIGHT = 100;
/** Charts below it, in pixels, leave the candles more than half. */
const LOW_CHART = 260;

interface Colours {
  readonly volume: () => ChangeColor;
  /** Of the lines of a study in a pane of its own. */
  readonly line: (index: number) => string;
  /** Of a study that lies among others on the candles. */
  readonly study: (index: number) => string;
}

/** Draws the studies: on the candles, or below them in panes of their own. */
export class StudyLayer {
  /** Of the candles, in pixels. */
  priceHeight = 0;

  private drawn: readonly string[] = [];
  private readonly panes = new Set<string>();
  private linesOnPrice = 0;

  constructor(
    private readonly chart: Chart,
    private readonly texts: Translations,
    private readonly legend: LineLegend,
    private readonly colours: Colours,
  ) {}

  /** The candles are drawn in little height. */
  get isLow(): boolean {
    return this.priceHeight < LOW_CANDLES;
  }

  show(studies: readonly Study[]): void {
    for (const id of this.drawn) {
      this.chart.removeIndicator({ id });
      this.legend.delete(id);
    }
    this.panes.clear();
    this.linesOnPrice = 0;
    this.drawn = studies.map((study, index) => this.draw(study, `study-${index}`));
    this.shareHeight();
  }

  /** The candles keep at least half of the chart. */
  shareHeight(): void {
    const height = this.chart.getSize()?.height ?? 0;
    const forPanes = height * (height < LOW_CHART ? 0.4 : 0.5);
    const share = Math.min(USUAL_HEIGHT, Math.floor(forPanes / Math.max(1, this.panes.size)));
    this.priceHeight = height - share * this.panes.size;
    for (const id of this.panes) this.chart.setPaneOptions({ id, height: share, minHeight: Math.min(30, share) });
  }

  private draw(study: Study, id: string): string {
    if (study.id === 'volume') this.drawVolume(id);
    else if (kindOf(study).isOnPrice) this.drawOnPrice(study, id);
    else this.drawBelow(study, id);
    return id;
  }

  /** In a colour of its own, whatever it draws. */
  private drawOnPrice(study: Study, id: string): void {
    const colour = this.colours.study(this.linesOnPrice++);
    const circle = { upColor: colour, downColor: colour, noChangeColor: colour };
    this.legend.add(id, { name: () => this.nameOf(study), colour });
    this.create(study, {
      id,
      paneId: PRICE_PANE,
      styles: { lines: [{ color: colour }], circles: [circle] },
      createTooltipDataSource: ({ indicator, crosshair }) =>
        this.legend.rowOf(id, () =>
          figuresOf(indicator, crosshair.dataIndex, () => colour).map(({ text }) => ({ text, colour })),
        ),
    });
  }

  private drawBelow(study: Study, id: string): void {
    const paneId = `pane-${id}`;
    this.panes.add(paneId);
    this.create(study, {
      id,
      paneId,
      precision: 2,
      createTooltipDataSource: ({ indicator, crosshair }) =>
        this.legend.row([
          { text: this.nameOf(study) },
          ...figuresOf(indicator, crosshair.dataIndex, line => this.colours.line(line)),
        ]),
    });
  }

  private create(study: Study, indicator: Omit<IndicatorCreate, 'name'>): void {
    const { name, isLarge } = kindOf(study);
    const calculation = { name, calcParams: parametersOf(study), ...(isLarge && { shouldFormatBigNumber: true }) };
    this.chart.createIndicator({ ...indicator, ...calculation }, true);
  }

  private nameOf(study: Study): string {
    return [this.texts[kindOf(study).text], periodOf(study)].join(' ').trim();
  }

  /** Volumes stand at the foot of the candles, without figures: those of the candle name them. */
  private drawVolume(id: string): void {
    const place = { paneId: PRICE_PANE, yAxisId: VOLUME_AXIS };
    const gap = { top: 0, bottom: 0 };
    this.chart.createYAxis({ paneId: PRICE_PANE, id: VOLUME_AXIS, needWidget: false, gap, createRange: foot });
    const styles = { bars: [this.colours.volume()] };
    const createTooltipDataSource = () => emptyLegend;
    this.chart.createIndicator({ id, name: 'VOL', ...place, calcParams: [], styles, createTooltipDataSource }, true);
  }
}

/** The highest volume reaches a quarter of the height. */
const foot: AxisCreateRangeCallback = ({ defaultRange }) => {
  const to = defaultRange.to * 4;
  return {
    ...defaultRange,
    to,
    range: to,
    realTo: to,
    realRange: to,
    displayTo: to,
    displayRange: to,
  };
};
