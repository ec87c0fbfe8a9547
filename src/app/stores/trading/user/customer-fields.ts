import { ConsentStatus } from '@protocol/codes/accounts';
import { AgreementStatusRecord, ExecutingBrokerRecord, UserRecord } from '@protocol/trade/user-record';
import { OfferedProfile } from './customer-profiles';
import { ExchangeConfigMap } from './exchange-config';
import { TreasuryBillOffer } from './treasury-bills';

/** A package of markets that can be subscribed. */
export interface SubscriptionPackage {
  readonly subscriptionPackageId: string;
  readonly description?: string;
  readonly exchangeAccountList?: readonly SubscriptionExchange[];
}

export interface SubscriptionExchange {
  readonly exchange: string;
  readonly levelOfFeedSupported?: number;
  readonly realTimeLevelOneFee?: number;
  readonly realTimeLevelTwoFee?: number;
  readonly agreementRequiredRealTime?: number;
  readonly agreementRequiredDelayed?: number;
  /** Where it is signed, of an agreement that the brokerage doesn't keep. */
  readonly agreementLink?: string;
}

/** What belongs to the customer, with its start values. */
export function customerFields() {
  return {
    activeExgExecutingBrokerConfigMap: new Map() as ExchangeConfigMap,
    executingBrokerList: [] as readonly ExecutingBrokerRecord[],
    customerProfileList: [] as readonly OfferedProfile[],
    tradeExchangesList: [] as readonly string[],
    treasurySymbolList: [] as readonly TreasuryBillOffer[],
    exgListWithAgreementSignStatus: [] as readonly AgreementStatusRecord[],
    isPaswordComlexityLoaded: false,
    isTradePwSavedForSession: false,
    isNewServiceCampaignAvailable: false,
    subscriptionPackageList: [] as readonly SubscriptionPackage[],
    subscriptionExchangeList: undefined as readonly SubscriptionExchange[] | undefined,
    packageId: undefined as string | undefined,
    packageDescription: undefined as string | undefined,
    fractionalConfirmationMessage: undefined as string | undefined,
    fractionalAgreementStatus: ConsentStatus.Default,
    disclaimerVisibilityStatus: 0,
    prePostSessionEnableStatus: undefined as number | boolean | undefined,
    /** Session settings by executing broker and exchange. */
    usPrePostMapping: {} as NonNullable<UserRecord['usPrePostMapping']>,
    /** By exchange code: what is blocked with every purchase there. */
    fixedBlockLimitMap: new Map() as ReadonlyMap<string, number>,
    // In memory only, to compare new passwords with: never stored, never logged.
    loginPassword: undefined as string | undefined,
    tradePassword: undefined as string | undefined,
    userName: undefined as string | undefined,
  };
}
