import { ListFilterConstant } from '@app/constants/filters';
import { RegionRecord } from '../master-data/segment-records';

export interface ScreenerCountry {
  /** Country code in lower case, or "*" for all. */
  readonly id: string;
  readonly title: string;
}

export interface ScreenerRegion {
  readonly id: string;
  readonly desc: string;
  readonly countries: ScreenerCountry[];
}

interface RegionSources {
  /** Countries of the user's exchanges, in their order. */
  readonly countryCodes: readonly string[];
  readonly regions: readonly RegionRecord[];
  readonly countryNames: Readonly<Record<string, string>>;
  readonly allTitle: string;
}

const ALL = ListFilterConstant.All;

/** The regions in which the user has exchanges, with their countries; first of all the whole world. */
export function regionCountries({ countryCodes, regions, countryNames, allTitle }: RegionSources): ScreenerRegion[] {
  const world: ScreenerRegion = { id: ALL, desc: allTitle, countries: [{ id: ALL, title: allTitle }] };
  const found = new Map<string, ScreenerRegion>();
  for (const code of new Set(countryCodes)) {
    const country = { id: code.toLowerCase(), title: countryNames[code] ?? code };
    const holders = regions.filter(({ countryList }) =>
      (countryList ?? '').split(',').some(each => each.trim() === code),
    );
    for (const { id, description } of holders) {
      if (!found.has(id)) found.set(id, { id, desc: description, countries: [] });
      found.get(id)?.countries.push(country);
    }
    if (holders.length) world.countries.push(country);
  }
  for (const { countries } of found.values()) if (countries.length > 1) countries.unshift({ id: ALL, title: allTitle });
  return [world, ...found.values()];
}
