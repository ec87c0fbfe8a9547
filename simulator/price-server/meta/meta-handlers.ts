/*
 * Wires the answers of the reference-data socket to the requests they belong to, in up to three
 * steps. The first table goes by message type; its entry for common data gets a second table,
 * which goes by request kind; and the store entry there chooses by token. Each handler is made
 * once, when the tables are built, and then serves every request, so it works on the shared
 * sources and not on copies made for a request. An address needed for links is therefore passed as
 * a function or read from the environment while answering.
 */
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { splitPriceToken } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { Content } from '../../content/content';
import type { ReferenceData } from '../../reference-data/reference-data';
import type { Environment } from '../../server/environment';
import { alerts } from '../common-data/alert-answers';
import { analystAnswers } from '../common-data/analyst-answers';
import { bondProfile } from '../common-data/bond-profile';
import { commonData } from '../common-data/common-data';
import { companyProfile } from '../common-data/company-profile';
import { contractSpecifications } from '../common-data/contract-specifications';
import { announcementDetail, newsCountries, newsDetail, newsList } from '../common-data/news-answers';
import { holdingRatios, indexPerformance } from '../common-data/portfolio-ratios';
import { PRICE_BANDS_TOKEN, priceBands } from '../common-data/price-bands';
import { peerComparison } from '../common-data/peer-comparison';
import { newestProducts, topTradedProducts } from '../common-data/promoted-products';
import { researchReports } from '../common-data/research-answers';
import { signals } from '../common-data/signals';
import { storeOverview } from '../common-data/store-overview';
import { storeProfile } from '../common-data/store-profile';
import { storeScreener } from '../common-data/store-screener';
import { topStocks } from '../common-data/top-stocks';
import { tradingStrategies } from '../common-data/trading-strategies';
import type { CustomerQuotes } from '../live/customer-quotes';
import { fundamentals } from './fundamentals';
import type { MetaHandler } from './meta-handler';
import { optionChain } from './option-chain';
import { preferences, userEntitlements } from './preference-answers';
import { backlogSnap, earlierTrades, returnHistory } from './price-answers';
import { marketMeta, symbolMeta } from './reference-answers';
import { screener } from './screener-answers';

/**
 * Everything the handlers draw on. The same objects go into all three tables, so a quote or a
 * company means the same whichever message asks for it.
 */
export interface MetaSources {
  readonly environment: Environment;
  readonly reference: ReferenceData;
  readonly content: Content;
  /**
   * One instance for the screener, the backlog, the top stocks and the store.
   */
  readonly quotes: CustomerQuotes;
  /** Alerts or watchlists changed: they are to be saved, and alerts watched anew. */
  readonly customerDataChanged: () => void;
}

/** Who answers each message of the reference-data socket. */
export function metaHandlers(sources: MetaSources): ReadonlyMap<number, MetaHandler> {
  const { environment, reference, content, quotes, customerDataChanged } = sources;
  const { clock, market } = environment;
  // A message type that has no entry here is answered by the channel with a failure, so a new kind
  // of message needs only a line in this table. The keys must differ, since a later entry would
  // silently replace an earlier one. Both kinds of time and sales use the same factory, but each
  // gets a handler of its own.
  return new Map<number, MetaHandler>([
    [PriceMessageTypes.TimeAndSalesSymbol, earlierTrades(clock, market)],
    [PriceMessageTypes.TimeAndSalesFullMarket, earlierTrades(clock, market)],
    [PriceMessageTypes.SymbolMeta, symbolMeta(reference)],
    [PriceMessageTypes.MarketMeta, marketMeta(reference)],
    [PriceMessageTypes.FDPages, fundamentals(environment, content)],
    [PriceMessageTypes.BacklogSnap, backlogSnap(quotes)],
    [PriceMessageTypes.AnnouncementDetail, announcementDetail(content.archive, () => environment.httpAddress)],
    [PriceMessageTypes.Screener, screener(market, quotes, content.companies)],
    [PriceMessageTypes.PortfolioReports, returnHistory(market)],
    [PriceMessageTypes.OptionChain, optionChain(market)],
    [PriceMessageTypes.UserEntitlements, userEntitlements()],
    [PriceMessageTypes.SavePreferences, preferences(content.preferences, customerDataChanged)],
    [PriceMessageTypes.CommonDataRequest, commonData(commonDataHandlers(sources))],
  ]);
}

/** What is asked under a token of its own; without one it is the profile of a product. */
function store({ environment, quotes }: MetaSources): MetaHandler {
  const { accounts, market } = environment;
  // Made here and not inside the returned function, so one profile handler serves all requests
  // that match no token. The address is wrapped in a function, which lets the profile ask for it
  // when it answers.
  const profile = storeProfile(market, quotes, () => environment.httpAddress);
  // Keyed by the first part of the token. With a token such as `A|7`, `A` is looked up and the
  // rest only travels back to the client. A missing or unknown token is no error: it falls through
  // to the profile, so a mistyped key here would show up as a profile and not as a failure.
  const handlers = new Map<string, MetaHandler>([
    [CommonDataTokens.ContractSpecification, contractSpecifications(market)],
    [PRICE_BANDS_TOKEN, priceBands(market)],
    [CommonDataTokens.StoreOverview, storeOverview(market, quotes, accounts)],
    [CommonDataTokens.TopTradedSymbols, topTradedProducts(market, quotes)],
    [CommonDataTokens.NewstAddedSymbols, newestProducts(market, quotes)],
  ]);
  // Clients tell their answers apart by what follows the pipe.
  return (request, asker) => (handlers.get(splitPriceToken(request.TKN)[0] ?? '') ?? profile)(request, asker);
}

function commonDataHandlers(sources: MetaSources) {
  const { environment, content, quotes, customerDataChanged } = sources;
  // `alerts` is renamed because the imported function of that name, which makes the handler, is
  // called in the table below.
  const { archive, reports, companies, alerts: book } = content;
  const { clock, market } = environment;
  // Second step, by the kind of common data. The entry for the store brings its own choice by
  // token, and the one for alerts gets `customerDataChanged`, as saved preferences do in the first
  // table, so that changes made by customers are reported to the same place.
  return new Map<CommonDataRequestKind, MetaHandler>([
    [CommonDataRequestKind.ResearchReports, researchReports(reports, () => environment.httpAddress)],
    [CommonDataRequestKind.BackLogTopStocks, topStocks(market, quotes, companies)],
    [CommonDataRequestKind.BackLogSignal, signals(market)],
    [CommonDataRequestKind.HoldingRatios, holdingRatios(market, companies)],
    [CommonDataRequestKind.PerformanceRatios, indexPerformance(clock, market)],
    [CommonDataRequestKind.TradingStrategies, tradingStrategies(market)],
    [CommonDataRequestKind.Store, store(sources)],
    [CommonDataRequestKind.StoreScreener, storeScreener(market, quotes)],
    [CommonDataRequestKind.StoreFixedIncomeProfile, bondProfile(clock, market, quotes)],
    [CommonDataRequestKind.UsStockAnalysts, analystAnswers(clock, market, companies)],
    [CommonDataRequestKind.PeerPerfomance, peerComparison(market, companies)],
    [CommonDataRequestKind.UsCompanyProfile, companyProfile(market, companies)],
    [CommonDataRequestKind.MarketNews, newsList(archive, () => environment.httpAddress)],
    [CommonDataRequestKind.DetailMarketNews, newsDetail(archive, () => environment.httpAddress)],
    [CommonDataRequestKind.NewsFilterCountryList, newsCountries(archive)],
    [CommonDataRequestKind.Alerts, alerts(book, customerDataChanged)],
  ]);
}
