/** Paths into the configuration of the institution. */
export enum InstConfigKey {
  SearchSettingDefaultConfig = 'overRides|settings|searchSettings|defaultSearchConfigs',
  OrderSideList = 'overRides|orderList|orderListFilters|orderSides',
  EnableOptionProfileConfig = 'overRides|optionChain|enableOptionProfile',
  AccountSummaryDecimalPlaces = 'overRides|accountDetails|accountSummary|accountSummaryDecimalPlaces',
  StoreNewFeatureList = 'features|storeNewFeatureArray',
  /** Symbol keys. */
  StoreFeaturedList = 'features|storeFeaturedArray',
  StoreNewFeatureReminderTime = 'overRides|investmentStore|newAssetClassServiceCampain|reminderTimeInWeeks',
  DisableQuestionnaire = 'overRides|disableQuestionnaire',
  HideSendInquiry = 'overRides|hideSendInquiry',
  MaxOfMinInvestValue = 'overRides|investmentStore|minInvestMFunds',
  DisablePrefPortfolio = 'overRides|disablePrefPortfolio',
}
