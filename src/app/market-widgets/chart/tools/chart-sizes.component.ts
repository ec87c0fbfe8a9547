import { Component, inject } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChartArrangement, chartSizes } from '../frame/chart-arrangement';

/** Chooses how long a candle lasts. */
@Component({
  selector: 'app-chart-sizes',
  imports: [IconComponent, MatMenuModule],
  template: `
    <div class="segments" role="group" dir="ltr" [attr.aria-label]="texts.CANDLE_SIZE">
      @for (each of sizes; track each.size) {
        @let isChosen = each.size === arrangement.size();
        <button
          type="button"
          [class.active]="isChosen"
          [attr.aria-pressed]="isChosen"
          (click)="arrangement.size.set(each.size)"
        >
          {{ each.name }}
        </button>
      }
    </div>
    <button
      type="button"
      class="command"
      [attr.aria-label]="texts.CANDLE_SIZE + ': ' + arrangement.sizeName()"
      [matMenuTriggerFor]="menu"
    >
      <span class="num">{{ arrangement.sizeName() }}</span>
      <app-icon name="chevron-down icon--small" />
    </button>
    <mat-menu #menu="matMenu">
      <ng-template matMenuContent>
        @for (each of sizes; track each.size) {
          @let isChosen = each.size === arrangement.size();
          <button
            mat-menu-item
            role="menuitemradio"
            [attr.aria-checked]="isChosen"
            (click)="arrangement.size.set(each.size)"
          >
            <span class="num">{{ each.name }}</span>
          </button>
        }
      </ng-template>
    </mat-menu>
  `,
  styles: `
    .command {
      display: none;
    }
    @container (max-width: 620px) {
      .segments {
        display: none;
      }
      .command {
        display: flex;
      }
    }
  `,
})
export class ChartSizesComponent {
  protected readonly arrangement = inject(ChartArrangement);
  protected readonly texts = injectTexts();
  protected readonly sizes = chartSizes;
}
