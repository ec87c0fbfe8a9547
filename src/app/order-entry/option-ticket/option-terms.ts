import { computed, inject, linkedSignal, signal, untracked } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import { OptionStrategyType, hasTwoLegs } from '@protocol/codes/options';
import { OrderTypes, TifTypes, hasPrice, hasStopPrice, isPurchase } from '@protocol/codes/orders';
import { OrderQuantityOption } from '@app/constants/order-tickets';
import { setFields } from '@app/core/live/set-fields';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { toNumber, valueAtPrice } from '@app/stores/trading/money/amounts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { readWallClock } from '@app/stores/trading/orders/order-records';
import { TifChoice } from '@app/stores/trading/rules/order-permissions';
import { AmendableField, OrderRules } from '@app/stores/trading/tickets/order-rules.service';
import {
  awaitedPrice,
  endsWithCondition,
  hasCondition,
  tradesWithoutStop,
} from '@app/stores/trading/tickets/order-terms';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { OptionDraft } from './option-draft';
import { OptionPosition } from './option-position';

const { LongCall, LongPut, ShortPut } = OptionStrategyType;
const WAITING: ReadonlySet<OptionStrategyType> = new Set([LongCall, LongPut, ShortPut]);
const TWO_LEGS_TIFS = [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL];

interface Typed {
  readonly quantity?: boolean;
  /** Another contract has another price: this one comes back with its own. */
  readonly price?: { readonly choice: string; readonly value: number | undefined };
}

/** How the order trades: what can be chosen, what is typed, and what is proposed for as long as nothing is. */
export class OptionTerms {
  private readonly orderRules = inject(OrderRules);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  /** Quantity and price follow the market and the holdings until the customer types his own. */
  private readonly typed = signal<Typed>({});
  /** Whether an order is the one that has left, and that nobody has answered. */
  private readonly isUnanswered = signal<((order: OrderEntity) => boolean) | undefined>(undefined);
  /** What may have arrived stays as it was confirmed, until the customer makes another order of it. */
  private readonly isKept = computed(() => this.draft.order.isAmendOrder || !!this.isUnanswered()?.(this.draft.order));

  private readonly offer = computed(() =>
    this.orderRules.offerOf(this.draft.order.exchangeCode, this.userEntity.portfolioMap.get(this.position.account())),
  );
  /** Two contracts together are bought at the market alone. An order that waits already keeps its type. */
  readonly orderTypes = computed((): readonly OrderTypes[] => {
    const { isAmendOrder, orderType, selectedStrategy } = this.draft.order;
    if (hasTwoLegs(selectedStrategy)) return [isAmendOrder && orderType ? orderType : OrderTypes.Market];
    const { orderTypes } = this.offer();
    return isAmendOrder && orderType && !orderTypes.includes(orderType) ? [...orderTypes, orderType] : orderTypes;
  });
  readonly orderType = computed(() => {
    const wanted = [this.draft.order.orderType, this.offer().defaultOrderType, OrderTypes.Limit];
    const offered = this.orderTypes();
    return wanted.find(type => type && offered.includes(type)) ?? offered[0] ?? OrderTypes.Market;
  });
  readonly tifTypes = computed((): readonly TifChoice[] => {
    const { order } = this.draft;
    const offered = hasTwoLegs(order.selectedStrategy) ? TWO_LEGS_TIFS : this.offer().tifTypes;
    const possible = this.orderRules.tifTypesFor(order, offered);
    const own = order.isAmendOrder && order.tifType ? [order.tifType] : [];
    return this.tradeHelperService.getTIFTypeList([...new Set([...possible, ...own])], order);
  });
  readonly tifType = computed(() => {
    const wanted = [this.draft.order.tifType, this.offer().defaultTifType(this.orderType())];
    const offered = this.tifTypes().map(({ value }) => value);
    return wanted.find(type => type !== null && type !== undefined && offered.includes(type)) ?? TifTypes.DAY_ORDER;
  });
  /** For a price of its contract. The message for it knows neither a second contract nor shares that cover a call. */
  readonly mayWait = computed(() => {
    const { isAmendOrder, selectedStrategy } = this.draft.order;
    if (isAmendOrder) return hasCondition(this.draft.order);
    const isPossible = !!selectedStrategy && WAITING.has(selectedStrategy);
    return isPossible && this.tradeHelperService.allowEntitlementToCustomer(Entitlements.CONDITIONAL_ORDERS);
  });
  readonly canWait = computed(() => this.mayWait() && tradesWithoutStop({ orderType: this.orderType() }));
  readonly waits = computed(() => this.canWait() && hasCondition(this.draft.order));
  readonly hasPrice = computed(() => hasPrice(this.orderType()));
  readonly hasStopPrice = computed(() => hasStopPrice(this.orderType()));
  readonly hasExpiry = computed(
    () => this.tifType() === TifTypes.GOOD_TILL_DATE && !(this.canWait() && endsWithCondition(this.draft.order)),
  );

  readonly firstDay = linkedSignal(() => this.orderRules.firstDayOn(this.draft.order.exchangeCode), {
    equal: (one, other) => one.getTime() === other.getTime(),
  });
  /** Afterwards there is no contract any more. */
  readonly lastDay = computed(() => readWallClock(this.draft.order.selectedExpDate));
  readonly expiryDate = computed(() => this.draft.order.goodTillDateExpDate ?? this.firstDay());

