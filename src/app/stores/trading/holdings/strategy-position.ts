import { HoldingType } from '@protocol/codes/accounts';
import { OptionStrategyType, hasTwoLegs, readStrategyId, strategyTerms } from '@protocol/codes/options';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { HoldingEntity } from './holding-entity';
import { freeQuantity, owedQuantity } from './sellable-quantity';
import { sumOf, toNumber } from '../money/amounts';

export interface HeldStrategy {
  readonly strategy: OptionStrategyType;
  readonly contracts: readonly StockEntity[];
  /** Of the holding for which the ticket was opened. */
  readonly ownId?: string | null | undefined;
}

/**
 * Of each contract what a portfolio holds for the strategy. Contracts that are held together share an id, in whatever form
 * the back end writes it: that of a single one may be any, or none.
 */
export function heldContracts(
  holdings: readonly HoldingEntity[],
  { strategy, contracts, ownId }: HeldStrategy,
): readonly (HoldingEntity | undefined)[] {
  const side = Number(strategyTerms[strategy].isWritten ? HoldingType.Short : HoldingType.Long);
  const isOfKind = (holding: HoldingEntity) =>
    Number(holding.holdingType) === side && isHeldTogether(holding) === hasTwoLegs(strategy);
  const legs = contracts.map(({ exchangeCode, symbolCode }) =>
    holdings.filter(holding => holding.symbol === symbolCode && holding.exchange === exchangeCode && isOfKind(holding)),
  );
  const isWhole = ({ uniqueStrategyID: id }: HoldingEntity) => legs.every(held => held.some(isOf(id)));
  const whole = legs[0]?.filter(isWhole) ?? [];
  const chosen = whole.find(isOf(ownId)) ?? whole[0];
  return legs.map(held => chosen && held.find(isOf(chosen.uniqueStrategyID)));
}

/** Also where only the id tells it. */
function isHeldTogether({ optionStrategyType, uniqueStrategyID }: HoldingEntity): boolean {
  return hasTwoLegs(optionStrategyType) || readStrategyId(uniqueStrategyID) !== undefined;
}

/** Holdings under the id of a strategy. */
export function isOf(id: string | null | undefined) {
  return ({ uniqueStrategyID }: HoldingEntity) => uniqueStrategyID === id;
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
