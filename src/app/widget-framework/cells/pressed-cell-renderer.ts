import { Directive } from '@angular/core';
import { BaseCellRendererComponent } from './base-cell-renderer.component';
import { CellParams } from './cell-params';

/** A cell with one button, whose template calls `press` at a click. */
@Directive()
export abstract class PressedCellRenderer<Row = unknown> extends BaseCellRendererComponent<Row> {
  override init(params: CellParams<Row>): void {
    super.init(params);
    // The keyboard stands on the cell, not in it: the button may go once it was pressed.
    const { eGridCell } = params; // which goes together with its renderer
    eGridCell.addEventListener('focusin', ({ target }) => {
      if (target !== eGridCell) eGridCell.focus();
    });
    eGridCell.addEventListener('keydown', event => {
      if (event.key === 'Enter') this.press(event);
    });
  }

  protected press(event: Event): void {
    event.stopPropagation();
    this.act(event);
  }

  protected abstract act(event: Event): void;
}
