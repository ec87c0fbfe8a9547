export const ListFilterConstant = {
  All: '*',
  Ascending: 'ASC',
  Descending: 'DES',
  Shared: 'shared',
} as const;

export enum AllOption {
  All = 'ALL',
}

/** Keys under which widgets keep their filters. */
export enum WidgetTitle {
  NEWS_AND_ANNOUNCEMENTS = 'News and Announcements',
  ORDER_SEARCH = 'Order Search',
  CLOSED_POSITIONS = 'Closed Positions',
  RESEARCH = 'Research',
  ADVANCED_PORTFOLIO_TRADE = 'Advanced Portfolio Trade',
}
