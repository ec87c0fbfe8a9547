import { Peer } from '@app/stores/market-data/profiles/peer-scores';
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { companyRatios } from '../ratios/company-ratios';
import { ValuationRatio } from '../ratios/ratio-definitions';

/** A ratio on the way from the lowest to the highest of the industry. */
export interface ValuationScale {
  readonly value: number;
  readonly averageValue: number;
  /** Between them lies half of the peers. */
  readonly quantile1: number;
  readonly quantile2: number;
  readonly minLimit: number;
  readonly maxLimit: number;
}

export interface ValuationRow extends ValuationScale {
  readonly ratio: ValuationRatio;
}

type Spread = Pick<ValuationScale, 'averageValue' | 'quantile1' | 'quantile2'>;

const spreads: Readonly<Record<ValuationRatio, (peer: Peer) => Spread>> = {
  PER: ({ averagePER = NaN, perQ1 = NaN, perQ2 = NaN }) => spread(averagePER, perQ1, perQ2),
  PBR: ({ averagePBR = NaN, pbrQ1 = NaN, pbrQ2 = NaN }) => spread(averagePBR, pbrQ1, pbrQ2),
  DY: ({ averageDY = NaN, dyQ1 = NaN, dyQ2 = NaN }) => spread(averageDY, dyQ1, dyQ2),
};

/** Each part of the scale takes a third of the bar. */
const PART = 100 / 3;
const MIDDLE = 50;

/** How dear the company is beside its peers; none without peers. */
export function valuationRows(profile: UsStockProfileEntity): readonly ValuationRow[] {
  const [peer] = profile.peers; // each carries the averages and quartiles of all
  if (!peer) return [];
  return companyRatios(profile, 'FR_VAL').flatMap(record => {
    const { ratio, value, absoluteMinLimit: minLimit, absoluteMaxLimit: maxLimit } = record;
    return isValuationRatio(ratio) ? [{ ratio, value, minLimit, maxLimit, ...spreads[ratio](peer) }] : [];
  });
}

/** Where the value stands in per cent of the bar, with the average in its middle. */
export function markerPlace(scale: ValuationScale): number {
  const { value, averageValue, quantile1, quantile2, minLimit, maxLimit } = scale;
  if (minLimit === 0 && maxLimit === 0) return MIDDLE;
  const place = () => {
    if (value < quantile1) return along(value, minLimit, quantile1) * PART;
    if (value >= quantile2) return 2 * PART + along(value, quantile2, maxLimit) * PART;
    if (value <= averageValue) return PART + (along(value, quantile1, averageValue) * PART) / 2;
    return MIDDLE + (along(value, averageValue, quantile2) * PART) / 2;
  };
  const marker = place();
  return Number.isNaN(marker) ? MIDDLE : Math.min(Math.max(marker, 0), 100);
}

function along(value: number, from: number, to: number): number {
  return (value - from) / (to - from);
}

function spread(averageValue: number, quantile1: number, quantile2: number): Spread {
  return { averageValue, quantile1, quantile2 };
}

function isValuationRatio(ratio: string): ratio is ValuationRatio {
  return ratio in spreads;
}
