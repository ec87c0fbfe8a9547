import { Component, ElementRef, afterRenderEffect, computed, inject, input, output } from '@angular/core';
import { TradingSession } from '@protocol/codes/orders';
import { injectTexts } from '@app/core/localization/inject-texts';
import { toNumber, valueAtPrice } from '@app/stores/trading/money/amounts';
import { OptionOrderEntity, OptionOrderValidationMode } from '@app/stores/trading/orders/option-order-entity';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { AskedCharges } from '@app/widget-framework/order-tickets/asked-charges';
import { LastStep, SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { LastStepComponent } from '@app/widget-framework/order-tickets/last-step.component';
import { StepTitleComponent } from '@app/widget-framework/order-tickets/step-title.component';
import { TotalDirective } from '@app/widget-framework/order-tickets/total.directive';
import { PriceNotesComponent } from '../steps/price-notes.component';
import { OptionEntry } from './option-entry';
import { OptionOrderValidationComponent } from './option-order-validation.component';
import { OptionSummary } from './option-summary';

/** The last look at an order for options: what leaves, what it costs, and what it can bring. */
@Component({
  selector: 'app-option-order-confirmation',
  imports: [
    ChartComponent,
    FactComponent,
    IconComponent,
    LastStepComponent,
    OptionOrderValidationComponent,
    PriceNotesComponent,
    StepTitleComponent,
    TotalDirective,
  ],
  templateUrl: './option-order-confirmation.component.html',
  styleUrls: ['../steps/order-confirmation.component.scss', './option-order-confirmation.component.scss'],
})
export class OptionOrderConfirmationComponent {
  readonly entry = input.required<OptionEntry>();
  /** It stands in a window beside the ticket, which can be edited once that is closed. */
  readonly isOneStopTrading = input(false);
  /** Of the ticket. */
  readonly outletId = input<string>();
  readonly edited = output();
  readonly submitted = output<SubmittedStep>();
  /** The order goes on with as many contracts. */
  readonly reduced = output<number>();

  private readonly orderEntity = computed(() => this.entry().draft.order);
  readonly lastStep = new LastStep<OptionOrderEntity>(this.orderEntity, {
    outletId: this.outletId,
    submitted: step => {
      this.submitted.emit(step);
    },
  });
  protected readonly summary = new OptionSummary(this.lastStep.shownOrder);
  protected readonly texts = injectTexts();
  /** It can't go on as it is: nothing is sent. */
  protected readonly isHeldBack = computed(
    () => this.lastStep.shownOrder().validationMode !== OptionOrderValidationMode.Default,
  );

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    new AskedCharges(this.orderEntity, () => this.charged(), 0);
    // The button that had the focus has gone.
    afterRenderEffect(() => {
      if (this.isHeldBack()) this.element.querySelector<HTMLElement>('[cdkFocusInitial]')?.focus();
    });
  }

  /**
   * The brokerage reads the contract of the first leg, and knows how many shares that stands for: the value of the question
   * is that of so many single ones.
   */
  private charged() {
    const { exchangeCode, orderQuantity, orderType, orderVal, securityAccountNumber, side, symbolCode } =
      this.orderEntity();
    if (this.isHeldBack() || !(toNumber(orderVal) > 0)) return undefined;
    const orderPrice = this.summary.paidPrice();
    return {
      securityAccountNumber,
      symbolCode,
      exchangeCode,
      orderQuantity,
      orderType,
      orderPrice,
      tradeSession: TradingSession.MARKET_HOURS,
      orderValue: valueAtPrice(toNumber(orderQuantity), orderPrice),
      orderSide: side,
    };
  }
}
