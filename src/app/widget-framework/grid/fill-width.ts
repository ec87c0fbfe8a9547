import { GridApi } from 'ag-grid-community';

/** Lets columns grow into free room; none gets narrower than it is described. */
export function fillWidth<Row>(api: GridApi<Row>): void {
  const columnLimits = api.getAllDisplayedColumns().map(column => {
    const { width, minWidth } = column.getColDef();
    return { key: column.getColId(), minWidth: width ?? minWidth };
  });
  api.sizeColumnsToFit({ columnLimits });
}
