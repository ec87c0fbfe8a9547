/*
 * Gathers what a withdrawal needs, checks it and hands it to the brokerage, while a subclass
 * supplies the form on the screen. Account, payment method and bank come from a shared draft;
 * limits, warnings and the label of the button are derived from them by signals. A press runs
 * through the checks in order, then freezes the values into a function that the form calls to send
 * them. Only the password is added at that last step.
 */
import { Directive, computed, inject, linkedSignal } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { FinanceRequestTypes } from '@protocol/trade/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { CurrencyRestrictionListType } from '@app/constants/order-tickets';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { CLOCK } from '@app/core/platform/browser';
import { TradeMasterDataStore } from '@app/stores/trading/master-data/trade-master-data-store';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { isolate } from '@app/core/formatting/isolate';
import { MoneyRequests } from '@app/stores/trading/submission/money-requests.service';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { CustomerBanks } from '@app/stores/trading/user/customer-banks';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { BankChoice } from '../form/bank-choice';
import { CashAccounts } from '../form/cash-accounts';
import { MoneyForm } from '../form/money-form';
import { WithdrawalDraft } from './withdrawal-draft';

/** Of the number of an account, by which customers know theirs. */
const LAST_DIGITS = 4;
const { PortfolioList } = CurrencyRestrictionListType;

/** What a withdrawal is made of and how it leaves, for whichever form shows it. */
@Directive()
export abstract class WithdrawDefaultDirective extends BaseWidgetComponent {
  protected readonly customerBanks = inject(CustomerBanks);
  protected readonly dateTexts = inject(DateTexts);
  private readonly cashAccounts = inject(CashAccounts);
  private readonly clock = inject(CLOCK);
  private readonly masterData = inject(TradeMasterDataStore);
  private readonly moneyRequests = inject(MoneyRequests);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly draft = inject(WithdrawalDraft);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /** Some customers may take out money of certain currencies alone. */
  readonly cashAccountList = computed(() =>
    this.tradeHelperService.getCurrencyRestrictedFilterList(
      this.userEntity.restrictedCurrencyList,
      this.cashAccounts.accounts(),
      FinanceRequestTypes.Withdraw,
      PortfolioList,
    ),
  );
  private readonly password = new TradingPassword('WithdrawDefaultDirective');
  /**
   * Works on the filtered list, so a restricted account isn't offered. The chosen account is the
   * draft's own signal, and the same password object serves the form and the last check before
   * sending.
   */
  readonly form = new MoneyForm(this.cashAccountList, this.password, {
    chosenAccount: this.draft.account,
    keepsAmount: true,
  });

  /**
   * The draft's signal itself, not a copy: a choice made here is at once a choice in the draft.
   */
  readonly selectedPaymentMethod = this.draft.paymentMethod;
  readonly isToBank = computed(() => this.selectedPaymentMethod() === PaymentMethod.Bank);
  readonly withdrawTypes = computed(() => this.masterData.withdrawTypeList);
  /**
   * Starts with the first type and can be overwritten by the customer. When the list changes, the
   * choice falls back to the first of the new list, or to undefined if that is empty.
   */
  readonly selectedWithdrawType = linkedSignal(() => this.withdrawTypes()[0]?.code);
  readonly destination = new BankChoice(this.customerBanks.customerBankList, this.form.currency, this.draft.bank);
  /**
   * Speaks up only if the institution checks currencies, the money goes to a bank and a known
   * account is in another currency. An account that is still missing is no mismatch; that is
   * caught when the customer submits.
   */
  readonly bankAccountMissingErrorMessage = computed(() => {
    const account = this.destination.account();
    const isOther = this.userEntity.validateWithdrawCurrency && account && account.currency !== this.form.currency();
    return this.isToBank() && isOther ? this.texts.BANK_ACC_CUR_MISMATCH : '';
  });
  /**
   * Undefined means that nothing stands in the way, which includes a balance nobody has told yet.
   * The whole balance may leave: with 500 available, 500 passes and 500.01 doesn't. An empty
   * amount counts as 0 here and is refused elsewhere.
   */
  readonly shortfall = computed(() => {
    const available = this.cashAccounts.summaryOf(this.form.account())?.cashForWithdraw;
    if (available === undefined || !((this.form.amount() ?? 0) > available)) return undefined;
    const amount = isolate(this.cashAccounts.write(available, this.form.currency()));
    // The replacement is a function so that a dollar sign in the written amount stays as it is; in
    // a plain string it could be read as a replacement pattern.
    return this.texts.MORE_THAN_WITHDRAWABLE.replace('|AMOUNT|', () => amount);
  });
  /** Of an amount that can be sent all the same. */
  protected readonly warning = computed(() => {
    const { formerCurrency, currency } = this.form;
    const former = formerCurrency();
    const text = this.texts.AMOUNT_OF_OTHER_CURRENCY.replace('|FORMER|', former ?? '').replace(
      '|CURRENCY|',
      currency(),
    );
    // A shortfall goes before the hint about the currency. Without a former currency the text
    // built above is dropped.
    return this.shortfall() ?? (former && text);
  });
  /** Names the account, which stands there before the customer has chosen one. */
  protected readonly action = computed(() => {
    // An account number counts only for a payment to a bank, even if one is still chosen from
    // before. Its last four digits follow two dots, so 12345678 reads ••5678; a shorter number is
    // shown whole.
    const account = this.isToBank() ? this.destination.accountNumber() : undefined;
    if (!account) return this.texts.WITHDRAW;
    // Each for itself: after an Arabic name the digits would read as the first ones.
    const name = [this.destination.bank()?.bankName ?? '', `••${account.slice(-LAST_DIGITS)}`].map(isolate).join(' ');
    return this.texts.WITHDRAW_TO.replace('|TO_ACCOUNT|', () => name);
  });

