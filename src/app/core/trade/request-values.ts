import { CashTransferType, PaymentMethod } from '@protocol/codes/cash';
import { CorporateActionParticipation } from '@protocol/codes/corporate-actions';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { MarginInstrumentKind } from '@protocol/codes/orders';
import { Level2AuthMode, PasswordPolicyScope } from '@protocol/codes/passwords';
import { OrderOrExecution, ProfitLossFilter } from '@protocol/codes/reports';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeFieldName } from '@protocol/trade/tags';
import { LoginKind } from '@app/constants/customer';
import { OrderToSend } from './request-populater/order-to-send';

const CLOSED_POSITIONS = [
  'userId',
  'portfolioID',
  'fromDate',
  'toDate',
  'symbolCode',
  'profitLossFilter',
  'orderOrExecution',
] as const;

const CORPORATE_ACTIONS = [
  'securityAccountList',
  'corporateActionType',
  'corporateActionEvent',
  'exchangeCode',
  'symbolCode',
  'fromDate',
  'toDate',
  'sortField',
  'sortOrder',
  'firstRecord',
  'pageSize',
] as const;

const TRADES = ['startDate', 'endDate', 'cashAccounts', 'currency', 'filterKind', 'filterText'] as const;

/**
 * The fields of requests whose values are given one by one, in order; null holds the place of a value that doesn't
 * travel. All other requests take one record.
 */
export const valueFields = {
  [TradeRequests.PasswordPolicy]: ['passwordPolicyScope'],
  [TradeRequests.PasswordPolicyLegacy]: ['passwordPolicyScope'],
  [TradeRequests.VerifyTradingPassword]: ['level2AuthType', 'tradingPassword', 'isSessionValidation'],
  [TradeRequests.VerifyTradingPasswordLegacy]: ['level2AuthType', 'tradingPassword', 'isSessionValidation'],
  [TradeRequests.ChangePasswordLegacy]: [
    'changePasswordMode',
    'oldLoginPassword',
    'newLoginPassword',
    'oldTradingPassword',
    'newTradingPassword',
    'institutionId',
    'clientRequestId',
  ],
  [TradeRequests.OrderList]: ['securityAccountList', 'categoryList'],
  [TradeRequests.OrderListV3]: ['securityAccountList', 'categoryList'],
  [TradeRequests.InvestmentOrderList]: ['securityAccountList'],
  [TradeRequests.OrderDetail]: ['clientOrderId'],
  [TradeRequests.ExecutionHistory]: ['clientOrderId'],
  [TradeRequests.OptionExerciseRequestlist]: ['userId', 'securityAccountNumber', null, 'symbolCode'],
  [TradeRequests.ClosedPositions]: CLOSED_POSITIONS,
  [TradeRequests.EgyClosedPositions]: CLOSED_POSITIONS,
  [TradeRequests.OldFilledOrder]: ['userId', 'fromDate', 'toDate'],
  [TradeRequests.OldExecutedTrade]: ['userId', 'fromDate', 'toDate'],
  [TradeRequests.OldTransactionHistory]: ['userId', 'fromDate', 'toDate'],
  [TradeRequests.TradeMasterData]: ['masterDataType', 'version'],
  [TradeRequests.Portfolio]: ['securityAccountList'],
  [TradeRequests.FundPortfolio]: ['securityAccountList'],
  [TradeRequests.InvestmentStrategiesPortfolio]: ['securityAccountList'],
  [TradeRequests.FixedIncomePortfolio]: ['securityAccountList'],
  [TradeRequests.AccountSummary]: ['securityAccountList'],
  [TradeRequests.TreasuryBillPositions]: ['securityAccountList'],
  [TradeRequests.CashTransferRate]: ['fromCurrency', 'toCurrency'],
  [TradeRequests.NationalityValidation]: ['exchangeCode', 'symbolCode'],
  [TradeRequests.FixedIncomeCutoffValue]: ['institutionNumber', 'exchangeCode', 'isin'],
  [TradeRequests.CorporateActionsElectionTicketOptions]: [
    'corporateActionEventReference',
    'corporateActionEventMessage',
    'securityAccountNumber',
  ],
  [TradeRequests.CorporateActionsHistory]: CORPORATE_ACTIONS,
  [TradeRequests.UpcomingCorporateActions]: CORPORATE_ACTIONS,
  [TradeRequests.PnLHistory]: ['startDate', 'endDate', 'cashAccounts', 'currency'],
  [TradeRequests.PnLPositions]: ['startDate', 'endDate', 'cashAccounts', 'currency'],
  [TradeRequests.AdvancedPortfolioDividends]: ['startDate', 'endDate', 'cashAccounts'],
  [TradeRequests.AdvancedPortfolioNetValueChartData]: ['startDate', 'endDate', 'cashAccounts', 'currency'],
  [TradeRequests.AdvancedPortfolioTradeChartData]: TRADES,
  [TradeRequests.AdvancedPortfolioTradeData]: TRADES,
  [TradeRequests.BestTrades]: ['startDate', 'endDate', 'cashAccounts'],
  [TradeRequests.WorstTrades]: ['startDate', 'endDate', 'cashAccounts'],
  [TradeRequests.Deposit]: [
    'paymentMethod',
    'portfolioID',
    'currency',
    'amount',
    'userId',
    'bankName',
    'bankAddress',
    'bankCode',
    'bankBranch',
    'bankAccountNumber',
    'depositFixed1',
    'depositDate',
    'depositFixed2',
    'depositFixed3',
    'tradingPassword',
  ],
  [TradeRequests.Withdraw]: [
    'paymentMethod',
    'bankCode',
    'withdrawType',
    'portfolioID',
    'bankAccountNumber',
    'amount',
    'userId',
    'withdrawFixed1',
    'withdrawDate',
    'currency',
    'withdrawFixed2',
    'tradingPassword',
  ],
  [TradeRequests.CashTransfer]: [
    'fromCashAccount',
    'userId',
    'toCashAccount',
    'amount',
    'fromSecurityAccount',
    'toSecurityAccount',
    'tradingPassword',
    'transferPurpose',
    'transferType',
    'otpId',
    'pinNumber',
  ],
  [TradeRequests.CorporateActionElectionTicketSave]: [
    'corporateActionEventReference',
    'corporateActionEventMessage',
    'securityAccountNumber',
    'corporateActionOptionEventID',
    'corporateActionOptionEventCode',
    'underlyingSymbol',
    'underlyingExchange',
    'electedAmount',
    'validatedStatus',
  ],
  [TradeRequests.GetCashTransferConfigurations]: ['institutionId'],
  [TradeRequests.SaveLanguagePreferences]: ['languagePreference', 'contentDisplayFlag'],
  [TradeRequests.InstitutionalData]: ['institutionId'],
  [TradeRequests.StoreRiskClassUpdate]: ['riskScore'],
  [TradeRequests.CreateCashAccount]: ['currency'],
  [TradeRequests.RecurringPaymentCreation]: [
    'symbolCode',
    'exchangeCode',
    'portfolioID',
    'amount',
    'currency',
    'frequency',
    'creationTime',
    'instrumentType',
  ],
  [TradeRequests.CancelRecurringPayment]: ['recurringPaymentId'],
  [TradeRequests.CustomerProfileList]: ['institutionId'],
  [TradeRequests.CustomerProfileCreate]: ['profileId'],
  [TradeRequests.RemoveDevice]: ['userDeviceId', 'otpId', 'pinNumber'],
  [TradeRequests.SaveCANotificationConfiguration]: ['notificationScheduleList', 'notificationChannelsList'],
} as const satisfies Readonly<Partial<Record<TradeRequests, readonly (TradeFieldName | 'clientRequestId' | null)[]>>>;

