/*
 * Shows the sample stocks in a grid, remembers its columns and publishes the clicked symbol.
 * Column changes go to local storage under a key made of workspace and outlet, and are read back
 * from there. A click sets the default symbol before it sends the notification, so receivers
 * already find the new symbol.
 */
import { Component } from '@angular/core';
import { ColumnState, RowClickedEvent } from 'ag-grid-community';
import { NotificationTypes } from '@app/core/events/notification-types';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { sampleColumns } from '../sample-columns';
import { SAMPLE_STOCKS, SampleStock } from '../sample-stocks';

/** A click on a row shows the symbol in the widgets of the same colour. Each area keeps its own columns. */
@Component({
  selector: 'app-sample-watchlist',
  imports: [GridComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        <app-grid
          height="100%"
          [rowHeight]="25"
          [columnDefs]="columns"
          [rowData]="stocks"
          [gridOptions]="options"
          [columnState]="kept"
          (columnStateChange)="keep($event)"
          (rowClicked)="choose($event)"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class SampleWatchlistComponent extends BaseWidgetComponent {
  /**
   * Read once, so the key stays with the workspace in which the widget was created, even if
   * another becomes active.
   */
  private readonly workspaceId = this.widgetLibraryService.getActiveWorkspaceConfig?.id ?? '';

  protected readonly columns = sampleColumns;
  protected readonly stocks = SAMPLE_STOCKS;
  /**
   * The grid passes the context to its column callbacks, which reach this component through it.
   * The const assertion keeps the mode a literal, as the grid's type requires.
   */
  protected readonly options = {
    context: { componentParent: this },
    rowSelection: { mode: 'singleRow', checkboxes: false, enableClickSelection: true } as const,
  };

  /**
   * With nothing stored, the text null is parsed to null and then turned into undefined, which
   * stands for no saved columns.
   */
  protected get kept(): ColumnState[] | undefined {
    return (JSON.parse(localStorage.getItem(this.key) ?? 'null') as ColumnState[] | null) ?? undefined;
  }

  private get key(): string {
    return `gallery-columns|${this.workspaceId}|${this.outletId ?? ''}`;
  }

  protected keep(state: ColumnState[]): void {
    localStorage.setItem(this.key, JSON.stringify(state));
  }

  protected choose({ data }: RowClickedEvent<SampleStock>): void {
    // The grid's type allows a row without data; such a click changes nothing.
    if (!data) return;
    this.userState.defaultSymbol = { exchangeCode: 'KAD', symbolCode: data.symbol };
    const { widgetId, outletId } = this;
    this.notificationService.notify(NotificationTypes.SymbolChange, { noUpdateNeeded: true, widgetId, outletId });
  }
}
