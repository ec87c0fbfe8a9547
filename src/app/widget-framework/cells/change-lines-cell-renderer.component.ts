import { Component } from '@angular/core';
import { ValueFormatterParams } from 'ag-grid-community';
import { ConditionalClassesPipe } from '@app/core/formatting/number-pipes';
import { NumberInput } from '@app/core/formatting/number-text';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { formatChange, formatChangeInPercent } from '../columns/quote-formatters';
import { StockCellRenderer } from './stock-cell-renderer';

/** The change of the day, and below it the same in per cent. */
@Component({
  selector: 'app-change-lines-cell-renderer',
  imports: [ConditionalClassesPipe],
  template: `
    @if (stock; as stock) {
      <div
        class="two-lines two-lines--end"
        [class]="stock.change | conditionalClasses: 'green-text' : 'red-text' : 'blue-text'"
      >
        <span class="num">{{ formatChange(cellOf(stock, stock.change)) }}</span>
        <span class="num">{{ formatChangeInPercent(cellOf(stock, stock.perChange)) }}</span>
      </div>
    }
  `,
})
export class ChangeLinesCellRendererComponent extends StockCellRenderer {
  protected readonly formatChange = formatChange;
  protected readonly formatChangeInPercent = formatChangeInPercent;

  protected cellOf(data: StockEntity, value: number): ValueFormatterParams<StockEntity, NumberInput> {
    return { ...this.params, data, value } as unknown as ValueFormatterParams<StockEntity, NumberInput>;
  }
}
