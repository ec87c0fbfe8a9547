import { HoldingType } from '@protocol/codes/accounts';
import { OptionStrategyType, hasTwoLegs, strategyId, strategyTerms } from '@protocol/codes/options';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { HoldingEntity } from '../holdings/holding-entity';
import { freeQuantity, owedQuantity } from '../holdings/sellable-quantity';
import { sumOf, toNumber } from '../money/amounts';

export interface HeldStrategy {
  readonly strategy: OptionStrategyType;
  /** Code of the share. */
  readonly underlying: string;
  readonly contracts: readonly StockEntity[];
  /** Of the holding for which the ticket was opened. */
  readonly ownId?: string | null | undefined;
}

/**
 * Of each contract what a portfolio holds for the strategy. Only contracts that are held together are told apart by the
 * id of their strategy: that of a single one may be any, or none.
 */
export function heldContracts(
  holdings: readonly HoldingEntity[],
  { strategy, underlying, contracts, ownId }: HeldStrategy,
): readonly (HoldingEntity | undefined)[] {
  const codes = contracts.map(({ symbolCode }) => symbolCode);
  const id = hasTwoLegs(strategy) ? strategyId(strategy, underlying, codes) : undefined;
  const side = Number(strategyTerms[strategy].isWritten ? HoldingType.Short : HoldingType.Long);
  return contracts.map(({ exchangeCode, symbolCode }) => {
    const held = holdings.filter(
      ({ exchange, symbol, holdingType, optionStrategyType, uniqueStrategyID }) =>
        symbol === symbolCode &&
        exchange === exchangeCode &&
        Number(holdingType) === side &&
        (id === undefined ? !hasTwoLegs(optionStrategyType) : uniqueStrategyID === id),
    );
    return held.find(({ uniqueStrategyID }) => uniqueStrategyID === ownId) ?? held[0];
  });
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
  return { held: least(contractsOf), free: least(freeContracts) };
}

function contractsOf({ qty, pendingOptionExerciseContracts }: HoldingEntity): number {
  return sumOf([Math.abs(qty), -toNumber(pendingOptionExerciseContracts)]);
}

function freeContracts(holding: HoldingEntity): number {
  return holding.qty < 0 ? owedQuantity(holding) : freeQuantity(holding);
}
