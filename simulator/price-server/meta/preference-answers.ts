import { PriceAnswerStatus } from '@protocol/price/answer';
import { PreferenceStore, readNamedVersions } from '../../content/preferences/preference-store';
import { failure, MetaHandler } from './meta-handler';

/** Saves preference nodes; the answer names the `path`, by which clients tell it from a copy of the server. */
export function preferences(store: PreferenceStore, changed: () => void): MetaHandler {
  return (request, { customer }) => {
    if (request.TYP === 'GET') return store.newerThan(customer.userId, readNamedVersions(request.PRM ?? ''));
    if (!store.save(customer.userId, request.APM ?? {})) return failure('No preference node that can be stored');
    changed();
    return { path: request.PRM ?? 'KEY', STC: PriceAnswerStatus.Good };
  };
}

/** Contents of the price side that every customer of this brokerage may open. */
const openContents = [
  'newsAnn|news',
  'newsAnn|ann',
  'corporateActions',
  'research',
  'signals',
  'topStocks',
  'screener',
];

/** The others have the plain page of their holdings. */
const analysts: ReadonlySet<string> = new Set(['nina', 'sara']);

export function userEntitlements(): MetaHandler {
  return (_, { customer }) => {
    const contents = [...openContents, ...(analysts.has(customer.loginName) ? ['advancedPortfolio'] : [])];
    return { STC: PriceAnswerStatus.Good, ENTITLEMENTS: Object.fromEntries(contents.map(name => [name, 1])) };
  };
}
