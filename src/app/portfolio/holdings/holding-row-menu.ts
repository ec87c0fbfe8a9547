import { inject } from '@angular/core';
import { CellContextMenuEvent, IRowNode } from 'ag-grid-community';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { rowOf } from '@app/widget-framework/grid/rows/row-group';
import { HoldingActions, HoldingMenuItem } from './holding-actions';
import { HoldingSheet } from './holding-sheet.service';

interface ClickedRow {
  readonly node: Pick<IRowNode<HoldingRow>, 'data'>;
}

/**
 * The menu of a holding, for the owner of a grid that lists them: `{ componentParent: holdingRowMenu() }`. Fingers get the
 * same from `onRowClicked`, which belongs to the grid's `(rowClicked)`.
 */
export function holdingRowMenu() {
  const actions = inject(HoldingActions);
  const sheet = inject(HoldingSheet);
  return {
    contextMenu: ({ node }: CellContextMenuEvent<HoldingRow>) => {
      const row = rowOf(node);
      return row && !sheet.isForFingers ? actions.itemsFor(row) : [];
    },
    getSubmenuItems: ({ node }: CellContextMenuEvent<HoldingRow>) => {
      const row = rowOf(node);
      return row ? actions.getSubmenuItems(row) : [];
    },
    onSelectMenuItem: ({ id }: HoldingMenuItem, row: HoldingRow) => {
      actions.run(id, row);
    },
    /** `portfolio` is where the details look for the row; without one in its own. */
    onRowClicked: ({ node }: ClickedRow, portfolio?: string) => {
      const row = rowOf(node);
      if (row && sheet.isForFingers) void sheet.open(row, portfolio);
    },
  };
}
