/*
 * Shows a checkbox whose state is the selection of the grid's row node. A click changes the node
 * and the icon is then drawn from it, so no second copy of the state exists here. The cell also
 * listens to the node, which keeps it right when the row is selected from elsewhere.
 */
import { LocalizationService } from '@app/core/localization/localization.service';
import { iconElement } from '../icon/icon-element';
import { BaseCellRenderer } from './base-cell-renderer';
import { CellParams } from './cell-params';

/** Marks the row. The mark is the grid's own selection, so it stays when the cell is drawn anew. */
export class WatchlistCheckCellRenderer extends BaseCellRenderer {
  /**
   * Kept as a field because a listener can be removed only by the very function that was added.
   */
  private readonly showMark = (): void => {
    this.refreshGui();
  };

  toggleChecked(): void {
    const { node } = this.params ?? {};
    node?.setSelected(!node.isSelected());
    this.refreshGui();
  }

  refreshGui(): void {
    const isChecked = !!this.params?.node.isSelected();
    const icon = isChecked ? 'wl-checked fa fa-check-circle fa-2x' : 'wl-unchecked fa fa-circle fa-2x';
    this.element.replaceChildren(iconElement(document, icon));
    this.element.ariaChecked = String(isChecked);
  }

  destroy(): void {
    // The node can outlive the cell and would otherwise go on calling it.
    this.params?.node.removeEventListener('rowSelected', this.showMark);
  }

  protected override _init(params: CellParams): void {
    super._init(params);
    this.element.className = 'watchlist-check';
    this.element.role = 'checkbox';
    const texts = params.context.baseGridComponent?.injector.get(LocalizationService).language;
    this.element.ariaLabel = texts?.SELECT_ROW ?? '';
    this.element.addEventListener('click', event => {
      // Keeps the click from elements further out, so listeners there don't act on it as well.
      event.stopPropagation();
      this.toggleChecked();
    });
    params.node.addEventListener('rowSelected', this.showMark);
    this.refreshGui();
  }

  protected override _refresh(): boolean {
    this.refreshGui();
    return true;
  }
}
