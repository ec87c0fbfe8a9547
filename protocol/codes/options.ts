export enum OptionType {
  Call = 1,
  Put = 2,
}

export enum OptionStrategyType {
  LongCall = 1,
  LongPut = 2,
  LongStraddle = 3,
  LongStrangle = 4,
  ShortPut = 5,
  CoveredCall = 6,
}

/** A call and a put that are ordered and held together. */
export function hasTwoLegs(strategy: OptionStrategyType | null | undefined): boolean {
  return strategy === OptionStrategyType.LongStraddle || strategy === OptionStrategyType.LongStrangle;
}
