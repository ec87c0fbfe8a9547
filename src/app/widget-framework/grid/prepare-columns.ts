import { ColDef, ColGroupDef, IRowNode, ValueGetterParams } from 'ag-grid-community';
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
  'children',
  'tooltipField',
  'tooltipValueGetter',
] as const satisfies (keyof GridColumn)[];

/** A group has nothing to say in a column that is not added up, a row that is still on its way in none. */
function blankWhereEmpty<Row>({ aggFunc, totalOf, cellRendererSelector: own }: GridColumn<Row>): ColDef<Row> {
  const isBlank = (node: IRowNode<Row>) => !node.data || (!aggFunc && !totalOf && !!groupOf(node));
  return { cellRendererSelector: cell => (isBlank(cell.node) ? { component: () => '' } : own?.(cell)) };
}

interface ColumnSurroundings<Row> {
  readonly groupColumn: GridColumn<Row> | undefined;
  readonly grouping: RowGrouping<Row>;
  readonly texts: Texts;
  readonly isRtl: boolean;
  /** The last hand on each column that has cells. */
  readonly finish: (column: ColDef<Row>) => ColDef<Row>;
}

/** Makes the control's columns of the owner's: texts of the active language, the group column first. */
export function prepareColumns<Row>(
  columns: readonly GridColumn<Row>[],
  { groupColumn, grouping, texts, isRtl, finish }: ColumnSurroundings<Row>,
): (ColDef<Row> | ColGroupDef<Row>)[] {
  const complete = (column: ColDef<Row>) =>
    finish(column.pinned === true ? { ...column, pinned: isRtl ? 'right' : 'left' } : column);
  const prepare = (column: GridColumn<Row>): ColDef<Row> | ColGroupDef<Row> =>
    column.children
      ? { ...headerOf(column, texts), marryChildren: true, children: column.children.map(prepare) }
      : complete({ ...prepareColumn(column, texts), ...blankWhereEmpty(column) });
  const prepared = columns.map(prepare);
  if (grouping.active) prepared.unshift(complete(prepareGroupColumn(groupColumn ?? {}, grouping, texts)));
  return prepared;
}

function headerOf<Row>({ colId, headerClass, headerName, lanKey }: GridColumn<Row>, texts: Texts): ColGroupDef<Row> {
  const name = headerName ?? (lanKey && texts[lanKey]) ?? '';
  return { groupId: colId ?? lanKey, headerName: name, headerClass: headerClass as string, children: [] };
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

/** On phones the names of columns wrap, and a third line makes its row higher: the strike of a strategy may stand there. */
export function withAllLines<Row>(column: ColDef<Row>): ColDef<Row> {
  const isName = /^(?!.*\bnum\b).*\bhas-two-lines\b/.test(String(column.cellClass));
  return { ...column, wrapHeaderText: true, autoHeaderHeight: true, ...(isName && { autoHeight: true }) };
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
