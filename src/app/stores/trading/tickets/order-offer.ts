import { inject, signal } from '@angular/core';
import { OrderSides, OrderTypes, TifTypes, TradingSession } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { UserSettings } from '@app/config/user-settings';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { toNumber } from '../money/amounts';
import { TradeEnabledPortfolio } from '../orders/order-fields';
import { TifChoice } from '../rules/order-permissions';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { OrderDraft } from './order-draft';
import { OrderSessions } from './order-sessions';

const { defaultDateFormat } = UserSettings.dateTime;

/** What a short ticket shows of all that could be ordered. */
export interface OfferLimits {
  readonly orderSides: readonly OrderSides[];
  readonly orderTypes: readonly OrderTypes[];
  readonly tifTypes: readonly TifTypes[];
}

/** What the exchange and its broker take: sides, order types, times in force and portfolios, with their defaults. */
export class OrderOffer {
  readonly orderSidesList = signal<readonly OrderSides[]>([]);
  readonly orderTypesList = signal<readonly OrderTypes[]>([]);
  readonly tifTypesList = signal<readonly TifChoice[]>([]);
  readonly portfolioList = signal<readonly TradeEnabledPortfolio[]>([]);

  readonly sessions: OrderSessions;
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  constructor(
    private readonly draft: OrderDraft,
    private readonly limits?: OfferLimits,
  ) {
    this.sessions = new OrderSessions(draft);
  }

  /** Fits the choices to the symbol and the portfolio. A new order takes the defaults, an old one keeps what it has. */
  setTradingRuleProperties(): void {
    const { order } = this.draft;
    const isNew = !order.isAmendOrder && !order.isAdvancedOrderMode;
    const orderTypes = this.limits?.orderTypes ?? (this.codes(TradingRuleTypes.OrderType) as OrderTypes[]);
    if (isNew) this.takeDefaultType(orderTypes);
    this.orderTypesList.set(withOwn(orderTypes, order.orderType));
    const tifTypes = this.limits?.tifTypes ?? this.codes(TradingRuleTypes.Tif).map(Number);
    if (isNew) this.takeDefaultTif(tifTypes);
    order.isInternalhandledGtcGtd = this.tradeHelperService.getKVRManagedGtcGtdEnabledStatusForExchange(
      order.exchangeCode,
    );
    this.tifTypesList.set(this.tradeHelperService.getTIFTypeList(withOwn(tifTypes, order.tifType), order));
    this.orderSidesList.set(this.limits?.orderSides ?? this.sides());
    if (!isNew) this.readExpiry();
  }

  /** Those that trade on the exchange; the order's own first, else the one that pays in the symbol's money. */
  findPortfolio(): TradeEnabledPortfolio | undefined {
    const { order, stock } = this.draft;
    const all = this.accountSummaryDataStore.withBuyingPower(this.tradeHelperService.getTradeEnabledPortfolioList());
    order.tradeEnabledPortfolioList = all;
    const offered = all.filter(({ exchanges }) => (exchanges ?? '').split(',').includes(order.exchangeCode));
    this.portfolioList.set(offered);
    const own = offered.find(entry => entry.securityAccountNumber === order.securityAccountNumber);
    return own ?? this.tradeHelperService.getPortfolioFromSymbolCurrency(offered, stock.currency);
  }

  private codes(rule: TradingRuleTypes.OrderSide | TradingRuleTypes.OrderType | TradingRuleTypes.Tif): string[] {
    const codes = this.tradeHelperService.getTradingRuleFromExecBrokerLevel(this.draft.order.exchangeCode, rule);
    return (codes ?? '').split(',').filter(Boolean);
  }

  private sides(): readonly OrderSides[] {
    const sides = this.codes(TradingRuleTypes.OrderSide) as OrderSides[];
    const shortSides = [OrderSides.BuyToCover, OrderSides.ShortSell];
    const canSellShort = this.tradeUserDataStore.userEntity.institutionalData.enableShortSell === 1;
    const keepsAll = canSellShort && shortSides.every(side => sides.includes(side));
    return keepsAll ? sides : sides.filter(side => !shortSides.includes(side));
  }

  /** What the exchange prefers counts only if the ticket offers it: the customer must see what he sends. */
  private takeDefaultType(offered: readonly OrderTypes[]): void {
    const { order, stock } = this.draft;
    const rule = this.tradeHelperService.getTradingRule(order.exchangeCode, TradingRuleTypes.DefOrderType);
    order.orderType = offered.find(type => type === rule) ?? OrderTypes.Limit;
    if (order.orderType !== OrderTypes.Limit) return;
    order.stockEntity ??= stock;
    order.tradeSessionList = this.sessions.getTradeSessionList(!this.sessions.isNight(order.securityAccountNumber));
    order.tradeSession = TradingSession.MARKET_HOURS;
  }

  /** It hangs on the order type. */
  private takeDefaultTif(offered: readonly TifTypes[]): void {
    const { order } = this.draft;
    const parameters = { subType: TradingRuleTypes.DefTif, param1: order.orderType };
    const rule = this.tradeHelperService.getTradingRuleFromFn(
      order.exchangeCode,
      TradingRuleTypes.DefTifEx,
      parameters,
    );
    const tifType: TifTypes = toNumber(rule);
    order.tifType = offered.includes(tifType) ? tifType : TifTypes.DAY_ORDER;
  }

  private readExpiry(): void {
    const { order } = this.draft;
    if (order.tifType !== TifTypes.GOOD_TILL_DATE || !order.expireTime) return;
    const day = this.commonHelperService.formatDate(order.expireTime, defaultDateFormat, 0);
    order.goodTillDateExpDate = this.commonHelperService.getDateFromString(day, defaultDateFormat);
  }
}

/** An order to amend may have more than the ticket offers to new ones, and the customer must see it. */
function withOwn<T>(offered: readonly T[], own: T | null | undefined): readonly T[] {
  return own === null || own === undefined || offered.includes(own) ? offered : [...offered, own];
}
