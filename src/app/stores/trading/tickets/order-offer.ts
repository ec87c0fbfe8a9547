import { inject, signal } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderSides, OrderTypes, TifTypes, isPurchase, isSale } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { SymbolPair } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { generateKey } from '@app/core/formatting/keys';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { TradeEnabledPortfolio } from '../orders/order-fields';
import { readWallClock } from '../orders/order-records';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { TifChoice, sideOnHolding } from '../rules/order-permissions';
import { tradingOn } from '../rules/trade-accounts';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { freeQuantity, owedQuantity } from '../holdings/sellable-quantity';
import { OrderDraft } from './order-draft';
import { ExchangeOffer, OrderRules } from './order-rules.service';
import { OrderSessions } from './order-sessions';
import { tradesWithoutStop } from './order-terms';

const { longestOrderYears } = UserSettings.defaultTradingRules;

/** What a short ticket shows of all that could be ordered. */
export interface OfferLimits {
  readonly orderSides: readonly OrderSides[];
  readonly orderTypes: readonly OrderTypes[];
  readonly tifTypes: readonly TifTypes[];
}

type HeldTerms = Partial<Pick<OrderTicketEntity, 'side' | 'securityAccountNumber' | 'orderQuantity'>>;

/** What the exchange and the portfolio's broker take: sides, order types, times in force and portfolios. */
export class OrderOffer {
  readonly orderSidesList = signal<readonly OrderSides[]>([]);
  readonly orderTypesList = signal<readonly OrderTypes[]>([]);
  readonly tifTypesList = signal<readonly TifChoice[]>([]);
  readonly portfolioList = signal<readonly TradeEnabledPortfolio[]>([]);

  readonly sessions: OrderSessions;
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly orderRules = inject(OrderRules);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  constructor(
    private readonly draft: OrderDraft,
    private readonly limits?: OfferLimits,
  ) {
    this.sessions = new OrderSessions(draft);
  }

  get minGoodTillDate(): Date {
    return this.orderRules.firstDayOn(this.draft.order.exchangeCode);
  }

  get maxGoodTillDate(): Date {
    const first = this.minGoodTillDate;
    return new Date(first.getFullYear() + longestOrderYears, first.getMonth(), first.getDate());
  }

  /**
   * Parts of a share and orders with a condition trade at the market or at a price, in no other way. So does an amended
   * order with a bracket: its message has one field for its own stop price and for the stop loss.
   */
  isTypeLocked(orderType: OrderTypes): boolean {
    const { isAmendOrder, isBracketOrderSelected, isConditionDefined, isFractionalTrading } = this.draft.order;
    const keepsBracket = isAmendOrder && isBracketOrderSelected;
    return !tradesWithoutStop({ orderType }) && (isFractionalTrading || isConditionDefined || keepsBracket);
  }

  /** Fits the choices to symbol and portfolio. What is chosen stays as long as it is offered, else the default counts. */
  setTradingRuleProperties(): void {
    const { order } = this.draft;
    const offer = this.orderRules.offerOf(order.exchangeCode, this.portfolio);
    const isNew = !order.isAmendOrder && !order.isAdvancedOrderMode;
    const orderTypes = this.limits?.orderTypes ?? offer.orderTypes;
    const tifTypes = this.orderRules.tifTypesFor(order, this.limits?.tifTypes ?? offer.tifTypes);
    if (isNew) order.orderType = offeredType(orderTypes, [order.orderType, offer.defaultOrderType]);
    if (isNew && !includes(tifTypes, order.tifType)) this.takeTif(this.defaultTif(offer, order.orderType));
    order.isInternalhandledGtcGtd = this.tradeHelperService.getKVRManagedGtcGtdEnabledStatusForExchange(
      order.exchangeCode,
    );
    this.orderTypesList.set(withOwn(orderTypes, order.orderType));
    this.tifTypesList.set(this.tradeHelperService.getTIFTypeList(withOwn(tifTypes, order.tifType), order));
    this.orderSidesList.set(withOwn(this.limits?.orderSides ?? offer.orderSides, [order.side].find(Boolean)));
    if (isNew) this.sessions.fit();
    else this.readExpiry();
    if (order.isAmendOrder) this.sessions.keepOwn();
  }

  /** Some exchanges prefer another time in force for another type; the customer's own choice stays. */
  changeType(orderType: OrderTypes): void {
    const { order } = this.draft;
    const offer = this.orderRules.offerOf(order.exchangeCode, this.portfolio);
    const hasDefault = order.tifType === this.defaultTif(offer, order.orderType);
    order.orderType = orderType;
    if (hasDefault && !order.isAmendOrder) this.takeTif(this.defaultTif(offer, orderType));
  }

  /** An order needs its last day; without one it would live until somebody cancels it. */
  takeTif(tifType: TifTypes): void {
    const { order } = this.draft;
    order.tifType = tifType;
    if (tifType === TifTypes.GOOD_TILL_DATE) order.goodTillDateExpDate ??= this.minGoodTillDate;
  }

  /** The exchange may have told only now that its day has begun. */
  renewExpiry(): void {
    if (!this.draft.isUnanswered) this.orderRules.renewLastDays(this.draft.order);
  }

