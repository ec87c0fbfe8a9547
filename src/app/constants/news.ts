/** Lists of the news store and modes of the news screens. */
export enum NewsType {
  News = 0,
  Ann = 1,
  NewsAndAnn = 2,
  NewsBacklog = 3,
  AnnBacklog = 4,
  CompanyNews = 5,
  MarketNews = 6,
  MarketOverviewNews = 7,
}
