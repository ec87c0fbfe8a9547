/*
 * Holds the state and the steps of a transfer between two of the customer's own accounts, for
 * forms that extend it. The form, the chosen accounts and the rate are signals from which the
 * amount received and the new balance are computed. onSubmitClick() checks all this and freezes it
 * in transfer, which opens the preview; submitCashTransfer() then sends that frozen copy with the
 * password and, where one is asked for, a code. leavePreview() drops the copy and what was given
 * to confirm it.
 */
import { Directive, computed, inject, output, signal } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { tidyAmount } from '@app/stores/trading/money/amounts';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { MoneyRequests } from '@app/stores/trading/submission/money-requests.service';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OneTimeCode, TypedCode } from '@app/widget-framework/one-time-code/one-time-code';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CashAccount, CashAccounts, isNamed } from '../form/cash-accounts';
import { MoneyForm } from '../form/money-form';
import { CashTransferConfigResolver } from './cash-transfer-config.resolver';
import { DeclaredTransfer, TransferDeclaration } from './transfer-declaration';
import { TransferRate } from './transfer-rate';

/** A transfer as the customer reads it before he confirms, and as it leaves then. */
export interface CashTransfer {
  readonly fromAccount: CashAccount;
  readonly toAccount: CashAccount;
  readonly fromSecurityAccount: string;
  readonly toSecurityAccount: string;
  readonly amount: number;
  /**
   * The rate at the moment the preview opened. It is not part of the request that is sent.
   */
  readonly rate: number;
  /**
   * When undefined, the transfer leaves without purpose and type, and no code is asked for.
   */
  readonly declared: DeclaredTransfer | undefined;
}

/** What a transfer between two accounts of the customer is made of and how it leaves, for whichever form shows it. */
@Directive()
export abstract class CashTransferDefaultDirective extends BaseWidgetComponent {
  /** A transfer has been answered. */
  readonly cashTransferredEvent = output();

  protected readonly cashAccounts = inject(CashAccounts);
  protected readonly configuration = inject(CashTransferConfigResolver);
  private readonly moneyRequests = inject(MoneyRequests);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly restrictedCurrencies = new LatestInquiry();
  /**
   * Empty until the brokerage has answered, and until then no currency counts as restricted.
   */
  private readonly restrictedCurrencyList = signal<readonly unknown[]>([]);

  /**
   * A portfolio drops out only if the institution restricts a kind of margin and the portfolio has
   * that same kind. With the day margin restricted, one with day margin goes, while one with
   * overnight margin alone stays.
   */
  readonly accounts = computed(() => {
    const { restrictCurrConventionDayMargin, restrictCurrConventionOvernightMargin } =
      this.userEntity.institutionalData;
    const portfolios = this.cashAccounts
      .portfolios()
      .filter(({ dayMarginEnabled }) => !(restrictCurrConventionDayMargin && dayMarginEnabled))
      .filter(({ overNightMarginEnabled }) => !(restrictCurrConventionOvernightMargin && overNightMarginEnabled));
    return this.cashAccounts.accountsOf(portfolios);
  });
  /**
   * Fields are initialised from top to bottom, so this has to stand below accounts and above
   * everything that reads the form.
   */
  readonly form = new MoneyForm(this.accounts);
  readonly fromAccount = this.form.account;
  /**
   * Kept as an id and not as an account, so it can be set from the address before the accounts
   * have arrived and still holds when their list is rebuilt.
   */
  private readonly toAccountId = signal<string | undefined>(undefined);
  readonly toAccounts = computed(() => this.accounts().filter(account => account !== this.fromAccount()));
  /**
   * Searched among toAccounts, so an id that belongs to the paying account, or to none, gives
   * undefined.
   */
  readonly toAccount = computed(() => this.toAccounts().find(account => isNamed(account, this.toAccountId())));
  /**
   * Always in the order from, to; the rate and the declaration depend on it. An account not chosen
   * leaves its place undefined.
   */
  private readonly currencies = computed(
    () => [this.fromAccount()?.cashAccountCurrency, this.toAccount()?.cashAccountCurrency] as const,
  );

