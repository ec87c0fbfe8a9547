import { GridApi } from 'ag-grid-community';

/** Columns that the grid arranges itself stand in their places at once; only those that the user moves slide. */
export function withoutSliding<Row>(api: GridApi<Row>, arrange: () => void): void {
  const slidesNever = api.getGridOption('suppressColumnMoveAnimation');
  api.setGridOption('suppressColumnMoveAnimation', true);
  arrange();
  api.setGridOption('suppressColumnMoveAnimation', slidesNever);
}
