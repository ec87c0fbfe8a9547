import { TradeMetaGroups as Group } from './groups';
import {
  AdminServiceRequestTypes as Admin,
  CustomInquiryRequestTypes as CustomInquiry,
  FinanceRequestTypes as Finance,
  InquiryRequestTypes as Inquiry,
  SubscriptionRequestTypes as Subscription,
  SystemRequestTypes as System,
  TradeAuthRequestTypes as Authentication,
  TradingInquiryRequestTypes as TradingInquiry,
} from './message-types';
import { TradeRequests as Request } from './requests';
import { OrderResponseTypes, TradingInquiryResponseTypes } from './response-types';

/** Where a request belongs on the wire. */
export interface TradeMessage {
  readonly group: Group;
  readonly type: number;
}

type RequestTypes = Readonly<Partial<Record<Request, number>>>;

const typesByGroup: Readonly<Partial<Record<Group, RequestTypes>>> = {
  [Group.System]: {
    [Request.Pulse]: System.Pulse,
  },
  [Group.Authentication]: {
    [Request.Authentication]: Authentication.AuthNormal,
    [Request.AuthenticationLegacy]: Authentication.AuthNormal,
    [Request.SSOAuthentication]: Authentication.AuthNormal,
    [Request.VerifyTradingPassword]: Authentication.VerifyTradingPassword,
    [Request.VerifyTradingPasswordLegacy]: Authentication.VerifyTradingPassword,
    [Request.ChangePassword]: Authentication.ChangePassword,
    [Request.ChangePasswordLegacy]: Authentication.ChangePassword,
    [Request.ValidateOTP]: Authentication.ValidateOTP,
    [Request.PasswordPolicy]: Authentication.PasswordPolicy,
    [Request.PasswordPolicyLegacy]: Authentication.PasswordPolicyLegacy,
    [Request.ForgotPasswordPinInitiate]: Authentication.ForgotPasswordPinInitiate,
    [Request.ForgotPasswordPin]: Authentication.ForgotPasswordPin,
    [Request.VerifySecurityCode]: Authentication.VerifySecurityCode,
    [Request.TwoFactorAuthentication]: Authentication.TwoFactorAuthentication,
    [Request.PortfolioHeaders]: Authentication.PortfolioHeaders,
    [Request.OptimizedReconnection]: Authentication.OptimizedReconnection,
    [Request.AccountActivation]: Authentication.AccountActivation,
    [Request.UserNameValidation]: Authentication.UserNameValidation,
    [Request.AccessToken]: Authentication.AccessToken,
    [Request.RefreshAccessToken]: Authentication.RefreshAccessToken,
    [Request.JwtWsConnection]: Authentication.JwtWsConnection,
  },
  [Group.TradingInquiry]: {
    [Request.OrderList]: TradingInquiry.OrderList,
    [Request.OrderListV3]: TradingInquiry.OrderListV3,
    [Request.OrderSearch]: TradingInquiry.OrderSearch,
    [Request.OrderDetail]: TradingInquiry.OrderDetail,
    [Request.ExecutionHistory]: TradingInquiry.ExecutionHistory,
    [Request.OrderCommision]: TradingInquiry.OrderCommision,
    [Request.MarginableBuyingPower]: TradingInquiry.MarginableBuyingPower,
    [Request.InitialMargin]: TradingInquiry.InitialMargin,
    [Request.InvestmentOrderList]: TradingInquiry.InvestmentOrderList,
    [Request.OptionExerciseRequestlist]: TradingInquiry.OptionExerciseRequest,
    [Request.ClosedPositions]: TradingInquiry.ClosedPositions,
    [Request.EgyClosedPositions]: TradingInquiry.EgyClosedPositions,
    [Request.OldFilledOrder]: TradingInquiry.OldFilledOrder,
    [Request.OldExecutedTrade]: TradingInquiry.OldExecutedTrade,
    [Request.OldTransactionHistory]: TradingInquiry.OldTransactionHistory,
  },
  [Group.Inquiry]: {
    [Request.TradeMasterData]: Inquiry.TradeMasterData,
    [Request.Portfolio]: Inquiry.Portfolio,
    [Request.FundPortfolio]: Inquiry.FundPortfolio,
    [Request.InvestmentStrategiesPortfolio]: Inquiry.InvestmentStrategiesPortfolio,
    [Request.FixedIncomePortfolio]: Inquiry.FixedIncomePortfolio,
    [Request.AccountSummary]: Inquiry.BuyingPower,
    [Request.CashTransferRate]: Inquiry.CashTransferRate,
    [Request.NationalityValidation]: Inquiry.NationalityValidation,
    [Request.FixedIncomeCutoffValue]: Inquiry.FixedIncomeCutoffValue,
    [Request.CorporateActionsNotifications]: Inquiry.CorporateActionsNotifications,
    [Request.CorporateActionsElectionTicketOptions]: Inquiry.CorporateActionsElectionTicketOptions,
    [Request.CorporateActionsHistory]: Inquiry.CorporateActionsHistory,
    [Request.UpcomingCorporateActions]: Inquiry.UpcomingCorporateActions,
    [Request.UpcomingCorporateActionPopupEvents]: Inquiry.UpcomingCorporateActionPopupEvents,
    [Request.WealthPortfolioWealthManagement]: Inquiry.WealthPortfolioWealthManagement,
    [Request.WealthGrowthChartData]: Inquiry.WealthGrowthChartData,
    [Request.PerformanceChart]: Inquiry.PerformanceChart,
    [Request.PerformanceRatio]: Inquiry.PerformanceRatio,
    [Request.PortfolioPerformanceVsBenchmark]: Inquiry.PortfolioPerformanceVsBenchmark,
    [Request.TransactionSummary]: Inquiry.TransactionSummary,
    [Request.PnLHistory]: Inquiry.PnLHistory,
    [Request.PnLPositions]: Inquiry.PnLPositions,
    [Request.AdvancedPortfolioDividends]: Inquiry.AdvancedPortfolioDividends,
    [Request.AdvancedPortfolioNetValueChartData]: Inquiry.AdvancedPortfolioNetValueChartData,
    [Request.AdvancedPortfolioTradeChartData]: Inquiry.AdvancedPortfolioTradeChartData,
    [Request.AdvancedPortfolioTradeData]: Inquiry.AdvancedPortfolioTradeData,
    [Request.BestTrades]: Inquiry.BestTrades,
    [Request.WorstTrades]: Inquiry.WorstTrades,
    [Request.TreasuryBillPositions]: Inquiry.TreasuryBillPositions,
  },
  [Group.Finance]: {
    [Request.Deposit]: Finance.Deposit,
    [Request.Withdraw]: Finance.Withdraw,
    [Request.CancelTradeRequest]: Finance.Cancel,
    [Request.CashTransfer]: Finance.CashTransfer,
    [Request.ExchangeRate]: Finance.ExchangeRate,
    [Request.RequestHistory]: Finance.RequestHistory,
    [Request.MinKnetPayment]: Finance.MinKnetPayment,
    [Request.CorporateActionElectionTicketSave]: Finance.CorporateActionElectionTicketSave,
  },
  [Group.CustomInquiry]: {
    [Request.InquireUserProfile]: CustomInquiry.CustomerInquiry,
    [Request.ExchangeSubscription]: CustomInquiry.ExchangeSubscription,
    [Request.ExchangeAgreementDownload]: CustomInquiry.LevelTwoAgreementDownload,
    [Request.RestrictedCurrencyList]: CustomInquiry.RestrictedCurrencyList,
    [Request.GetCashTransferConfigurations]: CustomInquiry.InstitutionConfigurations,
  },
  [Group.Subscription]: {
    [Request.SubscriptionDataSavings]: Subscription.SubscriptionDataSavings,
    [Request.ExchangeSubscriptions]: Subscription.ExchangeSubscriptions,
    [Request.ExchangeAgreement]: Subscription.ExchangeAgreement,
    [Request.TotalViewSubscription]: Subscription.TotalViewSubscription,
    [Request.ExchangeAgreementNYSE]: Subscription.ExchangeAgreementNYSE,
  },
  [Group.AdminService]: {
    [Request.UserProfileUpdate]: Admin.UserProfileUpdate,
    [Request.SendInquiry]: Admin.SendInquiry,
    [Request.MessageLog]: Admin.MessageLog,
    [Request.BracketOrderConfig]: Admin.BracketOrderConfig,
    [Request.SaveLanguagePreferences]: Admin.CustomerPreferredLanUpdate,
    [Request.InstitutionalData]: Admin.InstitutionalData,
    [Request.VerifyContactDetails]: Admin.ContactDetailVerification,
    [Request.StoreRiskClassUpdate]: Admin.StoreRiskClassUpdate,
    [Request.SendFixedIncomeInquiry]: Admin.SendFixedIncomeInquiry,
    [Request.FractionalTradingAgreement]: Admin.FractionalTradingAgreement,
    [Request.DisclaimerVisibilityUpdate]: Admin.DisclaimerVisibilityUpdate,
    [Request.CreateCashAccount]: Admin.CreateCashAccount,
    [Request.RecurringPaymentCreation]: Admin.RecurringPaymentCreation,
    [Request.CancelRecurringPayment]: Admin.CancelRecurringPayment,
    [Request.GetRecurringPaymentExists]: Admin.GetRecurringPaymentExists,
    [Request.CustomerProfileList]: Admin.CustomerProfileList,
    [Request.CustomerProfileCreate]: Admin.CustomerProfileCreate,
    [Request.SaveCANotificationConfiguration]: Admin.SaveCANotificationConfiguration,
    [Request.GenerateOTP]: Admin.GenerateOTP,
    [Request.ActiveSessions]: Admin.ActiveSessions,
    [Request.RemoveDevice]: Admin.RemoveDevice,
  },
};

/** Requests without an entry are orders (`orderMessages`) or travel over REST (`TradeRestEndpoints`). */
export const tradeMessages: Readonly<Partial<Record<Request, TradeMessage>>> = Object.fromEntries(
  Object.entries(typesByGroup).flatMap(([group, types]) =>
    Object.entries(types).map(([request, type]) => [request, { group: Number(group), type }]),
  ),
);

/** Answers whose type is not 100 + that of the request. */
const exceptions: Readonly<Partial<Record<Group, Readonly<Record<number, number>>>>> = {
  [Group.TradingInquiry]: {
    [TradingInquiry.OrderListV3]: TradingInquiryResponseTypes.OrderList,
    [TradingInquiry.EgyClosedPositions]: OrderResponseTypes.EgyClosePosition,
    [TradingInquiry.OldFilledOrder]: OrderResponseTypes.OldFilledOrder,
  },
};

/** The type that answers a request of any group but `Trading`, where it depends on the kind of the order. */
export function answerTypeOf(group: number, type: number): number {
  return exceptions[group as Group]?.[type] ?? 100 + type;
}
