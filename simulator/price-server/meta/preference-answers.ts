import { PreferenceStore, readNamedVersions } from '../../services/preference-store';
import { failure, GOOD, MetaHandler } from './meta-handler';

/** Saves preference nodes; the answer names the `path`, by which clients tell it from a copy of the server. */
export function preferences(store: PreferenceStore, changed: () => void): MetaHandler {
  return (request, { customer }) => {
    if (request.TYP === 'GET') return store.newerThan(customer.userId, readNamedVersions(request.PRM ?? ''));
    if (!store.save(customer.userId, request.APM ?? {})) return failure('No preference node that can be stored');
    changed();
    return { path: request.PRM ?? 'KEY', STC: GOOD };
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

export function userEntitlements(): MetaHandler {
  return () => ({ STC: GOOD, ENTITLEMENTS: Object.fromEntries(openContents.map(name => [name, 1])) });
}
