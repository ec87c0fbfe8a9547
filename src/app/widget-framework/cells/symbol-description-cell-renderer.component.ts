import { Component } from '@angular/core';
import { SymbolDisplayCodePipe } from '@app/stores/formatting/symbol-pipes';
import { DelayedChipComponent } from '../price-age/delayed-chip.component';
import { StockCellRenderer } from './stock-cell-renderer';

/** The code of the symbol, and its name below. */
@Component({
  selector: 'app-symbol-description-cell-renderer',
  imports: [DelayedChipComponent, SymbolDisplayCodePipe],
  template: `
    @if (stock; as stock) {
      <div class="two-lines">
        <span>
          <span class="strong sym">{{ stock.symbolCode | symbolDisplayCode: stock.exchangeCode }}</span>&ngsp;
          <app-delayed-chip class="is-small" [symbol]="[stock.exchangeCode, stock.symbolCode]" />
        </span>
        <span class="muted cut">{{ stock.shortDesc }}</span>
      </div>
    }
  `,
})
export class SymbolDescriptionCellRendererComponent extends StockCellRenderer {}
