import { computed, inject, signal } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { generateKey } from '@app/core/formatting/keys';
import { setFields } from '@app/core/live/set-fields';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { HoldingEntity } from '../holdings/holding-entity';
import { heldContracts } from '../holdings/strategy-position';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { orderedStrategy } from '../orders/ordered-strategy';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { orderKind } from '../rules/order-kind';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { WealthPortfolioDataStore } from '../wealth/wealth-portfolio-data-store';
import { AmendableField, OrderRules } from './order-rules.service';

/** An order that has left a ticket, and that nobody has answered. */
export interface UnansweredOrder {
  /** Whether an order is that one, and may still be found at the brokerage. */
  readonly isSame: (order: OrderTicketEntity) => boolean;
  readonly isPriceProposed: boolean;
}

/** The order that a ticket works on, with what is known of its symbol. Everything else about a ticket is built on it. */
export class OrderDraft {
  unanswered: UnansweredOrder | undefined;
  /** The customer wanted to send this one; the next begins like it. */
  last: Pick<OrderTicketEntity, 'side' | 'securityAccountNumber'> | undefined;

  private readonly decimals = inject(BUILD_ENVIRONMENT).devConfig.decimals.order;
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly orderRules = inject(OrderRules);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  private readonly current = signal(new OrderTicketEntity());
  /** What the order can say as it stands: its form shows no more, and no more leaves. */
  readonly terms = computed(() => this.orderRules.termsOf(this.order));

  /** An empty one until the ticket has begun. */
  get order(): OrderTicketEntity {
    return this.current();
  }

  set order(order: OrderTicketEntity) {
    this.current.set(order);
  }

  get stock(): StockEntity {
    return this.exchangeDataStore.getOrAddStock([this.order.exchangeCode, this.order.symbolCode]);
  }

  /** The money in which the order is counted; prices may be quoted in its hundredths. */
  get currency(): string {
    return this.priceHelperService.getMajorCurrencyFromSymbolCurrency(this.stock.live().currency);
  }

  /** Quoted units in one unit of the money. */
  get priceFactor(): number {
    return this.priceHelperService.getPriceFactorFromSymbolCurrency(this.stock.currency);
  }

  /** What stands here may have arrived: until it is another order, it stays as it was confirmed. */
  get isUnanswered(): boolean {
    return !!this.unanswered?.isSame(this.order);
  }

  /** It may have been sent before, and its price be proposed since then. */
  noteUnanswered(isSame: UnansweredOrder['isSame']): void {
    this.unanswered = { isSame, isPriceProposed: !this.isPriceTyped && !this.order.isAmendOrder };
  }

  /** One that was proposed for an order in doubt only stands still. */
  get isPriceTyped(): boolean {
    return this.order.isPriceDirty && !this.unanswered?.isPriceProposed;
  }

  /** To be called when the order is to be confirmed. */
  noteLast(): void {
    const { securityAccountNumber, side } = this.order;
    this.last = { securityAccountNumber, side };
  }

  isFixed(field: AmendableField): boolean {
    return this.orderRules.isFixed(this.order, field);
  }

  get smallestQuantity(): number {
    const { equityMinQty } = this.stock.live();
    return equityMinQty > 0 ? equityMinQty : 1;
  }

  /** In which steps the symbol is ordered; where each unit can be had, how much of the underlying it stands for. */
  get lotSize(): number {
    return this.smallestQuantity === 1 ? (this.order.lotSize ?? 1) : this.smallestQuantity;
  }

  get isMarketOrder(): boolean {
    return this.order.orderType === OrderTypes.Market;
  }

  get quantityDecimals(): number {
    return this.decimalsOf(this.order.isFractionalTrading);
  }

  /** Of a quantity, in parts of a share or not. */
  decimalsOf(inParts: boolean): number {
    const { isSpotOrder, isCryptoOrder, isCFDOrder } = this.order;
    if (inParts) return isSpotOrder ? this.decimals.spotFractional : this.decimals.fractional;
    if (isCryptoOrder) return this.decimals.crypto;
    return isCFDOrder ? this.decimals.cfd : 0;
  }

  /** What the portfolio holds that an order on this side adds to or closes. */
  get holding(): HoldingEntity | undefined {
    const { exchangeCode, symbolCode, securityAccountNumber: account, side } = this.order;
    if (this.tradeHelperService.isStorePortfolio(account)) {
      return this.wealthPortfolioDataStore.getWealthPortfolioETFHoldings(exchangeCode, symbolCode, account);
    }
    const strategy = orderedStrategy(this.order);
    if (strategy) {
      // A brokerage may keep a contract under any id, or none.
      const holdings = this.portfolioDataStore.getHoldingList(account);
      return heldContracts(holdings, { strategy, contracts: [this.stock] })[0];
    }
    const isLong = side === OrderSides.Buy || side === OrderSides.Sell;
    const type = isLong ? HoldingType.Long : HoldingType.Short;
    return this.portfolioDataStore.getHoldingEntity(account, generateKey(exchangeCode, symbolCode, type));
  }

  /** Writes into the order what its reference data says of the symbol. */
  describeSymbol(): void {
    const { stock } = this;
    const kind = orderKind(stock);
    const currency = this.priceHelperService.getMajorCurrencyFromSymbolCurrency(stock.currency);
    setFields(this.order, {
      stockEntity: stock,
      dispCode: stock.dispCode,
      instrumentType: stock.instrumentType,
      lotSize: Math.max(stock.lotSize, 1),
      decimalPlaces: this.priceHelperService.getDecimalPlacesFromCurrency(currency),
      isCFDOrder: stock.isCFD,
      isFutureOrder: kind === 'futures',
      isCryptoOrder: kind === 'crypto',
      isSpotOrder: kind === 'spot',
      isForexOrder: kind === 'forex',
      isEquityOrder: kind === 'equity',
      isFixedIncomeOrder: kind === 'fixedIncome',
      fixedBlockLimit: this.tradeHelperService.getFixedBlockLimitForExchange(stock.exchangeCode),
    });
  }
}
