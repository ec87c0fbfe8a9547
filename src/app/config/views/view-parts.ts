/** Parts of screens that also stand within the screens of other areas. They have no page and no name of their own. */
export type ViewPart =
  | 'fixedIncomeChart'
  | 'fixedIncomePricing'
  | 'marketDataSubscriptions'
  | 'marketDepthLevels'
  | 'optionMidPriceChart'
  | 'optionProfileOverview'
  | 'upcomingCorporateActionEvents';
