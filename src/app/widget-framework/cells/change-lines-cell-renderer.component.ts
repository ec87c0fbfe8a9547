/*
 * Draws two figures of one stock in one cell. The colour is set on the box around both and comes
 * from the absolute change alone, so the percentage can't differ from it in colour.
 */
import { Component } from '@angular/core';
import { ConditionalClassesPipe } from '@app/core/formatting/number-pipes';
import { changeInPercentText, changeText } from '@app/widget-framework/texts/cell-texts';
import { StockCellRenderer } from './stock-cell-renderer';

/** The change of the day, and below it the same in per cent. */
@Component({
  selector: 'app-change-lines-cell-renderer',
  imports: [ConditionalClassesPipe],
  template: `
    @if (stock; as stock) {
      <div
        class="two-lines two-lines--end"
        [class]="stock.change | conditionalClasses: 'green-text' : 'red-text' : 'blue-text' : stock.decimalPlaces"
      >
        <span class="num">{{ changeText(stock.change, stock) }}</span>
        <span class="num">{{ changeInPercentText(stock.perChange, stock) }}</span>
      </div>
    }
  `,
})
export class ChangeLinesCellRendererComponent extends StockCellRenderer {
  /**
   * A template reaches only the members of its class, so the imported function needs a field here.
   */
  protected readonly changeText = changeText;
  protected readonly changeInPercentText = changeInPercentText;
}
