import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';

const CURRENCY_LENGTH = 3;

/** The names of the flag images of a pair such as "EURUSD". */
export function pairFlags(pair: string, priceHelperService: PriceHelperService): readonly [string, string] {
  const flagOf = (currency: string) =>
    (priceHelperService.getCountryImage(currency) ?? priceHelperService.getCountryCode(currency)).toLowerCase();
  return [flagOf(pair.slice(0, CURRENCY_LENGTH)), flagOf(pair.slice(CURRENCY_LENGTH))];
}
