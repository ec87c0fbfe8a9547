import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, computed, effect, inject, untracked, viewChild } from '@angular/core';
import { OrderCategory, OrderSides, OrderTypes, TifTypes, isPurchase } from '@protocol/codes/orders';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { isolatePercentages } from '@app/core/formatting/isolate';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { setFields } from '@app/core/live/set-fields';
import { accruedName } from '@app/stores/market-data/profiles/accrued-name';
import { PRICE_DECIMALS, YIELD_DECIMALS } from '@app/stores/market-data/profiles/bond-decimals';
import { StoreFixedIncomeProfileDataStore } from '@app/stores/market-data/profiles/store-fixed-income-profile-data-store';
import { yieldName } from '@app/stores/market-data/profiles/yield-name';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { codeText } from '@app/core/formatting/code-text';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { OrderOffer } from '@app/stores/trading/tickets/order-offer';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { LastStepPlace } from '@app/widget-framework/order-tickets/last-step-place';
import { OrderHindranceComponent } from '@app/widget-framework/order-tickets/order-hindrance.component';
import { leadToLastStep } from '@app/widget-framework/order-tickets/lead-to-last-step';
import { orderInAddress } from '@app/widget-framework/order-tickets/order-in-address';
import { OrderTicketBase } from '@app/widget-framework/order-tickets/order-ticket-base';
import { PreparedOrder } from '@app/widget-framework/order-tickets/order-tickets.service';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { symbolInAddress } from '@app/widget-framework/widget/symbol-of';
import { TicketFrameComponent } from '../ticket/ticket-frame.component';
import { BondBillComponent } from './bond-bill.component';
import { BondEntry } from './bond-entry';
import { FixedIncomeOrderConfirmationComponent } from './fixed-income-order-confirmation.component';

/** What a ticket for a bond is opened with: a symbol and a side, a position, or an order that is amended. */
interface BondTicketData {
  readonly exgStock?: SymbolPair;
  readonly orderSide?: OrderSides;
  readonly holdingEntity?: HoldingEntity;
  readonly order?: PreparedOrder;
}

