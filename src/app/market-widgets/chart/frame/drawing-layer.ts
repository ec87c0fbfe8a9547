import { signal } from '@angular/core';
import type { Chart, Overlay, OverlayCreate, OverlayEvent } from 'klinecharts';
import { Drawing } from './drawings';

const GROUP = 'drawings';

/** What the customer draws on the candles. */
export class DrawingLayer {
  /** A drawing is chosen and can be deleted. */
  readonly hasChosen = signal(false);

  private chosen: string | undefined;
  private shown: readonly Drawing[] = [];

  constructor(
    private readonly chart: Chart,
    private readonly changed: (drawings: readonly Drawing[]) => void,
  ) {}

  /** Draws others in place of those that are there, unless they are the same. */
  show(drawings: readonly Drawing[]): void {
    if (drawings === this.shown) return;
    this.clear();
    this.shown = drawings;
    for (const { name, points, words } of drawings) {
      this.chart.createOverlay(this.overlay({ name, points: points.map(point => ({ ...point })) }, words));
    }
  }

  /** The next clicks on the chart place a new one. */
  start(name: string, words?: string): void {
    this.chart.createOverlay(this.overlay({ name }, words));
  }

  deleteChosen(): void {
    if (!this.chosen) return;
    this.chart.removeOverlay({ id: this.chosen });
    this.release();
    this.report();
  }

  private clear(): void {
    this.chart.removeOverlay({ groupId: GROUP });
    this.release();
  }

  private overlay(drawing: OverlayCreate, words?: string): OverlayCreate {
    const report = () => {
      this.report();
    };
    return {
      ...drawing,
      groupId: GROUP,
      // The axes would go on marking a drawing that is gone.
      needDefaultXAxisFigure: false,
      needDefaultYAxisFigure: false,
      extendData: words,
      onDrawEnd: () => {
        setTimeout(report); // the last point is set after this
      },
      onPressedMoveEnd: report,
      onSelected: ({ overlay }: OverlayEvent<unknown>) => {
        this.chosen = overlay.id;
        this.hasChosen.set(true);
      },
      onDeselected: () => {
        this.release();
      },
      onRightClick: event => {
        event.preventDefault?.(); // it would delete the drawing without a word
      },
    };
  }

  private release(): void {
    this.chosen = undefined;
    this.hasChosen.set(false);
  }

  private report(): void {
    const finished = this.chart.getOverlays({ groupId: GROUP }).filter(({ currentStep }) => currentStep === FINISHED);
    this.shown = finished.map(toDrawing);
    this.changed(this.shown);
  }
}

const FINISHED = -1;

function toDrawing({ name, points, extendData }: Overlay): Drawing {
  return {
    name,
    points: points.map(({ timestamp, value }) => ({ timestamp, value })),
    ...(typeof extendData === 'string' && { words: extendData }),
  };
}
