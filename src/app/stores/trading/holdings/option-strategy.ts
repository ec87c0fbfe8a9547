import { HoldingType } from '@protocol/codes/accounts';
import {
  COVERED_CALL,
  ContractCode,
  OptionStrategyType,
  OptionType,
  hasTwoLegs,
  readContractCode,
} from '@protocol/codes/options';
import { HoldingFields } from './holding-fields';

const NO_STRATEGY = 'NONE';

type OptionPosition = Pick<
  HoldingFields,
  'uniqueStrategyID' | 'optionStrategyType' | 'optionType' | 'holdingType' | 'isCoveredCallMaster'
>;

/** The strategy that an option position stands for; undefined for a position that is part of none. */
export function optionStrategyOf(position: OptionPosition): OptionStrategyType | undefined {
  const { uniqueStrategyID, optionStrategyType: known, optionType, isCoveredCallMaster } = position;
  const isNamed = !!uniqueStrategyID && uniqueStrategyID !== 'null';
  if (hasTwoLegs(known) || (!isNamed && (known || !optionType))) return known;
  const id = isNamed ? uniqueStrategyID : NO_STRATEGY; // a contract without an id is held all the same
  if (isCoveredCallMaster) return OptionStrategyType.CoveredCall; // its record is that of the shares
  const isShort = Number(position.holdingType) === Number(HoldingType.Short);
  const isCall = optionType === OptionType.Call;
  if (isShort && isCall && (id === NO_STRATEGY || id.includes(COVERED_CALL))) return OptionStrategyType.CoveredCall;
  if (isShort && !isCall && id === NO_STRATEGY) return OptionStrategyType.ShortPut;
  return isCall ? OptionStrategyType.LongCall : OptionStrategyType.LongPut;
}

/** The call that covers shares: the id is the code of its contract. */
export function coveringContract(strategyId: string | undefined): ContractCode | undefined {
  return strategyId?.endsWith(COVERED_CALL) ? readContractCode(strategyId.slice(0, -COVERED_CALL.length)) : undefined;
}

/** "YYYY-MM-DD", whatever a back end writes behind it. Where it tells no such day, the code of the contract does. */
export function lastDayOf({ expireDate, symbol }: Pick<HoldingFields, 'expireDate' | 'symbol'>): string | undefined {
  const [told] = /^\d{4}-\d\d-\d\d/.exec(expireDate ?? '') ?? [];
  return told ?? readContractCode(symbol)?.expiry.replace(/^(\d{4})(\d\d)/, '$1-$2-') ?? expireDate;
}
