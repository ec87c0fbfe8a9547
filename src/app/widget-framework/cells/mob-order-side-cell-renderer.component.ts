import { Component } from '@angular/core';
import { FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/** An order's side on phones, and below it what has been filled. */
@Component({
  selector: 'app-mob-order-side-cell-renderer',
  imports: [FormatNumberFilterPipe],
  template: `
    <div class="two-lines two-lines--end">
      <span class="font_xx_medium">{{ value }}</span>
      @if (row; as row) {
        <span class="num">{{ row.filledQty | formatNumberFilter: params.decimalPlaces }}</span>
      }
    </div>
  `,
})
export class MobOrderSideCellRendererComponent extends BaseCellRendererComponent<{ readonly filledQty?: number }> {}
