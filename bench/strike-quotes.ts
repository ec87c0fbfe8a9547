import { Quotes } from './quotes';

/** No price is as high, so that a row can be found by its strike. */
export const FIRST_STRIKE = 1000;

/** Of the calls and puts of an expiry, in turn. */
export class StrikeQuotes extends Quotes {
  constructor(strikes: number) {
    super(strikes * 2);
  }

  /** Both stand in the row of their strike. */
  override lastPrices(): { symbol: string; price: string }[] {
    return super.lastPrices().map(({ price }, index) => {
      return { symbol: String(FIRST_STRIKE + Math.floor(index / 2)), price };
    });
  }
}
