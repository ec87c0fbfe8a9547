/**
 * Funds have no feed: the profiles of the investment store know the price of a unit. Holdings are made without
 * injector, so that store puts its own function here when it is created.
 */
export const fundPrices = {
  /** Undefined while the price isn't known; asking may have it loaded. */
  lastTradePrice: (_exchangeCode: string, _symbolCode: string): number | undefined => undefined,
};