/** Values under the names of the protocol. */
export interface RequestRecord extends Readonly<Partial<Record<TradeFieldName, unknown>>> {
  /** Given by a caller that has to tell the answers to several such requests apart. */
  readonly clientRequestId?: string;
}

export interface PasswordHashes {
  readonly oldLoginPwdHash?: string;
  readonly newLoginPwdHash?: string;
  readonly oldTradingPwdHash?: string;
  readonly newTradingPwdHash?: string;
}

type SubmittedValues = [
  order: OrderToSend,
  tradingPasswordHash?: string | null,
  /** Of the same order, sent before, that may still be on its way: the brokerage carries out each id once. */
  formerRequestId?: string,
];

interface OwnValues {
  [TradeRequests.OrderSubmit]: SubmittedValues;
  [TradeRequests.OptionOrderSubmit]: SubmittedValues;
  [TradeRequests.InitialMargin]: [order: OrderToSend, kind: MarginInstrumentKind];
  [TradeRequests.ChangePassword]: [
    mode: unknown,
    currentLoginPassword: unknown,
    currentTradingPassword: unknown,
    institutionId: unknown,
    hashes: PasswordHashes,
    clientRequestId?: string,
  ];
  [TradeRequests.RestUserDetailsInfo]: [userId: string];
  [TradeRequests.RestUserConfigInfo]: [userId: string];
  [TradeRequests.RestUserPriceInfo]: [userId: string];
  [TradeRequests.RestPriceToken]: [userId: string];
  [TradeRequests.RestUserPortfolios]: [userId: string];
}

type RestQueries =
  | TradeRequests.RestUserDetailsInfo
  | TradeRequests.RestUserConfigInfo
  | TradeRequests.RestUserPriceInfo
  | TradeRequests.RestPriceToken
  | TradeRequests.RestUserPortfolios;

/** Requests of the trade socket that are answered once; orders have news as well as an answer. */
export type InquiryRequests = Exclude<
  TradeRequests,
  RestQueries | TradeRequests.OrderSubmit | TradeRequests.OptionOrderSubmit
>;

/** What isn't a text among the values. */
interface OtherTypes {
  amount: number;
  changePasswordMode: LoginKind;
  corporateActionType: CorporateActionParticipation | '';
  depositFixed1: number;
  electedAmount: number;
  firstRecord: number;
  isSessionValidation: boolean;
  level2AuthType: Level2AuthMode;
  masterDataType: TradeMasterDataTypes;
  notificationChannelsList: readonly unknown[];
  notificationScheduleList: readonly unknown[];
  orderOrExecution: OrderOrExecution;
  pageSize: number;
  passwordPolicyScope: PasswordPolicyScope;
  paymentMethod: PaymentMethod;
  profitLossFilter: ProfitLossFilter;
  securityAccountList: string | readonly string[];
  transferType: CashTransferType;
  validatedStatus: number;
  withdrawFixed1: number;
}

type ValueOf<Name> = Name extends keyof OtherTypes ? OtherTypes[Name] : Name extends null ? unknown : string;
type ValuesOf<Fields extends readonly unknown[]> = { -readonly [Place in keyof Fields]?: ValueOf<Fields[Place]> };

/** What a request takes after its name and its way. */
export type TradeRequestValues<R extends TradeRequests> = R extends keyof OwnValues
  ? OwnValues[R]
  : R extends keyof typeof valueFields
    ? ValuesOf<(typeof valueFields)[R]>
    : [record?: RequestRecord, tradingPasswordHash?: string | null];
