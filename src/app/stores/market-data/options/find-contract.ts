/*
 * Looks up one contract by exchange and symbol in the data of a single expiry. A match comes back
 * with its row, its term, and the side and long strategy that follow from it.
 */
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { OptionChainRowEntity } from '../quotes/option-chain-row-entity';
import { StockEntity } from '../quotes/stock-entity';
import { OptionExpiryData, OptionTerm } from './option-chain';

/** Where a contract stands in the chain of its underlying. */
export interface FoundContract {
  readonly stockEntity: StockEntity;
  readonly optionType: OptionType;
  readonly optionEntity: OptionChainRowEntity;
  readonly selectedStrategy: OptionStrategyType;
  readonly selectedTerm: OptionTerm;
}

/**
 * Both codes have to match. A contract of another expiry gives undefined, so the caller picks the
 * expiry first.
 */
export function findContract(
  expiry: OptionExpiryData,
  { exchangeCode, symbolCode }: Pick<StockEntity, 'exchangeCode' | 'symbolCode'>,
): FoundContract | undefined {
  const isWanted = (contract: StockEntity) =>
    contract.symbolCode === symbolCode && contract.exchangeCode === exchangeCode;
  // Weekly series are searched before monthly ones, and a term without data counts as having no
  // rows.
  for (const selectedTerm of [OptionTerm.Weekly, OptionTerm.Monthly]) {
    const rows = Object.values(expiry[selectedTerm] ?? {}).flatMap(({ optionData }) => optionData);
    const optionEntity = rows.find(({ callObject, putObject }) => isWanted(callObject) || isWanted(putObject));
    if (!optionEntity) continue;
    const { callObject, putObject } = optionEntity;
    // The row matched on either side, so what is not the call must be the put.
    return isWanted(callObject)
      ? { ...of(callObject, OptionType.Call, OptionStrategyType.LongCall), optionEntity, selectedTerm }
      : { ...of(putObject, OptionType.Put, OptionStrategyType.LongPut), optionEntity, selectedTerm };
  }
  return undefined;
}

function of(stockEntity: StockEntity, optionType: OptionType, selectedStrategy: OptionStrategyType) {
  return { stockEntity, optionType, selectedStrategy };
}
