import { TradeMetaGroups } from './groups';
import {
  AdminServiceRequestTypes,
  CustomInquiryRequestTypes,
  FinanceRequestTypes,
  InquiryRequestTypes,
  SubscriptionRequestTypes,
  SystemRequestTypes,
  TradeAuthRequestTypes,
  TradingInquiryRequestTypes,
} from './message-types';
import { TradeRequests } from './requests';
import { OrderResponseTypes, TradingInquiryResponseTypes } from './response-types';

/** Where a request belongs on the wire. */
export interface TradeMessage {
  readonly group: TradeMetaGroups;
  readonly type: number;
  /** Only where the answer is not 100 + `type`. */
  readonly answer?: number;
}

/** Requests without a row are orders (`orderMessages`) or travel over REST (`TradeRestEndpoints`). */
export const tradeMessages: Readonly<Partial<Record<TradeRequests, TradeMessage>>> = {
  [TradeRequests.Pulse]: { group: TradeMetaGroups.System, type: SystemRequestTypes.Pulse },
  [TradeRequests.Authentication]: { group: TradeMetaGroups.Authentication, type: TradeAuthRequestTypes.AuthNormal },
  [TradeRequests.AuthenticationLegacy]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.AuthNormal,
  },
  [TradeRequests.SSOAuthentication]: { group: TradeMetaGroups.Authentication, type: TradeAuthRequestTypes.AuthNormal },
  [TradeRequests.VerifyTradingPassword]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.VerifyTradingPassword,
  },
  [TradeRequests.VerifyTradingPasswordLegacy]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.VerifyTradingPassword,
  },
  [TradeRequests.ChangePassword]: { group: TradeMetaGroups.Authentication, type: TradeAuthRequestTypes.ChangePassword },
  [TradeRequests.ChangePasswordLegacy]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.ChangePassword,
  },
  [TradeRequests.ValidateOTP]: { group: TradeMetaGroups.Authentication, type: TradeAuthRequestTypes.ValidateOTP },
  [TradeRequests.PasswordPolicy]: { group: TradeMetaGroups.Authentication, type: TradeAuthRequestTypes.PasswordPolicy },
  [TradeRequests.PasswordPolicyLegacy]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.PasswordPolicyLegacy,
  },
  [TradeRequests.ForgotPasswordPinInitiate]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.ForgotPasswordPinInitiate,
  },
  [TradeRequests.ForgotPasswordPin]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.ForgotPasswordPin,
  },
  [TradeRequests.VerifySecurityCode]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.VerifySecurityCode,
  },
  [TradeRequests.TwoFactorAuthentication]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.TwoFactorAuthentication,
  },
  [TradeRequests.PortfolioHeaders]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.PortfolioHeaders,
  },
  [TradeRequests.OptimizedReconnection]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.OptimizedReconnection,
  },
  [TradeRequests.AccountActivation]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.AccountActivation,
  },
  [TradeRequests.UserNameValidation]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.UserNameValidation,
  },
  [TradeRequests.AccessToken]: { group: TradeMetaGroups.Authentication, type: TradeAuthRequestTypes.AccessToken },
  [TradeRequests.RefreshAccessToken]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.RefreshAccessToken,
  },
  [TradeRequests.JwtWsConnection]: {
    group: TradeMetaGroups.Authentication,
    type: TradeAuthRequestTypes.JwtWsConnection,
  },
  [TradeRequests.OrderList]: { group: TradeMetaGroups.TradingInquiry, type: TradingInquiryRequestTypes.OrderList },
  [TradeRequests.OrderListV3]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.OrderListV3,
    answer: TradingInquiryResponseTypes.OrderList,
  },
  [TradeRequests.OrderSearch]: { group: TradeMetaGroups.TradingInquiry, type: TradingInquiryRequestTypes.OrderSearch },
  [TradeRequests.OrderDetail]: { group: TradeMetaGroups.TradingInquiry, type: TradingInquiryRequestTypes.OrderDetail },
  [TradeRequests.ExecutionHistory]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.ExecutionHistory,
  },
  [TradeRequests.OrderCommision]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.OrderCommision,
  },
  [TradeRequests.MarginableBuyingPower]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.MarginableBuyingPower,
  },
  [TradeRequests.InitialMargin]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.InitialMargin,
  },
  [TradeRequests.InvestmentOrderList]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.InvestmentOrderList,
  },
  [TradeRequests.OptionExerciseRequestlist]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.OptionExerciseRequest,
  },
  [TradeRequests.ClosedPositions]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.ClosedPositions,
  },
  [TradeRequests.EgyClosedPositions]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.EgyClosedPositions,
    answer: OrderResponseTypes.EgyClosePosition,
  },
  [TradeRequests.OldFilledOrder]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.OldFilledOrder,
    answer: OrderResponseTypes.OldFilledOrder,
  },
  [TradeRequests.OldExecutedTrade]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.OldExecutedTrade,
  },
  [TradeRequests.OldTransactionHistory]: {
    group: TradeMetaGroups.TradingInquiry,
    type: TradingInquiryRequestTypes.OldTransactionHistory,
  },
  [TradeRequests.TradeMasterData]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.TradeMasterData },
  [TradeRequests.Portfolio]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.Portfolio },
  [TradeRequests.FundPortfolio]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.FundPortfolio },
  [TradeRequests.InvestmentStrategiesPortfolio]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.InvestmentStrategiesPortfolio,
  },
  [TradeRequests.FixedIncomePortfolio]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.FixedIncomePortfolio,
  },
  [TradeRequests.AccountSummary]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.BuyingPower },
  [TradeRequests.CashTransferRate]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.CashTransferRate },
  [TradeRequests.NationalityValidation]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.NationalityValidation,
  },
  [TradeRequests.FixedIncomeCutoffValue]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.FixedIncomeCutoffValue,
  },
  [TradeRequests.CorporateActionsNotifications]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.CorporateActionsNotifications,
  },
  [TradeRequests.CorporateActionsElectionTicketOptions]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.CorporateActionsElectionTicketOptions,
  },
  [TradeRequests.CorporateActionsHistory]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.CorporateActionsHistory,
  },
  [TradeRequests.UpcomingCorporateActions]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.UpcomingCorporateActions,
  },
  [TradeRequests.UpcomingCorporateActionPopupEvents]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.UpcomingCorporateActionPopupEvents,
  },
  [TradeRequests.WealthPortfolioWealthManagement]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.WealthPortfolioWealthManagement,
  },
  [TradeRequests.WealthGrowthChartData]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.WealthGrowthChartData,
  },
  [TradeRequests.PerformanceChart]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.PerformanceChart },
  [TradeRequests.PerformanceRatio]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.PerformanceRatio },
  [TradeRequests.PortfolioPerformanceVsBenchmark]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.PortfolioPerformanceVsBenchmark,
  },
  [TradeRequests.TransactionSummary]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.TransactionSummary },
  [TradeRequests.PnLHistory]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.PnLHistory },
  [TradeRequests.PnLPositions]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.PnLPositions },
  [TradeRequests.AdvancedPortfolioDividends]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.AdvancedPortfolioDividends,
  },
  [TradeRequests.AdvancedPortfolioNetValueChartData]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.AdvancedPortfolioNetValueChartData,
  },
  [TradeRequests.AdvancedPortfolioTradeChartData]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.AdvancedPortfolioTradeChartData,
  },
  [TradeRequests.AdvancedPortfolioTradeData]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.AdvancedPortfolioTradeData,
  },
  [TradeRequests.BestTrades]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.BestTrades },
  [TradeRequests.WorstTrades]: { group: TradeMetaGroups.Inquiry, type: InquiryRequestTypes.WorstTrades },
  [TradeRequests.TreasuryBillPositions]: {
    group: TradeMetaGroups.Inquiry,
    type: InquiryRequestTypes.TreasuryBillPositions,
  },
  [TradeRequests.Deposit]: { group: TradeMetaGroups.Finance, type: FinanceRequestTypes.Deposit },
  [TradeRequests.Withdraw]: { group: TradeMetaGroups.Finance, type: FinanceRequestTypes.Withdraw },
  [TradeRequests.CancelTradeRequest]: { group: TradeMetaGroups.Finance, type: FinanceRequestTypes.Cancel },
  [TradeRequests.CashTransfer]: { group: TradeMetaGroups.Finance, type: FinanceRequestTypes.CashTransfer },
  [TradeRequests.ExchangeRate]: { group: TradeMetaGroups.Finance, type: FinanceRequestTypes.ExchangeRate },
  [TradeRequests.RequestHistory]: { group: TradeMetaGroups.Finance, type: FinanceRequestTypes.RequestHistory },
  [TradeRequests.MinKnetPayment]: { group: TradeMetaGroups.Finance, type: FinanceRequestTypes.MinKnetPayment },
  [TradeRequests.CorporateActionElectionTicketSave]: {
    group: TradeMetaGroups.Finance,
    type: FinanceRequestTypes.CorporateActionElectionTicketSave,
  },
  [TradeRequests.InquireUserProfile]: {
    group: TradeMetaGroups.CustomInquiry,
    type: CustomInquiryRequestTypes.CustomerInquiry,
  },
  [TradeRequests.ExchangeSubscription]: {
    group: TradeMetaGroups.CustomInquiry,
    type: CustomInquiryRequestTypes.ExchangeSubscription,
  },
  [TradeRequests.ExchangeAgreementDownload]: {
    group: TradeMetaGroups.CustomInquiry,
    type: CustomInquiryRequestTypes.LevelTwoAgreementDownload,
  },
  [TradeRequests.RestrictedCurrencyList]: {
    group: TradeMetaGroups.CustomInquiry,
    type: CustomInquiryRequestTypes.RestrictedCurrencyList,
  },
  [TradeRequests.GetCashTransferConfigurations]: {
    group: TradeMetaGroups.CustomInquiry,
    type: CustomInquiryRequestTypes.InstitutionConfigurations,
  },
  [TradeRequests.SubscriptionDataSavings]: {
    group: TradeMetaGroups.Subscription,
    type: SubscriptionRequestTypes.SubscriptionDataSavings,
  },
  [TradeRequests.ExchangeSubscriptions]: {
    group: TradeMetaGroups.Subscription,
    type: SubscriptionRequestTypes.ExchangeSubscriptions,
  },
  [TradeRequests.ExchangeAgreement]: {
    group: TradeMetaGroups.Subscription,
    type: SubscriptionRequestTypes.ExchangeAgreement,
  },
  [TradeRequests.TotalViewSubscription]: {
    group: TradeMetaGroups.Subscription,
    type: SubscriptionRequestTypes.TotalViewSubscription,
  },
  [TradeRequests.ExchangeAgreementNYSE]: {
    group: TradeMetaGroups.Subscription,
    type: SubscriptionRequestTypes.ExchangeAgreementNYSE,
  },
  [TradeRequests.UserProfileUpdate]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.UserProfileUpdate,
  },
  [TradeRequests.SendInquiry]: { group: TradeMetaGroups.AdminService, type: AdminServiceRequestTypes.SendInquiry },
  [TradeRequests.MessageLog]: { group: TradeMetaGroups.AdminService, type: AdminServiceRequestTypes.MessageLog },
  [TradeRequests.BracketOrderConfig]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.BracketOrderConfig,
  },
  [TradeRequests.SaveLanguagePreferences]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.CustomerPreferredLanUpdate,
  },
  [TradeRequests.InstitutionalData]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.InstitutionalData,
  },
  [TradeRequests.VerifyContactDetails]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.ContactDetailVerification,
  },
  [TradeRequests.StoreRiskClassUpdate]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.StoreRiskClassUpdate,
  },
  [TradeRequests.SendFixedIncomeInquiry]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.SendFixedIncomeInquiry,
  },
  [TradeRequests.FractionalTradingAgreement]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.FractionalTradingAgreement,
  },
  [TradeRequests.DisclaimerVisibilityUpdate]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.DisclaimerVisibilityUpdate,
  },
  [TradeRequests.CreateCashAccount]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.CreateCashAccount,
  },
  [TradeRequests.RecurringPaymentCreation]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.RecurringPaymentCreation,
  },
  [TradeRequests.CancelRecurringPayment]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.CancelRecurringPayment,
  },
  [TradeRequests.GetRecurringPaymentExists]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.GetRecurringPaymentExists,
  },
  [TradeRequests.CustomerProfileList]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.CustomerProfileList,
  },
  [TradeRequests.CustomerProfileCreate]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.CustomerProfileCreate,
  },
  [TradeRequests.SaveCANotificationConfiguration]: {
    group: TradeMetaGroups.AdminService,
    type: AdminServiceRequestTypes.SaveCANotificationConfiguration,
  },
  [TradeRequests.GenerateOTP]: { group: TradeMetaGroups.AdminService, type: AdminServiceRequestTypes.GenerateOTP },
};

const exceptions: ReadonlyMap<string, number> = new Map(
  Object.values(tradeMessages).flatMap(({ group, type, answer }) => (answer ? [[`${group}/${type}`, answer]] : [])),
);

/** The type that answers a request of any group but `Trading`, where it depends on the kind of the order. */
export function answerTypeOf(group: number, type: number): number {
  return exceptions.get(`${group}/${type}`) ?? 100 + type;
}
