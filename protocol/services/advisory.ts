/** What the client asks of the advisory back end. */
export enum RovoRequestTypes {
  RiskStructure = 1,
  PortfolioPerformance = 3,
  FinalizeVirtualHPCreation = 7,
  RealMoneyOrderStatus = 8,
  PortfolioDetails = 9,
  LandingPageData = 10,
  QuestionPaper = 11,
  SaveAnswerPaper = 12,
  Registration = 13,
  VirtualMoneyOrderStatus = 14,
  RealPortfolioList = 15,
  VirtualPortfolioList = 16,
  MasterData = 17,
  Withdrawal = 18,
  Deposit = 19,
  Verify = 20,
  Authentication = 21,
  CustomerInformation = 22,
  Order = 23,
  RiskClassUpdate = 24,
  ForgotPassword = 25,
  ChangePassword = 26,
  GetLogoImage = 27,
  SendPulse = 28,
  HPCreation = 29,
  PortfolioRename = 30,
  PortfolioLiquidate = 31,
  ShariaSymbolList = 32,
  CustomerCreation = 33,
}

export enum RovoMessageGroups {
  Login = 1,
  System = 2,
  Question = 4,
  Trade = 5,
  Account = 12,
  Inquiry = 15,
  Registration = 18,
  Finance = 21,
  InvestmentAgreement = 30,
  Pricing = 34,
  VeltaInquiry = 40,
}

export enum RovoInquiryTypes {
  InitiateHpCreation = 1,
  ShariaSymbolList = 2,
  PortfolioPerformance = 3,
  GetInvToolMpList = 4,
  GetInvToolCusPortfolioList = 5,
  GetBackTestingProgress = 6,
  FinalizeHpCreationVirtual = 7,
  RealInvOrderStatus = 8,
  PortfolioDetail = 9,
  LandingPageData = 10,
  UpdatePortfolioName = 11,
  RiskStructure = 12,
  QuestionPaper = 13,
  VirtualMoneyOrderStatus = 14,
  VirtualMoneyLiquidate = 15,
  CustomerCreation = 16,
  PortfolioList = 17,
  MasterData = 18,
}

export enum RovoLoginTypes {
  Authentication = 3,
  ForgotPassword = 5,
  ResetPassword = 6,
  ChangePassword = 7,
}

export enum RovoAccountTypes {
  Details = 26,
  RiskClassUpdate = 40,
  SaveCustBankAcc = 41,
}

export enum RovoQuestionTypes {
  SaveAnswerPaper = 18,
}

export enum RovoSystemTypes {
  GetPulse = 19,
  GetMasterDataVersionList = 21,
}

/** `CHNL_ID`: the kind of client as the advisory back end knows it. */
export enum RovoInternalChannels {
  Web = 1,
  Mobile = 2,
  RmTerminal = 3,
}

/** Editions that are made for the advisory back end. */
export enum RovoBuildFlavours {
  ROVO = 'ROVO',
  RM = 'RM',
}

/** How a field of an answer is written. The later ones come from older versions of the messages. */
export enum NivraFieldType {
  string = 1,
  number = 2,
  boolean = 3,
  map = 4,
  array = 5,
  json = 6,
  verThreeHeaderArray = 7,
  verThreeDataArray = 8,
  verThreeDataString = 9,
  rovoDataArray = 10,
  stringDataArray = 11,
  rovoUnprocessedDataArray = 12,
}
