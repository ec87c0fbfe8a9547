import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ColumnSettingsData } from '@app/widget-framework/grid/column-settings-data';
import { watchlistColumns } from '@app/watchlists/look/watchlist-columns';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-column-settings-section',
  imports: [MatButton, SayPipe],
  template: `
    <h2>{{ 'Choice of columns' | say: 'اختيار الأعمدة' }}</h2>
    <button matButton="outlined" id="open-columns" (click)="open()">{{ 'Columns' | say: 'الأعمدة' }}</button>
  `,
})
export class ColumnSettingsSectionComponent {
  private readonly dialog = inject(DialogRenderService);
  protected readonly texts = injectTexts();

  protected open(): void {
    const { columnDefs, defaultColumns } = watchlistColumns.classic;
    const columns = Object.values(columnDefs).flatMap(column => ('lanKey' in column ? column : []));
    const data: ColumnSettingsData = {
      widget: WidgetTypes.WatchList,
      allColumns: columns.map(({ id, lanKey }) => ({ id, label: this.texts[lanKey ?? ''] ?? '' })),
      defaultColumns,
      selectedWatchlist: 1,
      preferencesData: { sharedWatchlists: [{ id: 1 }] },
    };
    this.dialog.open(WidgetTypes.ColumnSettings, data, 'settings');
  }
}
