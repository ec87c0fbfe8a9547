export enum OrderTicketType {
  oneStopTradeOrderTicket = 1,
  popUpOrderTicket = 2,
  miniOrderTicket = 3,
  mobileOrderTiket = 4,
}

/** From where a ticket was opened and what it is doing. */
export enum OrderTicketMode {
  normalMode = '1',
  amendOrderMode = '2',
  cancelOrderMode = '3',
  advancedOrderMode = '4',
  confirmationOrderMode = '5',
  advanceOrderConfirmationMode = '6',
  invokeFromPortfolioOrderMode = '7',
  oneStopTradeMode = '8',
  oneStopOrderConfirmationMode = '9',
  invokeWithoutSymbol = '10',
  invokeFromStore = '11',
  invokeFromWealthPortfolioOrderMode = '12',
  invokeFromWealthOrderListOrderMode = '13',
  invokeFromSignals = '14',
}

/** Where a ticket for options stands. */
export enum OptionOrderTicketMode {
  /** Within the page of the chain, which shows its contracts. */
  EmbeddedMode = 2,
}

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
}

/** What a ticket asks while it is filled in. */
export enum OrderDetailRequestKind {
  OrderCommision = 1,
  InitialMargin = 2,
  MarginableBuyingPower = 3,
  FractionalOrder = 4,
}

/** Lists that are filtered by the allowed currencies. */
export enum CurrencyRestrictionListType {
  PortfolioList = 0,
  CashAccountList = 1,
  CurrencyList = 2,
}

/** What tickets tell each other by `OrderTicketCommunication`. */
export enum OrderTicketCommunicationType {
  OrderSubmit = 'orderSubmit',
}

/** How a new order gets its quantity. A preference that nobody has set reads as 0, so no member is 0. */
export enum OrderQuantityOption {
  AllHoldings = 1,
  SameAsBuyRule = 2,
  DefinedValue = 3,
  DefinedQuantity = 4,
}

/** How a new order gets its first price. */
export enum OrderPriceOption {
  BestAsk = 'bestAsk',
  BestBid = 'bestBid',
  MidPrice = 'midPrice',
  Empty = 'empty',
}
