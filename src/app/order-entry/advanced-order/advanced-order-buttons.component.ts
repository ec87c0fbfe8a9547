/*
 * Offers buttons for an order's condition and bracket, and sums up in one line what the order has
 * of them. The window edits the ticket itself, not a copy, so open() remembers the conditions
 * beforehand and puts them back unless the window closes with true. The summary is computed from
 * the same ticket and follows its changes.
 */
import { Component, computed, inject, input, inputBinding } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { OrderTypes } from '@protocol/codes/orders';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { isolate } from '@app/core/formatting/isolate';
import { withUnit } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { conditionText } from '@app/stores/trading/submission/describe-order';
import { hasCondition } from '@app/stores/trading/tickets/order-terms';
import { readableText } from '@app/stores/trading/tickets/typed-number';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { AdvancedOrderType } from '@app/stores/trading/tickets/order-conditions';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { AdvancedOrderWindowComponent } from './advanced-order-window.component';

/** Opens the condition and the bracket of a ticket's order, and says what it has of them. */
@Component({
  selector: 'app-advanced-order-buttons',
  imports: [IconComponent, MatButtonModule],
  template: `
    @let conditions = ticket().entry.conditions;
    @for (type of offered(); track type) {
      <button matButton="outlined" type="button" [id]="type + '_' + ticket().uniqueId" (click)="open(type)">
        {{ type === 'Bracket' ? texts.BRACKET_ORD : texts.ADVANCED_ORD }}
        @if (type === conditions.advancedOrderType) {
          <app-icon iconPositionEnd name="uni-check icon--small" />
        }
      </button>
    }
    @if (added(); as text) {
      <p class="hint">{{ text }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--sp-2);
    }

    button {
      flex: 1 1 auto;
    }

    p {
      flex: 1 0 100%;
      margin: 0;
    }
  `,
})
export class AdvancedOrderButtonsComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly texts = injectTexts();
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);

  /** An order that trails the price has no room for either. */
  protected readonly offered = computed(() => {
    // An empty list leaves no button at all, whatever types the conditions would offer.
    const { draft, entry } = this.ticket();
    return draft.order.orderType === OrderTypes.TrailingStop ? [] : entry.conditions.advancedOrderSelectionTypes;
  });
  protected readonly added = computed(() => {
    const { order, stock, terms } = this.ticket().draft;
    if (order.isAmendOrder) return ''; // has fields for them
    const { currency, decimalPlaces } = stock.live();
    const unit = this.priceHelperService.getPriceUnit({ currency });
    // A condition goes before a bracket: if the order has one, the text tells of it and its last
    // day, and the bracket isn't mentioned.
    if (hasCondition(order)) return [conditionText(order, this.texts, unit), ...this.lastDay()].join(' · ');
    if (!order.isBracketOrderSelected) return '';
    // The bracket is chosen but the present terms don't allow it, so the text gives the reason
    // instead of prices.
    if (!terms().bracket) return `${this.texts.BRACKET_ORD}: ${this.texts.BRACKET_ONLY_FOR}`;
    const { takeProfitVal, stopLossVal } = order;
    // A level without a price is left out. With a take profit of 12 and no stop loss, only the
    // first part appears, without a separator; with neither, the text is empty and the hint isn't
    // shown.
    return [
      { name: this.texts.TAKE_PROFIT, price: takeProfitVal },
      { name: this.texts.STOP_LOSS, price: stopLossVal },
    ]
      .filter(({ price }) => price)
      .map(({ name, price }) => `${name} ${isolate(withUnit(readableText(price, decimalPlaces), unit))}`)
      .join(' · ');
  });

  /** Who opens the bracket wants one. Who leaves the window without OK finds the order as it was. */
  protected async open(type: AdvancedOrderType): Promise<void> {
    const { ticket } = this;
    const { entry } = ticket();
    // Must come before beginBracket, or leaving the window would keep a bracket that was only
    // begun by opening it.
    const restore = entry.conditions.remember();
    if (type === 'Bracket') this.beginBracket();
    // The ticket's signal itself is bound, so the window sees a later ticket as well. The type is
    // a plain value and needs a function around it, as inputBinding reads its value through one.
    const bindings = [inputBinding('ticket', ticket), inputBinding('selectedType', () => type)];
    const isKept = await this.dialogRenderService.open<boolean>(AdvancedOrderWindowComponent, undefined, 'choice', {
      bindings,
    }).result;
    // Closing the window without a result gives undefined, which counts as not kept, just like
    // false.
    if (!isKept) entry.change(restore);
  }

  private lastDay(): readonly string[] {
    const { condOrderExpDate: day, condOrderField, tifType } = this.ticket().draft.order;
    const text = this.tradeHelperService.getOrderExpireDate(tifType, condOrderField, null, day);
    // Without a day there is no entry, and the spread in added() then adds no separator either.
    return day ? [`${this.texts.CONDITION_UNTIL} ${isolate(text)}`] : [];
  }

  private beginBracket(): void {
    const { draft, entry } = this.ticket();
    // Nothing is begun if a bracket is already chosen, if the terms don't allow one, or if
    // bracketNeed is set. The window opens all the same.
    if (draft.order.isBracketOrderSelected || !draft.terms().bracket || entry.conditions.bracketNeed) return;
    entry.change(() => {
      entry.conditions.setBracket(true);
    });
  }
}
