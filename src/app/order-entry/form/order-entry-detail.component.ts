import { Component, computed, inject, input } from '@angular/core';
import { isPurchase } from '@protocol/codes/orders';
import { formatQtyValue, percentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { freeQuantity } from '@app/stores/trading/holdings/sellable-quantity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { isOnDeposit } from '@app/stores/trading/tickets/submission-kinds';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { TicketActionsComponent } from '../ticket/ticket-actions.component';
import { TicketSectionComponent } from './ticket-section.component';

interface DetailRow {
  readonly name: string;
  readonly value: string;
  readonly note?: string | undefined;
}

/** What hangs on an order beside its price: lots, margins, and what is held and pending. Closed at first. */
@Component({
  selector: 'app-order-entry-detail',
  imports: [IconButtonComponent, TicketActionsComponent, TicketSectionComponent],
  template: `
    <app-ticket-section [heading]="texts.ORDER_DETAILS">
      <dl class="sums">
        <div>
          <dt>
            {{ texts.STMP_DUTY }}
            <button
              appIconButton="refresh-cw"
              type="button"
              [aria-label]="texts.REFRESH"
              (click)="ticket().charges.calculateCommission()"
            ></button>
          </dt>
          <dd class="num">{{ ticket().figures.write(ticket().orderEntity.stampDuty) }}</dd>
        </div>
        @for (row of rows(); track row.name) {
          <div>
            <dt>{{ row.name }}</dt>
            <dd class="num">{{ row.value }}</dd>
            @if (row.note) {
              <dd class="reason">{{ row.note }}</dd>
            }
          </div>
        }
      </dl>
    </app-ticket-section>
    @if (ticket().isMobileDevice) {
      <!-- Its page has no title that they could stand in. -->
      <app-ticket-actions [ticket]="ticket()" />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: start;
    }

    app-ticket-section {
      flex: 1 1 auto;
    }

    /* Stands in the line of its text, and makes it no taller. */
    dt button {
      margin-block: calc(-1 * var(--sp-2));
      vertical-align: middle;
    }

    .reason {
      grid-column: 1 / -1;
      direction: inherit;
      color: var(--text-3);
      font-size: var(--fs-small);
      text-align: start;
      white-space: normal;
    }
  `,
})
export class OrderEntryDetailComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly texts = injectTexts();

  protected readonly rows = computed(() => [...this.orderRows(), ...this.marginRows(), ...this.holdingRows()]);

  private orderRows(): readonly DetailRow[] {
    const { side, fixedBlockLimit } = this.ticket().orderEntity;
    const { figures } = this.ticket();
    const { underlingStock } = this.ticket().stockObj()?.live() ?? {};
    const note = this.tradeUserDataStore.userEntity.institutionalData.exchangeFixedBlockDisclaimer;
    const fee = { name: this.texts.KCC_APPROX_FEE, value: figures.write(fixedBlockLimit), note };
    return [
      ...(fixedBlockLimit && isPurchase(side) ? [fee] : []),
      ...(isOnDeposit(this.ticket().orderEntity) && isKnownText(underlingStock)
        ? [{ name: this.texts.UNDERLYING, value: underlingStock }]
        : []),
    ];
  }

  private marginRows(): readonly DetailRow[] {
    const { figures, orderEntity } = this.ticket();
    const { initialMargin, initialMarginPercentage, marginableBuyingPower } = orderEntity;
    const { INIT_MARG, INITIAL_MARGIN_PERCENT, OVERNIGHT_MRGN, INTRADAY_MARGIN } = this.texts;
    const { overnightMarginPcnt, intradayMarginPcnt } = marginableBuyingPower ?? {};
    return [
      ...(isOnDeposit(orderEntity)
        ? [
            { name: `${INIT_MARG} (${figures.currency()})`, value: figures.write(initialMargin) },
            { name: `${INITIAL_MARGIN_PERCENT} (%)`, value: percentText(initialMarginPercentage) },
          ]
        : []),
      ...(marginableBuyingPower
        ? [
            { name: OVERNIGHT_MRGN, value: percentText(overnightMarginPcnt, 0) },
            { name: INTRADAY_MARGIN, value: percentText(intradayMarginPcnt, 0) },
          ]
        : []),
    ];
  }

  private holdingRows(): readonly DetailRow[] {
    const { holding, order } = this.ticket().draft;
    const held = holding?.live();
    const { AVAILABLE_QTY, HOLDINGS, BUY_PENDING, SELL_PENDING, NET_BUY_POSI, NET_SELL_POSI } = this.texts;
    const { NET_PORTFOLIIO_POSITION } = this.texts;
    const pending = isPurchase(order.side) ? held?.buyPending : held?.sellPending;
    const positions = [
      { name: NET_BUY_POSI, value: held?.symbol ? formatQtyValue(held.netBuyPosition) : this.texts.NO_POSITION },
      { name: NET_SELL_POSI, value: held?.symbol ? formatQtyValue(held.netSellPosition) : this.texts.NO_POSITION },
    ];
    return [
      ...(held?.symbol
        ? [
            { name: HOLDINGS, value: formatQtyValue(held.qty) },
            { name: NET_PORTFOLIIO_POSITION, value: formatQtyValue(held.netPosition) },
            { name: AVAILABLE_QTY, value: formatQtyValue(freeQuantity(held)) },
            { name: isPurchase(order.side) ? BUY_PENDING : SELL_PENDING, value: formatQtyValue(pending) },
          ]
        : []),
      ...(isOnDeposit(order) ? positions : []),
    ];
  }
}
