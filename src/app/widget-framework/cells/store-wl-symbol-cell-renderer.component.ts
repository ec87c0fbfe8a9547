/*
 * Shows the value of a product beside an icon, which stays in the document and is hidden by a
 * class when it does not apply.
 */
import { Component } from '@angular/core';
import { UserState } from '@auth/user-state';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

interface ProductRow {
  readonly fractional?: boolean | number;
}

/** A product of the store; the icon says that parts of it can be bought. */
@Component({
  selector: 'app-store-wl-symbol-cell-renderer',
  template: `
    {{ value }}
    <img
      class="b-icon mx-1"
      [class.d-none]="!isFractional"
      src="assets/images/fractional-fixed-income-icon.svg"
      alt=""
    />
  `,
})
export class StoreWlSymbolCellRendererComponent extends BaseCellRendererComponent<ProductRow, string> {
  private readonly userState = UserState.getInstance();

  protected get isFractional(): boolean {
    // The user's setting and the row must both agree; `!!` makes a numeric 0 or 1 a boolean.
    return this.userState.enableStoreFacelift && !!this.row?.fractional;
  }
}
