import { Component } from '@angular/core';
import { PressedCellRenderer } from './pressed-cell-renderer';

/** Presses the row's button, which has the row's `label`, on its owner. A row without a label has no button. */
@Component({
  selector: 'app-button-cell-renderer',
  template: `
    @if (row?.label; as label) {
      <button type="button" class="link" tabindex="-1" (click)="press($event)">{{ label }}</button>
    }
  `,
})
export class ButtonCellRendererComponent extends PressedCellRenderer<{ readonly label: string }> {
  protected act(): void {
    if (this.row?.label) this.owner?.buttonClicked?.(this.row);
  }
}
