import { inject, signal } from '@angular/core';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderTypes, TifTypes, hasPrice } from '@protocol/codes/orders';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { HoldingEntity } from '../holdings/holding-entity';
import { marketPriceOf } from '../holdings/market-price';
import { freeQuantity } from '../holdings/sellable-quantity';
import { toNumber } from '../money/amounts';
import { ReportedOrderEntity } from '../orders/order-records';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { AveragePrices } from './average-prices.service';
import { ClosingLimit } from './closing-limit';
import { OrderAmounts } from './order-amounts';
import { OrderCharges } from './order-charges';
import { OrderDraft } from './order-draft';
import { OrderOffer } from './order-offer';
import { OrderField, findProblems } from './order-problems';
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
  /** What keeps the order from being sent, in words under its field, until something changes. */
  readonly wrongFields = signal<ReadonlyMap<OrderField, string>>(new Map());
  private readonly averagePrices = inject(AveragePrices);
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly amounts: OrderAmounts;
  private readonly charges: OrderCharges;
  private readonly closingLimit: ClosingLimit;
  readonly offer: OrderOffer;

  constructor(private readonly draft: OrderDraft) {
    this.amounts = new OrderAmounts(draft);
    this.charges = new OrderCharges(draft);
    this.offer = new OrderOffer(draft);
    this.closingLimit = new ClosingLimit(draft);
  }

  /**
   * From which both prices are reckoned: what the order has paid, else of the market, which before its first trade of the day is
   * the last close; 0 while there is none.
   */
  priceOf(source: ProtectedSource): number {
    const ownPrice = source instanceof HoldingEntity ? 0 : this.purchasePriceOf(source);
    return ownPrice > 0 ? ownPrice : marketPriceOf(this.draft.stock.live());
  }

  /** The reference data and a price are there. Of an order only what it has bought can be sold. */
  begin(source: ProtectedSource): void {
    const { order } = this.draft;
    const { securityAccountNumber, bookKeeperCode } = source;
    setFields(order, terms, { securityAccountNumber, bookKeeperCode, orderPrice: this.priceOf(source) });
    this.draft.describeSymbol();
    this.offer.findPortfolio();
    order.filledQty = source instanceof HoldingEntity ? 0 : source.filledQty;
    this.setQuantity(
      source instanceof HoldingEntity ? freeQuantity(source) : this.quantityIn(securityAccountNumber, source),
    );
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

  /** What this portfolio has of it; in that of an order what the order has bought. */
  onSelectPortfolioChange(account: string, source: ProtectedSource): void {
    this.draft.order.securityAccountNumber = account;
    this.setQuantity(this.quantityIn(account, source));
  }

  /** What keeps it from being sent, in words; its fields are marked. */
  validateOrder(): readonly string[] {
    const { order, quantityDecimals, stock } = this.draft;
    const isTradable = this.tradeHelperService.isTradeEnabledStock(stock, order.securityAccountNumber);
    const price = toNumber(order.orderPrice);
    // Of what an order has just bought the holdings may not know yet.
    const sizeFault = order.filledQty ? '' : this.closingLimit.excess();
    const circumstances = { isTradable, quantityDecimals, price, sizeFault, terms: this.draft.terms() };
    const problems = findProblems(order, circumstances).map(
      ({ field, text }) => [field, this.texts[text] ?? text] as const,
    );
    this.wrongFields.set(new Map(problems));
    return problems.map(([, text]) => text);
  }

  /** To its confirmation. */
  complete(): void {
    setFields(this.draft.order, submissionOf(this.draft.order), { step: 'confirmation' });
  }

  /** Its limit may lie far from that. One at the market's price may still name the limit that it had before it was amended. */
  private purchasePriceOf(order: ReportedOrderEntity): number {
    const { exchangeCode, marketID } = this.draft.stock;
    const averagePrice = toNumber(this.averagePrices.of(order));
    if (!averagePrice) return hasPrice(order.orderType) ? toNumber(order.orderPrice) : 0;
    return this.tradeHelperService.formatPriceToNearestTick(exchangeCode, marketID, averagePrice);
  }

  private quantityIn(account: string, source: ProtectedSource): number {
    const isBoughtThere = !(source instanceof HoldingEntity) && account === source.securityAccountNumber;
    return isBoughtThere ? (source.filledQty ?? 0) : freeQuantity(this.draft.holding);
  }

  private setQuantity(quantity: number): void {
    this.draft.order.orderQuantity = this.amounts.orderable(Math.max(quantity, 0));
    this.settle();
  }

  private settle(): void {
    this.amounts.setFractionalOrderType();
    this.amounts.settle();
    this.wrongFields.set(new Map());
    this.charges.renew();
  }
}
