import { MarginInstrumentKind } from '@protocol/codes/orders';
import { TradeRequests as Request } from '@protocol/trade/requests';
import { TradeFieldName } from '@protocol/trade/tags';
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
  [Request.PasswordPolicy]: ['passwordPolicyScope'],
  [Request.PasswordPolicyLegacy]: ['passwordPolicyScope'],
  [Request.VerifyTradingPassword]: ['level2AuthType', 'tradingPassword', 'isSessionValidation'],
  [Request.VerifyTradingPasswordLegacy]: ['level2AuthType', 'tradingPassword', 'isSessionValidation'],
  [Request.ChangePasswordLegacy]: [
    'changePasswordMode',
    'oldLoginPassword',
    'newLoginPassword',
    'oldTradingPassword',
    'newTradingPassword',
    'institutionId',
  ],
  [Request.OrderList]: ['securityAccountList', 'categoryList'],
  [Request.OrderListV3]: ['securityAccountList', 'categoryList'],
  [Request.InvestmentOrderList]: ['securityAccountList'],
  [Request.OrderDetail]: ['clientOrderId'],
  [Request.ExecutionHistory]: ['clientOrderId'],
  [Request.OptionExerciseRequestlist]: ['userId', 'securityAccountNumber', null, 'symbolCode'],
  [Request.ClosedPositions]: CLOSED_POSITIONS,
  [Request.EgyClosedPositions]: CLOSED_POSITIONS,
  [Request.OldFilledOrder]: ['userId', 'fromDate', 'toDate'],
  [Request.OldExecutedTrade]: ['userId', 'fromDate', 'toDate'],
  [Request.OldTransactionHistory]: ['userId', 'fromDate', 'toDate'],
  [Request.TradeMasterData]: ['masterDataType', 'version'],
  [Request.Portfolio]: ['securityAccountList'],
  [Request.FundPortfolio]: ['securityAccountList'],
  [Request.InvestmentStrategiesPortfolio]: ['securityAccountList'],
  [Request.FixedIncomePortfolio]: ['securityAccountList'],
  [Request.AccountSummary]: ['securityAccountList'],
  [Request.TreasuryBillPositions]: ['securityAccountList'],
  [Request.CashTransferRate]: ['fromCurrency', 'toCurrency'],
  [Request.NationalityValidation]: ['exchangeCode', 'symbolCode'],
  [Request.FixedIncomeCutoffValue]: ['institutionNumber', 'exchangeCode', 'isin'],
  [Request.CorporateActionsElectionTicketOptions]: [
    'corporateActionEventReference',
    'corporateActionEventMessage',
    'securityAccountNumber',
  ],
  [Request.CorporateActionsHistory]: CORPORATE_ACTIONS,
  [Request.UpcomingCorporateActions]: CORPORATE_ACTIONS,
  [Request.PnLHistory]: ['startDate', 'endDate', 'cashAccounts', 'currency'],
  [Request.PnLPositions]: ['startDate', 'endDate', 'cashAccounts', 'currency'],
  [Request.AdvancedPortfolioDividends]: ['startDate', 'endDate', 'cashAccounts'],
  [Request.AdvancedPortfolioNetValueChartData]: ['startDate', 'endDate', 'cashAccounts', 'currency'],
  [Request.AdvancedPortfolioTradeChartData]: TRADES,
  [Request.AdvancedPortfolioTradeData]: TRADES,
  [Request.BestTrades]: ['startDate', 'endDate', 'cashAccounts'],
  [Request.WorstTrades]: ['startDate', 'endDate', 'cashAccounts'],
  [Request.Deposit]: [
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
  [Request.Withdraw]: [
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
  [Request.CashTransfer]: [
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
  [Request.CorporateActionElectionTicketSave]: [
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
  [Request.GetCashTransferConfigurations]: ['institutionId'],
  [Request.SaveLanguagePreferences]: ['languagePreference', 'contentDisplayFlag'],
  [Request.InstitutionalData]: ['institutionId'],
  [Request.StoreRiskClassUpdate]: ['riskScore'],
  [Request.CreateCashAccount]: ['currency'],
  [Request.RecurringPaymentCreation]: [
    'symbolCode',
    'exchangeCode',
    'portfolioID',
    'amount',
    'currency',
    'frequency',
    'creationTime',
    'instrumentType',
  ],
  [Request.CancelRecurringPayment]: ['recurringPaymentId'],
  [Request.CustomerProfileList]: ['institutionId'],
  [Request.CustomerProfileCreate]: ['profileId'],
  [Request.SaveCANotificationConfiguration]: ['notificationScheduleList', 'notificationChannelsList'],
} as const satisfies Readonly<Partial<Record<Request, readonly (TradeFieldName | null)[]>>>;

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

type SubmittedValues = [order: OrderToSend, tradingPasswordHash?: string | null];

interface OwnValues {
  [Request.OrderSubmit]: SubmittedValues;
  [Request.OptionOrderSubmit]: SubmittedValues;
  [Request.InitialMargin]: [order: OrderToSend, kind: MarginInstrumentKind, clientRequestId?: string];
  [Request.ChangePassword]: [
    mode: unknown,
    currentLoginPassword: unknown,
    currentTradingPassword: unknown,
    institutionId: unknown,
    hashes: PasswordHashes,
  ];
  [Request.RestUserDetailsInfo]: [userId: string];
  [Request.RestUserConfigInfo]: [userId: string];
  [Request.RestUserPriceInfo]: [userId: string];
  [Request.RestPriceToken]: [userId: string];
  [Request.RestUserPortfolios]: [userId: string];
}

type ValuesOf<Fields extends readonly unknown[]> = { -readonly [Place in keyof Fields]?: unknown };

/** What a request takes after its name and its way. */
export type TradeRequestValues<R extends Request> = R extends keyof OwnValues
  ? OwnValues[R]
  : R extends keyof typeof valueFields
    ? ValuesOf<(typeof valueFields)[R]>
    : [record?: RequestRecord, tradingPasswordHash?: string | null];
