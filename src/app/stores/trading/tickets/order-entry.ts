import { computed, inject, signal } from '@angular/core';
import { OrderSides, OrderTypes, TifTypes, hasPrice, isSale } from '@protocol/codes/orders';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { formatNumberTrimDecimals } from '@app/core/formatting/number-text';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { marketPriceOf } from '../holdings/market-price';
import { toNumber } from '../money/amounts';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { AmendedOrders } from './amended-orders.service';
import { ClosingLimit } from './closing-limit';
import { EntryHabits } from './entry-habits.service';
import { OrderAmounts } from './order-amounts';
import { OrderCharges } from './order-charges';
import { OrderConditions } from './order-conditions';
import { OrderDefaults } from './order-defaults';
import { OrderDraft, UnansweredOrder } from './order-draft';
import { OrderOffer } from './order-offer';
import { OrderField, findProblems } from './order-problems';
import { isProtectiveSale } from './order-terms';
import { readEntry } from './typed-number';

/** The customer has said himself how much is ordered, and whether by value or by quantity. */
const typedSize = { isQuantityTyped: true, isQuantityGiven: false, isWayChosen: true } as const;

/** A quantity that came from elsewhere, and is for one side alone, while the customer looks at another one. */
type GivenSize = Pick<OrderTicketEntity, 'side' | 'orderQuantity' | 'byOrderQuantity'>;

/** What the customer does to an order while he fills it in. Each change ends in `settle()`. */
export class OrderEntry {
  /** What keeps the order from being sent, in words under its field, until something changes. */
  readonly wrongFields = signal<ReadonlyMap<OrderField, string>>(new Map());

  /** The cursor stands in the price, or in one that follows it: neither must change under his hands. */
  readonly isPriceHeld = signal(false);

  private readonly amendedOrders = inject(AmendedOrders);
  private readonly habits = inject(EntryHabits);
  private readonly texts = injectTexts();
  private readonly notificationService = inject(NotificationService);
  private readonly tradeHelperService = inject(TradeHelperService);
  readonly conditions: OrderConditions;
  /** What is wrong with how much is ordered; that more was typed than can be sold is told at once. */
  readonly sizeFault = computed(() => {
    const fault = this.wrongFields().get(this.draft.order.byOrderQuantity ? 'quantity' : 'amount');
    return fault ?? ((this.draft.order.isQuantityTyped && this.closingLimit.excess()) || undefined);
  });
  private readonly amounts: OrderAmounts;
  private readonly defaults: OrderDefaults;
  private readonly closingLimit: ClosingLimit;
  private given: GivenSize | undefined;

  constructor(
    private readonly draft: OrderDraft,
    private readonly charges: OrderCharges,
    private readonly offer: OrderOffer,
  ) {
    this.conditions = new OrderConditions(draft);
    this.amounts = new OrderAmounts(draft);
    this.defaults = new OrderDefaults(draft);
    this.closingLimit = new ClosingLimit(draft);
  }

  /** Follows every change: what hangs on it is worked out, and what is known of former figures is forgotten. */
  settle(): void {
    this.amounts.setFractionalOrderType();
    if (!this.draft.isUnanswered) this.forgetUnanswered();
    this.amounts.settle();
    this.conditions.settle();
    this.wrongFields.set(new Map());
    this.charges.renew();
  }

  /** Fills in an order whose symbol is known by now. One that is amended keeps what it has. */
  begin(): void {
    const { order } = this.draft;
    this.draft.unanswered = undefined;
    this.given = undefined;
    const isNew = !order.isAmendOrder && !order.isAdvancedOrderMode;
    const ownWay = { byOrderQuantity: true, isWayChosen: false };
    if (isNew) {
      setFields(order, ownWay, { orderType: null, tifType: null, ownLimit: undefined });
      this.offer.sessions.begin();
    }
    this.draft.describeSymbol();
    this.conditions.begin();
    this.choosePortfolio();
    this.offer.setTradingRuleProperties();
    if (isNew) {
      this.defaults.fillPrice();
      order.orderQuantity = this.amounts.orderable(order.orderQuantity);
      this.fillQuantity();
    }
    this.settle();
  }

