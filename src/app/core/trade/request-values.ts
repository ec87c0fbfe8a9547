import {
  CashTransferType,
  PaymentMethod,
  RecurringPaymentFrequency,
  RecurringPaymentInstrument,
} from '@protocol/codes/cash';
import { CorporateActionParticipation } from '@protocol/codes/corporate-actions';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { MarginInstrumentKind } from '@protocol/codes/orders';
import { Level2AuthMode, PasswordPolicyScope } from '@protocol/codes/passwords';
import { OrderOrExecution, ProfitLossFilter, TradeReportFilterKind } from '@protocol/codes/reports';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeFieldName } from '@protocol/trade/tags';
import { OrderToSend } from './request-populater/order-to-send';

/** The fields of requests whose few values are given one by one, in order. All other requests take one record. */
export const valueFields = {
  [TradeRequests.PasswordPolicy]: ['passwordPolicyScope'],
  [TradeRequests.PasswordPolicyLegacy]: ['passwordPolicyScope'],
  [TradeRequests.VerifyTradingPassword]: ['level2AuthType', 'tradingPassword', 'isSessionValidation'],
  [TradeRequests.VerifyTradingPasswordLegacy]: ['level2AuthType', 'tradingPassword', 'isSessionValidation'],
  [TradeRequests.OrderList]: ['securityAccountList', 'categoryList'],
  [TradeRequests.OrderListV3]: ['securityAccountList', 'categoryList'],
  [TradeRequests.InvestmentOrderList]: ['securityAccountList'],
  [TradeRequests.OrderDetail]: ['clientOrderId'],
  [TradeRequests.ExecutionHistory]: ['clientOrderId'],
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
  [TradeRequests.GetCashTransferConfigurations]: ['institutionId'],
  [TradeRequests.SaveLanguagePreferences]: ['languagePreference', 'contentDisplayFlag'],
  [TradeRequests.InstitutionalData]: ['institutionId'],
  [TradeRequests.StoreRiskClassUpdate]: ['riskScore'],
  [TradeRequests.CreateCashAccount]: ['currency'],
  [TradeRequests.CancelRecurringPayment]: ['recurringPaymentId'],
  [TradeRequests.CustomerProfileList]: ['institutionId'],
  [TradeRequests.CustomerProfileCreate]: ['profileId'],
  [TradeRequests.RemoveDevice]: ['userDeviceId', 'otpId', 'pinNumber'],
  [TradeRequests.SaveCANotificationConfiguration]: ['notificationScheduleList', 'notificationChannelsList'],
} as const satisfies Readonly<Partial<Record<TradeRequests, readonly TradeFieldName[]>>>;

/** Values under the names of the protocol. */
export interface RequestRecord extends Readonly<Partial<Record<TradeFieldName, unknown>>> {
  /** Given by a caller that has to tell the answers to several such requests apart. */
  readonly clientRequestId?: string;
}

type SubmittedValues = [
  order: OrderToSend,
  tradingPasswordHash?: string | null,
  /** Of the same order, sent before, that may still be on its way: the brokerage carries out each id once. */
  formerRequestId?: string,
];

/** By their names: in a row, an amount and an account would change places unseen. */
type Named<Needed extends TradeFieldName, Other extends TradeFieldName = never> = [
  record: { readonly [Name in Needed]: ValueOf<Name> } & { readonly [Name in Other]?: ValueOf<Name> | undefined },
  tradingPasswordHash?: string | null,
];

type ClosedPositionValues = Named<
  'userId' | 'portfolioID' | 'fromDate' | 'toDate' | 'symbolCode' | 'profitLossFilter' | 'orderOrExecution'
>;

type CorporateActionValues = Named<
  | 'securityAccountList'
  | 'corporateActionType'
  | 'corporateActionEvent'
  | 'exchangeCode'
  | 'symbolCode'
  | 'fromDate'
  | 'toDate'
  | 'sortField'
  | 'sortOrder'
  | 'firstRecord'
  | 'pageSize'
>;

/** Of a report: two days and the cash accounts, joined by ",". */
type Period = 'startDate' | 'endDate' | 'cashAccounts';

