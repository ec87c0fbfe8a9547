import { PriceMessageTypes } from '@protocol/price/message-types';
import type { ReferenceData } from '../reference-data/reference-data';
import type { Environment } from '../server/environment';
import type { ClientSocket } from '../server/routes';
import { PreferenceStore } from '../services/preference-store';
import { DelayedQuotes } from './live/delayed-quotes';
import { DepthFeed } from './live/depth-feed';
import { ExchangeFeed } from './live/exchange-feed';
import { LiveChannel, LiveFeeds } from './live/live-channel';
import { QuoteFeed } from './live/quote-feed';
import { TradeFeed } from './live/trade-feed';
import { MetaChannel, MetaParts } from './meta/meta-channel';
import { MetaHandler } from './meta/meta-handler';
import { MetaPushes } from './meta/meta-pushes';
import { optionChain } from './meta/option-chain';
import { preferences, userEntitlements } from './meta/preference-answers';
import { backlogSnap, earlierTrades, returnHistory } from './meta/price-answers';
import { marketMeta, symbolMeta } from './meta/reference-answers';
import { PriceChannel, PriceConversation } from './price-conversation';
import { PriceSessions } from './price-sessions';

/** Everything that clients read of prices and reference data, over sockets and HTTP. */
export function registerPriceBackEnds(environment: Environment, reference: ReferenceData): void {
  const { clock, market, routes, sessions, state } = environment;
  const priceSessions = new PriceSessions();
  sessions.onEnd(session => priceSessions.forget(session));
  const preferenceStore = new PreferenceStore();
  state.add('preferences', preferenceStore);
  const delayed = new DelayedQuotes(clock, market);
  const feeds = new LiveFeeds([
    new QuoteFeed(clock, market, delayed),
    new ExchangeFeed(clock, market),
    new DepthFeed(clock, market),
    new TradeFeed(clock, market),
  ]);
  const parts: MetaParts = {
    reference,
    preferences: preferenceStore,
    pushes: new MetaPushes(),
    handlers: new Map<number, MetaHandler>([
      [PriceMessageTypes.TimeAndSalesSymbol, earlierTrades(clock, market)],
      [PriceMessageTypes.TimeAndSalesFullMarket, earlierTrades(clock, market)],
      [PriceMessageTypes.SymbolMeta, symbolMeta(reference)],
      [PriceMessageTypes.MarketMeta, marketMeta(reference)],
      [PriceMessageTypes.BacklogSnap, backlogSnap(market, delayed)],
      [PriceMessageTypes.PortfolioReports, returnHistory(market)],
      [PriceMessageTypes.OptionChain, optionChain(market)],
      [PriceMessageTypes.UserEntitlements, userEntitlements()],
      [PriceMessageTypes.SavePreferences, preferences(preferenceStore, () => state.changed())],
    ]),
  };
  const open = (channelOf: (socket: ClientSocket) => PriceChannel) => (socket: ClientSocket) =>
    new PriceConversation(environment, priceSessions, socket, channelOf(socket));
  const tooManyRequests = '{"STC":-1,"DSC":"Too many requests"}';
  routes.socket({
    path: '/price',
    channel: 'Price',
    tooManyRequests,
    open: open(socket => new LiveChannel(socket, feeds)),
  });
  routes.socket({
    path: '/meta',
    channel: 'PriceMeta',
    tooManyRequests,
    open: open(socket => new MetaChannel(socket, parts)),
  });
}
