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
  /** Markup by language code, in place of our own words. */
  StoreLandingText = 'overRides|investmentStore|landingText',
  DisableQuestionnaire = 'overRides|disableQuestionnaire',
  HideSendInquiry = 'overRides|hideSendInquiry',
  MaxOfMinInvestValue = 'overRides|investmentStore|minInvestMFunds',
  DisablePrefPortfolio = 'overRides|disablePrefPortfolio',
}
