export enum OptionOrderSubmissionType {
  orderSubmit = 1,
  cancelOrder = 2,
  amendOrder = 3,
  conditionalOptionOrder = 4,
}

/** Decides which order message is built. */
export enum OrderSubmissionType {
  NormalOrder = 1,
  ConditionalOrder = 2,
  CFDOrder = 3,
  ForexOrder = 4,
  FuturesOrder = 5,
  SpotOrder = 6,
  CryptoOrder = 7,
  FixedIncomeOrder = 8,
  AmendOrder = 9,
  AmendCFDOrder = 10,
  AmendForexOrder = 11,
  AmendFuturesOrder = 12,
  AmendSpotOrder = 13,
  AmendFixedIncomeOrder = 14,
  AmendCryptoOrder = 15,
  CancelOrder = 16,
  CancelCFDOrder = 17,
  CancelForexOrder = 18,
  CancelFuturesOrder = 19,
  CancelSpotOrder = 20,
  CancelFixedIncomeOrder = 21,
  CancelCryptoOrder = 22,
  NewFundOrder = 23,
  TopUpFundOrder = 24,
  RedeemFundOrder = 25,
  CancelFundOrder = 26,
  NewInvestmentOrder = 27,
  TopUpInvestmentOrder = 28,
  RedeemInvestmentOrder = 29,
  TreasuryBillOrder = 30,
  CancelTreasuryBillOrder = 31,
  OptionExercise = 32,
  CoveredCall = 33,
}

/** What a ticket asks while it is filled in. */
export enum OrderDetailRequestKind {
  OrderCommision = 1,
  InitialMargin = 2,
  MarginableBuyingPower = 3,
  FractionalOrder = 4,
}
