/*
 * Moves money in either direction between one of the customer's portfolios and his account with
 * the partner. The chosen direction is the signal on which the labels, the partner's kind of
 * transfer and the locked state depend, and the chosen portfolio supplies the accounts of the
 * form. A submitted deposit goes straight to the partner service. A withdrawal goes to the
 * brokerage first, and the partner is asked to pay out after it has been accepted, with the
 * brokerage's reference. The form reports sending and faults, while the partner service knows
 * which transfers are under way.
 */
import { Component, computed, effect, inject, linkedSignal, signal, untracked } from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { PaymentMethod } from '@protocol/codes/cash';
import { TradeRequests } from '@protocol/trade/requests';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { TranslationKey } from '@app/core/localization/translations';
import { CLOCK } from '@app/core/platform/browser';
import { Preferences } from '@app/core/preferences/preferences';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { MoneyRequests } from '@app/stores/trading/submission/money-requests.service';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { AccountItem } from '@app/stores/trading/user/portfolio-lists';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CashAccounts } from '../form/cash-accounts';
import { MoneyForm } from '../form/money-form';
import { MoneyFormComponent } from '../form/money-form.component';
import { PravoTradeKind, TransferProgress } from './partner-transfer';
import { PartnerOrder, PravoApiService } from './pravo-api.service';

/** As the customer sees it: into his portfolio, or out of it. */
export type TransactionType = 'Deposit' | 'Withdraw';

/** The partner sees it from the other side. */
const partnerKinds: Readonly<Record<TransactionType, PravoTradeKind>> = {
  Deposit: PravoTradeKind.Withdraw,
  Withdraw: PravoTradeKind.Deposit,
};

/**
 * A progress without an entry here has no text, and underWay then yields undefined although a
 * status exists.
 */
const progressTexts: Readonly<Partial<Record<TransferProgress, TranslationKey>>> = {
  unconfirmed: 'PARTNER_AWAITS_CONFIRMATION',
  processing: 'PARTNER_IS_PAYING',
  booking: 'PARTNER_HAS_PAID',
};

