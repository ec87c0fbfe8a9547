import { Injectable, inject } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import { MarketStatus } from '@protocol/codes/market-data';
import { OrderSides, OrderTypes, TifTypes, TradingSession, hasPrice, hasStopPrice } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { PortfolioRecord } from '@protocol/trade/records';
import { FeatureConfig } from '@app/config/feature-config';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { startOfDay } from '@app/core/formatting/date-difference';
import { CLOCK } from '@app/core/platform/browser';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { toNumber } from '../money/amounts';
import { OrderEntity } from '../orders/order-entity';
import { readWallClock } from '../orders/order-records';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { tradeAccount } from '../rules/trade-accounts';
import { findRule, findRuleFor, holdsCode, withExecutingBrokers } from '../rules/trading-rules';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { maySplitQuantity } from './disclosure-rule';
import {
  OrderTerms,
  endsWithCondition,
  hasCondition,
  isProtectiveSale,
  tradesWithoutStop,
  withTerms,
} from './order-terms';
import { isCoveredCall, isForShares } from './submission-kinds';

/** What new orders can be on an exchange, as the broker of the portfolio takes them. */
export interface ExchangeOffer {
  readonly orderSides: readonly OrderSides[];
  readonly orderTypes: readonly OrderTypes[];
  readonly tifTypes: readonly TifTypes[];
  /** With which type an order begins; undefined: the exchange prefers none. */
  readonly defaultOrderType: OrderTypes | undefined;
  readonly defaultTifType: (orderType: OrderTypes | null | undefined) => TifTypes;
}

/** Fields of an order, by the names under which exchanges list what can be amended. */
export type AmendableField =
  'investmentAmount' | 'orderQuantity' | 'orderPrice' | 'orderType' | 'tifType' | 'stopPrice' | 'trailValue';

const ownFields: ReadonlySet<AmendableField> = new Set(['orderQuantity', 'stopPrice']);
/** Its message has no room for these. */
const notOfCoveredCalls = { session: false, overnight: false, allOrNone: false, disclosedQuantity: false } as const;
const shortSides = [OrderSides.BuyToCover, OrderSides.ShortSell];

