/*
 * Lists the portfolios of the landing page in a grid, each with a button that opens it in the
 * builder. The rows come ready from the parent, which also decides whether the checkbox for
 * samples is shown. Ticking it filters nothing here: the wish goes up as an output, and the parent
 * answers with other rows.
 */
import { Component, inject, input, output } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { injectTexts } from '@app/core/localization/inject-texts';
import { text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { BuilderPath } from '../builder-pages';
import { BuilderSteps } from '../builder-steps.service';

/** A portfolio as the landing page lists it: with names in place of codes. */
export interface LandingRow {
  readonly id: string;
  readonly name: string;
  readonly country: string;
  readonly sector: string;
  readonly benchmark: string;
  /** Of the button that leads to it. */
  readonly label: string;
  /**
   * Opened together with the id when the button is clicked.
   */
  readonly page: BuilderPath;
}

/**
 * The fields are shown as they are, so codes have to be turned into names before the rows get
 * here.
 */
const columns: readonly GridColumn<LandingRow>[] = [
  text('name', 'PORTFOLIO', { minWidth: 150, cellClass: 'strong' }),
  text('country', 'COUNTRY', { minWidth: 110, fitsFrom: 420 }),
  text('sector', 'SECTOR', { minWidth: 130, fitsFrom: 560 }),
  text('benchmark', 'BENCHMARK', { minWidth: 130, fitsFrom: 700 }),
  { colId: 'explore', headerName: '', cellRenderer: 'button', width: 90, sortable: false },
];

/** The customer's portfolios, and the samples when he wants to see them. */
@Component({
  selector: 'app-land-page-performence-grid',
  imports: [GridComponent, MatCheckbox],
  template: `
    @if (showCheckBox()) {
      <mat-checkbox (change)="onShowSamplesChecked($event)">{{ texts.SHOW_PREDEFINED_SAMPLES }}</mat-checkbox>
    }
    <app-grid
      domLayout="autoHeight"
      [columnDefs]="columns"
      [rowData]="data()"
      [getRowNodeId]="rowId"
      [gridOptions]="{ context: { componentParent: this } }"
    />
  `,
})
export class PerformanceGridComponent {
  readonly data = input.required<readonly LandingRow[]>();
  /**
   * Off for a customer without portfolios, who sees the samples anyway.
   */
  readonly showCheckBox = input(false);
  readonly showSamples = output<boolean>();

  private readonly builderSteps = inject(BuilderSteps);
  protected readonly columns = columns;
  protected readonly rowId = ({ id }: LandingRow) => id;
  protected readonly texts = injectTexts();

  /**
   * Nothing in the template calls it; the grid is given this component as componentParent for its
   * cells to call back, so the method has to stay public.
   */
  buttonClicked({ id, page }: LandingRow): void {
    this.builderSteps.open(page, { id });
  }

  protected onShowSamplesChecked({ checked }: { readonly checked: boolean }): void {
    this.showSamples.emit(checked);
  }
}
