import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, Injector, TemplateRef, computed, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatCheckbox } from '@angular/material/checkbox';
import { OrderSides, isPurchase } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, isRealSymbol } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { formatNumber } from '@app/core/formatting/number-text';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { longSymbolName, symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { OrderField } from '@app/stores/trading/tickets/order-problems';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { injectAmountSums } from '@app/widget-framework/order-tickets/amount-sums';
import { AskedCharges } from '@app/widget-framework/order-tickets/asked-charges';
import { LastStepPlace } from '@app/widget-framework/order-tickets/last-step-place';
import { OrderHindranceComponent } from '@app/widget-framework/order-tickets/order-hindrance.component';
import { orderInAddress } from '@app/widget-framework/order-tickets/order-in-address';
import { OrderTicketBase } from '@app/widget-framework/order-tickets/order-ticket-base';
import { PreparedOrder } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { leadToWrongField } from '@app/widget-framework/shared-controls/first-wrong-field';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { symbolInAddress } from '@app/widget-framework/widget/symbol-of';
import { FundOrderConfirmationComponent } from './fund-order-confirmation.component';
import { findFundProblem, fundSubmissionOf, investedOf, redeemableOf } from './fund-order';
import { NoTicketComponent } from '../ticket/no-ticket.component';
import { TicketFrameComponent } from '../ticket/ticket-frame.component';

/** The ticket for funds and managed strategies: money goes in, units or money come back. */
@Component({
  selector: 'app-fund-order-ticket',
  imports: [
    DemoMarkComponent,
    FactComponent,
    FIELD,
    FundOrderConfirmationComponent,
    MatCheckbox,
    NgTemplateOutlet,
    NoTicketComponent,
    OrderHindranceComponent,
    SelectFieldComponent,
    TicketFrameComponent,
    TypedNumberDirective,
  ],
  templateUrl: './fund-order-ticket.component.html',
  styleUrl: './fund-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class FundOrderTicketComponent extends OrderTicketBase {
  declare readonly popupData: { readonly order?: PreparedOrder } | undefined;

  /** What the ticket was opened with: from the data of the dialog, or handed to the page on phones. */
  order: PreparedOrder | undefined;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  protected readonly orderSubmissions = inject(OrderSubmissions);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly products = inject(StoreProfileDataStore).products;
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  protected readonly fundDecimals = inject(BUILD_ENVIRONMENT).devConfig.decimals.order.fund;

  private readonly holdingsChanged = toSignal(this.wealthPortfolioDataStore.$wealthDataStoreUpdateNotify, {
    equal: () => false,
  });
  protected readonly storeObj = followSymbol({
    symbol: (): SymbolPair => [this.orderEntity.exchangeCode, this.orderEntity.symbolCode],
    // It tells that there is no such fund; strategies have none.
    feeds: () => (this.orderEntity.isFundOrder ? [PriceMessageTypes.SnapshotSymbol] : []),
  });
  /** An address may name no symbol, or one that nobody knows. What he holds he can give back all the same. */
  protected readonly missing = computed((): { readonly symbol: SymbolPair | undefined } | undefined => {
    const { exchangeCode, symbolCode, isFundOrder } = this.orderEntity;
    const symbol: SymbolPair = [exchangeCode, symbolCode];
    if (!isRealSymbol(symbol)) return { symbol: undefined };
    const isUnknown = isFundOrder && !!this.storeObj()?.live().isUnknown && !this.holdingEntity();
    return isUnknown ? { symbol } : undefined;
  });
  /** What the investment store tells of the product. */
  private readonly profile = computed(() => {
    const { exchangeCode, symbolCode } = this.orderEntity;
    return symbolCode
      ? this.products.get([exchangeCode, symbolCode], ['REAL_TIME', 'RISK_OVERVIEW']).live()
      : undefined;
  });
  protected readonly problem = signal<{ readonly field: OrderField; readonly text: string } | undefined>(undefined);
  private readonly lastStepView = viewChild.required('lastStepView', { read: TemplateRef });
  protected readonly lastStep = new LastStepPlace(this, this.lastStepView, () => {
    this.initiateOrderEntity();
  });

  protected readonly currency = computed(() => {
    const currency = this.orderEntity.currency ?? '';
    const known = currency === '' ? (this.storeObj()?.live().currency ?? '') : currency;
    return this.priceHelperService.getMajorCurrencyFromSymbolCurrency(known);
  });
  protected readonly decimals = computed(() => this.priceHelperService.getDecimalPlacesFromCurrency(this.currency()));

  protected readonly portfolioList = computed(() => this.tradeHelperService.getTradeEnabledInvestmentPortfolioList());
  protected readonly portfolios = computed(() =>
    this.portfolioList().map(({ securityAccountNumber: value }) => ({
      value,
      viewValue: this.userEntity.portfolioText(value),
    })),
  );
  /** Until the customer has entered something, the one that holds the product, or else pays in its currency. */
  protected readonly selectedPortfolioAccount = computed(() => {
    const portfolios = this.portfolioList();
    const numbers = portfolios.map(({ securityAccountNumber }) => securityAccountNumber);
    const chosen = this.orderEntity.securityAccountNumber;
    if (numbers.includes(chosen)) return chosen;
    const byCurrency = this.tradeHelperService.getPortfolioFromSymbolCurrency(portfolios, this.currency());
    return numbers.find(number => this.holdingOf(number)?.live().qty) ?? byCurrency?.securityAccountNumber;
  });
  protected readonly holdingEntity = computed(() => {
    const account = this.selectedPortfolioAccount();
    return account ? this.holdingOf(account) : undefined;
  });
  protected readonly isHoldingEntityAvailable = computed(() => !!this.holdingEntity());
  private readonly available = computed(() =>
    redeemableOf(this.holdingEntity()?.live(), this.orderEntity.isFundOrder, this.decimals()),
  );
  protected readonly availableQuantity = computed(() => this.available().quantity);
  protected readonly availableAmount = computed(() => this.available().amount);
  protected readonly redeemedQuantity = computed(() =>
    this.orderEntity.isPartialRedeem ? this.orderEntity.orderQuantity : this.availableQuantity(),
  );
  /** What the order moves, without its charges. */
  protected readonly amount = computed(() =>
    this.isBuying
      ? toNumber(this.orderEntity.investmentAmount)
      : investedOf(this.redeemedQuantity(), this.available(), this.decimals()),
  );
  private readonly smallest = computed(() => this.profile()?.overview?.minInvest ?? 0);
  /** Known before anything is typed. */
  protected readonly terms = computed(() => {
    const { lastTradePrice } = this.profile()?.headerData ?? {};
    const price = `${formatNumber(lastTradePrice, this.storeObj()?.live().decimalPlaces ?? 2)} ${this.currency()}`;
    return [
      ...(this.orderEntity.isFundOrder && lastTradePrice ? [{ name: this.texts.NAV, value: price }] : []),
      ...(this.smallest() ? [{ name: this.texts.MIN_INVEST, value: this.moneyText(this.smallest()) }] : []),
    ];
  });
  private readonly sumsOf = injectAmountSums();
  protected readonly sums = computed(() => this.sumsOf(this.orderEntity, this.amount(), this.currency()));
  protected readonly buyingPowerVal = computed(() => {
    const account = this.selectedPortfolioAccount();
    return account ? this.accountSummaryDataStore.getBuyingPowerDispValue(account, this.currency(), true) : '';
  });

  constructor() {
    super();
    new AskedCharges(
      () => this.orderEntity,
      () => this.charged(),
    );
  }

  protected get isBuying(): boolean {
    return isPurchase(this.orderEntity.side);
  }

  protected get fundOrderTicketTitle(): string {
    return this.enableStoreFacelift ? this.texts.ORDER_TICKET : this.command;
  }

  protected get command(): string {
    if (!this.isBuying) return this.texts.REDEEM;
    return this.isHoldingEntityAvailable() ? this.texts.TOP_UP : this.texts.BUY;
  }

  protected get symbolName(): string {
    return symbolName(this.storeObj()?.live());
  }

  protected get symbolLongDesc(): string {
    return longSymbolName(this.storeObj()?.live());
  }

  protected onSelectPortfolioChange(securityAccountNumber: string): void {
    this.change({ securityAccountNumber, investmentId: undefined, isPartialRedeem: false });
  }

  protected onOrderAmountChange(text: string): void {
    this.change({ investmentAmount: readEntry(text) });
  }

  protected onOrderQuantityChange(text: string): void {
    this.change({ orderQuantity: readEntry(text) ?? 0 });
  }

  /** The part begins as the whole; without the mark all units count again. */
  protected onPartialRedeemClick(isPartialRedeem: boolean): void {
    this.change({ isPartialRedeem, orderQuantity: this.availableQuantity() });
  }

  protected async onSubmitClick(): Promise<void> {
    if (this.orderEntity.isOrderSubmitted) return;
    const hindrance = this.orderSubmissions.hindranceOf(this.orderEntity);
    if (hindrance) {
      this.showSnackBar(hindrance, 'snack-warning');
      return;
    }
    // The request of a strategy prefers the quantity to the amount.
    this.change({ orderQuantity: this.isBuying ? 0 : this.redeemedQuantity() });
    if (!this.validateOrder()) return;
    if (!this.isAsked() && !((await this.isAdmitted()) && this.validateOrder())) return; // he may have typed meanwhile
    this.setOrderSubmissionTypes();
    this.orderEntity.step = 'confirmation';
  }

  /** Who opens it for a purchase has asked, but nobody has where a phone loads its page anew or an order is topped up. */
  private isAsked(): boolean {
    return !this.isBuying || this.orderEntity.storeNarration !== undefined;
  }

  private async isAdmitted(): Promise<boolean> {
    const { exchangeCode, symbolCode } = this.orderEntity;
    const note = await this.productPurchases.mayBuy({ exchangeCode, symbolCode });
    if (!note || this.orderEntity.symbolCode !== symbolCode) return false;
    Object.assign(this.orderEntity, note);
    return true;
  }

  protected write(amount: number, decimals: number): string {
    return formatNumber(amount, decimals);
  }

  protected override initOrder(): void {
    this.order ??= this.popupData?.order;
    this.widgetId ??= WidgetTypes.FundOrderTicket;
    super.initOrder();
    this.initiateOrderEntity();
  }

  private initiateOrderEntity(): void {
    const given = this.order ?? this.addressedOrder;
    const { side = OrderSides.Buy, currency, investmentId, securityAccountNumber, holdingEntity } = given;
    Object.assign(this.orderEntity, {
      ...{ exchangeCode: given.exchangeCode, symbolCode: given.symbolCode, side, currency },
      securityAccountNumber: holdingEntity?.securityAccountNumber ?? securityAccountNumber ?? '',
      investmentId: holdingEntity?.investmentID ?? investmentId,
      isFundOrder: !!given.isFundOrder,
      isInvestmentStrategyOrder: !!given.isInvestmentStrategyOrder,
      orderOperationModes: given.orderOperationModes ?? OrderTicketMode.invokeFromStore,
      warningMode: !!given.warningMode,
      storeNarration: given.storeNarration,
      isPartialRedeem: false,
      investmentAmount: undefined,
    });
  }

  /** A phone that has loaded its page anew knows only its address; who stands inside the ticket for any symbol, only that. */
  private get addressedOrder(): PreparedOrder {
    const { investmentId, isInvestmentStrategyOrder, orderOperationModes } = this.queryParams;
    const [exchangeCode = '', symbolCode = ''] = symbolInAddress(this.queryParams) ?? this.exgStock ?? [];
    const isStrategy = isInvestmentStrategyOrder === 'true';
    return {
      ...{ exchangeCode, symbolCode, isFundOrder: !isStrategy, isInvestmentStrategyOrder: isStrategy },
      ...orderInAddress(this.queryParams),
      investmentId: typeof investmentId === 'string' ? investmentId : undefined,
      orderOperationModes: Object.values(OrderTicketMode).find(mode => mode === orderOperationModes),
    };
  }

  /** What is entered is meant for the portfolio on the screen: holdings that arrive later choose no other one. */
  private change(values: Partial<OrderTicketEntity>): void {
    this.problem.set(undefined);
    Object.assign(this.orderEntity, { securityAccountNumber: this.selectedPortfolioAccount() ?? '' }, values);
  }

  private validateOrder(): boolean {
    const smallest = this.isHoldingEntityAvailable() ? 0 : this.smallest(); // more of what he has may be less
    const problem = findFundProblem(this.orderEntity, this.fundDecimals, smallest);
    if (!problem) return true;
    const text = (this.texts[problem.text] ?? problem.text).replace('|AMOUNT|', () => this.moneyText(smallest));
    this.problem.set({ field: problem.field, text });
    this.showSnackBar(text, 'snack-fail');
    leadToWrongField(() => this.element, this.injector);
    return false;
  }

  private moneyText(amount: number): string {
    return this.priceHelperService.moneyText(amount, this.currency());
  }

  protected problemOf(field: OrderField): string | undefined {
    const problem = this.problem();
    return problem?.field === field ? problem.text : undefined;
  }

  /** What is put in or taken out, in the money of the product. */
  private charged() {
    const { exchangeCode, symbolCode, side: orderSide } = this.orderEntity;
    const [securityAccountNumber, orderValue] = [this.selectedPortfolioAccount(), this.amount()];
    if (!securityAccountNumber || !symbolCode || !(orderValue > 0)) return undefined;
    const priced = { orderValue, orderPrice: 0, orderQuantity: 0 };
    return { exchangeCode, symbolCode, orderSide, securityAccountNumber, ...priced };
  }

  private setOrderSubmissionTypes(): void {
    const holding = this.holdingEntity();
    const { isFundOrder } = this.orderEntity;
    Object.assign(this.orderEntity, {
      stockEntity: this.storeObj(),
      currency: this.currency(),
      investmentId: holding?.investmentID,
      orgClientOrderId: isFundOrder && this.isBuying ? holding?.investmentID : undefined,
      orderSubmissionType: fundSubmissionOf(this.orderEntity, !!holding),
    });
  }

  private holdingOf(account: string) {
    this.holdingsChanged();
    const { investmentId, exchangeCode, symbolCode } = this.orderEntity;
    return this.wealthPortfolioDataStore.getWealthPortfolioHoldingEntity(
      account,
      investmentId,
      exchangeCode,
      symbolCode,
    );
  }
}
