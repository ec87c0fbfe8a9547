import { Component, input } from '@angular/core';
import { OrderSides, isSale } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { codeText } from '@app/core/formatting/code-text';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

/** Buy, sell, and what else the exchange takes. */
@Component({
  selector: 'app-order-sides',
  template: `
    @let order = ticket().orderEntity;
    @for (side of ticket().offer.orderSidesList(); track side) {
      <button
        type="button"
        [id]="'AdvOT_' + ticket().uniqueId + '_' + $index"
        [class]="isSale(side) ? 'sell' : 'buy'"
        [attr.aria-pressed]="order.side === side"
        [disabled]="order.isAmendOrder"
        (click)="ticket().entry.onOrderSideChange(side)"
      >
        {{ textOf(side) }}
      </button>
    }
  `,
  host: {
    class: 'segments segments--side',
    role: 'group',
    '[id]': "'AdvOTSelect_' + ticket().uniqueId",
    '[attr.aria-label]': 'texts.SIDE',
  },
})
export class OrderSidesComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly isSale = isSale;
  protected readonly texts = injectTexts();

  protected textOf(side: OrderSides): string {
    return codeText(LocalizationKeyPrefix.OrderSide, side, this.texts);
  }
}
