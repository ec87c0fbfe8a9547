export enum OrderConditionType {
  NONE = 0,
  STOP_LOSS = 1,
  NORMAL2 = 2,
  BRACKET = 3,
  STOP_ORDER = 4,
  ADVANCED = 5,
}

/** The price that a conditional order watches. */
export enum ConditionalOrderFields {
  /** The order has no condition. */
  None = 0,
  Last = 1,
  Bid = 2,
  Ask = 3,
  Min = 4,
  Max = 5,
}

export enum ConditionOperator {
  None = -1,
  Equal = 0,
  GreatOrEqual = 1,
  LessOrEqual = 2,
}

export enum ConditionalOrderCategory {
  Default = 1,
}

export enum StopPriceType {
  Normal = 1,
  Bracket = 2,
}

export enum TrailType {
  ByPercent = 1,
  ByCurrency = 2,
}
