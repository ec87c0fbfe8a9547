import { HoldingType } from '@protocol/codes/accounts';
import { OptionStrategyType, strategyId, strategyTerms } from '@protocol/codes/options';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { HoldingEntity } from '../holdings/holding-entity';
import { sumOf, toNumber } from '../money/amounts';
import { holdingKey } from '../portfolio/holding-key';

/** Under which keys a portfolio holds the contracts of a strategy. */
export function positionKeys(
  strategy: OptionStrategyType,
  underlying: string,
  contracts: readonly StockEntity[],
): readonly string[] {
  const codes = contracts.map(({ symbolCode }) => symbolCode);
  const uniqueStrategyID = strategyId(strategy, underlying, codes);
  const holdingType = strategyTerms[strategy].isWritten ? HoldingType.Short : HoldingType.Long;
  return contracts.map(({ exchangeCode: exchange, symbolCode: symbol }) =>
    holdingKey({ exchange, symbol, holdingType, uniqueStrategyID }, false),
  );
}

/** What is held of the strategy as a whole; half a strategy is none. */
export interface StrategyPosition {
  /** Contracts, without those that are about to be exercised. */
  readonly held: number;
  /** Of these, what no other order closes already. */
  readonly free: number;
}

/** Of each contract one holding, or none where the portfolio lacks it. */
export function strategyPosition(holdings: readonly (HoldingEntity | undefined)[]): StrategyPosition {
  const least = (count: (holding: HoldingEntity) => number) =>
    holdings.length ? Math.max(0, Math.min(...holdings.map(holding => (holding ? count(holding) : 0)))) : 0;
  return { held: least(heldContracts), free: least(freeContracts) };
}

function heldContracts({ qty, pendingOptionExerciseContracts }: HoldingEntity): number {
  return sumOf([Math.abs(qty), -toNumber(pendingOptionExerciseContracts)]);
}

function freeContracts(holding: HoldingEntity): number {
  const { qty, availableQtyForSell, buyPending } = holding;
  return qty < 0
    ? sumOf([Math.abs(qty), -toNumber(buyPending)])
    : Math.min(availableQtyForSell, heldContracts(holding));
}
