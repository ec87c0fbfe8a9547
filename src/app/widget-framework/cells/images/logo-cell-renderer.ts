/*
 * Starts a search for the address whenever the cell gets parameters, and puts the result in a
 * signal that the subclass's template reads. Subclasses only say where to look.
 */
import { Directive, signal } from '@angular/core';
import { BaseCellRendererComponent } from '../base-cell-renderer.component';
import { CellParams } from '../cell-params';

/** A cell with a logo whose address may come later. */
@Directive()
export abstract class LogoCellRenderer<Row> extends BaseCellRendererComponent<Row, string> {
  protected readonly address = signal<string | undefined>(undefined);

  override init(params: CellParams<Row, string>): void {
    super.init(params);
    void this.load(params);
  }

  /** A row may arrive after its cell. */
  override _refresh(params: CellParams<Row, string>): boolean {
    this.init(params);
    return true;
  }

  protected abstract findAddress(params: CellParams<Row, string>): string | undefined | Promise<string | undefined>;

  private async load(params: CellParams<Row, string>): Promise<void> {
    const address = await this.findAddress(params);
    // A refresh may replace the parameters during the wait. The answer for the earlier row is then
    // dropped, or it could cover the logo of the present one.
    if (params === this.params) this.address.set(address);
  }
}
