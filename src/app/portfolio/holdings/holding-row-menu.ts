import { inject } from '@angular/core';
import { CellContextMenuEvent, IRowNode } from 'ag-grid-community';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { rowOf } from '@app/widget-framework/grid/rows/row-group';
import { DetailsOptions, HoldingActions, HoldingMenuItem } from './holding-actions';
import { HoldingSheet } from './holding-sheet.service';

interface ClickedRow<Row> {
  readonly node: Pick<IRowNode<Row>, 'data'>;
}

/**
 * The menu of a holding, for the owner of a grid that lists them: `{ componentParent: holdingRowMenu() }`. Fingers get the
 * same from `onRowClicked`, which belongs to the grid's `(rowClicked)`. Rows that are something else say which holding
 * they are about.
 */
export function holdingRowMenu<Row = HoldingRow>(
  holdingOf: (row: Row) => HoldingRow | undefined = row => row as unknown as HoldingRow,
) {
  inject(RecurringPaymentDataStore).ensureLoaded();
  const actions = inject(HoldingActions);
  const device = inject(DeviceInformationService);
  const sheet = inject(HoldingSheet);
  const find = ({ node }: ClickedRow<Row>) => {
    const row = rowOf(node);
    return row && holdingOf(row);
  };
  return {
    contextMenu: (event: CellContextMenuEvent<Row>) => {
      const holding = find(event);
      return holding && !device.isTouchDevice ? actions.itemsFor(holding) : [];
    },
    getSubmenuItems: (event: CellContextMenuEvent<Row>) => {
      const holding = find(event);
      return holding ? actions.getSubmenuItems(holding) : [];
    },
    onSelectMenuItem: ({ id }: HoldingMenuItem, row: Row) => {
      const holding = holdingOf(row);
      if (holding) actions.run(id, holding);
    },
    onRowClicked: (event: ClickedRow<Row>, details?: DetailsOptions) => {
      const holding = find(event);
      if (holding && device.isTouchDevice) void sheet.open(holding, details);
    },
  };
}