/** Moves money between a portfolio and the customer's account with our payment partner. */
@Component({
  selector: 'app-pravo-trade',
  imports: [
    ChoiceFieldComponent,
    DataStateComponent,
    FactComponent,
    IconButtonComponent,
    MatDialogTitle,
    MoneyFormComponent,
    SelectFieldComponent,
  ],
  templateUrl: './pravo-trade.component.html',
  styleUrl: './pravo-trade.component.scss',
})
export class PravoTradeComponent extends BaseWidgetComponent {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly cashAccounts = inject(CashAccounts);
  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly moneyRequests = inject(MoneyRequests);
  private readonly pravoApiService = inject(PravoApiService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * Change it through onTransactionSelected, which also clears a fault that belonged to the former
   * direction.
   */
  readonly selectedTransactionType = signal<TransactionType>('Deposit');
  protected readonly transactionTypes = computed(() => [
    { value: 'Deposit' as const, viewValue: this.texts.DEPOSIT },
    { value: 'Withdraw' as const, viewValue: this.texts.WITHDRAW },
  ]);
  protected readonly transactionLabel = computed(() =>
    this.selectedTransactionType() === 'Deposit' ? this.texts.DEPOSIT : this.texts.WITHDRAW,
  );

  /** The partner is told none: he knows that of the institution alone. */
  protected readonly currency = computed(() => this.userEntity.institutionalData.currency);
  /**
   * The partner's order carries a bare amount without a currency, so portfolios in another
   * currency are left out. With KWD as the institution's currency, a USD portfolio is not offered.
   */
  readonly portfolioList = computed(() => {
    const currency = this.currency();
    return this.userEntity.portfolioDropDownList(false, undefined, true).filter(item => item.currency === currency);
  });
  /** Stays when the list comes anew, as after a lost line: the money would move in another portfolio. */
  readonly selectedPortfolio = linkedSignal<readonly AccountItem[], string>({
    source: this.portfolioList,
    // Goes by the account number, not by the object, since a new list brings new items. With S1
    // and S3 in the list a chosen S3 stays; if S3 is gone the first item takes its place, and an
    // empty list gives an empty string. On the first run there is no former value.
    computation: (portfolios, former) =>
      (portfolios.find(({ value }) => value === former?.value) ?? portfolios[0])?.value ?? '',
  });
  /**
   * A portfolio that the map doesn't know gives an empty list of accounts instead of an error.
   */
  private readonly account = computed(() => {
    const portfolio = this.userEntity.portfolioMap.get(this.selectedPortfolio());
    return portfolio ? this.cashAccounts.accountsOf([portfolio]) : [];
  });
  /**
   * Gets the signal itself, not its present value, so that the accounts can follow the chosen
   * portfolio. It must stand below account, because fields are initialised in order.
   */
  readonly form = new MoneyForm(this.account, new TradingPassword('PravoTradeComponent'));

  /** A transfer of this direction is under way, from here or from another window. */
  readonly isDisabled = computed(() => this.pravoApiService.isUnderWay(this.kind()));
  /**
   * A page to confirm matters for the customer's deposit alone, which is a withdrawal to the
   * partner.
   */
  protected readonly isUnconfirmed = computed(
    () => this.kind() === PravoTradeKind.Withdraw && !!this.pravoApiService.confirmationPage(),
  );
  /**
   * The amount is that of the running transfer, which may differ from what is typed in the form.
   */
  protected readonly underWay = computed(() => {
    const status = this.pravoApiService.statusOf(this.kind());
    const key = status && progressTexts[status.progress];
    return key && { amount: this.write(status.amount), progress: this.texts[key] };
  });

  constructor() {
    super();
    // While the form is sending, Escape and a click beside the dialog don't close it. Closing from
    // code still works, as after an accepted withdrawal. Outside a dialog there is no dialogRef
    // and nothing to do.
    effect(() => {
      const { dialogRef } = this.dialogPlace;
      if (dialogRef) dialogRef.disableClose = this.form.isSending();
    });
    // Runs when the locked state changes. The sending state is read untracked, or the end of this
    // window's own sending would start the effect again. The call is untracked too, so that
    // signals read inside it don't become triggers.
    effect(() => {
      const isElsewhere = this.isDisabled() && !untracked(this.form.isSending);
      if (isElsewhere) untracked(() => this.pravoApiService.followStoredTransfers());
    });
    keepFocus(() => this.isDisabled(), '[aria-pressed=true]');
  }

  protected buyingPower(): string {
    const portfolio = this.selectedPortfolio();
    return this.write(this.accountSummaryDataStore.getBuyingPowerRawValue(portfolio, this.form.currency()));
  }

  /**
   * Undefined as long as there is no summary of the account, which keeps "not known" apart from an
   * amount of zero.
   */
  protected withdrawable(): string | undefined {
    const summary = this.cashAccounts.summaryOf(this.form.account());
    return summary && this.write(summary.cashForWithdraw);
  }

  onTransactionSelected(direction: TransactionType): void {
    this.selectedTransactionType.set(direction);
    this.form.fault.set(undefined);
    this.pravoApiService.followStoredTransfers();
  }

  /** False when the amount can't be moved; the customer is told the first reason. */
  isValidInput(): boolean {
    // The amount is checked before the password, and the second check is skipped when the first
    // fails, so one reason is told at a time. An amount of 0 for a deposit gives
    // PRAVO_DEPOSIT_AMT_VALIDATION followed by 0.
    const { form, texts } = this;
    const isDeposit = this.selectedTransactionType() === 'Deposit';
    const tooSmall = isDeposit ? texts.PRAVO_DEPOSIT_AMT_VALIDATION : texts.PRAVO_WITHDRAW_AMT_VALIDATION;
    return form.isAmountGood(`${tooSmall} 0`) && !!form.password?.isGiven();
  }

  async onSubmitClick(): Promise<void> {
    // A second click during sending ends here. The input is checked last because that check speaks
    // to the customer.
    if (this.form.isSending() || this.isDisabled() || !this.isValidInput()) return;
    const order: PartnerOrder = {
      customerId: this.preferencesService.getPrefAsString(Preferences.PravoCustomerId),
      amount: this.form.amount() ?? 0,
      portfolio: this.selectedPortfolio(),
    };
    if (!order.customerId) return;
    const isDeposit = this.selectedTransactionType() === 'Deposit';
    // prepareWithdrawal is called before the form starts sending and returns the function that
    // sends. The deposit needs nothing beyond the order already built.
    const outcome = await this.form.send(isDeposit ? () => this.handleDeposit(order) : this.prepareWithdrawal(order));
    // handleDeposit yields undefined or notSent, never accepted, so a deposit leaves the dialog
    // open.
    if (outcome?.kind === 'accepted') this.closeDialog();
  }

  protected override onInit(): void {
    void this.moneyRequests.lookAround();
  }

  protected confirmDeposit(): void {
    this.pravoApiService.confirmDeposit();
  }

  /**
   * Turns the customer's view into the partner's: Deposit gives PravoTradeKind.Withdraw. It reads
   * a signal, so a computed that calls it follows the direction.
   */
  private kind(): PravoTradeKind {
    return partnerKinds[this.selectedTransactionType()];
  }

  /**
   * A missing amount is passed on as NaN, not as 0, which would read as a real balance.
   */
  private write(amount: number | undefined): string {
    return this.cashAccounts.write(amount ?? NaN, this.form.currency());
  }

  /** What has not begun stays in the form. */
  private async handleDeposit(order: PartnerOrder): Promise<OrderOutcome | undefined> {
    // True gives no outcome, and the form then drops the amount; false gives notSent, and the
    // typed amount stays for another try.
    const isBegun = await this.pravoApiService.collect(order);
    return isBegun ? undefined : { kind: 'notSent', reason: undefined };
  }

  /** Reads the form now. The brokerage must have accepted the withdrawal before the partner can pay it out. */
  private prepareWithdrawal(order: PartnerOrder): (passwordHash?: string) => Promise<OrderOutcome | undefined> {
    const { texts } = this;
    const { cashAccountNumber = '', cashAccountCurrency = '' } = this.form.account() ?? {};
    const parts = { AMOUNT: this.write(order.amount), FROM_ACCOUNT: cashAccountNumber };
    const name = describeMoney(texts.MONEY_WITHDRAWAL_NAME, parts);
    // The amount is the one in the order, so brokerage and partner work with the same figure. The
    // bank fields stay empty because the money goes by way of the partner.
    const withdrawal = {
      userId: this.userEntity.userId,
      paymentMethod: PaymentMethod.Partner,
      portfolioID: order.portfolio,
      currency: cashAccountCurrency,
      amount: order.amount,
      withdrawType: '',
      bankCode: '',
      bankAccountNumber: '',
      withdrawDate: this.dateTexts.getStringDate(new Date(this.clock.now())),
    };
    return async passwordHash => {
      const answerTexts = {
        name,
        accepted: texts.PARTNER_WITHDRAWAL_ACCEPTED,
        // By then the customer may be doing something else with his money: the brokerage releases it by itself.
        acceptedLate: texts.PARTNER_WITHDRAWAL_TOO_LATE,
        refused: texts.WITHDRAWAL_REFUSED,
      };
      const outcome = await this.moneyRequests.send(answerTexts, TradeRequests.Withdraw, withdrawal, passwordHash);
      // The sole place where a payout is asked for. A refused or unknown outcome passes by it, or
      // the partner would pay money that the brokerage has not released.
      if (outcome?.kind === 'accepted') await this.pravoApiService.payOut(order, outcome.referenceId);
      return outcome;
    };
  }
}
