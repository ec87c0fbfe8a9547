/*
 * Shows a heading and a chart of shares for each ring, side by side in columns of at least 300px,
 * or one below the other where there is less room.
 */
import { Component, input } from '@angular/core';
import { Share, SharesComponent } from '@app/widget-framework/charts/shares.component';

export interface PortfolioRing {
  readonly name: string;
  readonly shares: readonly Share[];
}

/** What a portfolio consists of, counted in several ways. */
@Component({
  selector: 'app-portfolio-rings',
  imports: [SharesComponent],
  template: `
    @for (ring of rings(); track $index) {
      <section>
        <h3>{{ ring.name }}</h3>
        <app-shares [name]="ring.name" [shares]="ring.shares" />
      </section>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(100%, 300px), 1fr));
      gap: var(--sp-4) var(--sp-6);
      align-content: start;
    }
    h3 {
      margin: 0 0 var(--sp-2);
      font-size: var(--fs-control);
      font-weight: var(--fw-strong);
    }
  `,
})
export class PortfolioRingsComponent {
  /**
   * Drawn in the given order and tracked by position, so two rings may bear the same name. An
   * empty list shows nothing.
   */
  readonly rings = input.required<readonly PortfolioRing[]>();
}
