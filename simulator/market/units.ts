import { Exchange } from './exchange';

interface Band {
  readonly min: number;
  readonly tick: number;
}

/**
 * Prices and quantities of one exchange as whole numbers, so that sums stay exact: prices in the smallest decimal of
 * any tick band, quantities in the smallest part that trades, turnover in the unit of prices.
 */
export class Units {
  readonly priceFactor: number;
  readonly quantityFactor: number;
  private readonly bands: readonly Band[];

  /** `isSmooth` leaves the tick table aside: indices move by the smallest decimal. */
  constructor(exchange: Exchange, isSmooth = false) {
    this.priceFactor = 10 ** Math.max(...exchange.tickBands.map(band => band.decimalPlaces));
    this.quantityFactor = 10 ** exchange.quantityDecimals;
    const bands = exchange.tickBands.map(band => ({
      min: Math.round(band.minPrice * this.priceFactor),
      tick: Math.round(band.tickValue * this.priceFactor),
    }));
    this.bands = isSmooth ? [{ min: 0, tick: 10 ** Math.max(0, Math.log10(this.priceFactor) - 2) }] : bands.reverse();
  }

  price(units: number): number {
    return units / this.priceFactor;
  }

  priceUnits(price: number): number {
    return Math.round(price * this.priceFactor);
  }

  quantity(units: number): number {
    return units / this.quantityFactor;
  }

  quantityUnits(quantity: number): number {
    return Math.round(quantity * this.quantityFactor);
  }

  turnover(priceUnits: number, quantityUnits: number): number {
    return Math.round((priceUnits * quantityUnits) / this.quantityFactor);
  }

  tick(priceUnits: number): number {
    for (const band of this.bands) if (priceUnits >= band.min) return band.tick;
    return 1;
  }

  /** The nearest price on the grid, never below one tick. */
  align(priceUnits: number): number {
    const tick = this.tick(priceUnits);
    return Math.max(tick, Math.round(priceUnits / tick) * tick);
  }

  /** The next price on the grid above (1) or below (-1); 0 when there is none. */
  step(priceUnits: number, direction: 1 | -1): number {
    const tick = this.tick(direction > 0 ? priceUnits : priceUnits - 1);
    return Math.max(0, priceUnits + direction * tick);
  }
}