  readonly currencyRate = new TransferRate(this.currencies).currencyRate;
  /**
   * In the currency of the receiving account: 50 at a rate of 3.75 gives 187.5. Without an amount
   * or a rate, or with either at zero, there is nothing to show.
   */
  readonly transferringAmount = computed(() => {
    const [amount, rate] = [this.form.amount(), this.currencyRate()];
    return amount && rate ? tidyAmount(amount * rate) : undefined;
  });
  /**
   * NaN stands for a missing part and makes the whole sum NaN, which becomes undefined. A balance
   * of 0 is not missing: 0 and 187.5 give 187.5.
   */
  readonly netBalance = computed(() => {
    const balance = (this.cashAccounts.movableIn(this.toAccount()) ?? NaN) + (this.transferringAmount() ?? NaN);
    return Number.isNaN(balance) ? undefined : tidyAmount(balance);
  });
  readonly declaration = new TransferDeclaration(this.currencies);
  /** Part of the amount comes from sales that are not settled yet. */
  readonly showWarning = computed(() => {
    const summary = this.cashAccounts.summaryOf(this.fromAccount());
    const amount = this.form.amount() ?? 0;
    if (!this.userEntity.alowPendingSales || !summary) return false;
    // With 100 to withdraw and 50 from unsettled sales, 120 brings the warning, while 100 and 150
    // don't, since both limits are excluded.
    return amount > summary.cashForWithdraw && amount < summary.cashForWithdraw + summary.unrealizedSales;
  });

  readonly password = new TradingPassword('CashTransferDefaultDirective');
  readonly code = new OneTimeCode();
  /** Is being confirmed: nothing that changes in the form changes it. */
  readonly transfer = signal<CashTransfer | undefined>(undefined);
  readonly isPreviewMode = computed(() => !!this.transfer());

  onFromAccountChange(id: string): void {
    // Choosing the receiving account as the paying one clears the receiver. It has to happen
    // before chooseAccount(): afterwards toAccount() no longer finds that account, the comparison
    // would fail, and the old id would come back to life once the paying account changed again.
    if (id === this.toAccount()?.id) this.toAccountId.set(undefined);
    this.form.chooseAccount(id);
  }

  onToAccountChange(id: string): void {
    // A complaint shown so far may have been about the account that is now replaced.
    this.form.fault.set(undefined);
    this.toAccountId.set(id);
  }

  /** Opens the last look at the transfer, if it can be sent. */
  onSubmitClick(): void {
    // The validation comes last because it puts its complaint into the form, which must not happen
    // while a transfer is being sent or looked at.
    if (this.form.isSending() || this.isPreviewMode() || !this.validateTransfer()) return;
    const transfer = this.prepareTransfer();
    this.transfer.set(transfer);
    // The code is asked for as soon as the preview opens, so that it can be on its way while the
    // customer reads.
    if (transfer?.declared?.hasCode) void this.code.ask();
  }

  /** Sends what the customer has read. */
  async submitCashTransfer(): Promise<void> {
    const transfer = this.transfer();
    // Taken once and used to the end, so the transfer sent is the one that was shown. Without a
    // password given, nothing happens.
    if (!transfer || this.form.isSending() || !this.password.isGiven()) return;
    const { declared } = transfer;
    // Undefined has two meanings here: no code is needed, or the one needed isn't confirmed. The
    // next line tells them apart and stops for the second.
    const code = declared?.hasCode ? this.code.confirm(declared.isCodeTyped) : undefined;
    if (declared?.hasCode && !code) return;
    const outcome = await this.form.send(hash => this.sendCashTransferRequest(transfer, hash, code), this.password);
    if (!outcome || outcome.kind === 'notSent') return; // can be tried again from here
    this.code.settle(outcome);
    // Told for a refusal as well as for success, but not while the outcome is unknown, because
    // then no answer has come.
    if (outcome.kind !== 'unknown') this.cashTransferredEvent.emit();
    if (outcome.kind === 'refused' && code) return; // which may have been mistyped
    // Reached after success, after an unknown outcome, and after a refusal where no code was
    // involved.
    this.leavePreview();
    this.declaration.reset();
  }

  /** Back to the form, where the customer has to agree again. */
  leavePreview(): void {
    // Clearing the transfer ends the preview, as isPreviewMode is computed from it. The accounts
    // and the amount in the form are left alone.
    this.transfer.set(undefined);
    this.declaration.takeBackConsent();
    this.password.settle(undefined);
    this.code.settle(undefined);
  }

  resetValues(): void {
    this.toAccountId.set(undefined);
    this.form.reset();
    this.declaration.reset();
  }

  protected override onInit(): void {
    const { toAccount } = this.queryParams;
    // A query parameter can be missing or something other than text; just a string is taken for an
    // id. Whether it names an account shows later, in toAccount.
    if (typeof toAccount === 'string') this.toAccountId.set(toAccount);
    // Neither of the two requests is awaited, so the form opens without them.
    void this.requestRestrictedCurrencyList();
    void this.moneyRequests.lookAround();
  }

  private async requestRestrictedCurrencyList(): Promise<void> {
    const answer = await this.restrictedCurrencies.ask(TradeRequests.RestrictedCurrencyList);
    const list = answer?.['restrictedCurrencyList'];
    // Without a proper list in the answer, the one known so far remains.
    if (Array.isArray(list)) this.restrictedCurrencyList.set(list);
  }

