import { Directive, inject, signal } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { FeatureConfig } from '@app/config/feature-config';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { generateKey } from '@app/core/formatting/keys';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { toNumber } from '@app/stores/trading/money/amounts';
import { NO_VALUE_TEXT } from '@app/stores/trading/orders/order-fields';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { OrderEntityRegistry, RegistryLifetime, TicketKey } from '../registry/order-entity-registry';
import { defaultPrice, roundAmount } from './ticket-rules';

/** The order that a ticket or one of its steps works on, and what a new one starts with. */
@Directive()
export abstract class TicketOrder extends BaseWidgetComponent {
  orderTicketType: TicketKey | undefined;
  prePostSessionEnable = true;
  isUSExchange = false;
  /** The quantity comes from the portfolio, and a new order keeps it. */
  populateQuantityFromPortfolio = false;
  /** Stamp duty is neither shown nor counted here. */
  stampDutyDisable = false;
  /** The user has typed a quantity. */
  orderQtyValChanged = false;

  protected readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  protected readonly commonHelperService = inject(CommonHelperService);
  protected readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly portfolioDataStore = inject(PortfolioDataStore);
  protected readonly priceHelperService = inject(PriceHelperService);
  protected readonly tradeHelperService = inject(TradeHelperService);
  protected readonly tradeUserDataStore = inject(TradeUserDataStore);
  protected readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);

  /** Decimals of quantities, by kind of order. */
  protected readonly orderQtyDecimalConfig = inject(BUILD_ENVIRONMENT).devConfig.decimals.order;

  readonly #order = signal(new OrderTicketEntity());

  constructor() {
    super();
    inject(RegistryLifetime);
  }

  /** An empty one until the ticket has begun. */
  get orderEntity(): OrderTicketEntity {
    return this.#order();
  }

  set orderEntity(order: OrderTicketEntity) {
    this.#order.set(order);
  }

  /** The symbol of the order. */
  protected get stock(): StockEntity {
    const { exchangeCode, symbolCode } = this.orderEntity;
    return this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
  }

  /** Quoted units in one unit of the money. */
  protected get priceFactor(): number {
    return this.priceHelperService.getPriceFactorFromSymbolCurrency(this.stock.currency);
  }

  initOrder(): void {
    if (this.orderTicketType !== undefined) this.orderEntity = OrderEntityRegistry.getInstance(this.orderTicketType);
    this.readCustomerSettings();
  }

  setTradeEnabledPortfolioList(): void {
    const portfolios = this.tradeHelperService.getTradeEnabledPortfolioList();
    this.orderEntity.tradeEnabledPortfolioList = this.accountSummaryDataStore.withBuyingPower(portfolios);
  }

  /** The default price for the side; market orders have none. */
  getStockPrice(): number {
    return defaultPrice(this.orderEntity.side, this.stock);
  }

  getStockQuantity(): number {
    const { side, exchangeCode, symbolCode, securityAccountNumber } = this.orderEntity;
    const holding = this.tradeHelperService.isStorePortfolio(securityAccountNumber)
      ? this.wealthPortfolioDataStore.getWealthPortfolioETFHoldings(exchangeCode, symbolCode, securityAccountNumber)
      : this.holdingOf(HoldingType.Long);
    if (holding) this.orderEntity.holdingEntity = holding;
    const { bestAskQty, bestBidQty } = this.stock;
    const offered = side === OrderSides.Sell ? (holding ? freeQuantity(holding) : bestBidQty) : 0;
    const quantity = side === OrderSides.Buy ? bestAskQty : offered;
    return roundAmount(Math.max(toNumber(quantity), 0), this.getOrderQtyDecimals());
  }

  /** Decimals of quantities in this order. */
  getOrderQtyDecimals(): number {
    const { isFractionalTrading, isSpotOrder, isCryptoOrder, isCFDOrder } = this.orderEntity;
    const decimals = this.orderQtyDecimalConfig;
    if (isFractionalTrading) return isSpotOrder ? decimals.spotFractional : decimals.fractional;
    if (isCryptoOrder) return decimals.crypto;
    return isCFDOrder ? decimals.cfd : 0;
  }

  /** Fills price and quantity of a new order, as far as the customer wants them filled. */
  autoPopulateOrderPriceQnty(): void {
    this.populatePrice();
    this.populateQuantity();
  }

  protected populatePrice(): void {
    const isEmpty = this.preferencesService.getPrefAsBool(Preferences.OrderTicketShowPriceEmpty);
    this.orderEntity.orderPrice = this.isMarketOrder ? NO_VALUE_TEXT : isEmpty ? null : this.getStockPrice();
  }

  protected populateQuantity(): void {
    const order = this.orderEntity;
    const isEmpty = this.preferencesService.getPrefAsBool(Preferences.OrderTicketShowQtyEmpty);
    if (isEmpty) order.orderQuantity = null;
    else if (!this.populateQuantityFromPortfolio) order.orderQuantity = this.getStockQuantity();
  }

  protected get isMarketOrder(): boolean {
    return this.orderEntity.orderType === OrderTypes.Market;
  }

  protected holdingOf(type: HoldingType): HoldingEntity | undefined {
    const { exchangeCode, symbolCode, securityAccountNumber } = this.orderEntity;
    return this.portfolioDataStore.getHoldingEntity(securityAccountNumber, generateKey(exchangeCode, symbolCode, type));
  }

  protected readCustomerSettings(): void {
    const { exchangeCode } = this.orderEntity;
    this.setTradeEnabledPortfolioList();
    this.prePostSessionEnable = !!this.tradeUserDataStore.prePostSessionEnableStatus;
    this.stampDutyDisable = this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.StampDutyFee);
    if (exchangeCode) this.isUSExchange = this.priceHelperService.isUSStock(exchangeCode);
  }
}

/** What can be sold: shares that cover calls can't. */
export function freeQuantity(holding: HoldingEntity): number {
  return holding.qty - holding.getTotalCoveredCallHoldingQty();
}
