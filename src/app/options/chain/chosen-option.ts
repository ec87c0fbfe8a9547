import { OptionStrategyType, OptionType, hasTwoLegs, strategyId, strategyTerms } from '@protocol/codes/options';
import { contractOf } from '@app/stores/market-data/options/chain-strikes';
import { FoundContract, findContract } from '@app/stores/market-data/options/find-contract';
import { OptionExpiryData } from '@app/stores/market-data/options/option-chain';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { openingSide } from '@app/stores/trading/options/strategy-terms';
import { ClickedCell } from './option-chain-grid.component';

/** What a ticket opens with. */
export interface ChosenOption {
  readonly contract: FoundContract;
  readonly optionOrder: OptionTicketOrder;
}

/** Where calls and puts stand side by side, the side that was clicked decides; the strikes between them belong to neither. */
export function strategyOfCell(chosen: OptionStrategyType, { column }: ClickedCell): OptionStrategyType | undefined {
  if (hasTwoLegs(chosen) || strategyTerms[chosen].isWritten) return chosen;
  if (column === 'callObject.strikePrice') return undefined;
  return column.startsWith('callObject') ? OptionStrategyType.LongCall : OptionStrategyType.LongPut;
}

/** Undefined where the strike has no such contract. */
export function chooseOption(
  expiry: OptionExpiryData | undefined,
  row: OptionChainRowEntity,
  strategy: OptionStrategyType,
): ChosenOption | undefined {
  const contracts = strategyTerms[strategy].contracts.map((type: OptionType) => contractOf(row, type));
  const [first] = contracts;
  if (!expiry || !first || !contracts.every(({ symbolCode }) => isKnownText(symbolCode))) return undefined;
  const contract = findContract(expiry, first);
  const codes = contracts.map(({ symbolCode }) => symbolCode);
  const id = hasTwoLegs(strategy) ? strategyId(strategy, row.baseObject.symbolCode, codes) : undefined;
  const optionOrder = { orderSide: openingSide(strategy), selectedStrategy: strategy, strategyId: id };
  return contract && { contract, optionOrder };
}