/** The ticket for bonds and sukuk: they are ordered by their face amount, at a price in per cent of it. */
@Component({
  selector: 'app-fixed-income-order-ticket',
  imports: [
    BondBillComponent,
    DataStateComponent,
    DateFieldComponent,
    DemoMarkComponent,
    FIELD,
    FixedIncomeOrderConfirmationComponent,
    NgTemplateOutlet,
    OrderHindranceComponent,
    SelectFieldComponent,
    TicketFrameComponent,
    TypedNumberDirective,
  ],
  templateUrl: './fixed-income-order-ticket.component.html',
  styleUrl: './fixed-income-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class FixedIncomeOrderTicketComponent extends OrderTicketBase {
  declare readonly popupData: BondTicketData | undefined;

  /** Handed to the page on phones; a dialog has them among its data. */
  orderSide: OrderSides | undefined;
  holdingEntity: HoldingEntity | undefined;
  order: PreparedOrder | undefined;

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  protected readonly orderSubmissions = inject(OrderSubmissions);
  private readonly profiles = inject(StoreFixedIncomeProfileDataStore);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly stock = followSymbol({
    symbol: (): SymbolPair => [this.orderEntity.exchangeCode, this.orderEntity.symbolCode],
  });
  protected readonly entry = new BondEntry(this.draft);
  protected readonly offer = new OrderOffer(this.draft);
  private readonly lastStepView = viewChild.required('lastStepView', { read: TemplateRef });
  protected readonly lastStep = new LastStepPlace(this, this.lastStepView, () => {
    const { securityAccountNumber } = this.draft.last ?? {};
    this.initiateOrderEntity();
    if (securityAccountNumber) this.orderEntity.securityAccountNumber = securityAccountNumber;
    this.offer.setTradingRuleProperties(); // the last order has taken its type and validity along
  });
  protected readonly onSubmitOrder = leadToLastStep({
    order: () => this.orderEntity,
    entry: this.entry,
    obstacle: () => this.entry.obstacle(),
    isAsked: () => this.isAsked(),
    goOn: () => {
      this.entry.complete();
      this.orderEntity.step = 'confirmation';
    },
  });
  protected readonly priceDecimals = PRICE_DECIMALS;
  protected readonly yieldDecimals = YIELD_DECIMALS;

  protected readonly state = computed(() =>
    this.profiles.bonds.stateOf([this.orderEntity.exchangeCode, this.orderEntity.symbolCode]),
  );
  protected readonly orderTypes = computed(() =>
    this.offer
      .orderTypesList()
      .map(value => ({ value, viewValue: codeText(LocalizationKeyPrefix.OrderType, value, this.texts) })),
  );
  protected readonly tifTypes = computed(() =>
    this.offer
      .tifTypesList()
      .map(choice => ({ ...choice, viewValue: codeText(LocalizationKeyPrefix.TifType, choice.value, this.texts) })),
  );
  protected readonly portfolios = computed(() => this.userEntity.portfolioOptions(this.entry.place.portfolios()));
  protected readonly positions = computed(() =>
    this.entry.place.positions().map(({ positionId, positions }) => ({
      value: positionId,
      viewValue: positionId,
      note: `${this.texts.POSITIONS} ${formatQtyValue(positions)}`,
    })),
  );
  protected readonly buyingPower = computed(() => {
    const account = this.entry.place.account();
    return account ? this.accountSummaryDataStore.getBuyingPowerDispValue(account, this.entry.currency(), true) : '';
  });

  protected readonly isOrderSubmitDisabled = computed(
    () => !!this.entry.obstacle() || !!this.orderSubmissions.hindranceOf(this.orderEntity),
  );

  constructor() {
    super();
    effect(() => {
      // Rules hang on the portfolio, and some arrive late.
      const isKnown = this.stock.isKnown();
      this.entry.place.account();
      untracked(() => {
        if (isKnown && this.orderEntity.step === 'form') this.offer.setTradingRuleProperties();
      });
    });
  }

  protected get isBuying(): boolean {
    return isPurchase(this.orderEntity.side);
  }

  protected get hasExpiry(): boolean {
    return this.orderEntity.tifType === TifTypes.GOOD_TILL_DATE;
  }

  protected get bondName(): string {
    return isolatePercentages(this.entry.bond?.bondName ?? this.orderEntity.symbolCode);
  }

  protected get yieldName(): string {
    return this.texts[yieldName(this.entry.bond ?? {})];
  }

  protected get accruedName(): string {
    return this.texts[accruedName(this.stock()?.live())];
  }

  /** What trades at any price has none that could be amended. */
  protected get isTypeFixed(): boolean {
    const { order = this.order } = this.popupData ?? {};
    const isAmendedAtMarket = this.orderEntity.isAmendOrder && order?.orderType === OrderTypes.Market;
    return isAmendedAtMarket || this.draft.isFixed('orderType');
  }

  /** Exchanges name the face amount among what can be amended as a quantity, or as what it is. */
  protected get isAmountFixed(): boolean {
    return this.draft.isFixed('orderQuantity') && this.draft.isFixed('investmentAmount');
  }

  protected get isPriceFixed(): boolean {
    return !this.entry.price.hasLimit() || this.draft.isFixed('orderPrice');
  }

  protected get heading(): string {
    if (this.lastStep.isInForm) return this.texts.CONFIRM_ORDER;
    return this.orderEntity.isAmendOrder ? this.texts.AMEND_ORDER : this.texts.ORDER_TICKET;
  }

  protected get command(): string {
    const { AMEND, BUY, SELL } = this.texts;
    if (this.orderEntity.isAmendOrder) return AMEND;
    return this.isBuying ? BUY : SELL;
  }

  protected writeAmount(amount: number): string {
    return formatQtyValue(amount);
  }

  protected askAgain(): void {
    this.profiles.getOrAddItem([this.orderEntity.exchangeCode, this.orderEntity.symbolCode]);
  }

  /** One-stop trading has a button for each side: what stands in the fields is ordered by both. */
  protected chooseSide(side: 'Buy' | 'Sell'): void {
    this.entry.keepShown();
    this.orderEntity.side = OrderSides[side];
  }

  protected typeNotional(text: string): void {
    this.entry.change(() => {
      this.entry.typeNotional(text);
    });
  }

  protected typePrice(text: string): void {
    this.entry.change(() => {
      this.entry.price.typePrice(text);
    });
  }

  protected typeYield(text: string): void {
    this.entry.change(() => {
      this.entry.price.typeYield(text);
    });
  }

  protected changeType(orderType: OrderTypes): void {
    this.entry.change(() => {
      this.offer.changeType(orderType);
    });
  }

  protected changeTif(tifType: TifTypes): void {
    this.entry.change(() => {
      this.offer.takeTif(tifType);
    });
  }

  protected onSelectPortfolioChange(securityAccountNumber: string): void {
    this.entry.change(() => setFields(this.orderEntity, { securityAccountNumber, positionId: undefined }));
  }

  protected onPositionIDChanged(positionId: string): void {
    this.entry.change(() => setFields(this.orderEntity, { positionId }));
  }

  /** Who opens it for a purchase has asked, but nobody has in one-stop trading or where a phone loads its page anew. */
  private isAsked(): boolean {
    const { isAmendOrder, storeNarration } = this.orderEntity;
    const isOpenedFor = !this.isOneStopTrading && !!(this.popupData ?? this.orderSide);
    return !this.isBuying || isAmendOrder || isOpenedFor || storeNarration !== undefined;
  }

  protected override initOrder(): void {
    this.widgetId ??= WidgetTypes.FixedIncomeOrderTicket;
    super.initOrder();
    this.initiateOrderEntity();
  }

  private initiateOrderEntity(): void {
    const { order = this.order } = this.popupData ?? {};
    const isAmendOrder = !!order?.isAmendOrder;
    setFields(this.orderEntity, {
      ...(isAmendOrder ? amendedTerms(order) : this.newTerms()),
      isAmendOrder,
      storeNarration: undefined,
      isFixedIncomeOrder: true,
      orderCategory: OrderCategory.FIXED_INCOME,
      orderSubmissionType: isAmendOrder
        ? OrderSubmissionType.AmendFixedIncomeOrder
        : OrderSubmissionType.FixedIncomeOrder,
    });
    this.entry.begin();
  }

  /** A phone that has loaded its page anew knows only its address. */
  private newTerms() {
    const {
      exgStock = this.exgStock,
      holdingEntity = this.holdingEntity,
      orderSide = this.orderSide,
    } = this.popupData ?? {};
    const { positionId } = this.queryParams as { readonly positionId?: string };
    const { side = OrderSides.Buy, securityAccountNumber = '' } = orderInAddress(this.queryParams);
    const [exchangeCode = '', symbolCode = ''] = exgStock ?? symbolInAddress(this.queryParams) ?? [];
    return {
      exchangeCode,
      symbolCode,
      side: orderSide ?? side,
      securityAccountNumber: holdingEntity?.securityAccountNumber ?? securityAccountNumber,
      positionId: holdingEntity?.positionId ?? positionId,
      investmentAmount: undefined,
      orderPrice: undefined,
    };
  }
}

function amendedTerms(order: PreparedOrder): Partial<PreparedOrder> {
  const { exchangeCode, symbolCode, side, securityAccountNumber, clientOrderId, positionId, filledQty } = order;
  const { orderPrice, orderType, tifType, goodTillDateExpDate, expireTime, stockEntity } = order;
  const { investmentAmount = order.orderVal } = order; // not every brokerage tells it apart
  return {
    exchangeCode,
    symbolCode,
    side,
    securityAccountNumber,
    clientOrderId,
    positionId,
    filledQty,
    investmentAmount,
    orderPrice,
    orderType,
    tifType,
    goodTillDateExpDate,
    expireTime,
    stockEntity,
  };
}
