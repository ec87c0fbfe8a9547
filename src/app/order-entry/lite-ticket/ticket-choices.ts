/*
 * Fills a ticket's offer from the trading rules of an exchange and writes the matching defaults
 * into orderEntity, the one order that every step here reads and changes. The order type has to be
 * settled before the times in force, because the default time in force is looked up by it.
 * Portfolios are filtered by exchange first, and the selection then looks an account up in that
 * filtered list. Changes made by the customer mark the order as dirty, and those of type or
 * portfolio also have the dependent figures worked out again. One static slot, shared by all
 * tickets, records which of them the header shows.
 */
import { Directive, signal } from '@angular/core';
import { OrderSides, OrderTypes, TifTypes, TradingSession, isPurchase } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { PortfolioRecord } from '@protocol/trade/records';
import { UserSettings } from '@app/config/user-settings';
import { NotificationTypes } from '@app/core/events/notification-types';
import { toNumber } from '@app/stores/trading/money/amounts';
import { NO_VALUE_TEXT, TradeEnabledPortfolio } from '@app/stores/trading/orders/order-fields';
import { TifChoice } from '@app/stores/trading/rules/order-permissions';
import { OrderTicketBaseDirective } from '../ticket/order-ticket-base';
import './ticket-messages';

/**
 * Used both to write and to read back the expiry day in setTifTypes, so the two calls there can't
 * drift apart.
 */
const { defaultDateFormat } = UserSettings.dateTime;

/** What a ticket offers: sides, order types, times in force and portfolios, with their defaults. */
@Directive()
export abstract class TicketChoices extends OrderTicketBaseDirective {
  /** The ticket that the header above speaks for. */
  private static listedTicket: TicketChoices | undefined;

  readonly portfolioList = signal<readonly TradeEnabledPortfolio[]>([]);
  readonly orderSidesList = signal<readonly OrderSides[]>([]);
  readonly orderTypesList = signal<readonly OrderTypes[]>([]);
  readonly tifTypesList = signal<readonly TifChoice[]>([]);
  /**
   * Undefined when no listed portfolio matches; the order then carries an empty account number.
   */
  readonly selectedPortfolioAccount = signal<string | undefined>(undefined);

  /** Called when a ticket closes: the header speaks for nobody then. */
  protected leaveHeader(): void {
    // Only the ticket that holds the slot empties it: if another has called setActionsTypes
    // meanwhile, closing this one must not take the header from it.
    if (TicketChoices.listedTicket === this) TicketChoices.listedTicket = undefined;
  }

  /**
   * True from this ticket's setActionsTypes until another ticket calls it or this one leaves.
   */
  protected get isListedInHeader(): boolean {
    return TicketChoices.listedTicket === this;
  }

  /** Asks for the sides that the broker of the portfolio takes, and tells the header. */
  setActionsTypes(exchangeCode: string): void {
    const rule = this.tradeHelperService.getTradingRuleFromExecBrokerLevel(exchangeCode, TradingRuleTypes.OrderSide);
    // Splitting an empty text gives one empty entry, so without the filter a missing rule would
    // offer a nameless side instead of none.
    const sides = (rule ?? '').split(',').filter(Boolean) as OrderSides[];
    const shortSides = [OrderSides.BuyToCover, OrderSides.ShortSell];
    const canSellShort = this.tradeUserDataStore.userEntity.institutionalData.enableShortSell === 1;
    // The two short sides are offered together or not at all: a rule with ShortSell but without
    // BuyToCover loses ShortSell too, even for a user who may sell short.
    const keepsAll = canSellShort && shortSides.every(side => sides.includes(side));
    this.orderSidesList.set(keepsAll ? sides : sides.filter(side => !shortSides.includes(side)));
    // Claimed before the notification goes out, so that a listener reacting to it already finds
    // this ticket listed.
    TicketChoices.listedTicket = this;
    this.notificationService.notify(NotificationTypes.OTActionList, {
      orderEntity: this.orderEntity,
      orderSidesList: this.orderSidesList(),
    });
  }

  /** The default time in force hangs on the order type. */
  setTifTypes(exchangeCode: string): void {
    const order = this.orderEntity;
    if (!order.isAdvancedOrderMode && !order.isAmendOrder) {
      // Reads the order type, so setOrderTypes must have run before; otherwise the default belongs
      // to the former type.
      const parameters = { subType: TradingRuleTypes.DefTif, param1: order.orderType };
      const rule = this.tradeHelperService.getTradingRuleFromFn(exchangeCode, TradingRuleTypes.DefTifEx, parameters);
      order.tifType = toNumber(rule);
    }
    order.isInternalhandledGtcGtd = this.tradeHelperService.getKVRManagedGtcGtdEnabledStatusForExchange(exchangeCode);
    const codes = this.tradeHelperService.getTradingRuleFromExecBrokerLevel(exchangeCode, TradingRuleTypes.Tif);
    // Empty entries must go before the conversion, since Number('') is 0 and would pass for a
    // code.
    this.tifTypesList.set(
      this.tradeHelperService.getTIFTypeList((codes ?? '').split(',').filter(Boolean).map(Number), order),
    );
    // For an amended order the stored expiry is turned into day text and back into the date that
    // the ticket edits.
    if (order.isAmendOrder && order.tifType === TifTypes.GOOD_TILL_DATE && order.expireTime) {
      const day = this.commonHelperService.formatDate(order.expireTime, defaultDateFormat, 0);
      order.goodTillDateExpDate = this.commonHelperService.getDateFromString(day, defaultDateFormat);
    }
  }

