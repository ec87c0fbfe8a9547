import { ColDef, Column } from 'ag-grid-community';
import { InputFieldType } from '@app/constants/grids';
import { TranslationKey } from '@app/core/localization/translations';

/** A column as owners and column tables describe it: the control's own description and what the grid adds. */
export interface GridColumn<Row = Readonly<Record<string, unknown>>> extends ColDef<Row> {
  /** Identifies the column in saved settings and in the column chooser. */
  id?: number | string;
  /** `true` means the side where reading starts. */
  pinned?: ColDef<Row>['pinned'];
  /** Narrower than so many pixels the grid does without the column. */
  fitsFrom?: number;
  /** Stands at the start, whatever is slid into view, while the columns are wider than the grid. */
  staysInView?: boolean;
  /** What the row of a group, or the total, shows where that is no sum of the column's values. */
  totalOf?: (rows: readonly Row[]) => unknown;
  /** Translation key of the header text; `headerName` wins. */
  lanKey?: TranslationKey;
  /** The search field in the header. */
  searchField?: InputFieldType;
  /** What the search field offers. */
  searchEntries?: readonly SearchEntry[];
  /** Stand side by side under one header, which has no cells of its own. */
  children?: readonly GridColumn<Row>[];
}

export interface SearchEntry {
  readonly label: string;
}

/** The description that a column of the control was made from. */
export function describedColumn(column: Column): GridColumn {
  return (column.getColDef().context as { readonly described?: GridColumn } | undefined)?.described ?? {};
}
