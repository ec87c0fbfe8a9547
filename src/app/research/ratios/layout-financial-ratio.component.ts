/*
 * Lays out one card of key ratios for each entry of ratioCategories, in the order of that list.
 * The cards fetch their own data; this component gives them nothing but the category, which also
 * serves as the key of the loop and must therefore be unique.
 */
import { Component } from '@angular/core';
import { ratioCategories } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CardGridComponent } from '../card-grid.component';
import { UsKeyRatiosComponent } from './us-key-ratios.component';

/** The tab with all ratios of a company, a card for each group. */
@Component({
  selector: 'app-layout-financial-ratio',
  imports: [CardGridComponent, UsKeyRatiosComponent],
  template: `
    <app-card-grid>
      @for (type of types; track type) {
        <app-us-key-ratios [type]="type" />
      }
    </app-card-grid>
  `,
  styles: `
    app-card-grid {
      grid-auto-rows: minmax(120px, max-content);
    }
  `,
})
export class LayoutFinancialRatioComponent extends BaseWidgetComponent {
  protected readonly types = ratioCategories;
}
