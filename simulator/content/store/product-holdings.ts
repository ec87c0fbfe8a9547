/*
 * Makes up the list of a managed product's largest holdings. For each kind of asset in the
 * product's mix a search finds candidates that suit the theme, `weighted` gives them percentages
 * scaled to that kind's part of the mix, and the rows of all kinds are then sorted together and
 * cut to eight. Instruments without a managed product get an empty list.
 */
import { SeededRandom } from '../../clock/random';
import type { Text } from '../../market/exchange';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { countries } from '../../reference-data/tables/places';
import type { Language } from '../../reference-data/text';
import type { Theme } from '../../seed/fund-themes';
import { AssetMix, managedProductOf } from '../../seed/managed-products';
import { sharesOf } from '../shares';
import { spread } from './allocations';

const SEED = 577;
/** Of many holdings only the largest are told, so many and so large in per cent. */
const ROWS = 8;
/**
 * Eight rows run 9, 8.2 and so on down to 3.4, which is 49.6 in sum, so the rest of the kind stays
 * untold.
 */
const LARGEST = 9;
const STEP = 0.8;

const random = new SeededRandom(SEED);

/** What no exchange here trades has a name, but no symbol. */
interface HeldAsset {
  readonly instrument?: Instrument;
  readonly name: Text;
}

type Search = (market: Market, theme: Theme, drawn: SeededRandom) => readonly HeldAsset[];

const bondTypes: Readonly<Record<string, number>> = { GOVT: 21, CORP: 22, SUKK: 23 };
const metals: Readonly<Record<string, readonly string[]>> = { GOLD: ['XAU'], METL: ['XAG', 'XPT', 'XPD'] };
const crops: readonly Text[] = [
  { EN: 'Wheat', AR: 'القمح' },
  { EN: 'Maize', AR: 'الذرة' },
  { EN: 'Soya beans', AR: 'فول الصويا' },
];

const searches: Readonly<Record<keyof AssetMix, Search>> = {
  shares: (market, theme, drawn) => {
    const isOfSector = ({ sectorCode }: Instrument) => theme.level3 === 511 || theme.sectors.includes(sectorCode);
    const listed = sharesOf(market, ['GLF', 'SND', 'NSDQ']).filter(
      share => theme.countries.includes(share.country) && isOfSector(share),
    );
    return listed.length > 0
      ? someOf(listed, drawn)
      : theme.countries.map(country => ({ name: sharesOfCountry(country) }));
  },
  bonds: (market, theme, drawn) => {
    // A theme code without an entry leaves the type undefined, and the level that filters by type
    // then takes bonds of every type.
    const type = bondTypes[theme.code];
    const listed = market
      .symbolsOf('BOND')
      .filter(({ tcl2, country }) =>
        theme.level3 === 513 ? !type || tcl2 === type : theme.countries.includes(country),
      );
    return listed.length > 0 ? someOf(listed, drawn) : [{ name: { EN: 'Government bonds', AR: 'سندات حكومية' } }];
  },
  // Metals the market lacks are dropped; crops stand in only for a code that has no entry in
  // `metals`.
  commodities: (market, { code }) =>
    metals[code]?.flatMap(metal => market.instruments.get(`ZURAVER~${metal}`) ?? []).map(asAsset) ??
    crops.map(name => ({ name })),
  cash: () => [{ name: { EN: 'Cash', AR: 'نقد' } }],
};

/** The largest holdings of a product, as far as this market knows them. */
export function topHoldings(market: Market, instrument: Instrument, language: Language): readonly object[] {
  const { mix = {}, theme } = managedProductOf(instrument) ?? {};
  const kinds = theme ? (Object.keys(mix) as (keyof AssetMix)[]) : [];
  return kinds
    .flatMap(kind => {
      const held = theme ? searches[kind](market, theme, random.fork(`${instrument.key} ${kind}`)) : [];
      // The mix is in per cent, so 60 of shares scales a weight of 9 to 5.4.
      return weighted(held, (mix[kind] ?? 0) / 100);
    })
    .toSorted((one, other) => other.percentage - one.percentage)
    .slice(0, ROWS)
    .map(({ asset, percentage }) => ({
      exchangeCode: asset.instrument?.exchangeCode,
      symbolCode: asset.instrument?.symbolCode,
      dispCode: asset.instrument?.dispCode ?? '',
      description: asset.name[language],
      percentage,
    }));
}

function weighted(assets: readonly HeldAsset[], part: number) {
  // Indexes serve as codes because `spread` returns a map, in which equal names would merge into
  // one. Three assets get about 50, 33.33 and 16.67; a list of exactly eight takes the fixed steps
  // instead.
  const weights = [...spread(assets.map((_, index) => String(index))).values()];
  return assets.map((asset, index) => {
    const weight = assets.length === ROWS ? LARGEST - index * STEP : (weights[index] ?? 0);
    return { asset, percentage: Number((weight * part).toFixed(2)) };
  });
}

/** Up to as many as are shown, each once. */
function someOf(listed: readonly Instrument[], drawn: SeededRandom): readonly HeldAsset[] {
  // Drawing removes from a copy, which leaves the caller's list whole and keeps an entry from
  // being drawn twice.
  const left = [...listed];
  return Array.from({ length: Math.min(ROWS, left.length) }, () => {
    const [chosen] = left.splice(drawn.integer(0, left.length - 1), 1);
    return chosen;
  }).flatMap(instrument => (instrument ? [asAsset(instrument)] : []));
}

function asAsset(instrument: Instrument): HeldAsset {
  return { instrument, name: instrument.shortDesc };
}

function sharesOfCountry(code: string): Text {
  // The code itself stands in for a country the table lacks.
  const name = countries.find(({ countryCode }) => countryCode === code)?.['countryName'] as Text | undefined;
  return { EN: `Shares, ${name?.EN ?? code}`, AR: `أسهم، ${name?.AR ?? code}` };
}