  /** Of this moment: the page may have been opened the day before. */
  get withdrawDate(): Date {
    // A getter reads the clock on each call. A computed value would stay at its first answer until
    // some signal it had read changed.
    return new Date(this.clock.now());
  }

  /** False when the request can't be sent; the customer is told the first reason. */
  validateWithdraw(): boolean {
    // The order decides which reason the customer reads: the amount itself, then the balance, the
    // bank, the portfolio and last the password. Each check returns at once, so a later one can
    // count on the earlier ones, as the balance is compared only with an amount already found
    // good.
    const { form, texts } = this;
    if (!form.isAmountGood(texts.ENTER_THE_AMOUNT)) return false;
    const shortfall = this.shortfall();
    if (shortfall) return form.refuse('amount', shortfall);
    if (!this.validatePaymentMethodAndBankAccount()) return false;
    if (!form.securityAccount()) return form.refuse('account', texts.SELECT_PORTFOLIO);
    return this.password.isGiven();
  }

  /**
   * A second press while a request is under way is ignored. The values are read before send is
   * called, with no wait between the checks and the reading.
   */
  async onSubmitClick(): Promise<void> {
    if (this.form.isSending() || !this.validateWithdraw()) return;
    await this.form.send(this.prepareWithdrawal());
  }

  /**
   * Neither call is awaited, so the form appears before the banks are known. Until then a
   * withdrawal to a bank is refused for want of an account.
   */
  protected override onInit(): void {
    void this.customerBanks.load();
    void this.moneyRequests.lookAround();
  }

  /**
   * A wrong currency is named before a missing account; the two can't occur together, as a
   * mismatch needs an account to compare. Other payment methods pass without one.
   */
  private validatePaymentMethodAndBankAccount(): boolean {
    const mismatch = this.bankAccountMissingErrorMessage();
    if (mismatch) return this.form.refuse('bank', mismatch);
    const isKnown = !this.isToBank() || !!this.destination.account();
    return isKnown || this.form.refuse('bank', this.texts.SELECT_OWN_BANK_ACCOUNT);
  }

  /** Reads the form now, so that nothing that changes it later changes what leaves. */
  private prepareWithdrawal(): (passwordHash: string | undefined) => Promise<OrderOutcome | undefined> {
    const { texts } = this;
    const amount = this.form.amount() ?? 0;
    const currency = this.form.currency();
    const account = this.form.account()?.cashAccountNumber ?? '';
    // These parts are written out for people and only name the request in messages. The request
    // itself carries the amount as a number.
    const parts = { AMOUNT: this.cashAccounts.write(amount, currency), FROM_ACCOUNT: account };
    const name = describeMoney(texts.MONEY_WITHDRAWAL_NAME, parts);
    // The bank fields are left empty unless the money goes to a bank, because the destination may
    // still hold an account chosen before the method was changed.
    const withdrawal = {
      userId: this.userEntity.userId,
      paymentMethod: this.selectedPaymentMethod(),
      portfolioID: this.form.securityAccount(),
      currency,
      amount,
      withdrawType: this.selectedWithdrawType() ?? '',
      bankCode: this.isToBank() ? (this.destination.bankCode() ?? '') : '',
      bankAccountNumber: this.isToBank() ? (this.destination.accountNumber() ?? '') : '',
      withdrawDate: this.dateTexts.getStringDate(this.withdrawDate),
    };
    // Runs only once the form has the password hash, perhaps after the customer has gone on
    // typing; by then the values above are fixed.
    return passwordHash =>
      this.moneyRequests.send(
        { name, accepted: texts.WITHDRAWAL_REQUESTED, refused: texts.WITHDRAWAL_REFUSED },
        TradeRequests.Withdraw,
        withdrawal,
        passwordHash,
      );
  }
}
