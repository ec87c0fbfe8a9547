/*
 * Collects amount, bank, portfolio and mobile number for a card payment and posts them to the
 * payment page in a new window. Since that window reports nothing back, the component compares the
 * customer's requests from before the payment with those found later, whenever this window comes
 * into view or the balance moves. One flag, isSubmitDisabled, ties it together: it is set once the
 * form has been sent, blocks a second payment and lets the search for credits run. Starting again
 * clears it and takes a new list to compare with.
 */
import { Component, DOCUMENT, computed, effect, inject, signal, untracked } from '@angular/core';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { ConfigService } from '@app/core/configuration/config.service';
import { plainText } from '@app/core/formatting/values';
import { LOCATION } from '@app/core/platform/browser';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { TradeMasterDataStore } from '@app/stores/trading/master-data/trade-master-data-store';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { CustomerProfile } from '@app/stores/trading/user/customer-profile.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { BankChoice } from '../form/bank-choice';
import { BankFieldComponent } from '../form/bank-field.component';
import { CashAccounts } from '../form/cash-accounts';
import { MoneyForm } from '../form/money-form';
import { MoneyFormComponent } from '../form/money-form.component';
import { CardCredits } from './card-credits';
import { SmallestPayment } from './smallest-payment';

/** Of all card payments. */
const CURRENCY = 'KWD';
/**
 * An optional plus, then 7 to 20 digits, spaces, brackets or hyphens: 1234 5678 passes with nine
 * characters, 12345 fails with five.
 */
const MOBILE_NUMBER = /^\+?[\d ()-]{7,20}$/;

