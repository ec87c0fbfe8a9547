/*
 * Turns the number of a tick cell into an arrow or an equals sign and remembers the last icon it
 * showed.
 */
import { Component, linkedSignal } from '@angular/core';
import { IconComponent } from '../icon/icon.component';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

const ticks = new Map<unknown, string>([
  [1, 'arrow center green-text uni-arrow-up-b'],
  [0, 'arrow center blue-text uni-equal'],
  [-1, 'arrow center red-text uni-arrow-down-b'],
]);

/** The direction of the last move: 1, 0 or -1. Anything else says nothing new. */
@Component({
  selector: 'app-tick-cell-renderer',
  imports: [IconComponent],
  template: `<app-icon class="icon--tick" [name]="icon()" />`,
})
export class TickCellRendererComponent extends BaseCellRendererComponent<unknown, number> {
  protected readonly icon = linkedSignal<unknown, string>({
    source: () => this.value,
    // After a 1, an undefined value keeps the up arrow; a later 0 replaces it. Before the first
    // known tick there is no icon.
    computation: (tick, previous) => ticks.get(tick) ?? previous?.value ?? '',
  });
}
