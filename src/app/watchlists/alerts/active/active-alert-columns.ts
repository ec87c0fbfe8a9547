/*
 * Describes the columns of the grid of active alerts, from the worded ones to the two icon columns
 * at its end. An icon column names onRowAction as its callback and gives it 'edit' or 'delete'.
 */
import { TranslationKey } from '@app/core/localization/translations';
import { text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { ActiveAlertRow, AlertAction } from './active-alert-row';
import { ChannelIconsCellComponent } from './channel-icons.component';

/**
 * One id serves as the column's id and as the argument of the callback, so the two can't drift
 * apart.
 */
const action = (
  callBackParams: AlertAction,
  lanKey: TranslationKey,
  iconClass: string,
): GridColumn<ActiveAlertRow> => ({
  colId: callBackParams,
  width: 40, // the icon's own, so that nothing is cut
  sortable: false,
  resizable: false,
  cellRenderer: 'action',
  cellRendererParams: { action: { lanKey, iconClass, callBackFn: 'onRowAction', callBackParams } },
});

/**
 * Cell and tooltip share this text: ['A', 'B'] reads 'A · B', and a row without data gives an
 * empty text.
 */
const details = ({ data }: { readonly data?: ActiveAlertRow }) => data?.details.join(' · ') ?? '';

export const activeAlertColumns: readonly GridColumn<ActiveAlertRow>[] = [
  text('type', 'TYPE', { width: 110 }),
  text('universe', 'ALERT_SUBJECT', { width: 130 }),
  text('details', 'DETAILS', {
    cellClass: 'is-long',
    width: 320,
    flex: 1,
    valueGetter: details,
    tooltipValueGetter: details,
  }),
  { colId: 'channels', lanKey: 'CHANNELS', width: 70, sortable: false, cellRenderer: ChannelIconsCellComponent },
  action('edit', 'UPDATE_ALERT_CRITERION', 'uni-pencil'),
  action('delete', 'DELETE', 'fa-trash'),
];
