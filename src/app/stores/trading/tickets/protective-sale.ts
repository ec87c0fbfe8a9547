import { inject } from '@angular/core';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { injectTexts } from '@app/core/localization/inject-texts';
import { HoldingEntity } from '../holdings/holding-entity';
import { toNumber } from '../money/amounts';
import { ReportedOrderEntity } from '../orders/order-records';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { OrderAmounts } from './order-amounts';
import { OrderCharges } from './order-charges';
import { OrderDraft } from './order-draft';
import { OrderOffer } from './order-offer';
import { findProblems } from './order-problems';
import { submissionOf } from './submission-kinds';
import { readTypedNumber } from './typed-number';

/** A position, or the order that has bought it. */
export type ProtectedSource = HoldingEntity | ReportedOrderEntity;

/** What the back end knows a bracket on a position by. It lives until it is cancelled. */
const terms = {
  orderCategory: OrderCategory.CONDITIONAL,
  tifType: TifTypes.GOOD_TILL_DATE,
  conditionType: OrderConditionType.BRACKET,
  condOrderField: ConditionalOrderFields.Ask,
  condOrderOpperator: ConditionOperator.Equal,
  condOrderValue: 0,
  orderType: OrderTypes.StopLimit,
} satisfies Partial<OrderTicketEntity>;

/** The order that sells what is held, at a profit or to stop a loss. */
export class ProtectiveSale {
  private readonly texts = injectTexts();
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly amounts: OrderAmounts;
  private readonly charges: OrderCharges;
  readonly offer: OrderOffer;

  constructor(private readonly draft: OrderDraft) {
    this.amounts = new OrderAmounts(draft);
    this.charges = new OrderCharges(draft);
    this.offer = new OrderOffer(draft);
  }

  /** From which both prices are reckoned: that of the order, else the last trade; 0 while there is none. */
  priceOf(source: ProtectedSource): number {
    const ownPrice = source instanceof HoldingEntity ? 0 : toNumber(source.orderPrice);
    return ownPrice > 0 ? ownPrice : Math.max(this.draft.stock.live().lastTradePrice, 0);
  }

  /** The reference data and a price are there. Of an order only what it has bought can be sold. */
  begin(source: ProtectedSource): void {
    const { order } = this.draft;
    const { securityAccountNumber, bookKeeperCode } = source;
    const isHeld = source instanceof HoldingEntity;
    Object.assign(order, terms, { securityAccountNumber, bookKeeperCode, orderPrice: this.priceOf(source) });
    this.draft.describeSymbol();
    this.offer.findPortfolio();
    const { filledQty = 0 } = isHeld ? {} : source;
    order.filledQty = filledQty;
    this.setQuantity(isHeld ? source.availableQtyForSell : filledQty);
    this.updatePrices();
  }

  /** Take profit above the price and stop loss below it, as with the purchase that they follow. */
  updatePrices(): void {
    const { order } = this.draft;
    order.side = OrderSides.Buy;
    this.tradeHelperService.setStopLossValue(order);
    this.tradeHelperService.setTakeProfitValue(order);
    order.side = OrderSides.Sell;
    this.settle();
  }

  onOrderQuantityChange(text: string): void {
    this.draft.order.orderQuantity = readTypedNumber(text) ?? NaN;
    this.settle();
  }

  /** What this portfolio has of it. */
  onSelectPortfolioChange(account: string, source: ProtectedSource): void {
    this.draft.order.securityAccountNumber = account;
    const { exchangeCode: exchange, symbolCode: symbol } = source;
    const holdingType = 'holdingType' in source ? source.holdingType : undefined;
    const key = this.portfolioDataStore.generateandGetPortfolioKey({ exchange, symbol, holdingType });
    this.setQuantity(this.portfolioDataStore.getHoldingEntity(account, key)?.availableQtyForSell ?? 0);
  }

  /** Ready for its confirmation, or what keeps it from being sent, in words. */
  check(): readonly string[] {
    const { order, quantityDecimals, stock } = this.draft;
    const isTradable = this.tradeHelperService.isTradeEnabledStock(stock);
    const price = toNumber(order.orderPrice);
    const problems = findProblems(order, { isTradable, quantityDecimals, price, terms: this.draft.terms() });
    Object.assign(order, submissionOf(order));
    return problems.map(({ text }) => this.texts[text] ?? text);
  }

  /** Never more than there is: what can't be sold in parts is cut off. */
  private setQuantity(quantity: number): void {
    const { order } = this.draft;
    order.isFractionalTrading = this.amounts.isFractionAllowed;
    const scale = 10 ** this.draft.quantityDecimals;
    order.orderQuantity = Math.max(Math.trunc(Number((quantity * scale).toFixed(4))) / scale, 0);
    this.settle();
  }

  private settle(): void {
    const { order } = this.draft;
    order.isFractionalTrading = this.amounts.isFractionAllowed && !Number.isInteger(order.orderQuantity);
    this.amounts.settle();
    this.charges.renew();
  }
}