interface NamedValues {
  [TradeRequests.PnLHistory]: Named<Period | 'currency'>;
  [TradeRequests.PnLPositions]: Named<Period | 'currency'>;
  [TradeRequests.AdvancedPortfolioNetValueChartData]: Named<Period | 'currency'>;
  [TradeRequests.AdvancedPortfolioTradeChartData]: Named<Period | 'currency', 'filterKind' | 'filterText'>;
  [TradeRequests.AdvancedPortfolioTradeData]: Named<Period | 'currency', 'filterKind' | 'filterText'>;
  [TradeRequests.AdvancedPortfolioDividends]: Named<Period>;
  [TradeRequests.BestTrades]: Named<Period>;
  [TradeRequests.WorstTrades]: Named<Period>;
  [TradeRequests.CashTransfer]: Named<
    'userId' | 'fromCashAccount' | 'toCashAccount' | 'amount' | 'fromSecurityAccount' | 'toSecurityAccount',
    'transferPurpose' | 'transferType' | 'otpId' | 'pinNumber'
  >;
  [TradeRequests.Deposit]: Named<
    | 'userId'
    | 'paymentMethod'
    | 'portfolioID'
    | 'currency'
    | 'amount'
    | 'bankName'
    | 'bankAddress'
    | 'bankCode'
    | 'bankBranch'
    | 'bankAccountNumber'
    | 'depositDate'
  >;
  [TradeRequests.Withdraw]: Named<
    | 'userId'
    | 'paymentMethod'
    | 'portfolioID'
    | 'currency'
    | 'amount'
    | 'withdrawType'
    | 'bankCode'
    | 'bankAccountNumber'
    | 'withdrawDate'
  >;
  [TradeRequests.RecurringPaymentCreation]: Named<
    | 'symbolCode'
    | 'exchangeCode'
    | 'portfolioID'
    | 'amount'
    | 'currency'
    | 'frequency'
    | 'creationTime'
    | 'instrumentType'
  >;
  [TradeRequests.ClosedPositions]: ClosedPositionValues;
  [TradeRequests.EgyClosedPositions]: ClosedPositionValues;
  [TradeRequests.CorporateActionsHistory]: CorporateActionValues;
  [TradeRequests.UpcomingCorporateActions]: CorporateActionValues;
  [TradeRequests.CorporateActionElectionTicketSave]: Named<
    'corporateActionEventReference' | 'corporateActionOptionEventID' | 'electedAmount' | 'validatedStatus',
    | 'corporateActionEventMessage'
    | 'securityAccountNumber'
    | 'corporateActionOptionEventCode'
    | 'underlyingSymbol'
    | 'underlyingExchange'
  >;
  [TradeRequests.OptionExerciseRequestlist]: Named<'userId' | 'securityAccountNumber' | 'symbolCode'>;
}

interface OwnValues extends NamedValues {
  [TradeRequests.OrderSubmit]: SubmittedValues;
  [TradeRequests.OptionOrderSubmit]: SubmittedValues;
  [TradeRequests.InitialMargin]: [order: OrderToSend, kind: MarginInstrumentKind];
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
  corporateActionType: CorporateActionParticipation | '';
  electedAmount: number;
  filterKind: TradeReportFilterKind;
  firstRecord: number;
  frequency: RecurringPaymentFrequency;
  instrumentType: RecurringPaymentInstrument;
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
  riskScore: number;
  securityAccountList: string | readonly string[];
  transferType: CashTransferType;
  validatedStatus: number;
}

type ValueOf<Name> = Name extends keyof OtherTypes ? OtherTypes[Name] : string;
type ValuesOf<Fields extends readonly unknown[]> = { -readonly [Place in keyof Fields]?: ValueOf<Fields[Place]> };

/** What a request takes after its name and its way. */
export type TradeRequestValues<R extends TradeRequests> = R extends keyof OwnValues
  ? OwnValues[R]
  : R extends keyof typeof valueFields
    ? ValuesOf<(typeof valueFields)[R]>
    : [record?: RequestRecord, tradingPasswordHash?: string | null];
