/** What customers can be told of besides the screen that shows it; preferences name the kinds by these texts. */
export enum NotificationKind {
  PriceAlerts = 'priceAlerts',
  TradeTransactions = 'tradeTransactions',
}

/** The ways in which a customer wants to be told of one kind. */
export interface NotificationWays {
  readonly app?: boolean;
  readonly email?: boolean;
}

/** What holds while a way is unset. Price alerts name their own ways: here one can only be taken from all of them. */
export const waysAtFirst: Readonly<Record<NotificationKind, Required<NotificationWays>>> = {
  [NotificationKind.PriceAlerts]: { app: true, email: true },
  [NotificationKind.TradeTransactions]: { app: true, email: false },
};
