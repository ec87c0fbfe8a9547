/*
 * Lets a customer add a bundle of markets to his account in one step. The fixed bundles are turned
 * into the client's records once, when the module loads, and the function at the end opens the
 * bundle with the given id. It compares the bundle's price levels and exchanges with what the
 * customer has, asks the data subscriptions about signatures, and then changes the accounts. These
 * checks come before the first change, so a bundle that they turn down leaves the accounts as they
 * were.
 */
import { CustomerProfileCreateResult as Result } from '@protocol/codes/accounts';
import type { Accounts, TradeRecord } from '../accounts/accounts';
import type { DataSubscriptions } from './data-subscriptions';

/** Markets that a customer can add to his account in one step. */
interface CustomerProfile {
  readonly profileId: string;
  readonly profileName: string;
  readonly profileDescription: string;
  readonly tradeExchanges: readonly string[];
  /** Without them the profile is for trading alone. */
  readonly feedLevels?: Readonly<Record<string, number>>;
}

const profiles: readonly CustomerProfile[] = [
  {
    profileId: '1',
    profileName: 'US shares',
    profileDescription: 'Trade on the three US exchanges with real-time prices',
    tradeExchanges: ['NSDQ', 'NYSE', 'AMEX'],
    feedLevels: { NSDQ: 1, NYSE: 1, AMEX: 1, US: 1 },
  },
  {
    profileId: '2',
    profileName: 'Gulf region',
    profileDescription: 'Trade on the exchanges of the region',
    tradeExchanges: ['GLF', 'SND'],
    feedLevels: { GLF: 1, SND: 0 },
  },
  {
    profileId: '3',
    profileName: 'US prices, delayed',
    profileDescription: 'Follow US shares free of charge',
    tradeExchanges: [],
    feedLevels: { NSDQ: 0, NYSE: 0, AMEX: 0 },
  },
  {
    profileId: '4',
    profileName: 'Funds',
    profileDescription: 'Invest in mutual funds',
    tradeExchanges: ['CFSFUNDS'],
  },
];

/** The records of `profileList`. */
export const customerProfiles: readonly TradeRecord[] = profiles.map(profile => ({
  profileId: profile.profileId,
  profileName: profile.profileName,
  profileDescription: profile.profileDescription,
  exchanges: profile.tradeExchanges.join(','),
  ...(profile.feedLevels && {
    exgWithFeedLevel: Object.entries(profile.feedLevels).map(([exchange, feedLevel]) => ({ exchange, feedLevel })),
  }),
}));

/** Opens the markets of a profile; what the customer has already is never lowered. */
export function createCustomerProfile(
  accounts: Accounts,
  subscriptions: DataSubscriptions,
  userId: string,
  profileId: string,
): Result {
  const profile = profiles.find(candidate => candidate.profileId === profileId);
  const customer = accounts.customer(userId);
  if (!profile || !customer) return Result.Failed;
  // No level counts as -1, so level 0 is missing too: SND in profile 2 is added for who has
  // nothing there and left alone for who has level 1.
  const missing = Object.entries(profile.feedLevels ?? {}).filter(
    ([exchange, level]) => (customer.feedLevels[exchange] ?? -1) < level,
  );
  // An exchange counts as traded when one of his portfolios has it; each portfolio keeps its
  // exchanges as a list with commas.
  const traded = accounts.portfolios(userId).flatMap(portfolio => String(portfolio['exchanges']).split(','));
  // Profile 4 has no feed levels, so for it the exchanges alone decide.
  if (missing.length === 0 && profile.tradeExchanges.every(exchange => traded.includes(exchange))) {
    return Result.AlreadyExisting;
  }
  // One level that still needs a signature fails the whole profile.
  if (!missing.every(([exchange, level]) => subscriptions.mayReceive(userId, { exchange, level })))
    return Result.Failed;
  accounts.subscribe(userId, Object.fromEntries(missing));
  accounts.openExchanges(userId, profile.tradeExchanges);
  return Result.Success;
}
