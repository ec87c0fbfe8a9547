/*
 * Connects answers of the trade back end to the methods of the user store. Two tables pair a match
 * with method names, and `takeTradeUserAnswers` registers one updater with the handler for each
 * row. The tables differ in what a method receives: the whole answer, or its data alone.
 * Institutional data stands in both, so one such answer reaches three methods. The store is
 * imported as a type only, which keeps this module from loading it at run time.
 */
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import {
  AdminServiceResponseTypes,
  SubscriptionResponseTypes,
  TradeAuthResponseTypes,
} from '@protocol/trade/response-types';
import { ResponseMatch, TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import type { TradeUserDataStore } from './trade-user-data-store';

/** Entry points of the store by the answers that they take. */
const entryPoints: readonly (readonly [ResponseMatch, ...EntryPoint[]])[] = [
  [authentication(TradeAuthResponseTypes.PortfolioHeaders), 'updateCustomer'],
  [{ request: TradeRequests.RestUserPortfolios }, 'updateCustomer'],
  [authentication(TradeAuthResponseTypes.PasswordPolicy), 'updatePasswordPolicy'],
  [authentication(TradeAuthResponseTypes.PasswordPolicyLegacy), 'updatePasswordPolicy'],
  [authentication(TradeAuthResponseTypes.VerifyTradingPassword), 'updateTransactionPasswordValidity'],
  [
    { group: TradeMetaGroups.Subscription, types: [SubscriptionResponseTypes.ExchangeSubscriptions] },
    'updateExchangeSubscription',
  ],
  [{ group: TradeMetaGroups.Subscription, types: [SubscriptionResponseTypes.ExchangeAgreement] }, 'updateAgreements'],
  [
    administration(AdminServiceResponseTypes.InstitutionalData),
    'updateServiceNotificationStatus',
    'updateTreasurySymbolList',
  ],
  [administration(AdminServiceResponseTypes.StoreRiskClassUpdate), 'updateRiskCategory'],
];

/**
 * Each name must be a store method that accepts the whole answer, because the loop calls them all
 * in the same way. A method that wants only the data belongs in `dataEntryPoints`.
 */
type EntryPoint =
  | 'updateCustomer'
  | 'updatePasswordPolicy'
  | 'updateTransactionPasswordValidity'
  | 'updateExchangeSubscription'
  | 'updateAgreements'
  | 'updateServiceNotificationStatus'
  | 'updateTreasurySymbolList'
  | 'updateRiskCategory';

/** Entry points that take the data alone. */
const dataEntryPoints = [
  [administration(AdminServiceResponseTypes.InstitutionalData), 'updateInstitutionalData'],
  [administration(AdminServiceResponseTypes.CustomerProfileList), 'updateCustomerProfileList'],
  [administration(AdminServiceResponseTypes.FractionalTradingAgreement), 'updateFractionalTradingAgreementStatus'],
] as const;

/** Has the store take up every answer that tells something of the customer. */
export function takeTradeUserAnswers(handler: TradeStreamingResponseHandler, store: TradeUserDataStore): void {
  for (const [match, entryPoint] of dataEntryPoints) {
    handler.registerModelUpdater(match, ({ data }) => {
      // Looked up on the store at the time of the call, so the method keeps its `this`.
      store[entryPoint](data);
    });
  }
  for (const [match, ...names] of entryPoints) {
    handler.registerModelUpdater(match, answer => {
      // The methods of a row run in the order listed, on the same answer; if one throws, those
      // after it are not called.
      for (const name of names) store[name](answer);
    });
  }
}

/**
 * Matches by group and type, whereas the row for RestUserPortfolios matches by the request.
 */
function administration(type: AdminServiceResponseTypes): ResponseMatch {
  return { group: TradeMetaGroups.AdminService, types: [type] };
}

function authentication(type: TradeAuthResponseTypes): ResponseMatch {
  return { group: TradeMetaGroups.Authentication, types: [type] };
}
