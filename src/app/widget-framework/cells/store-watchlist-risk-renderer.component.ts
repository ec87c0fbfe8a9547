/*
 * Shows the risk class as a text and as the ending of a CSS class.
 */
import { Component, computed } from '@angular/core';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/** The risk class of a product, from 1 on. */
@Component({
  selector: 'app-store-watchlist-risk-renderer',
  template: `
    <span class="store-watchlist-cell-common" [class]="'store-watchlist-risk-number-' + riskClass()">
      {{ riskClass() }}
    </span>
  `,
})
export class StoreWatchlistRiskRendererComponent extends BaseCellRendererComponent<unknown, number | string> {
  /**
   * The text '3' passes as 3 and is shown unchanged; 0, undefined and text that is no number
   * become null.
   */
  protected readonly riskClass = computed(() => (Number(this.value) >= 1 ? this.value : null));
}
