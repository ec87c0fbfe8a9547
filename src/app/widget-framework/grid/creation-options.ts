import { ColDef, GridOptions } from 'ag-grid-community';
import { cellRenderers } from '../cells/cell-renderers';
import { controlTexts } from './control-texts';
import type { GridComponent } from './grid.component';
import { ColumnHeaderComponent } from './header/column-header.component';
import { Texts, prepareColumn, without } from './prepare-columns';
import { goToEnd } from './rows/go-to-end';
import { groupOf } from './rows/row-group';
import { NoRowsOverlayComponent } from './states/no-rows-overlay.component';

/** Grouping and menus are ours; the control would ask for modules that we don't have. */
const OWN_OPTIONS = [
  'autoGroupColumnDef',
  'getContextMenuItems',
  'getMainMenuItems',
  'groupDefaultExpanded',
  'groupDisplayType',
  'suppressAggFuncInHeader',
] as const satisfies (keyof GridOptions)[];

/** Everything that the control is made with; what can change later is set again through its interface. */
export function creationOptions<Row>(grid: GridComponent<Row>, texts: Texts): GridOptions<Row> {
  const owner = grid.gridOptions;
  return {
    ...without(owner, OWN_OPTIONS),
    columnDefs: grid.controlColumns(texts),
    defaultColDef: defaultColumn(grid),
    rowHeight: grid.firstRowHeight,
    headerHeight: grid.headerRowHeight ?? owner.headerHeight,
    enableRtl: grid.isRtl,
    components: { ...cellRenderers, ...owner.components, ...grid.frameworkComponents },
    icons: grid.icons ?? owner.icons,
    localeText: { ...controlTexts(texts), ...owner.localeText, ...grid.localeText },
    domLayout: grid.domLayout ?? owner.domLayout,
    animateRows: grid.animateRows,
    rowModelType: grid.isInfinite ? 'infinite' : 'clientSide',
    ...(grid.isInfinite && {
      cacheBlockSize: grid.cacheBlockSize ?? owner.cacheBlockSize,
      datasource: grid.rowSource() ?? owner.datasource,
    }),
    ...(grid.loadingOverlayComponent && { loadingOverlayComponent: grid.loadingOverlayComponent }),
    noRowsOverlayComponent: grid.noRowsOverlayComponent ?? NoRowsOverlayComponent,
    suppressOverlays: ['loading', 'noMatchingRows'],
    suppressDragLeaveHidesColumns: grid.suppressDragLeaveHidesColumns,
    suppressPropertyNamesCheck: true,
    preventDefaultOnContextMenu: !owner.suppressContextMenu && !!owner.context?.componentParent?.contextMenu,
    ...selection(grid),
    // The arrows lead from cell to cell, Tab out of the grid: nobody presses it once for each of a thousand cells.
    tabToNextCell: () => false,
    tabToNextHeader: () => false,
    focusGridInnerElement: ({ fromBottom }) => fromBottom && grid.cursor.enter(),
    getRowId: grid.identity.idOf,
    isExternalFilterPresent: params => grid.grouping.active || !!owner.isExternalFilterPresent?.(params),
    doesExternalFilterPass: node =>
      grid.grouping.isShown(node) && (!!groupOf(node) || (owner.doesExternalFilterPass?.(node) ?? true)),
    postSortRows: params => {
      owner.postSortRows?.(params);
      grid.grouping.sort(params.nodes);
    },
    processRowPostCreate: params => {
      owner.processRowPostCreate?.(params);
      const group = groupOf(params.node);
      if (group?.kind === 'head') params.eRow.ariaExpanded = String(grid.grouping.isOpen(group.key));
    },
  };
}

function defaultColumn<Row>(grid: GridComponent<Row>): ColDef<Row> {
  const own = without(prepareColumn(grid.defaultColDef ?? {}, {}), ['context']);
  const sortable = grid.enableSorting && !grid.gridOptions.context?.componentParent?.isServerSideSortingEnabled;
  return {
    ...own,
    suppressKeyboardEvent: goToEnd,
    ...(!sortable && { sortable }),
    cellDataType: false, // or it writes numbers in its own way, past our cells
    suppressHeaderMenuButton: true, // the button of the control; ours stands in the text
    headerComponentParams: { innerHeaderComponent: ColumnHeaderComponent },
  };
}

function selection<Row>({ isRowSelectable, gridOptions }: GridComponent<Row>): GridOptions<Row> {
  const { rowSelection } = gridOptions;
  if (!isRowSelectable || typeof rowSelection !== 'object') return {};
  return { rowSelection: { ...rowSelection, isRowSelectable } };
}
