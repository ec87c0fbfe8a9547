import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { watchFields } from '@app/core/live/watched-fields';
import { populateOptionOrder } from '@app/core/trade/request-populater/trade-request-populater';
import { TradeRequestModel } from '@app/core/trade/trade-request-model';
import { OptionTerm } from '../../market-data/options/option-chain';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { OrderEntity } from './order-entity';

/** Call, put and underlying of one strike. */
export interface OptionChainRow {
  callObject: StockEntity;
  putObject: StockEntity;
  baseObject: StockEntity;
}

/** One contract of an order, or the shares behind it. */
export interface OptionOrderLegEntity {
  readonly stockEntity: StockEntity;
  readonly orderSide?: OrderSides | undefined;
  /** Undefined for shares. */
  readonly optionType?: OptionType;
  /** The shares behind a covered call: part of the strategy, but never ordered with it. */
  readonly isUnderlineStock?: boolean;
}

/** Says what is checked before the order may be confirmed. */
export enum OptionOrderValidationMode {
  Default = 0,
  SingleLegValidation = 1,
  CoveredCallValidation = 2,
}

function optionOrderFields() {
  return {
    optionType: undefined as OptionType | undefined,
    optionEntity: undefined as OptionChainRow | undefined,
    selectedExpDate: undefined as string | undefined,
    selectedTerm: undefined as OptionTerm | undefined,
    selectedStrategy: undefined as OptionStrategyType | undefined,
    legsList: [] as readonly OptionOrderLegEntity[],
    /** Contracts held, without those that are about to be exercised. */
    positions: 0,
    validationMode: OptionOrderValidationMode.Default,
    ask: 0,
    bid: 0,
  };
}

const OptionOrderEntityBase = OrderEntity as new (
  values?: object,
) => OrderEntity & ReturnType<typeof optionOrderFields>;

/** An order for option contracts: one leg, or a strategy of several. */
export class OptionOrderEntity extends OptionOrderEntityBase {
  constructor(values?: object) {
    super(values);
    watchFields(this, optionOrderFields());
    Object.assign(this, values);
  }

  /** Of the strategy as a whole: all its contracts are bought, or all are sold. */
  get orderSide(): OrderSides | undefined {
    return this.side;
  }

  set orderSide(side: OrderSides | undefined) {
    this.side = side;
  }

  override clearEntity(): void {
    super.clearEntity();
    Object.assign(this, optionOrderFields());
  }

  override toMessage(): TradeRequestModel | undefined {
    return populateOptionOrder({}, this);
  }
}
