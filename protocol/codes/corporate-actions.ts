export enum CorporateActionType {
  FundSplit = 1,
  FundDividend = 2,
  FundCapitalIncrease = 3,
  FundConsolidation = 4,
  StockSplit = 5,
  ReverseSplit = 6,
  CashDividend = 7,
  RightIssues = 8,
  BonusShares = 9,
  ConvertBondToShare = 10,
  SwitchShares = 11,
  NonPublicOffering = 12,
  EmployeeStockOptions = 13,
  ParValueIncrease = 14,
  ReducingShares = 15,
  ParValueReduction = 16,
  TreasuryStockCancellation = 17,
  DistributeTreasuryStocksAsBonus = 18,
  Rebranding = 19,
  ChangingTradingSymbol = 20,
  DeListing = 21,
  AmendingArticlesOfIncorporation = 22,
  Listing = 23,
  BuyingTreasuryStocks = 24,
  ChangeBalanceSheetCurrency = 25,
  ChangeFinancialYearStat = 26,
  DividingCompanies = 27,
  Merging = 28,
  CompanyAcquisition = 29,
  IncreaseAuthorizedCapital = 30,
  SellingTreasuryStocks = 31,
  ChangingListingSpecs = 32,
  ReduceAuthorizedCapital = 33,
  CompanyInitiationDetails = 34,
  ISINChange = 35,
  PartialCall = 36,
  SpinOff = 37,
  StockDividend = 38,
}

/** Short codes; several types share one. */
export const CorporateActionCode: Readonly<Record<keyof typeof CorporateActionType, string>> = {
  FundSplit: 'FS',
  FundDividend: 'FD',
  FundCapitalIncrease: 'FC',
  FundConsolidation: 'FC',
  StockSplit: 'S',
  ReverseSplit: 'RS',
  CashDividend: 'CD',
  RightIssues: 'RI',
  BonusShares: 'BS',
  ConvertBondToShare: 'CB',
  SwitchShares: 'SS',
  NonPublicOffering: 'NP',
  EmployeeStockOptions: 'ES',
  ParValueIncrease: 'PV',
  ReducingShares: 'RS',
  ParValueReduction: 'PV',
  TreasuryStockCancellation: 'TS',
  DistributeTreasuryStocksAsBonus: 'DT',
  Rebranding: 'R',
  ChangingTradingSymbol: 'CT',
  DeListing: 'DL',
  AmendingArticlesOfIncorporation: 'AA',
  Listing: 'L',
  BuyingTreasuryStocks: 'BT',
  ChangeBalanceSheetCurrency: 'CB',
  ChangeFinancialYearStat: 'CF',
  DividingCompanies: 'DC',
  Merging: 'M',
  CompanyAcquisition: 'CA',
  IncreaseAuthorizedCapital: 'IO',
  SellingTreasuryStocks: 'ST',
  ChangingListingSpecs: 'CL',
  ReduceAuthorizedCapital: 'RA',
  CompanyInitiationDetails: 'CI',
  ISINChange: 'IC',
  PartialCall: 'PC',
  SpinOff: 'SO',
  StockDividend: 'SD',
};

/** `corporateActionType` of the trade protocol: whether the holder may choose. */
export enum CorporateActionParticipation {
  Mandatory = 1,
  Voluntary = 2,
}

/** State of a holder's choice on a corporate action. */
export enum ElectionStatus {
  NO_ELECTION = -1,
  NOT_ELECTED = 0,
  PENDING = 1,
  APPROVED = 2,
  REJECTED = 3,
  EXECUTED = 15,
}

export enum NotificationDeliveryChannel {
  Popup = 0,
  MobilePushNotifications = 1,
  Email = 2,
}

/** When the customer hears of a corporate action. */
export enum NotificationPeriod {
  AsItsRecieved = 0,
  OneDay = 1,
  SameDay = 2,
  OneWeek = 3,
}

/** Texts of `NotificationDeliveryChannel`. */
export enum NotificationDeliveryChannelText {
  Popup = 'POPUP',
  MobilePushNotifications = 'MOBILE_PUSH_NOTIFICATIONS',
  Email = 'EMAIL',
}

/** Texts of `NotificationPeriod`. */
export enum NotificationPeriodText {
  AsItsRecieved = 'AS_ITS_RECEIVED',
  OneDay = 'PERIOD_ONE_DAY',
  SameDay = 'PERIOD_SAME_DAY',
  OneWeek = 'PERIOD_ONE_WEEK',
}
