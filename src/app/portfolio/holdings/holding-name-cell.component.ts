import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { BaseCellRendererComponent } from '@app/widget-framework/cells/base-cell-renderer.component';
import { markDelayed } from '@app/widget-framework/cells/symbols/delayed-symbol-cell.component';

/** The name of a holding that can't be sold on an exchange any more. */
@Component({
  selector: 'app-delisted-name-cell',
  template: `{{ value }} <span class="chip">{{ texts.NO_LONGER_TRADED }}</span>`,
})
export class DelistedNameCellComponent extends BaseCellRendererComponent<HoldingRow, string> {
  protected readonly texts = injectTexts();
}

/** For `cellRendererSelector` of the column that names the holdings. */
export function markHolding(cell: { readonly data?: HoldingRow }) {
  return cell.data?.isDelisted ? { component: DelistedNameCellComponent } : markDelayed(cell);
}
