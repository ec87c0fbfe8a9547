/** Kinds of `CommonDataRequest`, which travel as `TYP`. */
export enum CommonDataRequestKind {
  ResearchReports = 0,
  BackLogTopStocks = 1,
  BackLogSignal = 2,
  BetterStock = 3,
  FocusList = 4,
  HoldingRatios = 5,
  PerformanceRatios = 6,
  TradingStrategies = 7,
  RTAReq = 8,
  ExchangesReq = 9,
  AdviceReq = 10,
  Store = 11,
  StoreScreener = 12,
  StoreFixedIncomeProfile = 13,
  UsStockAnalysts = 14,
  MarketNews = 15,
  UsCompanyProfile = 16,
  DetailMarketNews = 17,
  PeerPerfomance = 18,
  Alerts = 19,
  NewsFilterCountryList = 20,
}

/** Providers behind the common data; they travel as `PID`. */
export enum ContentProvider {
  Top = 'TOP',
  Screen = 'SCREEN',
  Research = 'RESEARCH',
  History = 'HIST',
  FocusList = 'PRTF',
  Strategy = 'STRATEGY',
  StoreScreener = 'STSCRNR',
  TradingStrategies = 'TRADE-STRATEGY',
  FixedIncomde = 'FIXED',
  USProfile = 'FINHUB',
  MarketNews = 'NewsDBLoader',
  CompanyProfile = 'COMP',
  PeerPerfomance = 'PERFORMANCE',
  Alerts = 'ASMGR',
  AlertsPush = 'NSMGR',
}

/** The provider that answers each kind; kinds without one have none or no caller. */
export const providerOfKind: Readonly<Partial<Record<CommonDataRequestKind, ContentProvider>>> = {
  [CommonDataRequestKind.ResearchReports]: ContentProvider.Research,
  [CommonDataRequestKind.BackLogTopStocks]: ContentProvider.Top,
  [CommonDataRequestKind.BackLogSignal]: ContentProvider.Screen,
  [CommonDataRequestKind.HoldingRatios]: ContentProvider.FocusList,
  [CommonDataRequestKind.PerformanceRatios]: ContentProvider.History,
  [CommonDataRequestKind.TradingStrategies]: ContentProvider.TradingStrategies,
  [CommonDataRequestKind.StoreScreener]: ContentProvider.StoreScreener,
  [CommonDataRequestKind.StoreFixedIncomeProfile]: ContentProvider.FixedIncomde,
  [CommonDataRequestKind.UsStockAnalysts]: ContentProvider.USProfile,
  [CommonDataRequestKind.MarketNews]: ContentProvider.MarketNews,
  [CommonDataRequestKind.UsCompanyProfile]: ContentProvider.CompanyProfile,
  [CommonDataRequestKind.DetailMarketNews]: ContentProvider.MarketNews,
  [CommonDataRequestKind.PeerPerfomance]: ContentProvider.PeerPerfomance,
  [CommonDataRequestKind.Alerts]: ContentProvider.Alerts,
  [CommonDataRequestKind.NewsFilterCountryList]: ContentProvider.MarketNews,
};

/** Tokens that say which answer belongs to whom; answers repeat them. */
export enum CommonDataTokens {
  None = '',
  Default = '1',
  PortfolioSymbolMeta = 'psm',
  WatchlistSymbolMeta = 'wl',
  BacklogSnap = 'bsnp',
  HistoryCA = 'hsca',
  YtmPrice = 'ytm_price',
  TodayPointForHistoryParams = 'today_point',
  newsCountryList = 'news_cnt_lst',
  ContractSpecification = 'cfd_contract_specification',
  NewstAddedSymbols = 'newest_added_symbols',
  TopTradedSymbols = 'top_traded_symbols',
  StoreOverview = 'store_overview',
}
