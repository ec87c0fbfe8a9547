import type { BilingualRecord } from '../text';

/** `CD`: decimals of amounts. */
export const currencies: readonly BilingualRecord[] = [
  { currency: 'AED', decimalPlaces: 2 },
  { currency: 'BHD', decimalPlaces: 3 },
  { currency: 'EUR', decimalPlaces: 2 },
  { currency: 'GBP', decimalPlaces: 2 },
  { currency: 'JPY', decimalPlaces: 0 },
  { currency: 'KWD', decimalPlaces: 3 },
  { currency: 'KWF', decimalPlaces: 1 },
  { currency: 'SAR', decimalPlaces: 2 },
  { currency: 'USD', decimalPlaces: 2 },
];

/** `CDX`: currencies of prices that are a fraction of the currency of amounts. */
export const priceFactors: readonly BilingualRecord[] = [
  { priceCurrency: 'KWF', settlementCurrency: 'KWD', priceFactor: 1000 },
];
