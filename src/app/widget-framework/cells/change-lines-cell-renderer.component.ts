import { Component } from '@angular/core';
import { ConditionalClassesPipe, FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { StockCellRenderer, StockReference } from './stock-cell-renderer';

interface ChangedRow extends StockReference {
  readonly change?: number;
  readonly perChange?: number;
}

/** The change of the day, and below it the same in per cent. */
@Component({
  selector: 'app-change-lines-cell-renderer',
  imports: [ConditionalClassesPipe, FormatNumberFilterPipe],
  template: `
    @if (row; as row) {
      <div
        class="two-lines two-lines--end"
        [class]="row.change | conditionalClasses: 'green-text' : 'red-text' : 'blue-text'"
      >
        <span class="num">{{ row.change | formatNumberFilter: decimalPlaces : undefined : true }}</span>
        <span class="num">{{ row.perChange | formatNumberFilter: 2 : undefined : true }}%</span>
      </div>
    }
  `,
})
export class ChangeLinesCellRendererComponent extends StockCellRenderer<ChangedRow> {}
