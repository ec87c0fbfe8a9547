/** Currencies in which the house keeps accounts and exchanges money. */
export const houseCurrencies: readonly string[] = ['KWD', 'USD', 'SAR', 'EUR', 'GBP', 'AED'];

/** What the house earns on an exchange: who buys pays so many times the rate. */
export const EXCHANGE_MARGIN = 1.0125;