  private readonly proposalKey = computed(() => {
    const codes = this.draft.contracts().map(({ symbolCode }) => symbolCode);
    return [...codes, this.position.side(), this.marketPrice() > 0].join();
  });
  /** Of the market as soon as there is a price for these contracts on this side; from then on `followMarket` moves it. */
  private readonly proposedPrice = linkedSignal({ source: this.proposalKey, computation: () => this.priceOfNow() });
  /** What the other side asks or offers; 0 while nobody does. */
  readonly marketPrice = computed(() => (isPurchase(this.position.side()) ? this.draft.ask() : this.draft.bid()));
  readonly price = computed(() => {
    const { order, choice } = this.draft;
    const { price: typed } = this.typed();
    if (typed?.choice === choice()) return typed.value;
    // What stands in the market without a limit has none to keep.
    const isOwn = this.isKept() && toNumber(order.orderPrice) > 0;
    return isOwn ? order.orderPrice : this.awaitedPrice() || this.proposedPrice();
  });
  private readonly awaitedPrice = computed(() =>
    awaitedPrice(this.draft.order, { stopPrice: this.hasStopPrice(), condition: this.canWait() }),
  );
  readonly quantity = computed(() => {
    if (this.typed().quantity || this.isKept()) return this.draft.order.orderQuantity;
    return this.position.isClosing() ? this.position.free() : this.usualQuantity();
  });

  readonly lotSize = computed(() => Math.max(this.draft.contracts()[0]?.live().lotSize ?? 1, 1));
  readonly shares = computed(() => valueAtPrice(toNumber(this.quantity()), 1, { unit: this.lotSize() }));
  readonly priceDecimals = computed(() => Math.max(this.draft.contract?.live().decimalPlaces ?? 2, 0));
  readonly currency = computed(() =>
    this.priceHelperService.getMajorCurrencyFromSymbolCurrency(this.draft.contract?.live().currency ?? ''),
  );
  /** At which the order is estimated; 0 while that isn't known. */
  readonly unitPrice = computed(() => {
    if (this.hasPrice()) return toNumber(this.price());
    return this.hasStopPrice() ? toNumber(this.draft.order.stopPrice) : this.marketPrice();
  });
  readonly value = computed(() => this.worth(this.unitPrice()));

  /** What a new position takes of the buying power: a written put holds back the money for its shares. */
  readonly neededMoney = computed(() => {
    const { isAmendOrder, selectedStrategy } = this.draft.order;
    if (isAmendOrder || this.position.isClosing()) return 0;
    if (selectedStrategy === ShortPut) return this.worth(this.draft.contracts()[0]?.strikePrice ?? 0);
    return isPurchase(this.position.side()) ? this.value() : 0;
  });

  constructor(
    private readonly draft: OptionDraft,
    private readonly position: OptionPosition,
  ) {}

  begin(): void {
    const { order } = this.draft;
    this.typed.set({});
    this.isUnanswered.set(undefined);
    order.isInternalhandledGtcGtd = this.tradeHelperService.getKVRManagedGtcGtdEnabledStatusForExchange(
      order.exchangeCode,
    );
  }

  takeOver(other: OptionTerms): void {
    this.typed.set(other.typed());
    this.isUnanswered.set(other.isUnanswered());
  }

  keepShown(isUnanswered: (order: OrderEntity) => boolean): void {
    this.isUnanswered.set(isUnanswered);
  }

  forgetPrices(): void {
    this.isUnanswered.set(undefined);
    setFields(this.draft.order, { stopPrice: 0, condOrderValue: null });
  }

  followMarket(): void {
    const { order } = this.draft;
    this.proposedPrice.set(this.priceOfNow());
    this.firstDay.set(this.orderRules.firstDayOn(order.exchangeCode));
    if (!this.isKept()) this.orderRules.renewLastDays(order);
  }

  typeQuantity(text: string): void {
    this.typed.update(typed => ({ ...typed, quantity: true }));
    this.draft.order.orderQuantity = readEntry(text);
  }

  typePrice(text: string): void {
    const value = readEntry(text);
    this.typed.update(typed => ({ ...typed, price: { choice: this.draft.choice(), value } }));
    this.draft.order.orderPrice = value;
  }

  /** Of all contracts of the order, at a price for one share. */
  worth(price: number, quantity = toNumber(this.quantity())): number {
    const priceFactor = this.priceHelperService.getPriceFactorFromSymbolCurrency(this.draft.contract?.currency ?? '');
    return valueAtPrice(quantity, price, { unit: this.lotSize(), priceFactor });
  }

  isFixed(field: AmendableField): boolean {
    return this.orderRules.isFixed(this.draft.order, field);
  }

  private priceOfNow(): number | undefined {
    return untracked(this.marketPrice) || undefined;
  }

  /** The number that the customer wants to order each time. */
  private usualQuantity(): number | undefined {
    const option = this.preferenceService.getPrefAsInt(Preferences.OrderTicketBuyOrderQuantityOption);
    const isUsed = isPurchase(this.position.side()) && option === Number(OrderQuantityOption.DefinedQuantity);
    return (isUsed && this.preferenceService.getPrefAsInt(Preferences.OrderTicketBuyOrderContract)) || undefined;
  }
}