  /** Prices have come: what the customer has not touched follows them. */
  fillUntouched(): void {
    const { order } = this.draft;
    if (order.isOrderSubmitted || order.isAmendOrder) return;
    this.offer.renewExpiry();
    if (!order.isPriceDirty) this.defaults.fillPrice();
    this.renewQuantity();
    this.settle();
  }

  /** Price and quantity that the customer has not typed are those of now, until he wants to send the order. */
  followMarket(): void {
    const { order } = this.draft;
    if (order.isOrderSubmitted || order.isAmendOrder) return;
    const { orderPrice, orderQuantity, orderVal } = order;
    this.offer.renewExpiry();
    if (!this.draft.isUnanswered) this.forgetUnanswered();
    this.renewPrice();
    this.renewQuantity();
    if (!this.isPriceHeld() && !this.draft.isUnanswered) {
      this.amounts.setFractionalOrderType();
      this.amounts.settle();
      this.conditions.settle();
    }
    // Charges stay for as long as they are those of the same figures
    if (order.orderPrice === orderPrice && order.orderQuantity === orderQuantity && order.orderVal === orderVal) return;
    const told = new Set(this.wrongFields().keys());
    const isSizeKept = order.isQuantityTyped || order.isAmountGiven;
    // While there is a market, what was typed costs about the same as before; what it leaves with is asked for then
    if (isSizeKept && order.orderVal && !this.draft.terms().price) this.charges.follow();
    else this.settle();
    this.validateOrder(told); // what is still wrong goes on being told
  }

  /** It may have arrived: what stands there goes on being that order until the customer makes another one of it. */
  keepShown(isSame: UnansweredOrder['isSame']): void {
    const { order } = this.draft;
    this.draft.noteUnanswered(isSame);
    order.isQuantityGiven ||= !order.isQuantityTyped;
    setFields(order, { isPriceDirty: true, isQuantityTyped: true });
  }

  onOrderPriceChange(text: string): void {
    const { order } = this.draft;
    this.draft.unanswered = undefined;
    order.isPriceDirty = true;
    order.orderPrice = readEntry(text);
    this.settle();
  }

  onOrderQuantityChange(text: string): void {
    setFields(this.draft.order, typedSize, { orderQuantity: readEntry(text), isAmountGiven: false });
    this.settle();
  }

  /** What is smaller than the smallest coin counts no more than it would when the order is shown. */
  onOrderAmountChange(text: string): void {
    const { order } = this.draft;
    const amount = readEntry(text);
    setFields(order, typedSize, { isAmountGiven: true });
    order.orderValNum = amount && Number(formatNumberTrimDecimals(amount, order.decimalPlaces));
    this.forgetUnanswered(); // of which the quantity would stay
    this.settle();
  }

  /** Proposes price and quantity anew for the side. What the customer has typed or chosen stays. */
  onOrderSideChange(side: OrderSides): void {
    const { order } = this.draft;
    if (side === order.side) return;
    if (order.isQuantityGiven) this.putGivenAside();
    order.side = side;
    if (side === this.given?.side) this.takeGivenUp(this.given);
    if (!order.isPriceDirty) this.defaults.fillPrice();
    this.fillQuantity();
    order.indicativeRate = this.offer.sessions.getIndicativeRate();
    this.charges.validateMarginableBuyingPower();
    this.settle();
  }

  onOrderTypeChange(orderType: OrderTypes): void {
    this.draft.order.isDirty = true;
    this.offer.changeType(orderType);
    this.fitPrice();
    this.settle();
  }

  onTifTypeChange(tifType: TifTypes): void {
    this.draft.order.isDirty = true;
    this.offer.takeTif(tifType);
    this.wrongFields.set(new Map());
  }

  onGoodTillDateChange(date: Date | null): void {
    setFields(this.draft.order, { goodTillDateExpDate: date, isDirty: true });
    this.wrongFields.set(new Map());
  }

