/*
 * Formats the value once and lets that text, not the raw number, choose the colour. A change is
 * thus coloured by what the reader sees after rounding to the row's decimal places.
 */
import { Component } from '@angular/core';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { NumberInput, formatNumber } from '@app/core/formatting/number-text';
import { StockCellRenderer, StockReference } from './stock-cell-renderer';

/** A change of price, told by its colour. */
@Component({
  selector: 'app-chg-cell-renderer',
  template: `
    @if (row) {
      <span class="num" [class]="colour">{{ text }}</span>
    }
  `,
})
export class ChangeCellRendererComponent extends StockCellRenderer<StockReference, NumberInput> {
  protected get text(): string {
    return formatNumber(this.value, this.decimalPlaces);
  }

  protected get colour(): string {
    return conditionalClasses(this.text, 'green-text', 'red-text');
  }
}
