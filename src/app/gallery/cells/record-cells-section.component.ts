import { Directionality } from '@angular/cdk/bidi';
import { Component, computed, inject, signal } from '@angular/core';
import { GridOwner } from '@app/widget-framework/grid/grid-owner';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SayPipe } from '../say.pipe';
import { PositionCellsSectionComponent } from './position-cells-section.component';
import { ProductCellsSectionComponent } from './product-cells-section.component';
import { SampleRecord, recordColumns, sampleRecords } from './sample-records';

@Component({
  selector: 'app-record-cells-section',
  imports: [GridComponent, PositionCellsSectionComponent, ProductCellsSectionComponent, SayPipe],
  template: `
    <div>
      <h2>{{ 'Grid cells: orders, requests, products' | say: 'خلايا الجداول: الأوامر والطلبات والمنتجات' }}</h2>
      <app-grid
        height="126px"
        [rowHeight]="25"
        [columnDefs]="columns()"
        [rowData]="records"
        [gridOptions]="{ context: { componentParent: this } }"
      />
      <p role="status">{{ pressed() }}</p>
    </div>
    <app-position-cells-section />
    <app-product-cells-section class="wide" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 5fr) minmax(0, 2fr);
      gap: var(--sp-6);
    }
    .wide {
      grid-column: 1 / -1;
    }
  `,
})
export class RecordCellsSectionComponent implements GridOwner {
  private readonly directionality = inject(Directionality);

  protected readonly columns = computed(() => {
    const isArabic = this.directionality.valueSignal() === 'rtl';
    return recordColumns((english, arabic) => (isArabic ? arabic : english));
  });
  protected readonly records = sampleRecords;
  protected readonly pressed = signal('');

  buttonClicked({ label, symbolCode }: SampleRecord): void {
    this.pressed.set(`${label}: ${symbolCode}`);
  }
}
