/** Currencies in which the house keeps accounts and exchanges money. */
export const houseCurrencies: readonly string[] = ['KWD', 'USD', 'SAR', 'EUR', 'GBP', 'AED'];
