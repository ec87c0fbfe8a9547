/**
 * What only opens in a window, and parts of screens that also stand within the screens of other areas. They have no page
 * and no name of their own.
 */
export type ViewPart =
  | 'bondCampaign'
  | 'builtPortfolios'
  | 'closedPositions'
  | 'companyScores'
  | 'contactDetails'
  | 'corporateActionNotices'
  | 'alertCriterion'
  | 'dialogBox'
  | 'fixedIncomeChart'
  | 'fixedIncomePricing'
  | 'lightChart'
  | 'manageWorkspace'
  | 'maximisedWidget'
  | 'marketDataSubscriptions'
  | 'marketDepthLevels'
  | 'newsFilterPreferences'
  | 'optionList'
  | 'optionMidPriceChart'
  | 'optionProfileOverview'
  | 'orderTicketPreferences'
  | 'pageOfOne'
  | 'portfolioPage'
  | 'publicMenu'
  | 'riskQuestionnaire'
  | 'serviceAgreement'
  | 'sideDetail'
  | 'upcomingCorporateActionEvents'
  | 'watchlistPreferences'
  | 'widgetPopup';
