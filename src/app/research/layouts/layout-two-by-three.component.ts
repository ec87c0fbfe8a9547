/*
 * Gives a page six places, each a router outlet named outlet1 to outlet6, so the routes decide
 * what stands in them, while the style under ::ng-deep stretches the routed component, which
 * Angular puts beside its outlet and not inside it.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { CardGridComponent } from '../card-grid.component';

/** Six cards of a page, each in an outlet of its own. */
@Component({
  selector: 'app-layout-two-by-three',
  imports: [CardGridComponent, RouterOutlet],
  template: `
    <app-card-grid>
      @for (number of outlets; track number) {
        <div class="place"><router-outlet [name]="'outlet' + number" /></div>
      }
    </app-card-grid>
  `,
  styles: `
    .place {
      display: flex;
      flex-direction: column;
      height: 300px;
    }
    .place ::ng-deep > :not(router-outlet) {
      display: flex;
      flex: 1;
      flex-direction: column;
      min-height: 0;
    }
  `,
})
export class LayoutTwoByThreeComponent extends LayoutBaseComponent {
  /**
   * The outlet names are built from these numbers.
   */
  protected readonly outlets = [1, 2, 3, 4, 5, 6];
}
