import { AccountHolderTypes, ConsentStatus } from '@protocol/codes/accounts';
import { Level2AuthMode } from '@protocol/codes/passwords';
import { PortfolioRecord } from '@protocol/trade/records';
import { PasswordPolicyRecord } from '@protocol/trade/user-record';

export enum AgreementSignStatus {
  NOT_ALLOWED = 0,
  ALLOWED_IN_AT = 1,
  ALLOWED_AND_AGREED = 2,
}

/** What the back end tells of the customer, with its start values. */
export function tradeUserFields() {
  return {
    ...identityFields(),
    ...agreementFields(),
    ...passwordFields(),
    currencyList: [] as readonly string[],
    /** Currencies allowed by kind of request. */
    restrictedCurrencyList: undefined as Readonly<Record<string, readonly string[]>> | undefined,
    entitlementArray: [] as readonly string[],
    webEntitlements: [] as readonly string[],
    portfolioList: [] as readonly PortfolioRecord[],
  };
}

function identityFields() {
  return {
    userId: '',
    firstName: undefined as string | undefined,
    lastName: undefined as string | undefined,
    loginAlias: undefined as string | undefined,
    institutionId: undefined as string | undefined,
    institutionNumber: undefined as string | undefined,
    clientAccountType: undefined as AccountHolderTypes | undefined,
    customerDeclaration: undefined as number | undefined,
    kvrSpecialCustomer: undefined as number | undefined,
    /** How much risk the customer takes with managed products; undefined until he has been asked. */
    corvaneStoreRiskCategory: undefined as number | undefined,
    /** Channel identifier of requests on the trade socket. */
    nativeCommunicationChannel: undefined as number | undefined,
    subscriptionPackageId: undefined as string | undefined,
    ssoToken: undefined as string | undefined,
    authToken: undefined as string | undefined,
  };
}

function agreementFields() {
  return {
    agreementSignStatus: AgreementSignStatus.ALLOWED_IN_AT,
    agreedToStopLossTakeProfit: undefined as number | boolean | undefined,
    /** In per cent. */
    takeProfitLimit: undefined as number | undefined,
    stopLossLimit: undefined as number | undefined,
    fractionalAgreementStatus: ConsentStatus.Default,
    disclaimerVisibilityStatus: 0,
    disclaimerSavedStatus: 0,
    /** Transfers may use cash of sales that are not settled yet. */
    alowPendingSales: undefined as number | undefined,
    /** Withdrawals check the currency of the bank account. */
    validateWithdrawCurrency: undefined as number | undefined,
    approvalCashTransfer: 0,
    stocksAvailable: 1,
    activationRequired: 0,
  };
}

function passwordFields() {
  return {
    level2AuthType: undefined as Level2AuthMode | undefined,
    tradingPasswordValidated: false,
    ...clearedPasswordPolicy(),
  };
}

/** The flat fields come from back ends that know one policy for both passwords. */
export function clearedPasswordPolicy() {
  return {
    loginPwPolicy: undefined as PasswordPolicyRecord | undefined,
    tradePwPolicy: undefined as PasswordPolicyRecord | undefined,
    lowerCaseRequired: false,
    upperCaseRequired: false,
    numericRequired: false,
    specialCharRequired: false,
    passwordMinLen: 0,
  };
}

export type TradeUserFields = ReturnType<typeof tradeUserFields>;
