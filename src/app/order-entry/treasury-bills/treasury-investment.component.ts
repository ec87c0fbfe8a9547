import { Component, OnInit, computed, inject, input, output, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { OrderCategory, OrderSides } from '@protocol/codes/orders';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { isolate } from '@app/core/formatting/isolate';
import { NO_NUMBER, formatNumber, percentText } from '@app/core/formatting/number-text';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CLOCK } from '@app/core/platform/browser';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { amountFault, toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TreasuryBillOffer, termText, treasuryBillName } from '@app/stores/trading/user/treasury-bills';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { HeldBills } from './held-bills.service';
import { amountRule, findAmountProblem, repaymentOf } from './treasury-amount';

/** Invests an amount in one treasury bill. */
@Component({
  selector: 'app-treasury-investment',
  imports: [
    DemoMarkComponent,
    FactComponent,
    FIELD,
    MatButton,
    SelectFieldComponent,
    SingleClickDirective,
    TradingPasswordComponent,
    TypedNumberDirective,
  ],
  templateUrl: './treasury-investment.component.html',
  styleUrl: './treasury-investment.component.scss',
})
export class TreasuryInvestmentComponent implements OnInit {
  readonly selectedUsTreasury = input.required<TreasuryBillOffer>();
  readonly hasTerms = input(false);
  readonly back = output();
  readonly termsAsked = output();
  /** Of the window. */
  readonly outletId = input<string>();

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  protected readonly heldBills = inject(HeldBills);
  private readonly notificationService = inject(NotificationService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly texts = injectTexts();

  protected readonly order = new OrderTicketEntity();
  readonly lastStep = new LastStep(() => this.order, { outletId: this.outletId });
  /** Money leaves by it alone: Enter in the amount only leads there. */
  protected readonly button = viewChild.required(SingleClickDirective);
  /** What is wrong with the amount. */
  protected readonly problem = signal<string | undefined>(undefined);
  private readonly chosenPortfolio = signal<string | undefined>(undefined);
  private readonly treasuryEnabledportfolioList = computed(() => this.userEntity.treasuryEnabledportfolioList);
  protected readonly portfolios = computed(() => this.userEntity.portfolioOptions(this.treasuryEnabledportfolioList()));
  protected readonly selectedPortfolio = computed(() => {
    const [first, ...others] = this.treasuryEnabledportfolioList();
    return others.find(({ securityAccountNumber }) => securityAccountNumber === this.chosenPortfolio()) ?? first;
  });
  protected readonly selectedCurrency = computed(() => this.selectedPortfolio()?.cashAccountCurrency ?? '');
  protected readonly decimals = computed(() =>
    this.priceHelperService.getDecimalPlacesFromCurrency(this.selectedCurrency()),
  );
  protected readonly amountRule = computed(() =>
    amountRule(this.selectedUsTreasury(), this.selectedCurrency(), this.texts.TREASURY_STEPS),
  );
  /** Names the amount as it leaves: this form has no confirmation. */
  protected readonly command = computed(() => {
    const amount = toNumber(this.order.investmentAmount);
    const money = amount > 0 ? isolate(this.priceHelperService.moneyText(amount, this.selectedCurrency())) : '';
    return `${this.texts.INVEST} ${money}`.trimEnd();
  });
  protected readonly selectedUsTreasuryMsg = computed(() => {
    const bill = this.selectedUsTreasury();
    const message = this.texts.INVEST_MSG_US_TREASURY.replace('|PERIOD|', termText(bill, this.texts));
    return message.replace('|RATE|%', () => isolate(percentText(bill.annualInterest)));
  });

  /** What can be spent, what comes back, and when. */
  protected readonly outlook = computed(() => {
    const { texts } = this;
    const currency = this.selectedCurrency();
    const account = this.selectedPortfolio()?.securityAccountNumber;
    const buyingPower = account ? this.accountSummaryDataStore.getBuyingPowerDispValue(account, currency) : NO_NUMBER;
    const amount = toNumber(this.order.investmentAmount);
    const repayment = repaymentOf(this.selectedUsTreasury(), amount, new Date(this.clock.now()));
    const day = repayment && this.dateTexts.getStringDate(repayment.day, dateTimeFormats.defaultDateFormat);
    return [
      { name: this.inCurrency(texts.BUYING_POWER), value: buyingPower },
      { name: texts.MATURITY, value: day ? `≈ ${day}` : NO_NUMBER },
      {
        name: this.inCurrency(texts.VALUE_AT_MATURITY),
        value: repayment ? `≈ ${formatNumber(repayment.amount, this.decimals())}` : NO_NUMBER,
      },
    ];
  });

  ngOnInit(): void {
    this.order.investmentAmount = this.selectedUsTreasury().faceValue ?? 0;
  }

  protected onAmountChange(text: string): void {
    this.problem.set(undefined);
    this.order.investmentAmount = readEntry(text);
  }

  protected onSelectedPortfolioChange(account: string): void {
    this.chosenPortfolio.set(account);
  }

  /** Without a portfolio for such bills there is no currency. */
  protected inCurrency(name: string): string {
    const currency = this.selectedCurrency();
    return currency ? `${name} (${currency})` : name;
  }

  protected submitOrder(): void {
    if (this.lastStep.isSending() || !this.validateInputs()) return;
    const { exchange: exchangeCode, symbol: symbolCode } = this.selectedUsTreasury();
    setFields(this.order, {
      exchangeCode,
      symbolCode,
      side: OrderSides.Buy,
      currency: this.selectedCurrency(),
      displaySymbol: treasuryBillName(this.selectedUsTreasury(), this.texts),
      securityAccountNumber: this.selectedPortfolio()?.securityAccountNumber,
      orderCategory: OrderCategory.US_Treasury,
      orderSubmissionType: OrderSubmissionType.TreasuryBillOrder,
    });
    void this.lastStep.submit();
  }

  private validateInputs(): boolean {
    const problem = this.selectedPortfolio() ? this.findProblem() : this.texts.PORTFOLIO_NOT_AVAILABLE;
    this.problem.set(problem);
    if (problem) {
      this.notificationService.notify(NotificationTypes.SnackBar, { data: problem, panelClass: 'snack-fail' });
    }
    return !problem;
  }

  /** The button names the amount in whole coins: no other one may leave. */
  private findProblem(): string | undefined {
    const { investmentAmount } = this.order;
    const problem = findAmountProblem(this.selectedUsTreasury(), investmentAmount, this.selectedCurrency(), this.texts);
    const fault = amountFault(toNumber(investmentAmount), this.decimals());
    return problem ?? (fault && this.texts[fault].replace('|DECIMALS|', String(this.decimals())));
  }
}
