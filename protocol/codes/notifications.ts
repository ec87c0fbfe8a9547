/** What customers can be told of besides the screen that shows it; preferences name the kinds by these texts. */
export enum NotificationKind {
  PriceAlerts = 'priceAlerts',
  TradeTransactions = 'tradeTransactions',
}

/** The ways in which a customer wants to be told of one kind. What is unset: in the app, and not by mail. */
export interface NotificationWays {
  readonly app?: boolean;
  readonly email?: boolean;
}
