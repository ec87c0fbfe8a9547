/*
 * Adapts a function that promises rows to the data source of the infinite row model. Each block
 * asked for ends in one callback to the grid and then one to the caller, with the error if it
 * failed.
 */
import { IDatasource, SortModelItem } from 'ag-grid-community';

export type RequestRows<Row> = (
  startRow: number,
  endRow: number,
  sortModel: readonly SortModelItem[],
  filterModel: unknown,
) => Promise<{ readonly data: readonly Row[]; readonly lastRow: number }>;

/** Fills the infinite row model block by block from a request function. */
export function infiniteRows<Row>(
  requestRows: RequestRows<Row>,
  log: (message: string) => void,
  answered: (error?: unknown) => void,
): IDatasource {
  return {
    getRows: params => {
      const { startRow, endRow, sortModel } = params;
      const filterModel: unknown = params.filterModel;
      log(`Asking for ${startRow} to ${endRow}`);
      // Both handlers go into one then, so an error thrown while the rows are handed over doesn't
      // also report the block as failed.
      requestRows(startRow, endRow, sortModel, filterModel).then(
        ({ data, lastRow }) => {
          params.successCallback([...data], lastRow);
          answered();
        },
        (error: unknown) => {
          log(error instanceof Error ? error.message : String(error));
          params.failCallback();
          answered(error);
        },
      );
    },
  };
}
