import { Component, inject, input, output } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { TifTypes, isPurchase } from '@protocol/codes/orders';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PriceFlow } from '@app/core/price/price-flow.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { isProtectiveSale } from '@app/stores/trading/tickets/order-terms';
import { OrderRules } from '@app/stores/trading/tickets/order-rules.service';
import { editableText } from '@app/stores/trading/tickets/typed-number';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LastStep, SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { OrderSummaryComponent } from '@app/widget-framework/order-tickets/order-summary.component';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { PricesStoppedComponent } from '@app/widget-framework/price-age/prices-stopped.component';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { UserState } from '@auth/user-state';
import { AwaitedCharges } from './awaited-charges';

let count = 0;

/** What the template of this step needs, whichever class shows it. */
export const CONFIRMATION_PARTS = [
  DemoMarkComponent,
  IconComponent,
  MatButtonModule,
  MatCheckbox,
  OrderSummaryComponent,
  PricesStoppedComponent,
  SingleClickDirective,
  TradingPasswordComponent,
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

  /** What is read on arrival: the order and its warnings. */
  protected readonly summaryId = `order-summary-${++count}`;
  protected readonly charges = new AwaitedCharges(this.lastStep.shownOrder, this.hasCharges);
  protected readonly canSubscribe = 'preferences' in inject(VIEW_LOADERS);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly navigationService = inject(NavigationService);
  private readonly tradeHelperService = inject(TradeHelperService);
  protected readonly priceFlow = inject(PriceFlow);
  protected readonly texts = injectTexts();

  /** Two steps may be open side by side. */
  protected get uniqueId(): string {
    return String(this.orderEntity().orderTicketType);
  }

  protected get isDelayedSymbol(): boolean {
    return UserState.getInstance().isDelayedExchange(this.lastStep.shownOrder().exchangeCode);
  }

  protected get submitText(): string {
    if (isProtectiveSale(this.lastStep.shownOrder())) return this.texts.PLACE_TP_SL;
    const { exchangeCode, symbolCode, side, orderPrice, isAmendOrder, orderType } = this.lastStep.shownOrder();
    const { decimalPlaces } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    const price = editableText(orderPrice, decimalPlaces);
    return this.tradeHelperService.getOrderSubmitButtonText(side, price, isAmendOrder, orderType);
  }

  protected get sideClass(): string {
    if (isProtectiveSale(this.lastStep.shownOrder())) return '';
    return isPurchase(this.lastStep.shownOrder().side) ? 'btn-primary-green' : 'btn-primary-red';
  }

  /** What the brokerage does with orders that it watches itself. */
  protected get goodTillNote(): string | undefined {
    const { isInternalhandledGtcGtd, tifType } = this.lastStep.shownOrder();
    if (!isInternalhandledGtcGtd) return undefined;
    if (tifType === TifTypes.GOOD_TILL_DATE) return this.texts.INTERNAL_HANDLED_GTD_INFO_MSG;
    return tifType === TifTypes.GOOD_TILL_CANCEL ? this.texts.INTERNAL_HANDLED_GTC_INFO_MSG : undefined;
  }

  protected get stopLossText(): string {
    return this.texts.STOP_LOSS_PRICE;
  }

  protected send(): void {
    if (this.lastStep.hasLine() && !this.charges.keepOrder()) void this.lastStep.submit();
  }

  protected onSubscribeLInkClicked(): void {
    this.edited.emit();
    this.navigationService.navigateToRootView('preferences', { navUrl: '/secure/preferences/subscriptions' });
  }
}