/** Takes the customer to the page of the card network, and says what his payment has brought when he is back. */
@Component({
  selector: 'app-knet-payment',
  imports: [BankFieldComponent, FactComponent, FIELD, MoneyFormComponent, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './knet-payment.component.html',
  styleUrl: './knet-payment.component.scss',
  host: { '(window:focus)': 'look()', '(document:visibilitychange)': 'look()' },
})
export class KnetPaymentComponent extends BaseWidgetComponent {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly cashAccounts = inject(CashAccounts);
  private readonly configService = inject(ConfigService);
  private readonly document = inject(DOCUMENT);
  private readonly location = inject(LOCATION);
  private readonly masterData = inject(TradeMasterDataStore);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  /**
   * Created as a field because it injects services itself, which Angular allows while the
   * component is being constructed.
   */
  private readonly credits = new CardCredits();
  private readonly profile = inject(CustomerProfile);

  readonly form = new MoneyForm(() => [], undefined, { currency: () => CURRENCY });
  readonly destination = new BankChoice(
    computed(() => this.masterData.destinationBankList),
    () => CURRENCY,
  );
  readonly portfolioList = computed(() => this.userEntity.portfolioDropDownList());
  private readonly chosenPortfolio = signal<string | undefined>(undefined);
  /** Until the customer chooses, one in the currency of the card. */
  readonly selectedPortfolio = computed(() => {
    // The first portfolio in the currency of the card, or else the first of all. With an empty
    // list nothing is selected, and validatePayment refuses.
    const portfolios = this.portfolioList();
    const own = portfolios.find(({ currency }) => currency === CURRENCY) ?? portfolios[0];
    return this.chosenPortfolio() ?? own?.value;
  });

  private readonly smallest = new SmallestPayment(CURRENCY);
  readonly minKnetPayAmountDisplayMessage = this.smallest.text;
  /** Not checked as long as it is unknown. */
  readonly minKnetPayAmount = this.smallest.amount;

  readonly enableKnetMobileValidation = computed(() => !!this.userEntity.institutionalData.knetMobileValidation);
  readonly mobileNumber = signal('');
  readonly isDisableMobile = signal(false);

  /** The customer has been sent to the payment page. */
  readonly isSubmitDisabled = signal(false);
  /**
   * Undefined as long as nothing could be told; an empty list means that the search worked and
   * found no new credit.
   */
  private readonly credited = signal<readonly CashRequestRecord[] | undefined>(undefined);
  protected readonly results = computed(() =>
    this.credited()?.map(({ amount = 0, currency = '', toCashAccount = '' }) =>
      describeMoney(this.texts.CARD_PAYMENT_CREDITED, {
        AMOUNT: this.cashAccounts.write(amount, currency),
        TO_ACCOUNT: toCashAccount,
      }),
    ),
  );
  /**
   * Read for its changes, not its amount: a new balance is a sign that the payment may have
   * arrived.
   */
  private readonly balance = computed(
    () => this.accountSummaryDataStore.getAccount(this.selectedPortfolio() ?? '')?.live().balance,
  );
  /**
   * Loaded in advance by onInit, as waiting for it in the click would let the new window be
   * blocked. Until it is there, submitting is refused.
   */
  private network: { readonly knetAlias?: string; readonly paymentUrl?: string } | undefined;

  constructor() {
    super();
    keepFocus(() => this.isSubmitDisabled(), 'input, button');
    // Runs again when the user data arrives and switches the validation on.
    effect(() => {
      if (this.enableKnetMobileValidation()) void this.getCustomerPrimaryMobile();
    });
    effect(() => {
      this.balance(); // may have changed by the payment, while this window is in view beside the other
      // look reads isSubmitDisabled. Tracked, that would make this effect run on each submission
      // too, and not just for a new balance.
      untracked(() => {
        this.look();
      });
    });
  }

  /** Within the click, or browsers keep the new window from opening. */
  onSubmitClick(): void {
    // A second click would send another payment with a new reference.
    if (this.isSubmitDisabled()) return;
    const address = this.network?.paymentUrl;
    if (!address) return void this.form.refuse('amount', this.texts.CARD_PAYMENT_NOT_POSSIBLE);
    if (!this.validatePayment()) return;
    // The amount goes out as text with the decimals of the form: with three of them, 5 becomes
    // 5.000.
    this.sendToServer(
      {
        alias: this.network?.knetAlias ?? '',
        amount: Number(this.form.amount()).toFixed(this.form.decimals()),
        portfolio: this.selectedPortfolio() ?? '',
        bankAccount: this.destination.accountNumber() ?? '',
        mobile: this.writtenMobile(),
        reference: crypto.randomUUID(), // pays once
        returnUrl: `${this.location.origin}/knet`,
      },
      address,
    );
  }

  startAgain(): void {
    // Asked for before the form opens again, so that the credits of the last payment count as
    // known and aren't reported twice.
    this.credits.start();
    this.credited.set(undefined);
    this.form.reset();
    this.isSubmitDisabled.set(false);
  }

  protected override onInit(): void {
    // The list has to be from before the payment, so it is asked for as soon as the widget starts.
    this.credits.start();
    void this.configService.getStringConfigVal('utilityService', 'knet').then(network => (this.network = network));
    void this.smallest.request();
  }

  protected look(): void {
    // Does nothing before a payment was sent or while the window is hidden. Focus, visibility and
    // balance may all call it for one return; a search overtaken by a newer one brings no result.
    if (this.isSubmitDisabled() && this.document.visibilityState === 'visible') void this.findCredits();
  }

  protected takeMobile(text: string): void {
    // The complaint goes as soon as the customer types.
    this.form.fault.set(undefined);
    this.mobileNumber.set(text);
  }

  protected choosePortfolio(securityAccountNumber: string): void {
    this.chosenPortfolio.set(securityAccountNumber);
  }

  private async findCredits(): Promise<void> {
    const credited = await this.credits.find();
    // Checked again after waiting, since the customer may have started again meanwhile. A search
    // without a result leaves the earlier one in view.
    if (credited && this.isSubmitDisabled()) this.credited.set(credited);
  }

  /** The network asks the owner of the number; one that the brokerage knows can't be changed here. */
  private async getCustomerPrimaryMobile(): Promise<void> {
    const { primaryMobile } = (await this.profile.load())?.customerRecord ?? {};
    // Without a known number the field stays open and the customer types one.
    if (typeof primaryMobile !== 'string' || !primaryMobile) return;
    this.mobileNumber.set(primaryMobile);
    // This also takes the number out of the check in validatePayment.
    this.isDisableMobile.set(true);
  }

  /**
   * Checks amount, smallest payment, portfolio and mobile number in that order and stops at the
   * first fault, so one complaint is shown at a time.
   */
  private validatePayment(): boolean {
    const { form, texts } = this;
    if (!form.isAmountGood(texts.AMOUNT_EMPTY)) return false;
    // An unknown minimum counts as 0 and refuses nothing here. With a minimum of 2, 1.5 is refused
    // and 2 passes.
    if (Number(form.amount()) < (this.minKnetPayAmount() ?? 0)) {
      const smallest = this.minKnetPayAmountDisplayMessage();
      return form.refuse('amount', texts.CARD_PAYMENT_TOO_SMALL.replace('|AMOUNT|', smallest));
    }
    if (!this.selectedPortfolio()) return form.refuse('account', texts.SELECT_PORTFOLIO);
    // Nobody could mend here what the brokerage knows.
    const isMobileTyped = this.enableKnetMobileValidation() && !this.isDisableMobile();
    // Checked when validation is on and the customer typed the number himself; otherwise even an
    // empty one passes.
    const isMobileGood = !isMobileTyped || MOBILE_NUMBER.test(this.writtenMobile());
    return isMobileGood || form.refuse('mobile', texts.ENTER_VALID_MOBILE);
  }

  /**
   * Used for the check and for the sending, so what was checked is what goes out.
   */
  private writtenMobile(): string {
    return plainText(this.mobileNumber()).trim();
  }

  /** The payment page opens in a window of its own, which can't reach this one. */
  private sendToServer(fields: Readonly<Record<string, string>>, address: string): void {
    // A real form is needed, because a fetch couldn't show the answer as a page in another window.
    const form = this.document.createElement('form');
    Object.assign(form, { target: '_blank', method: 'POST', action: address, rel: 'noopener' });
    form.style.display = 'none';
    for (const [name, value] of Object.entries(fields)) {
      const input = this.document.createElement('input');
      input.type = 'hidden';
      input.name = name;
      input.setAttribute('value', value);
      form.append(input);
    }
    // Browsers don't submit a form that isn't part of the document.
    this.document.body.append(form);
    form.submit();
    // The submission is already under way, so the form can go and leaves no second one behind for
    // the next payment.
    form.remove();
    // From here on look searches for credits.
    this.isSubmitDisabled.set(true);
  }
}
