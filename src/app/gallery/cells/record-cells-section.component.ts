import { Component, signal } from '@angular/core';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SayPipe } from '../say.pipe';
import { SampleRecord, recordColumns, sampleRecords } from './sample-records';

@Component({
  selector: 'app-record-cells-section',
  imports: [GridComponent, SayPipe],
  template: `
    <h2>{{ 'Grid cells: orders, requests, products' | say: 'خلايا الجداول: الأوامر والطلبات والمنتجات' }}</h2>
    <app-grid
      height="126px"
      [rowHeight]="25"
      [columnDefs]="columns"
      [rowData]="records"
      [gridOptions]="{ context: { componentParent: this } }"
    />
    <p role="status">{{ pressed() }}</p>
  `,
})
export class RecordCellsSectionComponent implements GridOwner {
  protected readonly columns = recordColumns;
  protected readonly records = sampleRecords;
  protected readonly pressed = signal('');

  buttonClicked({ label, symbolCode }: SampleRecord): void {
    this.pressed.set(`${label}: ${symbolCode}`);
  }
}
