/*
 * Opens the column dialog for a list and hands the outcome to ListLooks for storing. The dialog's
 * data comes from the column table of the list's kind and from the columns as they are seen now;
 * open() then waits for the window to deliver its result.
 */
import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { WatchlistColumn, WatchlistKind } from '@app/constants/watchlists';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { KeptColumn } from '@app/core/preferences/watchlist-entry';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { ColumnSettingsData, ColumnSettingsResult } from '@app/widget-framework/grid/column-settings-data';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { OfferedList } from '../lists/offered-list';
import { ListLooks } from './list-looks.service';
import { columnsAsSeen } from './shown-columns';
import { columnTableOf } from './watchlist-columns';

/** Lets the customer choose and order the columns of a list. */
@Injectable({ providedIn: 'root' })
export class ColumnChooser {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly texts = injectTexts();
  private readonly looks = inject(ListLooks);

  async open(list: OfferedList): Promise<void> {
    const data = this.settingsOf(list);
    const window = this.dialogRenderService.open(WidgetTypes.ColumnSettings, data, 'settings', { isForm: true });
    const result = await window.result;
    // Without a result nothing is written. The choice of defaults is passed on as undefined, which
    // keepColumns turns into an empty set.
    if (result) this.looks.keepColumns(list, result.loadDefault ? undefined : keptColumns(list, result));
  }

  private settingsOf(list: OfferedList): ColumnSettingsData {
    // Columns without a lanKey, such as the checkbox, have no label and are not offered.
    const { columnDefs, defaultColumns, definedWLdefaultColumns } = columnTableOf(list);
    const { texts } = this;
    return {
      widget: WidgetTypes.WatchList,
      allColumns: Object.values<GridColumn<StockEntity>>(columnDefs).flatMap(({ id, lanKey }) =>
        id && lanKey ? { id, label: texts[lanKey] } : [],
      ),
      defaultColumns: list.type === WatchlistKind.Custom ? defaultColumns : definedWLdefaultColumns,
      selectedColumns: columnsAsSeen(list).flatMap(({ id }) => id ?? []),
    };
  }
}

/** The symbol is always shown and never among the choices. */
function keptColumns({ look }: OfferedList, { columns }: ColumnSettingsResult): KeptColumn[] {
  // The dialog's result is used for ids alone, so widths come from the former look. If volume was
  // kept at 99 and isin is new, volume stays at 99 and isin gets undefined, which leaves it the
  // width of the column table.
  const widths = new Map(look.columns?.map(({ id, width }) => [id, width]));
  const ids = [WatchlistColumn.Symbol, ...columns.map(({ id }) => String(id))];
  return ids.map(id => ({ id, width: widths.get(id) }));
}
