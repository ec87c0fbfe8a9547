import { Component, computed, input } from '@angular/core';
import { withinBar } from './range-values';

/** The way from the opening to the last price, both in per cent of the bar. */
@Component({
  selector: 'app-range-bar',
  template: `
    <i
      [class]="last() < open() ? 'fall' : 'rise'"
      [style.inset-inline-start.%]="start()"
      [style.width.%]="end() - start()"
    ></i>
    <i class="last" [style.inset-inline-start.%]="within(last())"></i>
  `,
  host: { class: 'range' },
})
export class RangeBarComponent {
  readonly open = input.required<number>();
  readonly last = input.required<number>();

  protected readonly within = withinBar;
  protected readonly start = computed(() => withinBar(Math.min(this.open(), this.last())));
  protected readonly end = computed(() => withinBar(Math.max(this.open(), this.last())));
}
