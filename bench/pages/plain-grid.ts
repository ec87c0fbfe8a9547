/*
 * Shows the quotes in an AG Grid of its own, without the application around it. A map keeps the
 * latest whole quote of each symbol; every change is merged into it and queued as an update of
 * that row.
 */
import { AllCommunityModule, ColDef, createGrid, ModuleRegistry, ValueFormatterParams } from 'ag-grid-community';
import { Column, COLUMNS, Quote, ROW_HEIGHT } from './columns';
import { StartPage } from './page';
import { subscribe } from './subscription';

const columnDefinition = ({ field, title, format }: Column): ColDef<Quote> => ({
  colId: field,
  headerName: title,
  valueGetter: row => row.data?.[field],
  valueFormatter: (cell: ValueFormatterParams<Quote, unknown>) => format(cell.value),
  flex: 1,
});

/** The grid as its documentation shows it for fast data: each change is a transaction. */
export const startPlainGrid: StartPage = (host, feedAddress, symbolKeys) => {
  ModuleRegistry.registerModules([AllCommunityModule]);
  const quotes = new Map(
    symbolKeys.map((key): [string, Quote] => {
      // 'NSDQ~S001' gives 'S001'; a key without '~' stays whole, since -1 + 1 is 0.
      const symbolCode = key.slice(key.indexOf('~') + 1);
      return [symbolCode, { symbolCode }];
    }),
  );
  host.style.height = '100vh';
  host.style.margin = '0';
  const grid = createGrid<Quote>(host, {
    columnDefs: COLUMNS.map(columnDefinition),
    rowData: [...quotes.values()],
    rowHeight: ROW_HEIGHT,
    // Updates find their row by this id, so a symbol code may occur only once.
    getRowId: row => row.data.symbolCode,
  });
  subscribe(feedAddress, symbolKeys, change => {
    // An update replaces the row's data. The change alone would empty the columns it does not
    // mention, so it is laid over the former quote.
    const quote = { ...quotes.get(change.symbolCode), ...change };
    quotes.set(change.symbolCode, quote);
    grid.applyTransactionAsync({ update: [quote] });
  });
};
