/*
 * Offers buying and selling for the product it is given and leaves the rest to ProductActions; it
 * keeps no state and does not check whether an order is possible.
 */
import { Component, inject, input } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ProductActions } from '../actions/product-actions';

/** The two buttons for which a profile is read. */
@Component({
  selector: 'app-product-orders',
  template: `
    <button type="button" class="btn btn-buy" (click)="actions.buy(product())">{{ texts.BUY }}</button>
    <button type="button" class="btn btn-sell" (click)="actions.sell(product())">{{ texts.SELL }}</button>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--sp-2);
    }
    .btn {
      flex: 1;
      min-width: 72px;
    }
  `,
})
export class ProductOrdersComponent {
  /**
   * Must be bound by the parent. It is read at the click, so an order concerns the product shown
   * at that moment.
   */
  readonly product = input.required<SymbolReference>();

  protected readonly actions = inject(ProductActions);
  protected readonly texts = injectTexts();
}
