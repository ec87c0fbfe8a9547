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
