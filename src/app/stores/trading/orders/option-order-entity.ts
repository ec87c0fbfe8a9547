import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { generateKeyWithPipe } from '@app/core/formatting/keys';
import { watchFields } from '@app/core/live/watched-fields';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { OrderEntity } from './order-entity';
import { orderKeyParts } from './order-key-parts';

/** Call, put and underlying of one strike. */
export interface OptionChainRow {
  callObject: StockEntity;
  putObject: StockEntity;
  baseObject: StockEntity;
}

/** What an order message needs of a leg. */
export interface OptionOrderLeg {
  stockEntity: StockEntity;
  orderSide?: OrderSides;
  /** The shares behind a covered call: part of the strategy, but never ordered with it. */
  isUnderlineStock?: boolean;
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
    selectedTerm: undefined as string | undefined,
    selectedStrategy: undefined as OptionStrategyType | undefined,
    legsList: [] as readonly OptionOrderLeg[],
    /** Of the strategy as a whole. */
    orderSide: undefined as OrderSides | undefined,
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

  /** Two orders with the same key are the same order sent twice. */
  generateKey(): string {
    const legs = this.legsList.map(leg => leg.stockEntity.exgStock).join(',');
    const { selectedStrategy, orderSide, orderQuantity } = this;
    return generateKeyWithPipe(...orderKeyParts(this), legs, selectedStrategy, orderSide, orderQuantity);
  }
}
