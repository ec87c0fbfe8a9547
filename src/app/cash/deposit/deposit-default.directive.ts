/*
 * Holds the state of a deposit form, checks it, sends the request and keeps the announcement of
 * the last deposit up to date. A press of the button first validates, then takes two snapshots of
 * the form: the instructions for the customer and the request itself, which lacks just the
 * password hash. The outcome decides whether the instructions go into the shared
 * `LastAnnouncedDeposit`, which is then compared with the list of requests. While the view is
 * shown, changes to that list start the same comparison.
 */
import { Directive, computed, inject, signal } from '@angular/core';
import { PaymentMethod } from '@protocol/codes/cash';
import { TradeRequests } from '@protocol/trade/requests';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { CLOCK } from '@app/core/platform/browser';
import { TradeMasterDataStore } from '@app/stores/trading/master-data/trade-master-data-store';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { MoneyRequests } from '@app/stores/trading/submission/money-requests.service';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { CustomerBanks } from '@app/stores/trading/user/customer-banks';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { BankChoice } from '../form/bank-choice';
import { CashAccounts } from '../form/cash-accounts';
import { MoneyForm } from '../form/money-form';
import { AnnouncedDeposit, LastAnnouncedDeposit } from './announced-deposit';

/** What a deposit is made of and how it leaves, for whichever form shows it. */
@Directive()
export abstract class DepositDefaultDirective extends BaseWidgetComponent {
  protected readonly announced = inject(LastAnnouncedDeposit);
  protected readonly cashAccounts = inject(CashAccounts);
  protected readonly customerBanks = inject(CustomerBanks);
  protected readonly dateTexts = inject(DateTexts);
  private readonly clock = inject(CLOCK);
  private readonly masterData = inject(TradeMasterDataStore);
  private readonly moneyRequests = inject(MoneyRequests);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * One object for both the form, which gets it in the next line, and the last check of
   * `validateDeposit`.
   */
  private readonly password = new TradingPassword('DepositDefaultDirective');
  readonly form = new MoneyForm(this.cashAccounts.accounts, this.password);
  /** Where the money arrives. */
  readonly destination = new BankChoice(
    computed(() => this.masterData.destinationBankList),
    this.form.currency,
  );

  readonly paymentMethod = signal(PaymentMethod.Bank);
  /** Of the bank that the money comes from. */
  readonly bankName = signal('');
  /**
   * Address and branch are optional: validation doesn't ask for them, and they leave as empty
   * strings.
   */
  readonly bankAddr = signal('');
  readonly bankBranch = signal('');

  /** Of this moment: the page may have been opened the day before. */
  get depositDate(): Date {
    return new Date(this.clock.now());
  }

  /** False when the request can't be sent; the customer is told the first reason. */
  validateDeposit(): boolean {
    const { form, texts } = this;
    // The order of the checks decides what the customer hears: with an amount of 0 and no bank, it
    // is the amount. A bank name of spaces counts as missing, since it is trimmed.
    if (!form.isAmountGood(texts.AMOUNT_EMPTY)) return false;
    if (!this.bankName().trim()) return form.refuse('ownBank', texts.SELECT_ORIGIN_BANK);
    if (!form.securityAccount()) return form.refuse('account', texts.SELECT_PORTFOLIO);
    if (!this.destination.bank()) return form.refuse('bank', texts.SELECT_BANK);
    // Comes last, so that the password plays no part while something else on the form is still
    // missing.
    return this.password.isGiven();
  }

  async onSubmitClick(): Promise<void> {
    // A second press while the first request is under way ends here, without a message.
    if (this.form.isSending() || !this.validateDeposit()) return;
    // Taken before the first await: the customer can change the form while the answer is out, and
    // an accepted request empties the amount.
    const deposit = this.prepareInstructions();
    const outcome = await this.form.send(this.prepareDeposit());
    this.announce(deposit, outcome);
    // An unknown outcome is announced twice. The first call takes the former deposit away; the
    // second, once the outcome has settled, puts this one in if it was accepted after all.
    if (outcome?.kind === 'unknown') this.announce(deposit, await outcome.settled);
  }

  protected override onInit(): void {
    void this.customerBanks.load();
    void this.moneyRequests.lookAround();
  }

  /**
   * The first look catches what was decided while the page was hidden, and the subscription covers
   * the time until it is hidden again.
   */
  protected override onViewAppear(): void {
    void this.announced.lookForIt();
    this.untilHidden(this.announced.changes.subscribe(() => void this.announced.lookForIt()));
  }

  /** Nobody is told any more to send money for the one before, or he might mix them up. */
  private announce(deposit: AnnouncedDeposit, outcome: OrderOutcome | undefined): void {
    // Nothing has left, so the former announcement still holds and stays.
    if (!outcome || outcome.kind === 'notSent') return;
    const isNoted = outcome.kind === 'accepted';
    // An accepted deposit replaces the former one, together with the number by which the list of
    // requests may know it. With a refused or still unknown outcome nothing is left to pay, and
    // the look below returns at once.
    this.announced.deposit.set(isNoted ? { ...deposit, reference: outcome.referenceId } : undefined);
    void this.announced.lookForIt();
  }

  /**
   * The bank here is the one that the money goes to, whereas `bankName` in the request is the
   * customer's own. Missing details become empty strings, which the instructions leave out.
   */
  private prepareInstructions(): AnnouncedDeposit {
    const { form, destination } = this;
    return {
      amount: this.cashAccounts.write(form.amount() ?? 0, form.currency()),
      paymentMethod: this.paymentMethod(),
      bankName: destination.bank()?.bankName ?? destination.bankCode() ?? '',
      accountNumber: destination.accountNumber() ?? '',
    };
  }

  /** Reads the form now, so that nothing that changes it later changes what leaves. */
  private prepareDeposit(): (passwordHash: string | undefined) => Promise<OrderOutcome | undefined> {
    const { texts } = this;
    const amount = this.form.amount() ?? 0;
    const currency = this.form.currency();
    const account = this.form.account()?.cashAccountNumber ?? '';
    const parts = { AMOUNT: this.cashAccounts.write(amount, currency), TO_ACCOUNT: account };
    const name = describeMoney(texts.MONEY_DEPOSIT_NAME, parts);
    const deposit = {
      userId: this.userEntity.userId,
      paymentMethod: this.paymentMethod(),
      portfolioID: this.form.securityAccount(),
      currency,
      amount,
      bankName: this.bankName().trim(),
      bankAddress: this.bankAddr().trim(),
      bankCode: this.destination.bankCode() ?? '',
      bankBranch: this.bankBranch().trim(),
      bankAccountNumber: this.destination.accountNumber() ?? '',
      depositDate: this.dateTexts.getStringDate(this.depositDate),
    };
    // Just the hash comes in later; the rest is captured above. If 1250.5 was on the form at the
    // press and 7 is typed before the answer, 1250.5 is what leaves.
    return passwordHash =>
      this.moneyRequests.send(
        { name, accepted: texts.DEPOSIT_REQUESTED, refused: texts.DEPOSIT_REFUSED },
        TradeRequests.Deposit,
        deposit,
        passwordHash,
      );
  }
}
