import { OptionStrategyType, strategyTerms } from '@protocol/codes/options';
import { OrderSides, isPurchase } from '@protocol/codes/orders';

export function openingSide(strategy: OptionStrategyType): OrderSides {
  return strategyTerms[strategy].isWritten ? OrderSides.ShortSell : OrderSides.Buy;
}

export function closingSideOf(strategy: OptionStrategyType): OrderSides {
  return strategyTerms[strategy].isWritten ? OrderSides.BuyToCover : OrderSides.Sell;
}

/** Who buys what he has written closes it, who sells it writes more. */
export function sideOnStrategy(strategy: OptionStrategyType, side: OrderSides): OrderSides {
  const sides = [openingSide(strategy), closingSideOf(strategy)];
  return sides.find(own => isPurchase(own) === isPurchase(side)) ?? side;
}

export interface OptionOrderConfig {
  readonly sideList: readonly OrderSides[];
  /** Undefined where the side that was asked for isn't possible: then the customer chooses. */
  readonly defside: OrderSides | undefined;
}

/** What is held can be closed; whoever opens a ticket for a side gets that one, or none. */
export function getOptionOrderConfig(
  strategy: OptionStrategyType,
  isHeld: boolean,
  wanted?: OrderSides,
): OptionOrderConfig {
  const [opening, closing] = [openingSide(strategy), closingSideOf(strategy)];
  const sideList = isHeld ? [opening, closing] : [opening];
  const defside = wanted ?? (isHeld ? closing : opening);
  return { sideList, defside: sideList.includes(defside) ? defside : undefined };
}