  /**
   * Those that trade on the exchange; the order's own first, also a managed one, else the one that holds what is sold or
   * pays in the symbol's money.
   */
  findPortfolio(): TradeEnabledPortfolio | undefined {
    const { order, stock } = this.draft;
    const all = this.accountSummaryDataStore.withBuyingPower(this.tradeHelperService.getTradeEnabledPortfolioList());
    order.tradeEnabledPortfolioList = all;
    const offered = all.filter(({ exchanges }) => (exchanges ?? '').split(',').includes(order.exchangeCode));
    const isOwn = (entry: TradeEnabledPortfolio) => entry.securityAccountNumber === order.securityAccountNumber;
    const own = offered.find(isOwn) ?? this.managedPortfolio;
    this.portfolioList.set(withOwn(offered, own));
    const byCurrency = () => this.tradeHelperService.getPortfolioFromSymbolCurrency(offered, stock.currency);
    return own ?? offered.find(entry => this.isClosedBy(order, entry)) ?? byCurrency();
  }

  /** An order on a holding keeps the portfolio and the quantity that it was given; without them it takes those of the first. */
  loadConfigValuesFromPortfolio([exchangeCode, symbolCode]: SymbolPair, given: HeldTerms): HeldTerms {
    const { side = OrderSides.Sell, securityAccountNumber: account } = given;
    const find = (type: HoldingType) =>
      this.portfolioDataStore
        .getHoldingListWithSymbolKey(generateKey(exchangeCode, symbolCode, type))
        .find(({ securityAccountNumber }) => !account || securityAccountNumber === account);
    // One portfolio may hold both: sides of their own name the short position.
    const isForShort = side === OrderSides.ShortSell || side === OrderSides.BuyToCover;
    const short = find(HoldingType.Short);
    const long = isForShort && short ? undefined : find(HoldingType.Long);
    const holding = long ?? short;
    if (!holding) return given;
    const held = long ? freeQuantity(long) : owedQuantity(holding);
    const isClosing = long ? isSale(side) : isPurchase(side);
    return {
      side: sideOnHolding(
        side,
        !!long,
        this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.OrderSide),
      ),
      securityAccountNumber: holding.securityAccountNumber,
      orderQuantity: given.orderQuantity ?? (isClosing ? held : undefined),
    };
  }

  /** Only a short position can be covered: of any other symbol the customer buys. */
  sideFor([exchangeCode, symbolCode]: SymbolPair, side: OrderSides | undefined): OrderSides | undefined {
    const key = generateKey(exchangeCode, symbolCode, HoldingType.Short);
    const isShort = () => this.portfolioDataStore.getHoldingListWithSymbolKey(key).some(({ qty }) => qty);
    return side === OrderSides.BuyToCover && !isShort() ? OrderSides.Buy : side;
  }

  /** An order that adds to nothing needs a portfolio that holds the symbol. */
  private isClosedBy(
    { exchangeCode, symbolCode, side }: OrderTicketEntity,
    { securityAccountNumber }: TradeEnabledPortfolio,
  ) {
    if (side !== OrderSides.Sell && side !== OrderSides.BuyToCover) return false;
    const type = side === OrderSides.Sell ? HoldingType.Long : HoldingType.Short;
    const key = generateKey(exchangeCode, symbolCode, type);
    return !!this.portfolioDataStore.getHoldingEntity(securityAccountNumber, key)?.qty;
  }

  private get portfolio() {
    return this.tradeUserDataStore.userEntity.portfolioMap.get(this.draft.order.securityAccountNumber);
  }

  /** Funds of an exchange that were bought in the store are sold from there. */
  private get managedPortfolio(): TradeEnabledPortfolio | undefined {
    const { portfolio } = this;
    if (!portfolio?.isTradeEnabled || !this.tradeHelperService.isStorePortfolio(portfolio.securityAccountNumber)) {
      return undefined;
    }
    return this.accountSummaryDataStore.withBuyingPower(tradingOn([portfolio], this.draft.order.exchangeCode))[0];
  }

  /** What the exchange prefers counts only if the ticket offers it: the customer must see what he sends. */
  private defaultTif(offer: ExchangeOffer, orderType: OrderTypes | null | undefined): TifTypes {
    const tifType = offer.defaultTifType(orderType);
    return includes(this.limits?.tifTypes ?? offer.tifTypes, tifType) ? tifType : TifTypes.DAY_ORDER;
  }

  /** Another portfolio changes nothing of the day that the customer has chosen meanwhile. */
  private readExpiry(): void {
    const { order } = this.draft;
    if (order.tifType === TifTypes.GOOD_TILL_DATE) order.goodTillDateExpDate ??= readWallClock(order.expireTime);
  }
}

function offeredType(offered: readonly OrderTypes[], wanted: readonly (OrderTypes | null | undefined)[]): OrderTypes {
  return [...wanted, OrderTypes.Limit].find(type => includes(offered, type)) ?? offered[0] ?? OrderTypes.Limit;
}

function includes<T>(offered: readonly T[], value: T | null | undefined): value is T {
  return value !== null && value !== undefined && offered.includes(value);
}

/** What an order has already may be more than the ticket offers to new ones, and the customer must see it. */
function withOwn<T>(offered: readonly T[], own: T | null | undefined): readonly T[] {
  return own === null || own === undefined || offered.includes(own) ? offered : [...offered, own];
}
