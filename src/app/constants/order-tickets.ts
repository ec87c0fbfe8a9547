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
