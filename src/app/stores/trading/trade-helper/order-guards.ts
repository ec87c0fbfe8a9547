import { inject } from '@angular/core';
import { Entitlements, HoldingType } from '@protocol/codes/accounts';
import { ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { PortfolioRecord } from '@protocol/trade/records';
import { UserState } from '@auth/user-state';
import { UserSettings } from '@app/config/user-settings';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { CLOCK } from '@app/core/platform/browser';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { PriceTicks, TickBand } from '../../market-data/quotes/price-ticks';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { HoldingFields } from '../holdings/holding-fields';
import { toNumber } from '../money/amounts';
import { OrderEntity } from '../orders/order-entity';
import { DuplicateOrders } from '../rules/duplicate-orders';
import { MarginableSymbols } from '../rules/marginable-symbols.service';
import { TicketKind, orderKind } from '../rules/order-kind';
import {
  canAmend,
  canCancel,
  canBeBracketed,
  canBracketFollow,
  closingSide,
  hasMargin,
} from '../rules/order-permissions';
import { orderExpiryText, submitText } from '../rules/order-texts';
import { marketPrice, orderValue, priceAtDistance, referencePrice } from '../rules/order-value';
import { TickCheck, checkTick, nearestTick, tickAt } from '../rules/price-tick';
import { sellableQuantity } from '../holdings/sellable-quantity';
import { TradingRuleLookups } from './trading-rule-lookups';

const CATEGORY = 'TradeHelperService';
const { defaultDateFormat } = UserSettings.dateTime;

/** Answers whether an order may be sent, changed or protected, and what it comes to. */
export abstract class OrderGuards extends TradingRuleLookups {
  protected readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly texts = injectTexts();
  protected readonly userState = UserState.getInstance();

  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly entitlementService = inject(EntitlementService);
  private readonly loggerService = inject(LoggerService);
  private readonly marginableSymbols = inject(MarginableSymbols);
  private readonly priceTicks = inject(PriceTicks);
  private readonly duplicateOrders = new DuplicateOrders();

  constructor() {
    super();
    inject(SessionEndService).onEnd(() => {
      this.duplicateOrders.clear();
    });
  }

  isAmendOrderEnable(order: OrderEntity): boolean {
    return canAmend(order, {
      statuses: this.getTradingRule(order.exchangeCode, TradingRuleTypes.Amend),
      orderTypes: this.getTradingRule(order.exchangeCode, TradingRuleTypes.AmendOrderTypes),
    });
  }

  isCancelOrderEnable(order: OrderEntity): boolean {
    return canCancel(order, this.getTradingRule(order.exchangeCode, TradingRuleTypes.Cancel));
  }

  /** The side that closes a position. */
  getExchangeAllowedOrderSides(
    exchangeCode: string,
    holdingType: HoldingType | string | undefined,
    quantity?: number,
  ): OrderSides {
    return closingSide(holdingType, quantity, this.getTradingRule(exchangeCode, TradingRuleTypes.OrderSide));
  }

  allowEntitlementToCustomer(entitlementKey: Entitlements): boolean {
    return this.tradeUserDataStore.userEntity.entitlementArray.includes(entitlementKey);
  }

  allowBracketOrdersFromSymbol(stock: { readonly assetClass?: number | string }): boolean {
    return this.allowEntitlementToCustomer(Entitlements.BRACKET_ORDERS) && canBeBracketed(stock);
  }

  /** Of a short position there is nothing to sell. */
  allowBracketOrdersFromHolding({ qty, stockObject }: Pick<HoldingFields, 'qty' | 'stockObject'>): boolean {
    return !!stockObject && !(qty < 0) && this.allowBracketOrdersFromSymbol(stockObject);
  }

  allowBracketOrdersFromOrder(order: OrderEntity): boolean {
    return canBracketFollow(order) && this.allowBracketOrdersFromSymbol(this.stockOf(order));
  }

  /** In per cent; undefined until the customer has chosen one. */
  getTakeProfitLImit(): number | undefined {
    return toNumber(this.tradeUserDataStore.userEntity.takeProfitLimit) || undefined;
  }

  getStopLossLImit(): number | undefined {
    return toNumber(this.tradeUserDataStore.userEntity.stopLossLimit) || undefined;
  }

  /** Null without a limit, or without any price to start from. */
  setTakeProfitValue(order: OrderEntity): void {
    order.takeProfitVal = this.bracketPrice(order, this.getTakeProfitLImit());
  }

  setStopLossValue(order: OrderEntity): void {
    const limit = this.getStopLossLImit();
    order.stopLossVal = this.bracketPrice(order, limit && -limit);
  }

  formatPriceToNearestTick(exchangeCode: string, marketId: string, price: number | string): number {
    const value = toNumber(price);
    return nearestTick(tickAt(this.priceTicks.bandsOf(exchangeCode, marketId), value), value);
  }

  validatePriceTickRequired(exchangeCode: string, marketId: string, price: number | string): TickCheck {
    const value = toNumber(price);
    return checkTick(tickAt(this.priceTicks.bandsOf(exchangeCode, marketId), value), value);
  }

  getPriceTickValue(tickSegments: readonly TickBand[], price: number): number | undefined {
    return tickAt(tickSegments, price);
  }

  isMarginEnabled(order: OrderEntity, portfolio: PortfolioRecord | null | undefined): boolean {
    if (!portfolio || order.side !== OrderSides.Buy || !this.isMarginableStock(this.stockOf(order))) return false;
    return hasMargin(portfolio, this.entitlementService.isEntitled(Entitlements.DAY_ORDERS));
  }

  isMarginableStock({ exchangeCode, symbolCode }: Pick<StockEntity, 'exchangeCode' | 'symbolCode'>): boolean {
    return this.marginableSymbols.has(exchangeCode, symbolCode);
  }

  /** False for an order that has just been sent; `generateKey` of the order makes its key. */
  validateOrderTimeout(key: string): boolean {
    const { blockDuplicationOrders, uniqueOrderSkippingTimeout } = this.userState;
    if (!blockDuplicationOrders) return true;
    const age = this.duplicateOrders.findRecent(key, this.clock.now(), uniqueOrderSkippingTimeout);
    if (age === undefined) return true;
    this.loggerService.logError(`Order with key: ${key} skipped due to duplication (Diff: ${age})`, CATEGORY);
    return false;
  }

  /** To be called for an order that was let through and is not at the brokerage: it may be sent again at once. */
  forgetOrder(key: string): void {
    this.duplicateOrders.forget(key);
  }

  getAvaibaleQntyForSell(
    holding: HoldingFields | null | undefined,
    dayOrder?: boolean,
    splitHoldings?: boolean,
    dayOrderInSplit?: boolean,
    tPlusOneOrder?: boolean,
  ): number {
    return sellableQuantity(holding, { dayOrder, splitHoldings, dayOrderInSplit, tPlusOneOrder });
  }

  /** In the unit of the quoted price. */
  getOrderValue(order: OrderEntity, lotSize?: number): number {
    return orderValue(order.orderQuantity, this.getReferencePrice(order), lotSize);
  }

  /** The price at which value, quantity, charges and margin of the order are estimated; 0 when there is none. */
  getReferencePrice(order: OrderEntity): number {
    return referencePrice(order, this.stockOf(order));
  }

  getOrderExpireDate(
    tifType: TifTypes | null | undefined,
    conditionField?: ConditionalOrderFields,
    goodTillDate?: Date | null,
    conditionExpiryDate?: Date | null,
    expireTime?: string | null,
  ): string {
    return orderExpiryText(
      { tifType, conditionField, goodTillDate, conditionExpiryDate, expireTime },
      {
        writeDay: date => this.dateTexts.getStringDate(date, defaultDateFormat),
        writeTime: text => this.dateTexts.formatDate(text, defaultDateFormat, 0),
      },
    );
  }

  /** The last day that leaves with the order; empty where none does. */
  lastDayText(order: OrderEntity): string {
    return this.dateTexts.formatDate(order.toMessage()?.expireTime, defaultDateFormat);
  }

  getOrderSubmitButtonText(
    side: OrderSides | null | undefined,
    price: number | string | null | undefined,
    isAmendment?: boolean,
    orderType?: OrderTypes | null,
  ): string {
    return submitText(this.texts, { side, price, isAmendment, orderType });
  }

  isEquityOrderEnabled(stock: StockEntity): boolean {
    return isOfKind(stock, 'equity');
  }

  isOptionOrderEnabled(stock: StockEntity): boolean {
    return isOfKind(stock, 'option');
  }

  isFuturesOrderEnabled(stock: StockEntity): boolean {
    return isOfKind(stock, 'futures');
  }

  isCryptoOrderEnabled(stock: StockEntity): boolean {
    return isOfKind(stock, 'crypto');
  }

  isSpotOrderEnabled(stock: StockEntity): boolean {
    return isOfKind(stock, 'spot');
  }

  isForexOrderEnabled(stock: StockEntity): boolean {
    return isOfKind(stock, 'forex');
  }

  isFixedIncomeOrderEnabled(stock: StockEntity): boolean {
    return isOfKind(stock, 'fixedIncome');
  }

  protected stockOf({ exchangeCode, symbolCode }: OrderEntity): StockEntity {
    return this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
  }

  /** `percent` in the direction of a purchase. A market order has no price of its own to start from. */
  private bracketPrice(order: OrderEntity, percent: number | undefined): number | null {
    const stock = this.stockOf(order);
    const ownPrice = toNumber(order.orderPrice);
    const start = ownPrice > 0 ? ownPrice : marketPrice(order.side, stock);
    if (!percent || !start) return null;
    const price = priceAtDistance(start, order.side === OrderSides.Buy ? percent : -percent);
    const onTick = this.formatPriceToNearestTick(order.exchangeCode, stock.marketID, price);
    return Number(formatNumber(onTick, stock.decimalPlaces, true));
  }
}

function isOfKind(stock: StockEntity, kind: TicketKind): boolean {
  return orderKind(stock) === kind;
}