  onSelectedTradeSessionChange(tradeSession: string): void {
    this.offer.sessions.choose({ tradeSession });
    this.settle();
  }

  /** Before and after regular hours too. */
  onOutsideRTHChange(isOutsideRTH: boolean): void {
    this.offer.sessions.choose({ isOutsideRTH });
    this.settle();
  }

  onOvernightCheckboxChecked(isOvernightSession: boolean): void {
    this.offer.sessions.choose({ isOvernightSession });
    this.settle();
  }

  onAllOrNoneChange(isAllOrNoneSelected: boolean): void {
    this.draft.order.isAllOrNoneSelected = isAllOrNoneSelected;
  }

  /** On the margin that ends with the day. */
  onDayOrderChange(dayOrder: boolean): void {
    this.draft.order.dayOrder = dayOrder;
    this.settle();
  }

  /** How much of the order the market sees at once. */
  onDisclosedQuantityChange(text: string): void {
    this.draft.order.maximumFlow = readEntry(text) ?? 0;
    this.wrongFields.set(new Map());
  }

  /** Changes what `conditions` holds: `entry.change(() => entry.conditions.setBracket(true))`. */
  change(apply: () => void): void {
    this.draft.order.isDirty = true;
    apply();
    this.renewPrice();
    this.settle();
  }

  onSwitchToQuantity(): void {
    this.chooseWay({ byOrderQuantity: true });
  }

  /** Where only whole lots can be ordered, the customer learns that his amount buys a rounded quantity. */
  onSwitchToValue(): void {
    if (!this.amounts.isAmountInParts && !this.draft.order.isCryptoOrder) this.tell(this.texts.QUANTITY_ROUNDED_MSG);
    this.chooseWay({ byOrderQuantity: false });
  }

  choosePortfolio(): void {
    const portfolio = this.offer.findPortfolio();
    const { isAmendOrder, securityAccountNumber } = this.draft.order;
    const isOwn = portfolio?.securityAccountNumber === securityAccountNumber;
    if (isOwn || !isAmendOrder) this.onSelectPortfolioChange(portfolio?.securityAccountNumber);
  }

  /** A sale offers what this portfolio holds, unless a quantity was typed. Its broker may take less than the last one. */
  onSelectPortfolioChange(account: string | undefined): void {
    const { order } = this.draft;
    const portfolio = this.offer.portfolioList().find(entry => entry.securityAccountNumber === account);
    order.securityAccountNumber = portfolio?.securityAccountNumber ?? '';
    order.buyingPower = portfolio?.buyingPower;
    order.buyingPowerCurrency = portfolio?.buyingPowerCurrency;
    if (portfolio) {
      this.notificationService.notify(NotificationTypes.OrderTicketPortfolioUpdate, { selectedPortfolio: portfolio });
    }
    this.charges.validateMarginableBuyingPower();
    if (!order.isAmendOrder && isSale(order.side)) this.renewQuantity();
    const { orderType } = order;
    this.offer.setTradingRuleProperties();
    if (orderType && orderType !== order.orderType) this.fitPrice();
    this.settle();
  }

  /** What keeps the order from being sent, in words; its fields are marked. Some steps ask for some fields alone. */
  validateOrder(fields?: ReadonlySet<OrderField>): readonly string[] {
    const { order, quantityDecimals, stock } = this.draft;
    const isTradable =
      !!order.symbolCode && this.tradeHelperService.isTradeEnabledStock(stock, order.securityAccountNumber);
    const price = isProtectiveSale(order) ? marketPriceOf(stock) : this.tradeHelperService.getReferencePrice(order);
    const circumstances = { isTradable, quantityDecimals, price, terms: this.draft.terms() };
    const problems = findProblems(order, {
      ...circumstances,
      sizeFault: this.closingLimit.excess() || this.belowFilled(),
    })
      .filter(({ field }) => fields?.has(field) ?? true)
      .map(({ field, text }) => [field, this.texts[text] ?? text] as const);
    this.wrongFields.set(new Map(problems));
    return problems.map(([, text]) => text);
  }

