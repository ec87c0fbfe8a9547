/** Decides how long an entry lives, where it is kept and how a request for it is served. */
export enum CacheCategory {
  Default = 'default',
  Extended = 'extended',
  CachedRequests = 'cached_requests',
  NonCachedRequests = 'non_cached_requests',
  HouseKeeping = 'house_keeping',
  RateLimitedRequests = 'rate_limited_request',
  Layout = 'layout',
  NivraUserSettings = 'nivraUserSettings',
  ChartOneMin = 'chart_one_min',
  ChartFiveMin = 'chart_five_min',
  ChartFifteenMin = 'chart_fifteen_min',
  ChartOneHour = 'chart_one_hour',
  ChartLayouts = 'chart_layouts',
  Portfolio = 'portfolio',
  Persistant = 'persistant',
}
