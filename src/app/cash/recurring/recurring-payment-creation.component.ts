/*
 * Gathers the product, portfolio, frequency, amount and consent for a repeating investment and
 * sends them to the brokerage in one request. The product comes from the dialog or the address
 * when the widget starts, and the currency, the portfolios offered, the facts beside the form and
 * the charges asked for derive from it. On submission the checks run in a fixed order before the
 * form sends through a Change. The store of recurring payments is loaded at the start and again
 * after sending, because it serves to refuse a second payment of the same kind and to settle a
 * request whose answer stayed out.
 */
import { Component, DestroyRef, computed, inject, linkedSignal, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { filter, firstValueFrom } from 'rxjs';
import { RecurringPaymentFrequency, RecurringPaymentInstrument } from '@protocol/codes/cash';
import { OrderSides } from '@protocol/codes/orders';
import { parseJson } from '@protocol/json';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { CLOCK } from '@app/core/platform/browser';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { longSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { paymentFrequencies } from '@app/stores/trading/recurring-payments/payment-frequencies';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { Change } from '@app/stores/trading/submission/change';
import { isolate } from '@app/core/formatting/isolate';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { injectAmountSums } from '@app/widget-framework/order-tickets/amount-sums';
import { AskedCharges } from '@app/widget-framework/order-tickets/asked-charges';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { symbolInAddress } from '@app/widget-framework/widget/symbol-of';
import { MoneyForm } from '../form/money-form';
import { MoneyFormComponent } from '../form/money-form.component';
import { investingTexts } from './investing-texts';

/**
 * The pair holds the exchange first and the symbol second. isCommonStock decides which portfolios
 * are offered, whether a product profile is read and which instrument type is sent.
 */
interface Product {
  readonly exchangeSymbol: SymbolPair;
  readonly isCommonStock: boolean;
}

/** The tab with the payments: who sets one up gets it, unless it is refused to him. */
const LIST = `${WidgetTypes.RequestsRibbonTab}|${WidgetTypes.RecurringPayments}`;
const GRANTED = 1;
/**
 * Days up to 28 occur in every month; 29 to 31 are missing in some.
 */
const SHORTEST_MONTH = 28;
/**
 * Frequencies whose payment falls on a day of the week; the others go by the day of the month.
 */
const weekly: ReadonlySet<RecurringPaymentFrequency> = new Set([
  RecurringPaymentFrequency.Weekly,
  RecurringPaymentFrequency.Two_Weeks,
]);

/** A standing order to invest the same amount in one product again and again, which reads as a sentence. */
@Component({
  selector: 'app-recurring-payment-creation',
  imports: [
    DataStateComponent,
    FactComponent,
    MatCheckbox,
    MoneyFormComponent,
    NoDataAvailableComponent,
    SelectFieldComponent,
  ],
  templateUrl: './recurring-payment-creation.component.html',
  styles: `
    :host {
      display: block;
      overflow-y: auto;
    }
    :host-context(.mat-mdc-dialog-container) app-money-form {
      --form-surface: var(--surface-3);
      max-width: none;
      padding: var(--sp-4);
    }
  `,
})
export class RecurringPaymentCreationComponent extends BaseWidgetComponent {
  /**
   * Narrows the type of the inherited field. Without declare, the class could define the field
   * anew and overwrite the value with undefined.
   */
  declare readonly popupData: Product | undefined;

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly destroyRef = inject(DestroyRef);
  private readonly entitlementService = inject(EntitlementService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly recurringPaymentDataStore = inject(RecurringPaymentDataStore);
  private readonly products = inject(StoreProfileDataStore).products;
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * Undefined until onInit; the computed values below have to cope with that.
   */
  private readonly product = signal<Product | undefined>(undefined);
  /** Whoever loads the page of a phone anew has only its codes. */
  private readonly stock = followSymbol({ symbol: () => this.product()?.exchangeSymbol, feeds: () => [] });
  /**
   * Only a product that is not a common stock has a profile whose loading counts. Otherwise, and
   * before the product is known, the state is awaited.
   */
  protected readonly state = computed(() => {
    const product = this.product();
    return product && !product.isCommonStock ? this.products.stateOf(product.exchangeSymbol) : 'awaited';
  });

  /**
   * The profile's currency goes before that of the quote. A common stock has no profile here, so
   * its currency comes from the quote; until either is there, an empty string goes in.
   */
  protected readonly currency = computed(() => {
    const quoted = this.profile()?.tickerData?.currency ?? this.stock()?.live().currency ?? '';
    return this.priceHelperService.getMajorCurrencyFromSymbolCurrency(quoted);
  });
  /**
   * A common stock needs a portfolio that may trade on its exchange, any other product one that is
   * enabled for investments.
   */
  protected readonly portfolioOptionsList = computed(() => {
    const product = this.product();
    if (!product) return [];
    return product.isCommonStock
      ? this.tradeHelperService.getTradeEnabledPortfolioListForExchange(product.exchangeSymbol[0])
      : this.userEntity.investmentEnabledPortfolioList;
  });
  protected readonly portfolios = computed(() => this.userEntity.portfolioOptions(this.portfolioOptionsList()));
  /**
   * Proposes the portfolio that fits the currency. The customer's own choice holds until the list
   * or the currency changes, and then the proposal is made afresh. Undefined when none fits, which
   * onCreatePayment refuses.
   */
  protected readonly selectedPortfolioType = linkedSignal(
    () =>
      this.tradeHelperService.getPortfolioFromSymbolCurrency(this.portfolioOptionsList(), this.currency())
        ?.securityAccountNumber,
  );
  protected readonly selectedFreqOptionType = signal(RecurringPaymentFrequency.Weekly);
  protected readonly frequencyOptionsList = computed(() =>
    paymentFrequencies.map(([value, label]) => ({ value, viewValue: this.texts[label] })),
  );
  protected readonly agreement = signal(false);
  /** Each payment is an order, which costs the same as one that the customer gives. */
  private readonly order = new OrderTicketEntity({ side: OrderSides.Buy });
  private readonly sumsOf = injectAmountSums();
  /**
   * Spreading an empty array leaves a line out: there is no buying power without a portfolio and
   * no minimum when it is 0.
   */
  protected readonly sums = computed(() => {
    const [account, currency, smallest] = [this.selectedPortfolioType(), this.currency(), this.smallestAmount()];
    const { texts } = this;
    return [
      { name: texts.PAYMENT_DAY, value: this.paymentDay() },
      ...(account
        ? [
            {
              name: `${texts.BUYING_POWER} (${currency})`,
              value: this.accountSummaryDataStore.getBuyingPowerDispValue(account, currency, true),
            },
          ]
        : []),
      ...(smallest ? [{ name: texts.MIN_INVEST, value: this.write(smallest) }] : []),
      ...this.sumsOf(this.order, this.form.amount() ?? 0, currency),
    ];
  });

  /**
   * There are no cash accounts to choose from, so the currency is handed in from the product. The
   * computed values above may refer to the form because they run when read, after all fields are
   * set.
   */
  readonly form = new MoneyForm(() => [], new TradingPassword('RecurringPaymentCreation'), {
    currency: this.currency,
    keepsAmount: true,
  });
  protected readonly action = computed(() => this.texts[investingTexts[this.selectedFreqOptionType()]]);
  /** The brokerage decides; who knows it before spares himself the refusal. */
  protected readonly smallest = computed(() => {
    // Without an amount the minimum is compared with itself, which is not smaller, so an empty
    // form gets no warning. With a minimum of 100, typing 50 brings the text and 100 does not.
    const least = this.smallestAmount();
    if (!((this.form.amount() ?? least) < least)) return undefined;
    // The replacement is a function because a dollar sign in a plain replacement string could be
    // read as a pattern.
    return this.texts.SMALLEST_INVESTMENT.replace('|AMOUNT|', () => this.write(least));
  });

  private readonly change = new Change({
    name: () => `${this.write(this.form.amount() ?? 0)} ${isolate(this.name())}`,
    accepted: 'RECURRING_PAYMENT_SUCCESS',
    refused: 'RECURRING_PAYMENT_FAILED',
    unknown: 'RECURRING_PAYMENT_UNKNOWN',
    // Settles a request without an answer by the list: resolves as soon as a payment for this
    // product and portfolio is in it. The emitted value is ignored and merely prompts another
    // look. The account is read once at the start, so a later choice in the form doesn't change
    // what is waited for.
    found: () => {
      const account = this.selectedPortfolioType() ?? '';
      const lists = this.recurringPaymentDataStore.getdataLoadedRecurringObserver();
      return firstValueFrom(lists.pipe(filter(() => this.isGiven(account))));
    },
  });

  constructor() {
    super();
    // Gets functions instead of values, so that it can ask again when the product, portfolio or
    // amount changes. It works on the same order from which sums takes its lines.
    new AskedCharges(
      () => this.order,
      () => this.charged(),
    );
  }

  /** The brokerage goes by the day on which the payment is set up. */
  private paymentDay(): string {
    // Set up on the 28th, a monthly payment reads as that day; on the 31st the text adds that it
    // may be the last day, since a shorter month has no 31st.
    const now = this.clock.now();
    if (weekly.has(this.selectedFreqOptionType())) return this.dateTexts.weekday(now);
    const day = new Date(now).getDate();
    const { DAY_OF_MONTH, DAY_OF_MONTH_OR_LAST } = this.texts;
    return (day > SHORTEST_MONTH ? DAY_OF_MONTH_OR_LAST : DAY_OF_MONTH).replace('|DAY|', String(day));
  }

  protected name(): string {
    return longSymbolName(this.stock()?.live());
  }

  protected override onInit(): void {
    // Asked for at once, because isGiven can find a payment only in a loaded list.
    this.recurringPaymentDataStore.getRecurringSubscriptionData();
    // The dialog's data goes before the address. Setting the product starts everything that
    // derives from it.
    this.product.set(this.popupData ?? readProduct(this.queryParams));
  }

  async onCreatePayment(): Promise<void> {
    const { form, texts } = this;
    const account = this.selectedPortfolioType();
    const product = this.product();
    // The checks go from amount to portfolio, duplicate and consent, and the first that fails ends
    // the attempt, so the customer is told one reason at a time.
    if (!product || !form.isAmountGood(texts.AMOUNT_EMPTY)) return;
    if (!account) return void form.refuse('account', texts.NO_MATCHING_PORTFOLIO);
    if (this.isGiven(account)) return void form.refuse('account', this.givenText(account));
    if (!this.agreement()) return void form.refuse('consent', texts.RECURRING_AGREEMENT_MISSING);
    // Product and account are those that passed the checks, even if the selection changes before
    // the request goes out.
    const outcome = await form.send(() => this.send(product, account));
    if (!this.entitlementService.hasEntitlement(LIST)) this.entitlementService.addEntitlement(LIST, GRANTED);
    // Loaded again whatever the outcome, so that isGiven knows a payment just set up.
    this.recurringPaymentDataStore.getRecurringSubscriptionData();
    if (outcome?.kind === 'accepted') this.closeComponent();
    else if (outcome?.kind === 'unknown') void this.followLateAnswer(outcome.settled);
  }

  /** The list must know the payment, or the customer may set it up a second time. */
  private async followLateAnswer(settled: Promise<OrderOutcome | undefined>): Promise<void> {
    // Undefined means that nothing was learnt, so there is no reason to load the list.
    const outcome = await settled;
    if (outcome) this.recurringPaymentDataStore.getRecurringSubscriptionData();
    // An amount in the form may belong to a further payment, which closing would throw away. Nor
    // is anything closed once the component is destroyed.
    const isTypedAnew = this.form.amount() !== undefined;
    if (outcome?.kind === 'accepted' && !isTypedAnew && !this.destroyRef.destroyed) this.closeComponent();
  }

  protected choosePortfolio(account: string): void {
    // The fault may have been about the former portfolio, such as a payment that exists there
    // already.
    this.form.fault.set(undefined);
    this.selectedPortfolioType.set(account);
  }

  agree(isAgreed: boolean): void {
    // Clears the refusal for missing consent as soon as the box is used.
    this.form.fault.set(undefined);
    this.agreement.set(isAgreed);
  }

  protected loadProduct(): void {
    const product = this.product();
    if (product) this.products.get(product.exchangeSymbol, ['TICKERS', 'RISK_OVERVIEW']);
  }

  /**
   * Undefined for a common stock, so its minimum counts as 0 and its currency must come from the
   * quote.
   */
  private profile() {
    const product = this.product();
    return product && !product.isCommonStock
      ? this.products.get(product.exchangeSymbol, ['TICKERS', 'RISK_OVERVIEW']).live()
      : undefined;
  }

  /**
   * 0 stands for no known minimum; sums then shows no line for it, and smallest gives no warning.
   */
  private smallestAmount(): number {
    return this.profile()?.overview?.minInvest ?? 0;
  }

  private charged() {
    const [exchangeCode, symbolCode] = this.product()?.exchangeSymbol ?? [];
    const [securityAccountNumber, orderValue = 0] = [this.selectedPortfolioType(), this.form.amount()];
    // Undefined means that there is nothing to ask the charges for. The negated comparison also
    // catches NaN, which a test for <= 0 would let through.
    if (!symbolCode || !securityAccountNumber || !(orderValue > 0)) return undefined;
    // The order is given by its value alone, so price and quantity stay 0.
    const priced = { orderValue, orderPrice: 0, orderQuantity: 0 };
    return { exchangeCode, symbolCode, orderSide: OrderSides.Buy, securityAccountNumber, ...priced };
  }

  private write(amount: number): string {
    return isolate(this.priceHelperService.moneyText(amount, this.currency()));
  }

  /**
   * All three parts must match: the same product in another portfolio is not a duplicate. The
   * frequency plays no part, so a monthly payment is refused where a weekly one exists.
   */
  private isGiven(account: string): boolean {
    const [exchangeCode, symbolCode] = this.product()?.exchangeSymbol ?? [];
    return this.recurringPaymentDataStore.recurringPaymentList.some(
      ({ exchange, symbol, portfolio }) => exchange === exchangeCode && symbol === symbolCode && portfolio === account,
    );
  }

  private givenText(account: string): string {
    // Functions again, so that a dollar sign in a name or portfolio text is inserted as it is.
    return this.texts.RECURRING_PAYMENT_AVAILABLE_MSG.replace('|SYMBOL_CODE|', () => isolate(this.name())).replace(
      '|PORTFOLIO|',
      () => isolate(this.userEntity.portfolioText(account)),
    );
  }

  private send({ exchangeSymbol, isCommonStock }: Product, portfolioID: string) {
    const { COMMON_STOCK, MUTUAL_FUNDS } = RecurringPaymentInstrument;
    const [exchangeCode, symbolCode] = exchangeSymbol;
    // creationTime comes from the same clock as the payment day shown, to the second. Whatever is
    // not a common stock is sent as a mutual fund.
    return this.change.send(TradeRequests.RecurringPaymentCreation, {
      symbolCode,
      exchangeCode,
      portfolioID,
      amount: this.form.amount() ?? 0,
      currency: this.currency(),
      frequency: this.selectedFreqOptionType(),
      creationTime: this.dateTexts.getStringDate(this.clock.now(), 'YYYYMMDDHHmmss'),
      instrumentType: isCommonStock ? COMMON_STOCK : MUTUAL_FUNDS,
    });
  }
}

/** A phone has the product in the address, which anybody can write. */
function readProduct({ exchangeSymbol, isCommonStock }: Readonly<Record<string, unknown>>): Product | undefined {
  const pair = symbolInAddress({ exgStock: parseJson(String(exchangeSymbol)) });
  // Values from the address are text, and the text "false" would count as true, so it is compared
  // with "true"; a missing value gives false. Without a readable pair there is no product, and
  // onCreatePayment ends at once.
  return pair && { exchangeSymbol: pair, isCommonStock: String(isCommonStock) === 'true' };
}
