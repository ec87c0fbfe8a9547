import { Directive, inject } from '@angular/core';
import { Subscription, filter, merge, take } from 'rxjs';
import { HoldingType } from '@protocol/codes/accounts';
import { ConditionOperator, ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { OrderSides, isPurchase, isSale } from '@protocol/codes/orders';
import { OrderPriceOption, OrderQuantityOption, OrderTicketMode } from '@app/constants/order-tickets';
import { PriceStreamingResponseHandler } from '@app/stores/market-data/response-handler/price-streaming-response-handler';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { toNumber } from '@app/stores/trading/money/amounts';
import { NO_VALUE_TEXT } from '@app/stores/trading/orders/order-fields';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { isInStep } from './order-steps';
import { freeQuantity } from './ticket-order';
import { OrderProblem, chosenPrice, findProblems } from './ticket-rules';
import { TicketSessions } from './ticket-sessions';
import { readTypedNumber } from './typed-number';

/** What all screens share that edit or show one order. They work on the entity which the registry keeps for them. */
@Directive()
export abstract class OrderTicketBase extends TicketSessions {
  /** What keeps the order from being sent, after the last attempt. */
  errorMessages: readonly string[] = [];

  protected readonly orderSubmissions = inject(OrderSubmissions);
  protected readonly priceStreamingResponseHandler = inject(PriceStreamingResponseHandler);
  protected stockSnapshotSubscription: Subscription | undefined;

  protected override onInit(): void {
    this.initOrder();
  }

  protected override onDestroy(): void {
    this.stockSnapshotSubscription?.unsubscribe();
  }

  /** Makes room for a new order in the symbol. */
  createNewOrder(symbol: { readonly exchangeCode: string; readonly symbolCode: string }, side: OrderSides): void {
    const { exchangeCode, symbolCode } = symbol;
    this.clearFees();
    this.orderEntity.clearEntity();
    this.orderQtyValChanged = false;
    Object.assign(this.orderEntity, { exchangeCode, symbolCode, side, isPriceDirty: false, isOrderSubmitted: false });
  }

  /** Resolves with what became of the order; the customer has been told by then. Nothing: he has left. */
  submitOrder(passwordHash?: string): Promise<OrderOutcome | undefined> {
    return this.orderSubmissions.send(this.orderEntity, passwordHash);
  }

  validateOrder(): readonly string[] {
    this.errorMessages = this.findProblems().map(({ text }) => this.texts[text] ?? text);
    return this.errorMessages;
  }

  onOrderQuantityChange(text: string, isTyped = false): void {
    const order = this.orderEntity;
    const quantity = text.trim() === '' ? undefined : (readTypedNumber(text) ?? NaN);
    this.setFractionalOrderType(quantity);
    this.orderQtyValChanged = true;
    order.orderQuantity = quantity;
    order.displayOrderQuantity = quantity === undefined ? '' : String(quantity);
    this.workOut(isTyped);
  }

  /** What is no number above zero stays as it was typed: the check before the submission names it. */
  onOrderPriceChange(text: string, isTyped = false): void {
    const order = this.orderEntity;
    order.isPriceDirty = isTyped;
    const price = readTypedNumber(text);
    order.orderPrice = price === undefined || price === 0 ? text : price;
    this.clearFees();
    this.validateOrderQuantityValueProperties(true);
    this.onOrderPriceQntyChange(isTyped);
  }

  /** Fills price and quantity anew for the side, unless they are to be kept. */
  onOrderSideChange(side: OrderSides | undefined = this.orderEntity.side, keepValues = false): void {
    const order = this.orderEntity;
    order.side = side;
    this.clearFees();
    if (!keepValues) {
      order.orderPrice = this.isMarketOrder ? NO_VALUE_TEXT : this.getStockPrice();
      order.orderQuantity = this.getStockQuantity();
      order.isPriceDirty = false;
      this.orderQtyValChanged = false;
    }
    if (order.isFractionalTrading) order.byOrderQuantity = !isPurchase(side);
    this.validateOrderQuantityValueProperties(keepValues);
    this.onOrderPriceQntyChange();
    const isFromSignals = order.orderOperationModes === OrderTicketMode.invokeFromSignals;
    if (side !== OrderSides.Buy && !isFromSignals) this.clearBracketOrderProperties();
    order.indicativeRate = this.getIndicativeRate();
  }

  /** Finds what the portfolio holds of the symbol; a sale then offers all of it. */
  updateSelectedHolding(keepQuantity = false, isManaged = false): HoldingEntity | undefined {
    const order = this.orderEntity;
    const { side, securityAccountNumber, investmentId, exchangeCode, symbolCode } = order;
    const isLong = side === OrderSides.Buy || side === OrderSides.Sell;
    const holding = isManaged
      ? this.wealthPortfolioDataStore.getWealthPortfolioHoldingEntity(
          securityAccountNumber,
          investmentId,
          exchangeCode,
          symbolCode,
        )
      : this.holdingOf(isLong ? HoldingType.Long : HoldingType.Short);
    order.holdingEntity = holding ?? null;
    if (!order.isAmendOrder && !keepQuantity && isSale(side)) {
      order.orderQuantity = holding ? Math.abs(freeQuantity(holding)) : 0;
      this.clearFees();
      this.validateOrderQuantityValueProperties();
      this.onOrderPriceQntyChange();
    }
    return holding;
  }

  isFractionalTradingEnableForSymbol(): void {
    const { exchangeCode, securityAccountNumber, isAmendOrder, orderQuantity } = this.orderEntity;
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    const { isFractionalTradeEnabled } = exchange.getFractionalTradeEnabledDataForPortfolio(securityAccountNumber);
    this.isFractionalTradingEnableForExchange = isFractionalTradeEnabled && !isAmendOrder;
    const isByValue = this.quantityOption === Number(OrderQuantityOption.DefinedValue);
    if (isByValue && !this.orderEntity.isAdvancedOrderMode) {
      this.onFractionalTradingEnabled(this.isFractionalTradingEnableForExchange);
    }
    this.setFractionalOrderType(orderQuantity);
    this.validateOrderQuantityValueProperties(isAmendOrder);
  }

  onConditionalOrderTypeChange(): void {
    const order = this.orderEntity;
    const { condOrderField, condOrderOpperator, condOrderValue } = order;
    const isDefined =
      condOrderField !== ConditionalOrderFields.None &&
      condOrderOpperator !== ConditionOperator.None &&
      (condOrderValue ?? undefined) !== undefined;
    if (isDefined && !order.isConditionDefined) this.showSnackBar(this.texts.ADV_ORDER_VALIDATION_MSG, 'snack-info');
    order.isConditionDefined = isDefined;
  }

  /** Undefined when the customer has chosen none of the options. */
  setInitialOrderPrice(option: OrderPriceOption | string): string | undefined {
    return chosenPrice(option as OrderPriceOption, this.stock);
  }

  /**
   * Fills what the user has not touched once the prices of the symbol come. The store may hold those of an earlier hour,
   * so that also a later full set of them counts.
   */
  subscribeSymbolSnap(): void {
    this.stockSnapshotSubscription?.unsubscribe();
    const { exchangeCode, symbolCode } = this.orderEntity;
    const renewed = this.priceStreamingResponseHandler.getSymolSnapshotStream().pipe(
      filter(quote => quote['exchangeCode'] === exchangeCode && quote['symbolCode'] === symbolCode),
      filter(quote => !!quote['isSnapshotFrame']),
      take(1),
    );
    this.stockSnapshotSubscription = merge(this.stock.getSnapshotFrameObserver(), renewed).subscribe(() => {
      const order = this.orderEntity;
      if (order.exchangeCode === exchangeCode && order.symbolCode === symbolCode) this.fillUntouched();
    });
  }

  protected fillUntouched(): void {
    const order = this.orderEntity;
    if (isInStep(order) || order.isAmendOrder) return;
    if (!order.isPriceDirty && !this.isMarketOrder) this.populatePrice();
    if (!this.orderQtyValChanged && order.byOrderQuantity) this.populateQuantity();
    this.workOut();
  }

  /** Works out quantity or amount anew, and what follows from them. */
  protected workOut(isTyped = false): void {
    this.clearFees();
    this.updateQtyValueField();
    this.onOrderPriceQntyChange(isTyped);
  }

  protected findProblems(): readonly OrderProblem[] {
    const isTradable = !!this.orderEntity.symbolCode && this.tradeHelperService.isTradeEnabledStock(this.stock);
    return findProblems(this.orderEntity, { isTradable, quantityDecimals: this.getOrderQtyDecimals() });
  }

  protected onFractionalTradingEnabled(isEnabled: boolean, _keepValues = false): void {
    this.orderEntity.isFractionalTrading = isEnabled;
  }

  /** Follows every change of price, quantity, side or holding. */
  protected onOrderPriceQntyChange(_isTyped = false): void {
    this.updateOrderValue();
    this.requestInitialMargin();
  }

  protected clearBracketOrderProperties(): void {
    Object.assign(this.orderEntity, { isBracketOrderSelected: false, takeProfitVal: null, stopLossVal: null });
  }

  updateTakeProfitStopLossValues(): void {
    if (!(toNumber(this.orderEntity.orderPrice) > 0)) return;
    this.tradeHelperService.setTakeProfitValue(this.orderEntity);
    this.tradeHelperService.setStopLossValue(this.orderEntity);
  }
}

/** For components that are built by the framework. */
@Directive()
export abstract class OrderTicketBaseDirective extends OrderTicketBase {}
