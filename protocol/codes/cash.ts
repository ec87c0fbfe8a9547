/** State of a deposit, withdrawal or transfer request. */
export enum TradeRequestStatus {
  PENDING = 0,
  VALIDATED = 1,
  LEVEL_1_APPROVED = 2,
  APPROVED = 3,
  REJECTED = 4,
  CANCELLED = 5,
}

/** How money comes to the brokerage, or leaves it. */
export enum PaymentMethod {
  Cheque = '0',
  Bank = '1',
  /** Deposits alone. */
  Cash = '2',
  /** Through the account that the customer has at the payment partner. */
  Partner = '3',
  /** Deposits alone. */
  Card = '4',
}

export enum CashTransferType {
  LocalToLocal = 1,
  LocalToGlobal = 2,
  GlobalToLocal = 3,
  GlobalToGlobal = 4,
}

/** Transfers that need a declaration. */
export enum CashTransferDeclarationType {
  All = 1,
  CrossCurrency = 2,
}

export enum RecurringPaymentFrequency {
  Weekly = 1,
  Two_Weeks = 2,
  Monthly = 3,
  Two_Months = 4,
  Quarterly = 5,
  Semi_Annual = 6,
}

export enum RecurringPaymentInstrument {
  COMMON_STOCK = 1,
  MUTUAL_FUNDS = 2,
}
