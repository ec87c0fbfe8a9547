import { Signal, computed, signal } from '@angular/core';
import { GridApi, IRowNode } from 'ag-grid-community';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

type Api = GridApi<StockEntity> | undefined;

/**
 * The rows that the customer of a phone or tablet picks to take them out of his list. They are the grid's own selection, which
 * otherwise marks the symbol on screen: that rests meanwhile. Another list ends it.
 */
export class RowPicking {
  private readonly pickedList = signal<string | undefined>(undefined);
  readonly isOn = computed(() => this.pickedList() === this.listId());
  readonly count = signal(0);

  constructor(
    private readonly listId: Signal<string>,
    private readonly api: () => Api,
  ) {}

  start(first?: IRowNode<StockEntity>): void {
    this.pickedList.set(this.listId());
    this.api()?.deselectAll();
    first?.setSelected(true);
  }

  stop(): void {
    this.pickedList.set(undefined);
  }

  picked(): readonly StockEntity[] {
    return this.isOn() ? (this.api()?.getSelectedRows() ?? []) : [];
  }
}
