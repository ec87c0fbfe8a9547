import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';

export interface StrategyTerms {
  /** In the order in which they are ordered. */
  readonly contracts: readonly OptionType[];
  /** The customer takes the money and has the duty. */
  readonly isWritten: boolean;
}

const { Call, Put } = OptionType;

const terms: Readonly<Record<OptionStrategyType, StrategyTerms>> = {
  [OptionStrategyType.LongCall]: { contracts: [Call], isWritten: false },
  [OptionStrategyType.LongPut]: { contracts: [Put], isWritten: false },
  [OptionStrategyType.LongStraddle]: { contracts: [Call, Put], isWritten: false },
  [OptionStrategyType.LongStrangle]: { contracts: [Put, Call], isWritten: false },
  [OptionStrategyType.ShortPut]: { contracts: [Put], isWritten: true },
  [OptionStrategyType.CoveredCall]: { contracts: [Call], isWritten: true },
};

export function strategyTerms(strategy: OptionStrategyType): StrategyTerms {
  return terms[strategy];
}

export function openingSide(strategy: OptionStrategyType): OrderSides {
  return terms[strategy].isWritten ? OrderSides.ShortSell : OrderSides.Buy;
}

export function closingSideOf(strategy: OptionStrategyType): OrderSides {
  return terms[strategy].isWritten ? OrderSides.BuyToCover : OrderSides.Sell;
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
