import { Component, inject } from '@angular/core';
import { GridOptions } from 'ag-grid-community';
import { ImageType } from '@app/constants/images';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SayPipe } from '../say.pipe';
import { SampleMarket } from './sample-market';

interface SampleProduct {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly manager: string;
  readonly side: string;
  readonly filledQty: number;
  readonly changedAt: number;
  readonly activatedDate: string;
  readonly lastPayDate: string;
  readonly nextPayDate: string;
  readonly amount: number;
  readonly stockObject: StockEntity;
}

/** Stands for the server that has the logos. */
class SampleLogos extends PriceHelperService {
  override getCompanyLogoUrl(): string {
    return 'assets/images/icon-asset-stock.svg';
  }

  override getImageURL(): Promise<string> {
    return Promise.resolve('assets/images/icon-asset-funds.svg');
  }
}

/** Cells of phones and of the investment store, which need tall rows. */
@Component({
  selector: 'app-product-cells-section',
  imports: [GridComponent, SayPipe],
  providers: [SampleMarket, { provide: PriceHelperService, useClass: SampleLogos }],
  template: `
    <h2>{{ 'Grid cells: logos, names, payment plans' | say: 'خلايا الجداول: الشعارات والأسماء وخطط الدفع' }}</h2>
    <app-grid height="325px" [rowHeight]="98" [columnDefs]="columns" [rowData]="products" [gridOptions]="options" />
  `,
})
export class ProductCellsSectionComponent {
  protected readonly options: GridOptions<SampleProduct> = { context: { imageTypes: ImageType.CompanyImageNew } };
  protected readonly products = inject(SampleMarket)
    .quotes.slice(0, 3)
    .map((stockObject, index): SampleProduct => ({
      exchangeCode: stockObject.exchangeCode,
      symbolCode: stockObject.symbolCode,
      manager: 'Averra',
      side: 'BUY',
      filledQty: 1250 * (index + 1),
      changedAt: Date.UTC(2025, 9, 10 + index, 9, 30),
      activatedDate: '20250301',
      lastPayDate: `2025100${index + 1}`,
      nextPayDate: `2025110${index + 1}`,
      amount: 1500 * (index + 1),
      stockObject,
    }));
  protected readonly columns: GridColumn<SampleProduct>[] = [
    { colId: 'logo', lanKey: 'COMPANY', width: 90, cellRenderer: 'companyLogo' },
    { field: 'manager', lanKey: 'FUNDS', width: 110, cellRenderer: 'managerLogo' },
    { field: 'symbolCode', lanKey: 'SYMBOL', width: 120, cellRenderer: 'symbolCode' },
    { colId: 'name', lanKey: 'COMPANY', width: 150, cellRenderer: 'symbolDescription' },
    { field: 'exchangeCode', lanKey: 'EXCHANGE', width: 150, cellRenderer: 'symbolLongDescription' },
    {
      field: 'side',
      lanKey: 'SIDE',
      width: 90,
      headerClass: 'num',
      cellRenderer: 'orderSide',
      cellRendererParams: { decimalPlaces: 0 },
    },
    {
      field: 'changedAt',
      lanKey: 'TIME',
      width: 140,
      cellRenderer: 'milliseconds',
      cellRendererParams: { dateFormat: 'DD-MM-YYYY HH:mm', timeZoneOffset: 0 },
    },
    { colId: 'type', lanKey: 'ORD_TYPE', width: 90, cellRenderer: 'wealthClassType' },
    { colId: 'plan', lanKey: 'FREQUENCY', width: 260, cellRenderer: 'paymentPlan' },
  ];
}
