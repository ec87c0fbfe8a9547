import { hasTwoLegs } from '@protocol/codes/options';
import { OrderSides, OrderStatus, isPurchase } from '@protocol/codes/orders';
import { watchFields } from '@app/core/live/watched-fields';
import { chosenTerms } from '@app/core/trade/order-terms';
import { populateOrder } from '@app/core/trade/request-populater/trade-request-populater';
import { TradeRequestModel } from '@app/core/trade/trade-request-model';
import { BaseTradeEntity } from '../base-trade-entity';
import { sumOf, toNumber } from '../money/amounts';
import { OrderFields, editedOrderFields, reportedOrderFields } from './order-fields';
import { estimatedStopText } from './trailing-stop';

const OrderEntityBase = BaseTradeEntity as new () => BaseTradeEntity & OrderFields;

/**
 * An order as the screens edit it and as the back end reports it. Each write of a field redraws the templates that have
 * read the order.
 */
export class OrderEntity extends OrderEntityBase {
  /** Takes over every field of a record or of another order; what that lacks keeps its start value. */
  constructor(values?: object) {
    super();
    watchFields(this, { ...editedOrderFields(), ...reportedOrderFields() });
    Object.assign(this, values);
  }

  /** The value with the charges: what a purchase costs, or a sale brings. */
  get netOrdVal(): number {
    const value = toNumber(this.orderVal);
    const charges = [this.commission, this.vat, this.stampDuty].map(toNumber);
    if (!this.isBuying) return sumOf([value, ...charges.map(charge => -charge)]);
    return sumOf([value, ...charges, value > 0 ? toNumber(this.fixedBlockLimit) : 0]);
  }

  /** How the order list names the option strategy that the order belongs to. */
  get uniqueStrategyID(): string | undefined {
    const { strategyId, optionStrategy } = this;
    if (!strategyId || strategyId === 'NONE') return this.clientOrderId;
    return hasTwoLegs(optionStrategy) ? `${this.isBuying ? 'BUY' : 'SELL'} ${strategyId}` : undefined;
  }

  set uniqueStrategyID(strategyId: string | null | undefined) {
    this.strategyId = strategyId;
  }

  get formatedTrailStopEstimatedPrice(): string {
    return estimatedStopText(this, this.stockEntity?.decimalPlaces ?? 0);
  }

  /** Checked and on its way: only a step may change it until it is back in its form. */
  get isOrderSubmitted(): boolean {
    return this.step !== 'form';
  }

  /** A step stands in place of the form. */
  get isConfirmationMode(): boolean {
    return this.step !== 'form' && this.step !== 'checked';
  }

  /** An order of the same kind with the same fields. */
  copy(): this {
    return new (this.constructor as new (values: object) => this)(this);
  }

  /** What leaves when the order is sent; nothing while it must not leave. */
  toMessage(): TradeRequestModel | undefined {
    return populateOrder({}, this);
  }

  /** Two orders with the same key are the same order given twice. */
  generateKey(): string {
    return JSON.stringify(chosenTerms(this.toMessage() ?? {}));
  }

  protected get isBuying(): boolean {
    return isPurchase(this.side);
  }

  /** Makes room for a new order; whose ticket it is and what the ticket is doing stay. */
  clearEntity(): void {
    Object.assign(this, clearedFields());
  }
}

const KEPT_FIELDS: ReadonlySet<string> = new Set<keyof OrderFields>([
  'isBracketOrderSelected',
  'orderTicketType',
  'orderOperationModes',
  'positionId',
  'investmentRequestType',
]);

function clearedFields(): object {
  const startValues = Object.entries({ ...editedOrderFields(), ...reportedOrderFields() });
  return {
    ...Object.fromEntries(startValues.filter(([name]) => !KEPT_FIELDS.has(name))),
    side: OrderSides.Default,
    orderType: null,
    tifType: null,
    orderQuantity: 0,
    orderPrice: 0,
    orderVal: 0,
    condOrderValue: null,
    condOrderExpDate: null,
    goodTillDateExpDate: null,
    orderStatus: OrderStatus.NONE,
    fixedBlockLimit: 0,
    strategyId: null,
  };
}
