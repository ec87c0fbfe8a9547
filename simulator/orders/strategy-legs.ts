import { OptionStrategyType, OptionType, readContractCode, strategyTerms } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import type { Leg, Ticket } from './order';

const NO_STRATEGY = 'These contracts do not make this strategy';

/** Says why contracts that are ordered together must be refused. */
export function reasonAgainstLegs({ key, side, optionStrategy, legs = [{ key, side }] }: Ticket): string | undefined {
  const { contracts, isWritten } = strategyTerms[optionStrategy as OptionStrategyType] ?? { contracts: [] };
  const codes = legs.flatMap(leg => readContractCode(codeOf(leg)) ?? []);
  const strike = (type: OptionType) => Number(codes.find(({ optionType }) => optionType === type)?.strike);
  const isOne = (values: readonly string[]) => new Set(values).size === 1;
  const sides: readonly string[] = isWritten
    ? [OrderSides.ShortSell, OrderSides.BuyToCover]
    : [OrderSides.Buy, OrderSides.Sell];
  const isRight =
    codes.length === contracts.length &&
    contracts.every(type => codes.some(({ optionType }) => optionType === type)) &&
    isOne(codes.map(({ root, expiry }) => `${root} ${expiry}`)) &&
    isOne(legs.map(({ side }) => side)) &&
    legs.every(({ side }) => sides.includes(side)) &&
    (optionStrategy === Number(OptionStrategyType.LongStrangle)
      ? strike(OptionType.Put) < strike(OptionType.Call)
      : isOne(codes.map(code => code.strike)));
  return isRight ? undefined : NO_STRATEGY;
}

function codeOf({ key }: Leg): string {
  return key.slice(key.indexOf('~') + 1);
}
