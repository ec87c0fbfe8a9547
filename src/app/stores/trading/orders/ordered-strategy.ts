import { OptionStrategyType, OptionType, readContractCode } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { OrderEntity } from './order-entity';

const { CoveredCall, LongCall, LongPut, ShortPut } = OptionStrategyType;

/** What an order for a single contract makes that is told like one for a share; nothing where it is for no contract. */
export function orderedStrategy({
  side,
  symbolCode,
}: Partial<Pick<OrderEntity, 'side' | 'symbolCode'>>): OptionStrategyType | undefined {
  const { optionType } = readContractCode(symbolCode ?? '') ?? {};
  const isWritten = side === OrderSides.ShortSell || side === OrderSides.BuyToCover;
  if (optionType === OptionType.Call) return isWritten ? CoveredCall : LongCall;
  return optionType && (isWritten ? ShortPut : LongPut);
}
