export enum ProfitLossFilter {
  All = 0,
  Profit = 1,
  Loss = 2,
}

export enum OrderOrExecution {
  Execution = 1,
  Order = 2,
}

export enum TradeReportFilterKind {
  All = 0,
  Exchange = 1,
  Symbol = 2,
}
