/*
 * Puts together the full list of the market, in an order set by dependence: shares come first,
 * indices pick members from them, and contracts and options build on the busiest US shares.
 */
import { SeededRandom } from '../clock/random';
import { Listing } from '../market/listing';
import { bondListings } from './instruments-bonds';
import { managedListings } from './instruments-funds';
import { globalListings } from './instruments-global';
import { indexListings, turnoverOf } from './instruments-indices';
import { optionListings } from './instruments-options';
import { shareListings } from './instruments-shares';

const OPTION_UNDERLYINGS = 20;
const US_EXCHANGES = ['NSDQ', 'NYSE'];

/** US shares by turnover; the best known one always comes first. */
function busiestUsShares(shares: readonly Listing[]): Listing[] {
  // `Infinity` beats any turnover. The sort below compares ranks instead of subtracting them, as
  // `Infinity - Infinity` would be `NaN`.
  const rank = (share: Listing): number => (share.instrument.key === 'NSDQ~ACME' ? Infinity : turnoverOf(share));
  // `filter` returns a new array, so sorting it leaves the caller's shares in their order.
  return shares
    .filter(share => US_EXCHANGES.includes(share.instrument.exchangeCode))
    .sort((one, other) => (rank(other) > rank(one) ? 1 : -1));
}

/** Every symbol of the brokerage. Dates (expiries, maturities) count from the moment at which the market starts. */
export function createListings(random: SeededRandom, now: number): Listing[] {
  // Each random group draws from its own labelled fork instead of sharing one generator directly.
  const shares = shareListings(random.fork('shares'), now);
  const indices = indexListings(shares, now);
  const busyShares = busiestUsShares(shares);
  return [
    ...shares,
    ...indices,
    ...managedListings(random.fork('managed'), now),
    ...bondListings(random.fork('bonds'), now),
    ...globalListings(random.fork('global'), now, busyShares, indices.slice(0, 3)),
    ...optionListings(busyShares.slice(0, OPTION_UNDERLYINGS), now),
  ];
}
