import { ColDef, IRowNode, ValueGetterParams } from 'ag-grid-community';
import { GridColumn } from './grid-column';
import { groupOf } from './rows/row-group';
import { RowGrouping } from './rows/row-grouping';

export type Texts = Readonly<Record<string, string | undefined>>;

/** Id of the column that shows the groups. */
export const GROUP_COLUMN = 'group';

const OWN_FIELDS = [
  'id',
  'fitsFrom',
  'staysInView',
  'lanKey',
  'rowGroup',
  'aggFunc',
  'totalOf',
  'menuTabs',
  'searchField',
  'searchEntries',
] as const satisfies (keyof GridColumn)[];

/** A group has nothing to say in a column that is not added up, a row that is still on its way in none. */
function blankWhereEmpty<Row>({ aggFunc, totalOf, cellRendererSelector: own }: GridColumn<Row>): ColDef<Row> {
  const isBlank = (node: IRowNode<Row>) => !node.data || (!aggFunc && !totalOf && !!groupOf(node));
  return { cellRendererSelector: cell => (isBlank(cell.node) ? { component: () => '' } : own?.(cell)) };
}

/** Makes the control's columns of the owner's: texts of the active language, the group column first. */
export function prepareColumns<Row>(
  columns: readonly GridColumn<Row>[],
  groupColumn: GridColumn<Row> | undefined,
  grouping: RowGrouping<Row>,
  texts: Texts,
  isRtl: boolean,
): ColDef<Row>[] {
  const prepared: ColDef<Row>[] = columns.map(column => ({
    ...prepareColumn(column, texts),
    ...blankWhereEmpty(column),
  }));
  if (grouping.active) prepared.unshift(prepareGroupColumn(groupColumn ?? {}, grouping, texts));
  return prepared.map(column => (column.pinned === true ? { ...column, pinned: isRtl ? 'right' : 'left' } : column));
}

/** Leaves out what only the grid understands; the control would ask for modules that we don't have. */
export function prepareColumn<Row>(column: GridColumn<Row>, texts: Texts): ColDef<Row> {
  const { lanKey, rowGroup, headerName, hide = rowGroup } = column;
  return {
    ...without(column, OWN_FIELDS),
    ...(lanKey && { headerName: headerName ?? texts[lanKey] ?? '' }),
    ...(hide && { hide }),
    // Tab leads into the search field of the header, not past it.
    ...(column.searchField && { suppressHeaderKeyboardEvent: ({ event }) => isTabOnHeader(event) }),
    context: { described: column },
  };
}

/** A copy without some fields. */
export function without<T extends object>(record: T, fields: readonly (keyof T)[]): T {
  const copy = { ...record };
  for (const field of fields) Reflect.deleteProperty(copy, field);
  return copy;
}

function isTabOnHeader({ key, target }: KeyboardEvent): boolean {
  return key === 'Tab' && target instanceof Element && target.classList.contains('ag-header-cell');
}

function prepareGroupColumn<Row>(column: GridColumn<Row>, grouping: RowGrouping<Row>, texts: Texts): ColDef<Row> {
  const { valueGetter, field } = column;
  const { innerRenderer } = (column.cellRendererParams ?? {}) as { readonly innerRenderer?: string };
  const total = texts['TOTAL'] ?? '';
  const ownValue = (params: ValueGetterParams<Row>): unknown => {
    if (typeof valueGetter === 'function') return valueGetter(params) as unknown;
    return field && (params.data as Readonly<Record<string, unknown>> | undefined)?.[field];
  };
  return {
    lockPinned: true,
    ...prepareColumn(column, texts),
    ...(innerRenderer && { cellRenderer: innerRenderer }),
    colId: GROUP_COLUMN,
    valueGetter: params => {
      const group = groupOf(params.node);
      if (!group) return ownValue(params);
      return group.kind === 'head' ? group.key : `${total} ${group.key}`.trim();
    },
    cellClassRules: {
      ...column.cellClassRules,
      'group-head': ({ node }) => groupOf(node)?.kind === 'head',
      'group-open': ({ node }) => grouping.isOpen(groupOf(node)?.key ?? ''),
      'group-footer': ({ node }) => groupOf(node)?.kind === 'footer',
      'group-member': ({ node }) => !groupOf(node) && grouping.isMember(node.data),
    },
  };
}
