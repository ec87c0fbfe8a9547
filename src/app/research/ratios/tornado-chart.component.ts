import { Component, input } from '@angular/core';

/** A bar from the average in its middle towards the lowest or the highest value. */
@Component({
  selector: 'app-tornado-chart',
  template: `
    <div class="track range-1">
      <i [class]="swapColors() ? 'range-bg-2' : 'range-bg-1'" [style.width.%]="leftWidth()"></i>
    </div>
    <div class="track range-2">
      <i [class]="swapColors() ? 'range-bg-1' : 'range-bg-2'" [style.width.%]="rightWidth()"></i>
    </div>
  `,
  // also in Arabic what is more stands on the right
  styles: `
    :host {
      display: flex;
      gap: 2px;
      direction: ltr;
    }
    .track {
      display: flex;
      flex: 1;
      height: 6px;
      background: var(--line-1);
    }
    .range-1 {
      justify-content: flex-end;
      border-radius: 3px 0 0 3px;
    }
    .range-2 {
      border-radius: 0 3px 3px 0;
    }
    i {
      border-radius: inherit;
    }
  `,
})
export class TornadoChartComponent {
  /** In per cent of its half. */
  readonly leftWidth = input.required<number>();
  readonly rightWidth = input.required<number>();
  /** The lower, the better. */
  readonly swapColors = input(false);
}
