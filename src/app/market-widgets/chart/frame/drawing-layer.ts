import { signal } from '@angular/core';
import type { Chart, DeepPartial, Overlay, OverlayCreate, OverlayStyle } from 'klinecharts';
import { Drawing, DrawingLook, usualLook } from './drawings';

const GROUP = 'drawings';
/** Where the library says that all points are placed. */
const FINISHED = -1;

export type NewDrawing = Pick<Drawing, 'name' | 'words' | 'look'>;

/** What the customer draws on the candles. */
export class DrawingLayer {
  /** The one that can be changed and deleted. */
  readonly chosen = signal<Drawing | undefined>(undefined);

  /** The tool whose points are still to be placed. */
  readonly placing = signal<string | undefined>(undefined);

  private chosenId: string | undefined;
  private shown: readonly Drawing[] = [];
  private readonly looks = new Map<string, DrawingLook>();

  constructor(
    private readonly chart: Chart,
    private readonly colourOf: (number: number) => string,
    private readonly changed: (drawings: readonly Drawing[]) => void,
  ) {}

  /** Draws others in place of those that are there, unless they are the same. */
  show(drawings: readonly Drawing[]): void {
    if (drawings === this.shown) return;
    this.chart.removeOverlay({ groupId: GROUP });
    this.looks.clear();
    this.release();
    this.shown = drawings;
    for (const drawing of drawings) this.create(drawing, { points: drawing.points.map(point => ({ ...point })) });
  }

  /** The next clicks on the chart place a new one; the same tool once more lets go of it. */
  start(drawing: NewDrawing): void {
    const isAgain = drawing.words === undefined && drawing.name === this.placing();
    this.giveUp();
    if (isAgain) return;
    this.create(drawing);
    this.placing.set(drawing.name);
  }

  /** False when none is begun. */
  giveUp(): boolean {
    if (!this.placing()) return false;
    this.release();
    for (const { id, currentStep } of this.chart.getOverlays({ groupId: GROUP })) {
      if (currentStep !== FINISHED) this.chart.removeOverlay({ id });
    }
    return true;
  }

  deleteChosen(): void {
    if (!this.chosenId) return;
    this.chart.removeOverlay({ id: this.chosenId });
    this.release();
    this.report();
  }

  changeChosen(look: DrawingLook): void {
    if (!this.chosenId) return;
    this.chart.overrideOverlay({ id: this.chosenId, styles: this.stylesOf(look, this.chosen()?.words) });
    this.looks.set(this.chosenId, look);
    this.chosen.update(drawing => drawing && { ...drawing, look });
    this.report();
  }

  private create({ name, words, look = usualLook }: NewDrawing, placed: Pick<OverlayCreate, 'points'> = {}): void {
    const report = () => {
      this.report();
    };
    const id = this.chart.createOverlay({
      name,
      ...placed,
      groupId: GROUP,
      // The axes would go on marking a drawing that is gone.
      needDefaultXAxisFigure: false,
      needDefaultYAxisFigure: false,
      extendData: words,
      styles: this.stylesOf(look, words),
      onDrawEnd: () => {
        this.placing.set(undefined);
        report();
      },
      onRemoved: ({ overlay }) => {
        if (overlay.currentStep !== FINISHED) this.placing.set(undefined);
      },
      onPressedMoveEnd: report,
      onSelected: ({ overlay }) => {
        this.chosenId = overlay.id;
        this.chosen.set(this.toDrawing(overlay));
      },
      onDeselected: () => {
        this.release();
      },
      onRightClick: event => {
        event.preventDefault?.(); // it would delete the drawing without a word
      },
    });
    if (typeof id === 'string') this.looks.set(id, look);
  }

  /** Words of the customer stand on a ground, figures don't. */
  private stylesOf({ colour, width }: DrawingLook, words?: string): DeepPartial<OverlayStyle> {
    const color = this.colourOf(colour);
    const point = { color, borderColor: color, activeColor: color, activeBorderColor: color };
    const text = words === undefined ? { color, backgroundColor: 'transparent' } : { backgroundColor: color };
    return { point, line: { color, size: width }, polygon: { color }, text };
  }

  private release(): void {
    this.chosenId = undefined;
    this.chosen.set(undefined);
  }

  private report(): void {
    const finished = this.chart.getOverlays({ groupId: GROUP }).filter(({ currentStep }) => currentStep === FINISHED);
    this.shown = finished.map(overlay => this.toDrawing(overlay));
    this.changed(this.shown);
  }

  private toDrawing({ id, name, points, extendData }: Overlay): Drawing {
    return {
      name,
      points: points.map(({ timestamp, value }) => ({ timestamp, value })),
      ...(typeof extendData === 'string' && { words: extendData }),
      look: this.looks.get(id),
    };
  }
}
