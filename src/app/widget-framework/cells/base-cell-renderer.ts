/*
 * Gives cells without a template the calls that the grid makes: init and refresh lead to the
 * underscored methods, which subclasses can override.
 */
import { ICellRendererComp } from 'ag-grid-community';
import { CellParams } from './cell-params';

/** A cell that is one element of its own, for what needs no template. */
export abstract class BaseCellRenderer<Row = unknown, Value = unknown> implements ICellRendererComp<Row> {
  protected readonly element = document.createElement('div');
  protected params: CellParams<Row, Value> | undefined;

  init(params: CellParams<Row, Value>): void {
    this._init(params);
  }

  refresh(params: CellParams<Row, Value>): boolean {
    return this._refresh(params);
  }

  getGui(): HTMLElement {
    return this.element;
  }

  protected _init(params: CellParams<Row, Value>): void {
    this.params = params;
  }

  /**
   * True has the grid keep this cell; params stays as it was unless a subclass stores the new
   * ones.
   */
  protected _refresh(_params: CellParams<Row, Value>): boolean {
    return true;
  }
}
