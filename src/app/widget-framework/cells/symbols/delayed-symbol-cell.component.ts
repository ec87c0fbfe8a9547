import { Component } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { DelayedChipComponent } from '../../price-age/delayed-chip.component';
import { BaseCellRendererComponent } from '../base-cell-renderer.component';

interface PricedRow {
  readonly exchangeCode: string;
  readonly symbolCode: string;
}

/** A symbol whose prices are late, or such a price. All others are plain text, which is drawn faster. */
@Component({
  selector: 'app-delayed-symbol-cell',
  imports: [DelayedChipComponent],
  template: `
    <span>{{ params.valueFormatted ?? value }}</span>
    @if (pair; as symbol) {
      <app-delayed-chip class="is-small" [symbol]="symbol" />
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--sp-1);
      align-items: center;
    }
    :host-context(.num) {
      justify-content: end;
    }
  `,
})
export class DelayedSymbolCellComponent extends BaseCellRendererComponent<PricedRow, string> {
  protected get pair(): SymbolPair | undefined {
    const { row } = this;
    return row && [row.exchangeCode, row.symbolCode];
  }
}

/** For `cellRendererSelector` of the column that names the symbol beside its prices, or of a single price. */
export function markDelayed({ data }: { readonly data?: PricedRow }) {
  const isDelayed = data && UserState.getInstance().isDelayedExchange(data.exchangeCode);
  return isDelayed ? { component: DelayedSymbolCellComponent } : undefined;
}
