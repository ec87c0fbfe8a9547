import { Component } from '@angular/core';
import { SymbolDisplayCodePipe } from '@app/stores/formatting/symbol-pipes';
import { BaseCellRendererComponent } from './base-cell-renderer.component';
import { StockReference } from './stock-cell-renderer';

/** The code of the symbol with that of its exchange. */
@Component({
  selector: 'app-symbol-code-cell-renderer',
  imports: [SymbolDisplayCodePipe],
  template: `
    @if (row; as row) {
      <span class="strong sym">{{ row.symbolCode | symbolDisplayCode: row.exchangeCode }}</span>
    }
  `,
})
export class SymbolCodeCellRendererComponent extends BaseCellRendererComponent<StockReference> {}
