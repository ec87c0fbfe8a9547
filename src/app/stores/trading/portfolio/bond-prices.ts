/**
 * Bonds trade at the quotes of dealers, which their profiles know. The store of these profiles puts its own function here
 * when it is created.
 */
export const bondPrices = {
  /** Between bid and ask, in per cent of the face value. Undefined while it isn't known; asking may have it loaded. */
  midPercentage: (_exchangeCode: string, _symbolCode: string): number | undefined => undefined,
};
