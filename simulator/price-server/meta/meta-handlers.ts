import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { Content } from '../../content/content';
import type { ReferenceData } from '../../reference-data/reference-data';
import type { Environment } from '../../server/environment';
import { alerts } from '../common-data/alert-answers';
import { commonData } from '../common-data/common-data';
import { announcementDetail, newsCountries, newsDetail, newsList } from '../common-data/news-answers';
import { researchReports } from '../common-data/research-answers';
import { topStocks } from '../common-data/top-stocks';
import type { CustomerQuotes } from '../live/customer-quotes';
import { fundamentals } from './fundamentals';
import type { MetaHandler } from './meta-handler';
import { optionChain } from './option-chain';
import { preferences, userEntitlements } from './preference-answers';
import { backlogSnap, earlierTrades, returnHistory } from './price-answers';
import { marketMeta, symbolMeta } from './reference-answers';
import { screener } from './screener-answers';

export interface MetaSources {
  readonly environment: Environment;
  readonly reference: ReferenceData;
  readonly content: Content;
  readonly quotes: CustomerQuotes;
  /** Alerts or watchlists changed: they are to be saved, and alerts watched anew. */
  readonly customerDataChanged: () => void;
}

/** Who answers each message of the reference-data socket. */
export function metaHandlers(sources: MetaSources): ReadonlyMap<number, MetaHandler> {
  const { environment, reference, content, quotes, customerDataChanged } = sources;
  const { clock, market } = environment;
  return new Map<number, MetaHandler>([
    [PriceMessageTypes.TimeAndSalesSymbol, earlierTrades(clock, market)],
    [PriceMessageTypes.TimeAndSalesFullMarket, earlierTrades(clock, market)],
    [PriceMessageTypes.SymbolMeta, symbolMeta(reference)],
    [PriceMessageTypes.MarketMeta, marketMeta(reference)],
    [PriceMessageTypes.FDPages, fundamentals(clock, market, content.companies, content.archive)],
    [PriceMessageTypes.BacklogSnap, backlogSnap(quotes)],
    [PriceMessageTypes.AnnouncementDetail, announcementDetail(content.archive)],
    [PriceMessageTypes.Screener, screener(market, quotes, content.companies)],
    [PriceMessageTypes.PortfolioReports, returnHistory(market)],
    [PriceMessageTypes.OptionChain, optionChain(market)],
    [PriceMessageTypes.UserEntitlements, userEntitlements()],
    [PriceMessageTypes.SavePreferences, preferences(content.preferences, customerDataChanged)],
    [PriceMessageTypes.CommonDataRequest, commonData(commonDataHandlers(sources))],
  ]);
}

function commonDataHandlers({ environment, content, quotes, customerDataChanged }: MetaSources) {
  const { archive, reports, companies, alerts: book } = content;
  return new Map<CommonDataRequestKind, MetaHandler>([
    [CommonDataRequestKind.ResearchReports, researchReports(reports, () => environment.httpAddress)],
    [CommonDataRequestKind.BackLogTopStocks, topStocks(environment.market, quotes, companies)],
    [CommonDataRequestKind.MarketNews, newsList(archive)],
    [CommonDataRequestKind.DetailMarketNews, newsDetail(archive)],
    [CommonDataRequestKind.NewsFilterCountryList, newsCountries(archive)],
    [CommonDataRequestKind.Alerts, alerts(book, customerDataChanged)],
  ]);
}
