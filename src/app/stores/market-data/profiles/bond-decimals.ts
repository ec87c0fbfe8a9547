/** Prices of bonds are in per cent of the face amount, as yields are of the price. */
export const PRICE_DECIMALS = 2;
export const YIELD_DECIMALS = 3;