  setOrderTypes(exchangeCode: string): void {
    const order = this.orderEntity;
    // Amended and advanced orders keep the type they came with.
    if (order.isAdvancedOrderMode || order.isAmendOrder) return;
    const rule = this.tradeHelperService.getTradingRule(exchangeCode, TradingRuleTypes.DefOrderType);
    order.orderType = (rule as OrderTypes | undefined) ?? OrderTypes.Limit;
    // The sessions below are prepared for limit orders only; another default type leaves them as
    // they were.
    if (order.orderType !== OrderTypes.Limit) return;
    const portfolio = this.selectedPortfolioAccount() ?? '';
    // A stock that the order already has is kept; only a missing one is filled in.
    order.stockEntity ??= this.stock;
    order.tradeSessionList = this.getTradeSessionList(portfolio, !this.isNight(portfolio));
    order.tradeSession = TradingSession.MARKET_HOURS;
  }

  /** What the exchange prefers counts only if the ticket offers it: the customer must see what he sends. */
  protected keepToOffer(orderTypes: readonly OrderTypes[], tifTypes: readonly TifTypes[]): void {
    const order = this.orderEntity;
    if (order.isAmendOrder) return;
    if (!order.orderType || !orderTypes.includes(order.orderType)) order.orderType = OrderTypes.Limit;
    // An unset time in force becomes NaN, which is no code of the offer, and so ends as a day
    // order.
    if (!tifTypes.includes(order.tifType ?? NaN)) order.tifType = TifTypes.DAY_ORDER;
  }

  /**
   * Called without an argument, it applies the order's present type again, or Limit if there is
   * none.
   */
  onOrderTypeChange(orderType: OrderTypes = this.orderEntity.orderType ?? OrderTypes.Limit): void {
    const order = this.orderEntity;
    // Must be read before the new type is written, or the comparison below could never see a
    // change.
    const wasMarketOrder = this.isMarketOrder;
    order.isDirty = true;
    order.orderType = orderType;
    // A market order has no price of its own. For other types a price that yields no number, or
    // zero, is replaced by the stock's, while a usable one survives.
    if (this.isMarketOrder) order.orderPrice = NO_VALUE_TEXT;
    else if (!toNumber(order.orderPrice)) order.orderPrice = this.getStockPrice();
    // Crossing between market and priced orders drops the mark of a typed price, so that automatic
    // prices may fill the field again.
    if (wasMarketOrder !== this.isMarketOrder) order.isPriceDirty = false;
    this.workOut();
  }

  onTifTypeChange(tifType: TifTypes = this.orderEntity.tifType ?? TifTypes.DAY_ORDER): void {
    Object.assign(this.orderEntity, { tifType, isDirty: true });
  }

  /** Offers the portfolios that trade on the exchange, and begins with the one that pays in the symbol's money. */
  protected choosePortfolio(): void {
    // The account is read before the list is rebuilt, so the earlier choice can be looked up in
    // the new one.
    const { exchangeCode, securityAccountNumber: chosen, isAmendOrder } = this.orderEntity;
    this.setTradeEnabledPortfolioList();
    const portfolios = this.orderEntity.tradeEnabledPortfolioList.filter(portfolio =>
      tradesOn(portfolio, exchangeCode),
    );
    this.portfolioList.set(portfolios);
    const current = portfolios.find(({ securityAccountNumber }) => securityAccountNumber === chosen);
    const preferred = this.tradeHelperService.getPortfolioFromSymbolCurrency(portfolios, this.stock.currency);
    // A listed account stays selected. Without one, a new order takes the preferred portfolio,
    // while an amended order is left alone: its account must not be swapped for another.
    if (current ?? !isAmendOrder) this.onSelectPortfolioChange((current ?? preferred)?.securityAccountNumber);
  }

  /** A sale offers what this portfolio holds, unless a quantity was typed. */
  onSelectPortfolioChange(securityAccountNumber: string | undefined): void {
    const order = this.orderEntity;
    // Searches portfolioList, which must be set beforehand; an unknown number clears the account
    // and the buying power.
    const portfolio = this.portfolioList().find(entry => entry.securityAccountNumber === securityAccountNumber);
    this.selectedPortfolioAccount.set(portfolio?.securityAccountNumber);
    order.securityAccountNumber = portfolio?.securityAccountNumber ?? '';
    order.buyingPower = portfolio?.buyingPower;
    order.buyingPowerCurrency = portfolio?.buyingPowerCurrency;
    if (portfolio) {
      this.notificationService.notify(NotificationTypes.OrderTicketPortfolioUpdate, { selectedPortfolio: portfolio });
    }
    this.validateMarginableBuyingPower();
    this.clearFees();
    this.updateSelectedHolding(this.orderQtyValChanged || isPurchase(order.side));
    // Comes after clearFees: in TicketEntry this call also starts the delayed calculation that
    // brings charges back for the new portfolio.
    this.onOrderPriceQntyChange();
  }
}

/**
 * Compares whole codes: 'ABC,DEF' accepts 'ABC' but not 'AB', which a plain text search would let
 * through.
 */
function tradesOn({ exchanges }: PortfolioRecord, exchangeCode: string): boolean {
  return (exchanges ?? '').split(',').includes(exchangeCode);
}
