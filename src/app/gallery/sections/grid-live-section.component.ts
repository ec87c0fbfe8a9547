import { Component, DestroyRef, inject, signal } from '@angular/core';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LiveEntity } from '@app/core/live/live-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { sampleColumns } from '../sample-columns';
import { SampleStock } from '../sample-stocks';
import { SayPipe } from '../say.pipe';

const ROW_COUNT = 200;
const UPDATES_PER_SECOND = 500;
const TICK_MS = 10;

class LiveStock extends LiveEntity implements SampleStock {
  en = '';
  ar = '';
  sector = '';
  last = 50;
  change = 0;
  volume = 0;

  constructor(readonly symbol: string) {
    super();
  }
}

/** A busy market: the grid keeps up with it and still answers at once. */
@Component({
  selector: 'app-grid-live-section',
  imports: [GridComponent, SayPipe],
  template: `
    <h2>{{ 'Grid: 200 rows, 500 updates a second' | say: 'الجدول: 200 صف و500 تحديث في الثانية' }}</h2>
    <div class="gallery__line">
      <button class="btn" id="live-start" type="button" (click)="start()">{{ 'Start' | say: 'ابدأ' }}</button>
      <button class="btn" id="live-stop" type="button" (click)="stop()">{{ 'Stop' | say: 'أوقف' }}</button>
      <span role="status">{{ chosen() }}</span>
    </div>
    <app-grid
      id="live-grid"
      height="500px"
      [rowHeight]="25"
      [columnDefs]="columns"
      [rowData]="stocks"
      (rowClicked)="chosen.set($event.data?.symbol ?? '')"
    />
  `,
})
export class GridLiveSectionComponent {
  private readonly frameBatch = inject(FrameBatch);

  protected readonly columns: GridColumn<SampleStock>[] = sampleColumns;
  protected readonly stocks = Array.from({ length: ROW_COUNT }, (_, index) => new LiveStock(`L${100 + index}`));
  protected readonly chosen = signal('');
  private timer: ReturnType<typeof setInterval> | undefined;
  private updates = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.stop();
    });
  }

  protected start(): void {
    this.stop();
    const startTime = performance.now();
    this.updates = 0;
    this.timer = setInterval(() => {
      const due = ((performance.now() - startTime) * UPDATES_PER_SECOND) / 1000;
      for (; this.updates < due; this.updates++) this.trade();
    }, TICK_MS);
  }

  protected stop(): void {
    clearInterval(this.timer);
  }

  /** Walks over the rows in steps that reach each of them. */
  private trade(): void {
    const stock = this.stocks[(this.updates * 77) % ROW_COUNT];
    if (!stock) return;
    const step = ((this.updates % 7) - 3) / 100;
    stock.last += step;
    stock.change += step;
    stock.volume += 100 + (this.updates % 13) * 10;
    this.frameBatch.add(stock);
  }
}
