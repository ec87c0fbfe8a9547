import type { StoreAllocationRecord } from '@protocol/price/store-records';
import type { Instrument } from '../../market/instrument';
import { isShare } from '../shares';
import { regionOf } from '../../reference-data/tables/places';
import { AssetMix, ManagedProduct, managedProductOf } from '../../seed/managed-products';
import { rounded } from '../../market/rounded';

/** Codes of `AST`. */
const classCodes: Readonly<Record<keyof AssetMix, string>> = { shares: '1', bonds: '6', commodities: '10', cash: '9' };

type Parts = ReadonlyMap<string, number>;
type Allocation = (product: ManagedProduct) => Parts;

const nothing: Parts = new Map();

/** How a product is spread, by the section that tells it. Commodities belong to no country and no industry. */
const allocations = {
  ASSET_BY_INDUSTRY: ({ theme, mix }) => (mix.shares ? spread(theme.sectors) : nothing),
  ASSET_BY_COUNTRY: ({ theme, mix }) => (mix.commodities ? nothing : spread(theme.countries)),
  ASSET_BY_REGION: product => {
    const regions = new Map<string, number>();
    for (const [country, part] of allocations.ASSET_BY_COUNTRY(product)) {
      regions.set(regionOf(country), (regions.get(regionOf(country)) ?? 0) + part);
    }
    return regions;
  },
  ASSET_BY_CLASS: ({ mix }) =>
    new Map((Object.keys(mix) as (keyof AssetMix)[]).map(assets => [classCodes[assets], mix[assets] ?? 0])),
} as const satisfies Readonly<Record<string, Allocation>>;

/** Parts in per cent that add up to the whole. */
export function allocationOf(instrument: Instrument, kind: keyof typeof allocations): readonly StoreAllocationRecord[] {
  const product = managedProductOf(instrument);
  const parts = product ? [...allocations[kind](product)] : wholeShare(instrument, kind);
  return parts.map(([assetClass, percentage]) => ({ assetClass, percentage: rounded(percentage, 2) }));
}

/** A company belongs to one country and one industry. */
function wholeShare(instrument: Instrument, kind: keyof typeof allocations): readonly (readonly [string, number])[] {
  if (!isShare(instrument)) return [];
  if (kind === 'ASSET_BY_COUNTRY') return [[instrument.country, 100]];
  return kind === 'ASSET_BY_INDUSTRY' ? [[instrument.sectorCode, 100]] : [];
}

/** Parts in per cent, the first one the largest; they always come to 100. */
export function spread(codes: readonly string[]): ReadonlyMap<string, number> {
  const steps = (codes.length * (codes.length + 1)) / 2;
  const parts = codes.map((_, index) => rounded(((codes.length - index) / steps) * 100, 2));
  const rest = 100 - parts.reduce((sum, part) => sum + part, 0);
  return new Map(codes.map((code, index) => [code, (parts[index] ?? 0) + (index === 0 ? rest : 0)]));
}
