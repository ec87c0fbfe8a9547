import { Component, EventEmitter, Output, signal } from '@angular/core';
import { ICellRendererAngularComp } from 'ag-grid-angular';
import { GridDisplayMode } from '@app/constants/grids';
import { StrikeComparison } from '@app/constants/option-chain';
import { LiveEntity } from '@app/core/live/live-entity';
import { rowOf } from '../grid/rows/row-group';
import { GridOwner } from '../grid/grid-owner';
import { CellParams } from './cell-params';
import { liveRow } from './live-row';

/**
 * A cell that is more than plain text. It needs no more than a template: what it reads of `row` and `value` is drawn
 * again when the row changes, with or without a refresh of the grid.
 */
@Component({ selector: 'wuz-base-cell-renderer', template: '' })
export class BaseCellRendererComponent<Row = unknown, Value = unknown> implements ICellRendererAngularComp {
  @Output() readonly notificationEmitter = new EventEmitter<unknown>();

  private readonly cellParams = signal<CellParams<Row, Value> | undefined>(undefined);

  get params(): CellParams<Row, Value> {
    const params = this.cellParams();
    if (!params) throw new Error('A cell has no parameters before the grid has initialised it');
    return params;
  }

  set params(params: CellParams<Row, Value>) {
    this.cellParams.set(params);
  }

  agInit(params: CellParams<Row, Value>): void {
    this.init(params);
  }

  refresh(params: CellParams<Row, Value>): boolean {
    return this._refresh(params);
  }

  init(params: CellParams<Row, Value>): void {
    this.params = params;
  }

  /** Keeps the cell; false would have the grid make a new one. */
  _refresh(params: CellParams<Row, Value>): boolean {
    this.params = params;
    return true;
  }

  onSelectMenuItem(item: unknown): void {
    this.owner?.onSelectMenuItem?.(item, this.params.data);
  }

  /** Marks where a strike stands against the last price of its underlying. */
  get outerClass(): string {
    const { mode, optionSide } = this.params;
    if (mode !== GridDisplayMode.OptionChain) return '';
    const last = this.owner?.baseObj?.lastTradedPrice ?? NaN;
    const { callObject } = (this.row ?? {}) as { readonly callObject?: { readonly strikePrice: number } };
    const strike = callObject?.strikePrice ?? NaN;
    switch (optionSide) {
      case StrikeComparison.Higher:
        return last < strike ? 'option-blue-background' : '';
      case StrikeComparison.Lower:
        return last > strike ? 'option-blue-background' : '';
      case StrikeComparison.None:
        return last < strike ? 'green-text' : 'red-text';
      default:
        return '';
    }
  }

  /** Undefined in groups, footers and totals. */
  protected get row(): Row | undefined {
    return liveRow(rowOf<Row>(this.params));
  }

  /** Newer than that of the parameters, which is as old as the grid's last refresh. */
  protected get value(): Value | null | undefined {
    const { params, row } = this;
    return row instanceof LiveEntity && params.getValue ? params.getValue() : params.value;
  }

  protected get owner(): GridOwner | undefined {
    return (this.params.context as Partial<CellParams['context']> | undefined)?.componentParent;
  }
}
