import { Component, computed, inject, input, output } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { OrderRowActions } from '../actions/order-row-actions';
import { OrderSearch } from '../filter/order-search';
import { isNarrowPhone } from './narrow-columns';
import { OrderRow, areForContracts, isSameRoom, longestName, roomFor, searchColumns } from './order-columns';
import { formerOrderId, orderId } from './order-identity';

/** What a search for orders has found, page by page. */
@Component({
  selector: 'app-found-orders',
  imports: [GridComponent, PagerComponent, WIDGET_FRAME],
  template: `
    <widget-body>
      <app-grid
        [columnDefs]="columns()"
        [rowData]="search().orders()"
        [getRowNodeId]="orderId"
        [getFormerRowId]="formerOrderId"
        [gridOptions]="gridOptions"
        [state]="search().state()"
        [emptyText]="texts.NO_ORDERS_FOUND"
        (retry)="search().show()"
        (rowClicked)="rowActions.openDetail($event)"
      />
    </widget-body>
    <app-pager [pagination]="search().pagination()" (previous)="turnPage(-1)" (next)="turnPage(1)">
      {{ countText() }}
    </app-pager>
  `,
  styles: ':host { display: contents; }',
})
export class FoundOrdersComponent {
  readonly search = input.required<OrderSearch>();
  /** Something is opened for one of them. */
  readonly left = output();

  private readonly device = inject(DeviceInformationService);
  protected readonly texts = injectTexts();
  protected readonly rowActions = new OrderRowActions(() => {
    this.left.emit();
  });

  private readonly room = computed(
    () => {
      const orders = this.search().orders();
      return roomFor(orders, { hasContracts: areForContracts(orders), nameLength: longestName(orders) });
    },
    { equal: isSameRoom },
  );
  protected readonly columns = computed(() =>
    searchColumns(this.room(), this.device.isMobileDevice, isNarrowPhone(this.device)),
  );
  protected readonly gridOptions: OwnerOptions<OrderRow> = { context: { componentParent: this.rowActions } };
  protected readonly orderId = orderId;
  protected readonly formerOrderId = formerOrderId;
  protected readonly countText = computed(() => {
    const { noOfRecords = 0 } = this.search().pagination();
    return this.texts.ORDER_COUNT.replace('|COUNT|', formatQtyValue(noOfRecords));
  });

  protected turnPage(step: 1 | -1): void {
    void this.search().show(this.search().pagination().currentPage + step);
  }
}
