import { Injectable } from '@angular/core';
import { generateKey } from '@app/core/formatting/keys';
import { isKnownText } from './unset-values';

/** Of every level of an index: nobody trades it, so the bands of its exchange don't count. */
export const INDEX_DECIMALS = 2;

/** Prices from `minPrice` up to, but without, `maxPrice` (-1: no end) are quoted with these decimals. */
export interface TickBand {
  readonly minPrice: number;
  readonly maxPrice: number;
  readonly decimalPlaces: number;
  readonly tickValue?: number;
}

/** Bands by exchange code, or by exchange and sub-market joined by "~". */
export type PriceTickMap = ReadonlyMap<string, readonly TickBand[]>;

/** Holds the tick bands of the exchanges for everyone who shows or checks a price. */
@Injectable({ providedIn: 'root' })
export class PriceTicks {
  /** Undefined until reference data has brought bands. */
  map: PriceTickMap | undefined;

  /** The bands of the sub-market, or else of the whole exchange. */
  bandsOf(exchangeCode: string, marketID: string): readonly TickBand[] | undefined {
    const ofMarket = isKnownText(marketID) ? this.map?.get(generateKey(exchangeCode, marketID)) : undefined;
    return ofMarket ?? this.map?.get(exchangeCode);
  }

  findBand(exchangeCode: string, marketID: string, price: number): TickBand | undefined {
    return this.bandsOf(exchangeCode, marketID)?.find(band => bandHolds(band, price));
  }
}

export function bandHolds(band: TickBand, price: number): boolean {
  return band.minPrice <= price && (price < band.maxPrice || band.maxPrice === -1);
}
