import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { HoldingEntity } from '../holdings/holding-entity';
import { OptionOrderEntity } from '../orders/option-order-entity';

/** What a screen knows of an order for options before its ticket opens, beside the contract. */
export interface OptionTicketOrder {
  readonly orderSide?: OrderSides | undefined;
  /** Without it the one that buys the contract alone. */
  readonly selectedStrategy?: OptionStrategyType | undefined;
  /** Of a strategy with several contracts: it names their strikes. */
  readonly strategyId?: string | null | undefined;
  readonly securityAccountNumber?: string | undefined;
  /** Stands in the market and is to be changed. */
  readonly amended?: OptionOrderEntity | undefined;
}

/** The contract by which the strategy of a holding is closed. The row of a whole covered call is that of its shares. */
export function contractToClose(holding: HoldingEntity, held: readonly HoldingEntity[]): HoldingEntity | undefined {
  if (!holding.isCoveredCallMaster) return holding;
  const { securityAccountNumber, uniqueStrategyID } = holding;
  return held.find(
    other =>
      !other.isCoveredCallMaster &&
      other.optionType !== undefined &&
      other.uniqueStrategyID === uniqueStrategyID &&
      other.securityAccountNumber === securityAccountNumber,
  );
}