/** The one place that knows what an order can say (`termsOf`) and what an exchange takes (`offerOf`). */
@Injectable({ providedIn: 'root' })
export class OrderRules {
  private readonly clock = inject(CLOCK);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly entitlementService = inject(EntitlementService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  /**
   * What protects a holding leaves with the price of that, at which it never trades: nobody can amend it. Any other order in
   * parts of a share is one for the day; the time in force that the customer has chosen waits in it for whole shares.
   */
  termsOf(order: OrderTicketEntity): OrderTerms {
    const { orderType, tifType, orderVal, exchangeCode, isFractionalTrading } = order;
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, order.symbolCode]).live();
    // It has one or the other: what stands already must be taken off by hand.
    const bracket = this.canBeBracketed(order, stock) && !hasCondition(order);
    const condition = this.canWait(order) && !(bracket && order.isBracketOrderSelected);
    const isGoodTillDate = tifType === TifTypes.GOOD_TILL_DATE && !(condition && endsWithCondition(order));
    const rule = (key: TradingRuleTypes.AonEnabled | TradingRuleTypes.NewOrderDisclosedEnable) =>
      this.tradeHelperService.getTradingRule(exchangeCode, key);
    return {
      value: !isProtectiveSale(order),
      price: hasPrice(orderType) && !(order.isAmendOrder && isProtectiveSale(order)),
      stopPrice: hasStopPrice(orderType) && !isProtectiveSale(order),
      trail: orderType === OrderTypes.TrailingStop,
      tifType: !isFractionalTrading || isProtectiveSale(order),
      expiryDate: isGoodTillDate && !isFractionalTrading && !isProtectiveSale(order),
      session: this.hasSessions(stock),
      overnight: this.tradesAtNight(stock),
      condition,
      bracket,
      allOrNone: !!rule(TradingRuleTypes.AonEnabled) && !isFractionalTrading,
      dayOrder: this.canEndWithinDay(order, stock),
      disclosedQuantity: maySplitQuantity(rule(TradingRuleTypes.NewOrderDisclosedEnable), orderVal),
      ...(isCoveredCall(order) && notOfCoveredCalls),
    };
  }

  /** The order as it leaves and as it is confirmed: what its form doesn't show goes with no new order. */
  asSent(order: OrderTicketEntity): OrderTicketEntity {
    return order.isAmendOrder || order.isCancelOrder ? order.copy() : withTerms(order, this.termsOf(order));
  }

  /** The exchange keeps it as it is once the order stands in the market. */
  isFixed(order: OrderEntity, field: AmendableField): boolean {
    const { exchangeCode, isAmendOrder, orderType } = order;
    if (!isAmendOrder) return false;
    // It sells at its levels, which travel as the stop price: price, type and validity only stand for that.
    if (isProtectiveSale(order) && !ownFields.has(field)) return true;
    const fields = this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.AmendFields);
    const fixedPrices = this.tradeHelperService.getTradingRule(
      exchangeCode,
      TradingRuleTypes.AmendPriceDisableOrderTypes,
    );
    return (!!fields && !holdsCode(fields, field)) || (field === 'orderPrice' && holdsCode(fixedPrices, orderType));
  }

  /** Of these, what an order can have; one that is amended may get fewer. */
  tifTypesFor({ exchangeCode, isAmendOrder }: OrderEntity, tifTypes: readonly TifTypes[]): readonly TifTypes[] {
    const amended = this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.AmendTif);
    return isAmendOrder && amended ? tifTypes.filter(tifType => holdsCode(amended, String(tifType))) : tifTypes;
  }

  /** On which a new order can end: today, or on the exchange where the day may have begun earlier. */
  firstDayOn(exchangeCode: string): Date {
    const today = startOfDay(new Date(this.clock.now()));
    const marketDay = readWallClock(this.exchangeDataStore.getOrAddExchange(exchangeCode).marketDate);
    return marketDay && marketDay > today ? marketDay : today;
  }

  /**
   * Who comes back to his ticket the next day finds it with a last day that has passed. One on which the exchange still
   * trades has not, though it is past midnight for the customer.
   */
  renewLastDays(order: OrderEntity): void {
    if (order.isAmendOrder) return;
    const first = this.firstDayOn(order.exchangeCode);
    const { marketDate, marketStatus } = this.exchangeDataStore.getOrAddExchange(order.exchangeCode);
    const tradingDay = marketStatus === MarketStatus.Open ? readWallClock(marketDate) : null;
    for (const name of ['condOrderExpDate', 'goodTillDateExpDate'] as const) {
      const day = order[name];
      if (day && day < (tradingDay ?? first)) order[name] = first;
    }
  }

  /** Without a portfolio, what the exchange allows in general. */
  offerOf(exchangeCode: string, portfolio: PortfolioRecord | undefined): ExchangeOffer {
    const { exchangeConfigMap, executingBrokerList } = this.tradeUserDataStore;
    const account = tradeAccount(portfolio, exchangeCode);
    const config = withExecutingBrokers(exchangeConfigMap, account ? [account] : [], executingBrokerList);
    const codes = (rule: TradingRuleTypes.OrderSide | TradingRuleTypes.OrderType | TradingRuleTypes.Tif) =>
      (findRule(config, exchangeCode, rule) ?? '').split(',').filter(Boolean);
    return {
      orderSides: this.allowedSides(codes(TradingRuleTypes.OrderSide) as OrderSides[]),
      orderTypes: codes(TradingRuleTypes.OrderType) as OrderTypes[],
      tifTypes: codes(TradingRuleTypes.Tif).map(Number),
      defaultOrderType: findRule(config, exchangeCode, TradingRuleTypes.DefOrderType) as OrderTypes | undefined,
      defaultTifType: param1 =>
        toNumber(
          findRuleFor(config, exchangeCode, TradingRuleTypes.DefTifEx, { subType: TradingRuleTypes.DefTif, param1 }),
        ),
    };
  }

  private allowedSides(sides: readonly OrderSides[]): readonly OrderSides[] {
    const canSellShort = this.tradeUserDataStore.userEntity.institutionalData.enableShortSell === 1;
    const keepsAll = canSellShort && shortSides.every(side => sides.includes(side));
    return keepsAll ? sides : sides.filter(side => !shortSides.includes(side));
  }

  /** The exchange trades outside its regular hours, and the customer may trade then. */
  private hasSessions(stock: StockEntity): boolean {
    if (this.areHoursHidden || !this.tradeUserDataStore.prePostSessionEnableStatus) return false;
    const sessions = this.tradeHelperService.getTradingRule(stock.exchangeCode, TradingRuleTypes.TradingSessionDetails);
    return !!sessions?.some(({ session }) => session !== String(TradingSession.MARKET_HOURS));
  }

  private tradesAtNight(stock: StockEntity): boolean {
    return !this.areHoursHidden && this.priceHelperService.isOverNightTradingEnabled(stock);
  }

  private get areHoursHidden(): boolean {
    return this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.TradeSessions);
  }

  private canWait(order: OrderTicketEntity): boolean {
    if (!isForShares(order) || order.isAmendOrder) return false;
    return (
      tradesWithoutStop(order) && this.tradeHelperService.allowEntitlementToCustomer(Entitlements.CONDITIONAL_ORDERS)
    );
  }

  private canBeBracketed(order: OrderTicketEntity, stock: StockEntity): boolean {
    if (isProtectiveSale(order)) return true;
    const isFromSignals = order.orderOperationModes === OrderTicketMode.invokeFromSignals;
    if (!isForShares(order) || !tradesWithoutStop(order) || (order.side !== OrderSides.Buy && !isFromSignals))
      return false;
    return this.tradeHelperService.allowBracketOrdersFromSymbol(stock);
  }

  /** On the margin that ends with the day. */
  private canEndWithinDay({ securityAccountNumber }: OrderTicketEntity, stock: StockEntity): boolean {
    const portfolio = this.tradeUserDataStore.userEntity.portfolioMap.get(securityAccountNumber);
    if (!portfolio?.dayMarginEnabled || this.tradeHelperService.isOptionOrderEnabled(stock)) return false;
    const isEntitled = this.entitlementService.isEntitled(Entitlements.DAY_ORDERS);
    return isEntitled && this.tradeHelperService.isMarginableStock(stock);
  }
}
