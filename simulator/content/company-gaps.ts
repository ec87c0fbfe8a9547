import { SeededRandom } from '../clock/random';
import type { SymbolKey } from '../market/instrument';
import { prominentKeys } from './shares';

const random = new SeededRandom(3301);

/** One company in so many lacks it. */
const gaps = { profit: 10, analysts: 9, press: 9, peers: 14, listingDate: 6 } as const;

/** What nobody knows of some companies, or what they don't have. Those of examples and first screens have everything. */
export function lacks(key: SymbolKey, gap: keyof typeof gaps): boolean {
  return !prominentKeys.includes(key) && random.fork(`${gap} ${key}`).integer(1, gaps[gap]) === 1;
}
