import { Component } from '@angular/core';
import { BaseCellRendererComponent } from './base-cell-renderer.component';
import { CellParams } from './cell-params';

/** Presses the row's button, which has the row's `label`, on its owner. A row without a label has no button. */
@Component({
  selector: 'app-button-cell-renderer',
  template: `
    @if (row?.label; as label) {
      <button type="button" class="link" tabindex="-1" (click)="press($event)">{{ label }}</button>
    }
  `,
})
export class ButtonCellRendererComponent extends BaseCellRendererComponent<{ readonly label: string }> {
  override init(params: CellParams<{ readonly label: string }>): void {
    super.init(params);
    // The keyboard stands on the cell, not in it. The cell goes together with its renderer.
    params.eGridCell.addEventListener('keydown', event => {
      if (event.key === 'Enter') this.press(event);
    });
  }

  protected press(event: Event): void {
    event.stopPropagation();
    if (this.row?.label) this.owner?.buttonClicked?.(this.row);
  }
}