  /** False when it can't be sent; the customer is told the first reason. */
  private validateTransfer(): boolean {
    const { form, texts } = this;
    // The checks run in a fixed order and stop at the first refusal, which names the field it
    // belongs to. This one comes first because the checks of the currencies need both accounts.
    if (!this.toAccount()) return form.refuse('otherAccount', texts.SELECT_PORTFOLIO);
    const [from = '', to = ''] = this.currencies();
    const isRestricted = (currency: string) => this.restrictedCurrencyList().includes(currency);
    if (isRestricted(from)) return form.refuse('account', texts.RESTRICTED_CURR.replace('|CURRENCY|', from));
    if (isRestricted(to)) return form.refuse('otherAccount', texts.RESTRICTED_CURR.replace('|CURRENCY|', to));
    if (!form.isAmountGood(texts.AMOUNT_EMPTY)) return false;
    // Without a summary of the paying account nothing counts as movable, so any positive amount is
    // refused. The limit itself is allowed: of 100 movable, 100 passes and 100.01 doesn't.
    const movable = this.cashAccounts.summaryOf(this.fromAccount())?.cashForTransfer ?? 0;
    if (Number(form.amount()) > movable) return form.refuse('amount', texts.CASH_TRANSFER_INVALID_AMOUNT);
    // Purpose and consent are asked for only where a declaration applies; otherwise the transfer
    // is good at this point.
    if (!this.declaration.declarationEnabled()) return true;
    if (!this.declaration.transferPurpose()) return form.refuse('purpose', texts.ENTER_PURPOSE);
    return this.declaration.isAgreed() || form.refuse('consent', texts.AGREE_TO_TRANSFER);
  }

  private prepareTransfer(): CashTransfer | undefined {
    const [fromAccount, toAccount] = [this.fromAccount(), this.toAccount()];
    const [amount, rate] = [this.form.amount(), this.currencyRate()];
    // Also turns away an amount or a rate of zero. The caller then sets transfer to undefined, and
    // no preview opens.
    if (!fromAccount || !toAccount || !amount || !rate) return undefined;
    const toSecurityAccount = this.cashAccounts.receivingAccountOf(toAccount);
    const securityAccounts = { fromSecurityAccount: this.form.securityAccount(), toSecurityAccount };
    // The declaration is read here, together with the rest, so that later changes to it don't
    // reach a transfer already being confirmed.
    return { fromAccount, toAccount, ...securityAccounts, amount, rate, declared: this.declaration.read() };
  }

  private sendCashTransferRequest(
    { fromAccount, toAccount, fromSecurityAccount, toSecurityAccount, amount, declared }: CashTransfer,
    passwordHash: string | undefined,
    code: TypedCode | undefined,
  ): Promise<OrderOutcome | undefined> {
    const { texts } = this;
    // Two accounts can share a number and differ in currency. The message would then name the same
    // number twice, so the currency is added: "123 (USD)" and "123 (EUR)".
    const isOneNumber = fromAccount.cashAccountNumber === toAccount.cashAccountNumber;
    const nameOf = ({ cashAccountCurrency, cashAccountNumber }: CashAccount) =>
      isOneNumber ? `${cashAccountNumber} (${cashAccountCurrency})` : cashAccountNumber;
    // The amount is written in the currency of the paying account, in which it was typed, not in
    // what the receiver gets.
    const name = describeMoney(texts.MONEY_TRANSFER_NAME, {
      AMOUNT: this.cashAccounts.write(amount, fromAccount.cashAccountCurrency),
      FROM_ACCOUNT: nameOf(fromAccount),
      TO_ACCOUNT: nameOf(toAccount),
    });
    const { APPROVED_CASH_TRANSFER_MSG, CASH_TRASNFER_SUCCESS, CASH_TRANSFER_FAIL } = texts;
    // Where the institution approves transfers first, the customer reads a different text for the
    // same accepted answer.
    const accepted = this.userEntity.approvalCashTransfer ? APPROVED_CASH_TRANSFER_MSG : CASH_TRASNFER_SUCCESS;
    // Spreading an undefined code adds no fields, so a transfer that needs none goes out without
    // them.
    return this.moneyRequests.send(
      { name, accepted, refused: CASH_TRANSFER_FAIL },
      TradeRequests.CashTransfer,
      {
        userId: this.userEntity.userId,
        fromCashAccount: fromAccount.cashAccountNumber,
        toCashAccount: toAccount.cashAccountNumber,
        amount,
        fromSecurityAccount,
        toSecurityAccount,
        transferPurpose: declared?.transferPurpose,
        transferType: declared?.transferType,
        ...code,
      },
      passwordHash,
    );
  }
}
