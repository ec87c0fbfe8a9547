import { HoldingType } from '@protocol/codes/accounts';
import { COVERED_CALL, OptionStrategyType, OptionType, hasTwoLegs, readContractCode } from '@protocol/codes/options';
import { HoldingFields } from './holding-fields';

const NO_STRATEGY = 'NONE';

type OptionPosition = Pick<
  HoldingFields,
  'uniqueStrategyID' | 'optionStrategyType' | 'optionType' | 'holdingType' | 'isCoveredCallMaster'
>;

/** The strategy that an option position stands for; undefined for a position that is part of none. */
export function optionStrategyOf(position: OptionPosition): OptionStrategyType | undefined {
  const { uniqueStrategyID: id, optionStrategyType: known, optionType, isCoveredCallMaster } = position;
  if (!id || id === 'null' || hasTwoLegs(known)) return known;
  if (isCoveredCallMaster) return OptionStrategyType.CoveredCall; // its record is that of the shares
  const isShort = Number(position.holdingType) === Number(HoldingType.Short);
  const isCall = optionType === OptionType.Call;
  if (isShort && isCall && (id === NO_STRATEGY || id.includes(COVERED_CALL))) return OptionStrategyType.CoveredCall;
  if (isShort && !isCall && id === NO_STRATEGY) return OptionStrategyType.ShortPut;
  return isCall ? OptionStrategyType.LongCall : OptionStrategyType.LongPut;
}

/** The call that covers shares: the id is the code of its contract. */
export function coveredCallContract(strategyId: string | undefined): string | undefined {
  return strategyId?.endsWith(COVERED_CALL) ? strategyId.slice(0, -COVERED_CALL.length) : undefined;
}

export function coveredCallStrike(strategyId: string | undefined): string | undefined {
  return readContractCode(coveredCallContract(strategyId) ?? '')?.strike;
}
