import { inject } from '@angular/core';
import { CellContextMenuEvent } from 'ag-grid-community';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { rowOf } from '@app/widget-framework/grid/rows/row-group';
import { HoldingActions, HoldingMenuItem } from './holding-actions';

/** The menu of a holding, for the owner of a grid that lists them: `{ componentParent: holdingRowMenu() }`. */
export function holdingRowMenu() {
  const actions = inject(HoldingActions);
  return {
    contextMenu: ({ node }: CellContextMenuEvent<HoldingRow>) => {
      const row = rowOf(node);
      return row ? actions.itemsFor(row) : [];
    },
    getSubmenuItems: ({ node }: CellContextMenuEvent<HoldingRow>) => {
      const row = rowOf(node);
      return row ? actions.getSubmenuItems(row) : [];
    },
    onSelectMenuItem: ({ id }: HoldingMenuItem, row: HoldingRow) => {
      actions.run(id, row);
    },
  };
}
