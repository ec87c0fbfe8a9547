/** Files of trade master data. */
export enum TradeMasterDataTypes {
  CustomerCacheFile = 1,
  MarginableSymbols = 2,
  RuleList = 3,
  ExchangeConfig = 4,
  MasterData = 5,
  TPlusZeroMaxQuantities = 7,
}

/** Lists inside `MasterData`. */
export enum TradeMasterData {
  CountryList = 2,
  WithdrawTypes = 26,
  DigitalAgreementExchanges = 28,
  BookKeeperData = 36,
}

export enum BookKeeperInquiryTypes {
  BookKeeper = 1,
}