  /** It is another order now: a price that was proposed for the one in doubt is that of the market again. */
  private forgetUnanswered(): void {
    const { order, unanswered } = this.draft;
    this.draft.unanswered = undefined;
    if (!unanswered?.isPriceProposed) return;
    order.isPriceDirty = false;
    if (!this.isPriceHeld()) this.defaults.fillPrice();
  }

  /** Told only when the order is to leave: a quantity begins with a small number while it is typed. */
  private belowFilled(): string {
    return this.amendedOrders.belowFilled(this.draft.order, toNumber(this.draft.order.orderQuantity));
  }

  /** A price that was typed stays, also while the customer looks at a type without one, and so does that of an amended order. */
  private fitPrice(): void {
    const { isPriceTyped, order } = this.draft;
    const { isAmendOrder, isPriceDirty, orderPrice, orderType, ownLimit } = order;
    if (!hasPrice(orderType)) {
      if (toNumber(orderPrice) && (isPriceTyped || isAmendOrder)) order.ownLimit = { isPriceDirty, orderPrice };
      this.defaults.fillPrice();
    } else if (ownLimit) setFields(order, ownLimit, { ownLimit: undefined });
    else if (toNumber(orderPrice)) this.renewPrice();
    else this.defaults.fillPrice();
  }

  private renewPrice(): void {
    const { isAmendOrder, isPriceDirty } = this.draft.order;
    if (!isAmendOrder && !isPriceDirty && !this.isPriceHeld()) this.defaults.fillPrice();
  }

  /** What the usual amount buys stays as it is, also for who has it shown as a quantity. */
  private renewQuantity(): void {
    const { order } = this.draft;
    if (order.isQuantityTyped || order.isAmountGiven) return;
    order.orderQuantity = this.amounts.orderable(this.defaults.quantity());
  }

  /** A usual amount is proposed anew for each side. */
  private putGivenAside(): void {
    const { order } = this.draft;
    const { byOrderQuantity, isAmountGiven, orderQuantity, side } = order;
    this.given = isAmountGiven ? undefined : { byOrderQuantity, orderQuantity, side };
    setFields(order, { isQuantityTyped: false, isQuantityGiven: false });
  }

  /** Back on its side, unless something was typed meanwhile. */
  private takeGivenUp({ byOrderQuantity, orderQuantity }: GivenSize): void {
    const { order } = this.draft;
    if (order.isQuantityTyped) return;
    if (!order.isWayChosen) order.byOrderQuantity = byOrderQuantity;
    setFields(order, { orderQuantity, isAmountGiven: false, isQuantityTyped: true, isQuantityGiven: true });
  }

  private chooseWay(way: { readonly byOrderQuantity: boolean }): void {
    setFields(this.draft.order, way, { isWayChosen: true, isDirty: true });
    this.settle();
  }

  /** What was typed stays, and the way in which the customer has chosen to enter it. */
  private fillQuantity(): void {
    const { order } = this.draft;
    if (order.isQuantityTyped) return;
    const { isByQuantity: byOrderQuantity } = this;
    const orderValNum = this.defaults.usualAmount();
    // The usual amount says how much is ordered, also where that is shown as a quantity.
    setFields(order, { orderValNum, isAmountGiven: orderValNum !== undefined, byOrderQuantity: false });
    this.renewQuantity();
    this.amounts.setFractionalOrderType();
    if (order.isAmountGiven) this.amounts.settle();
    order.byOrderQuantity = byOrderQuantity;
  }

  /** Where no usual amount is proposed, the last order decides. */
  private get isByQuantity(): boolean {
    const { byOrderQuantity, isWayChosen } = this.draft.order;
    if (isWayChosen) return byOrderQuantity;
    if (this.defaults.usualAmount() !== undefined) return false;
    return this.habits.isByQuantity(this.draft) ?? !this.defaults.isAmountUsual;
  }

  private tell(text: string): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data: text, panelClass: 'snack-info' });
  }
}
