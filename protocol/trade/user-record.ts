import { AccountHolderTypes, ConsentStatus } from '@protocol/codes/accounts';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { Level2AuthMode } from '@protocol/codes/passwords';
import { PortfolioRecord } from './records';

/** The customer who logged in. */
export interface UserRecord {
  readonly userId: string;
  readonly firstName?: string;
  readonly lastName?: string;
  readonly loginAlias?: string;
  readonly institutionId?: string;
  readonly institutionNumber?: string;
  readonly clientAccountType?: AccountHolderTypes;
  readonly customerDeclaration?: number;
  readonly kvrSpecialCustomer?: number;
  readonly nativeCommunicationChannel?: number;
  readonly subscriptionPackageId?: string;
  readonly corvaneStoreRiskCategory?: number;
  readonly level2AuthType?: Level2AuthMode;
  readonly loginPwPolicy?: PasswordPolicyRecord;
  readonly tradePwPolicy?: PasswordPolicyRecord;
  readonly agreedToStopLossTakeProfit?: number;
  readonly takeProfitLimit?: number;
  readonly stopLossLimit?: number;
  readonly agreementSignStatus?: number;
  readonly approvalCashTransfer?: number;
  readonly alowPendingSales?: number;
  readonly validateWithdrawCurrency?: number;
  readonly stocksAvailable?: number;
  readonly activationRequired?: number;
  readonly fractionalAgreementStatus?: ConsentStatus;
  readonly disclaimerVisibilityStatus?: number;
  readonly disclaimerSavedStatus?: number;
  readonly prePostSessionEnableStatus?: number;
  readonly usPrePostMapping?: Readonly<
    Record<string, Readonly<Record<string, { readonly enableOvernightSession: boolean }>>>
  >;
  readonly currencyList?: readonly string[];
  readonly restrictedCurrencyList?: Readonly<Record<string, readonly string[]>>;
  readonly entitlementArray?: readonly string[];
  readonly executingBrokerList?: readonly ExecutingBrokerRecord[];
  readonly exgListWithAgreementSignStatus?: readonly AgreementStatusRecord[];
  readonly isEmailVerified?: number;
  readonly isMobileVerified?: number;
  readonly enabledOTP?: number;
  readonly languagePreference?: string;
  readonly contentDisplayFlag?: string;
  readonly sessionIdleTimeout?: number;
  readonly ssoToken?: string;
  readonly authToken?: string;
  readonly masterDataVersionList?: readonly MasterDataVersionRecord[];
  readonly priceFeeds?: string;
  readonly priceSessionToken?: string;
  readonly portfolioList?: readonly PortfolioRecord[];
}

export interface PasswordPolicyRecord {
  readonly passwordMinLen?: number;
  readonly upperCaseRequired?: boolean;
  readonly lowerCaseRequired?: boolean;
  readonly numericRequired?: boolean;
  readonly specialCharRequired?: boolean;
}

/** What a broker takes for an exchange; the three code fields are comma lists. */
export interface ExecutingBrokerRecord {
  readonly exchange: string;
  readonly brokerId?: string;
  readonly tifType?: string;
  readonly side?: string;
  readonly orderType?: string;
  readonly isOptionExerciseEnabled?: number;
}

export interface AgreementStatusRecord {
  readonly exchange: string;
  readonly status?: number;
}

export interface MasterDataVersionRecord {
  readonly masterDataType: TradeMasterDataTypes;
  readonly version?: string;
}
