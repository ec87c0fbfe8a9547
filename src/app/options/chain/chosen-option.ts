import { OptionStrategyType, hasTwoLegs, strategyId, strategyTerms } from '@protocol/codes/options';
import { FoundContract, findContract } from '@app/stores/market-data/options/find-contract';
import { OptionExpiryData } from '@app/stores/market-data/options/option-chain';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { contractsIn } from '@app/stores/trading/options/strategy-legs';
import { openingSide } from '@app/stores/trading/options/strategy-terms';
import { ChosenRow } from './contract-menu';

/** What a ticket opens with. */
export interface ChosenOption {
  readonly contract: FoundContract;
  readonly optionOrder: OptionTicketOrder;
}

/** Where calls and puts stand side by side, the side that was clicked decides; the strikes between them belong to neither. */
export function strategyOfCell(chosen: OptionStrategyType, column: string): OptionStrategyType | undefined {
  if (hasTwoLegs(chosen) || strategyTerms[chosen].isWritten) return chosen;
  if (column === 'callObject.strikePrice') return undefined;
  return column.startsWith('callObject') ? OptionStrategyType.LongCall : OptionStrategyType.LongPut;
}

export function chooseOption(
  expiry: OptionExpiryData | undefined,
  { row, strategy }: ChosenRow,
): ChosenOption | undefined {
  const contracts = contractsIn(row, strategy);
  const contract = expiry && contracts[0] && findContract(expiry, contracts[0]);
  const codes = contracts.map(({ symbolCode }) => symbolCode);
  const id = hasTwoLegs(strategy) ? strategyId(strategy, row.baseObject.symbolCode, codes) : undefined;
  const optionOrder = { orderSide: openingSide(strategy), selectedStrategy: strategy, strategyId: id };
  return contract && { contract, optionOrder };
}
