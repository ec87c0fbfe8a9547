/*
 * Turns the investment handed over as dialog data into one order ticket, shows it as a list of
 * facts and passes it to the last step, which submits it. The ticket is built once with the
 * component, so what is shown and what is sent rest on the same data. The charges are asked for
 * separately, by amount, and the sums join the list below the plain facts. The dialog closes when
 * the step reports the order as submitted or the user wants to edit it.
 */
import { Component, computed, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { OrderSides } from '@protocol/codes/orders';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { BUILT_PORTFOLIOS } from '@app/stores/trading/orders/order-symbol-names';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { injectAmountSums } from '@app/widget-framework/order-tickets/amount-sums';
import { AskedCharges } from '@app/widget-framework/order-tickets/asked-charges';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { LastStepComponent } from '@app/widget-framework/order-tickets/last-step.component';
import { TotalDirective } from '@app/widget-framework/order-tickets/total.directive';
import { isolate } from '@app/core/formatting/isolate';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { OrderedPortfolios } from './ordered-portfolios.service';

/** What is put into a draft, and from where. */
export interface PortfolioInvestment {
  readonly draftId: number;
  readonly name: string;
  readonly account: string;
  readonly amount: number;
  readonly currency: string;
}

/** The last look before real money goes into a built portfolio. */
@Component({
  selector: 'app-investment-confirmation',
  imports: [FactComponent, LastStepComponent, TotalDirective],
  template: `
    <app-last-step [step]="lastStep" [command]="command" [side]="order.side" (edited)="closeDialog()">
      <dl class="sums">
        @for (fact of facts(); track fact.name) {
          <div [appFact]="fact.name" [appTotal]="fact.isTotal">
            <bdi>{{ fact.value }}</bdi>
          </div>
        }
      </dl>
    </app-last-step>
  `,
})
export class InvestmentConfirmationComponent extends BaseWidgetComponent {
  private readonly investment = inject<PortfolioInvestment>(MAT_DIALOG_DATA);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * Fields are initialised from top to bottom, so this has to stay below investment, and command
   * below amount.
   */
  protected readonly order = orderFor(this.investment);
  protected readonly lastStep = new LastStep(() => this.order, {
    leadsOn: true,
    submitted: () => {
      this.closeDialog();
    },
  });
  protected readonly amount = inject(PriceHelperService).moneyText(this.investment.amount, this.investment.currency);
  protected readonly command = `${this.texts.INVEST} ${isolate(this.amount)}`;
  private readonly sumsOf = injectAmountSums();
  /**
   * Computed, because the sums follow the order that the last step shows at the moment and the
   * account text follows the live user data.
   */
  protected readonly facts = computed(() => [
    { name: this.texts.PORTFOLIO, value: this.investment.name },
    { name: this.texts.CASH_ACCOUNT, value: this.userEntity.live().portfolioText(this.investment.account) },
    { name: this.texts.AMOUNT, value: this.amount },
    ...this.sumsOf(this.lastStep.shownOrder(), this.investment.amount, this.investment.currency),
  ]);

  constructor() {
    super();
    // Starts after the fields are set, since both functions read them.
    new AskedCharges(
      () => this.order,
      () => chargedOrder(this.investment),
      0,
    );
    // Done on opening, so the name is known before the order can leave. The key is the draft
    // number as text: for draft 4711 the ticket carries '4711', which is what reports on the order
    // are matched with.
    inject(OrderedPortfolios).follow(this.order.symbolCode, this.investment.name);
  }
}

/**
 * The order is placed by amount, so price and quantity stay 0. Draft, account and amount must
 * match those in orderFor, or the charges would belong to another order.
 */
function chargedOrder({ draftId, account, amount }: PortfolioInvestment) {
  return {
    exchangeCode: BUILT_PORTFOLIOS,
    symbolCode: String(draftId),
    orderSide: OrderSides.Buy,
    securityAccountNumber: account,
    orderValue: amount,
    orderPrice: 0,
    orderQuantity: 0,
  };
}

/** Customers know it by its name, the brokerage by the number of the draft. */
function orderFor({ draftId, name, account, amount, currency }: PortfolioInvestment): OrderTicketEntity {
  return new OrderTicketEntity({
    exchangeCode: BUILT_PORTFOLIOS,
    symbolCode: String(draftId),
    displaySymbol: name,
    side: OrderSides.Buy,
    securityAccountNumber: account,
    investmentAmount: amount,
    currency,
    storeNarration: '',
    warningMode: true,
    orderSubmissionType: OrderSubmissionType.NewInvestmentOrder,
    step: 'confirmation',
  });
}
