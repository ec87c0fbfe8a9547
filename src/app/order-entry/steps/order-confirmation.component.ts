import { Component, inject, input, linkedSignal, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { isProtectiveSale } from '@app/stores/trading/tickets/order-terms';
import { OrderRules } from '@app/stores/trading/tickets/order-rules.service';
import { readableText } from '@app/stores/trading/tickets/typed-number';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LastStep, SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { LastStepComponent } from '@app/widget-framework/order-tickets/last-step.component';
import { OrderSummaryComponent } from '@app/widget-framework/order-tickets/order-summary.component';
import { goodTillNote } from './good-till-note';
import { PriceNotesComponent } from './price-notes.component';
import { stopLossNote, stopPriceNote } from './stop-loss-note';

/** What the template of this step needs, whichever class shows it. */
export const CONFIRMATION_PARTS = [
  IconComponent,
  LastStepComponent,
  OrderSummaryComponent,
  PriceNotesComponent,
] as const;

/** The last step of an order: the customer reads it once more, sends it and learns what became of it. */
@Component({
  selector: 'app-order-confirmation',
  imports: [CONFIRMATION_PARTS],
  templateUrl: './order-confirmation.component.html',
  styleUrl: './order-confirmation.component.scss',
})
export class OrderConfirmationComponent {
  readonly orderEntity = input.required<OrderTicketEntity>();
  /** The outlet of the ticket that has started the order. */
  readonly invokedOutletId = input<string>();
  /** The ticket has asked what the order costs. */
  readonly hasCharges = input(true);
  readonly edited = output();
  readonly submitted = output<SubmittedStep>();

  private readonly orderRules = inject(OrderRules);
  readonly lastStep = new LastStep(this.orderEntity, {
    asSent: order => this.orderRules.asSent(order),
    outletId: this.invokedOutletId,
    submitted: step => {
      this.submitted.emit(step);
    },
  });

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);
  protected readonly texts = injectTexts();
  /** Stays once it has come: the button below it must not move with the market. */
  protected readonly reachedNote = linkedSignal<string | undefined, string | undefined>({
    source: () => this.readReachedNote(),
    computation: (note, previous) => previous?.value ?? note,
  });

  private get stock(): StockEntity {
    const { exchangeCode, symbolCode } = this.lastStep.shownOrder();
    return this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
  }

  /** Two steps may be open side by side. */
  protected get uniqueId(): string {
    return String(this.orderEntity().orderTicketType);
  }

  /** It sells a holding only once a price is reached. */
  protected get isProtective(): boolean {
    return isProtectiveSale(this.lastStep.shownOrder());
  }

  protected get submitText(): string {
    const { side, orderPrice, isAmendOrder, orderType } = this.lastStep.shownOrder();
    if (this.isProtective) return isAmendOrder ? this.texts.AMEND_ORDER : this.texts.PLACE_TP_SL;
    const price = readableText(orderPrice, this.stock.decimalPlaces);
    return this.tradeHelperService.getOrderSubmitButtonText(side, price, isAmendOrder, orderType);
  }

  protected get goodTillNote(): string | undefined {
    return goodTillNote(this.lastStep.shownOrder(), this.texts);
  }

  private readReachedNote(): string | undefined {
    if (this.isProtective) return undefined; // what is held doesn't leave as long as it would be sold at once
    const [order, stock] = [this.lastStep.shownOrder(), this.stock.live()];
    return stopPriceNote(order, stock, this.texts) ?? stopLossNote(order, stock, this.texts);
  }
}
