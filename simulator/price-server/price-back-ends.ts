/*
 * Wires the price side of one environment together: content, alerts, quotes, request handlers and
 * the two sockets. Shared objects are created once here and handed to whoever needs them, so a
 * push raised by the alert watch reaches the same `MetaPushes` that the meta channels hold.
 * Changes to customer data come back through one callback, which refreshes the watch and marks the
 * state as changed. What remains for the caller is a way to set off an alert by hand.
 */
import { AlertChannel, type AlertTypeCode } from '@protocol/codes/alerts';
import { NotificationKind } from '@protocol/codes/notifications';
import { AlertWatch } from '../content/alerts/alert-watch';
import { alertUniverse } from '../content/alerts/alert-universe';
import { createContent } from '../content/content';
import { NotificationMails } from '../content/notification-mails';
import type { SymbolKey } from '../market/instrument';
import type { ReferenceData } from '../reference-data/reference-data';
import type { Environment } from '../server/environment';
import type { Log } from '../server/log';
import type { ClientSocket } from '../server/routes';
import { registerServices } from '../services/services';
import { alertPushes } from './common-data/alert-pushes';
import { CustomerQuotes } from './live/customer-quotes';
import { DelayedQuotes } from './live/delayed-quotes';
import { DepthFeed } from './live/depth-feed';
import { ExchangeFeed } from './live/exchange-feed';
import { LiveChannel, LiveFeeds } from './live/live-channel';
import { QuoteFeed } from './live/quote-feed';
import { TradeFeed } from './live/trade-feed';
import { MetaChannel, MetaParts } from './meta/meta-channel';
import { metaHandlers } from './meta/meta-handlers';
import { MetaPushes } from './meta/meta-pushes';
import { PriceChannel, PriceConversation, PriceGround } from './price-conversation';
import { PriceSessions } from './price-sessions';

export interface PriceBackEnds {
  /** Triggers one of the customer's alerts of that type at once; false when he has none. */
  triggerAlert(userId: string, type: AlertTypeCode): boolean;
}

/** Everything that clients read of prices and reference data, over sockets and HTTP. */
export function registerPriceBackEnds(environment: Environment, reference: ReferenceData, log: Log): PriceBackEnds {
  const { clock, market, accounts, orders, state } = environment;
  const content = createContent(environment);
  // One instance serves both the quotes read on request and the live quote feed.
  const delayed = new DelayedQuotes(clock, market);
  const pushes = new MetaPushes();
  const mails = new NotificationMails(environment, content.preferences);
  const universe = alertUniverse(accounts, content.preferences);
  // Runs when an alert goes off: the state is marked and the push sent in any case, while the mail
  // at the end depends on the kind of occurrence and the channels of the alert.
  const watch = new AlertWatch(clock, market, content.alerts, universe, (notification, key, occurrence) => {
    state.changed();
    alertPushes(pushes)(notification, key, occurrence);
    const { realValue } = occurrence;
    if (realValue === undefined) return; // only prices have mails of their own
    const { alertID, userId } = notification;
    // The alert is looked up by its id at this moment; if it is not found, no mail goes out.
    const alert = content.alerts.alertsOf(userId).find(each => each.alertID === alertID);
    if (!alert?.channels.includes(AlertChannel.Email)) return;
    mails.send(userId, NotificationKind.PriceAlerts, 'Your alert has gone off', `${key}: ${realValue}`);
  });
  // The orders of the start data are filled before anybody has asked.
  clock.after(0, () => {
    // Subscribing only once the clock runs this callback keeps those early fills from setting off
    // alerts.
    orders.on('fill', fill => {
      watch.fill(fill);
    });
  });
  // The handlers call this after a change, for instance when preferences were saved, since the
  // watch takes its universe from them too.
  const customerDataChanged = () => {
    watch.refresh();
    state.changed();
  };
  const quotes = new CustomerQuotes(market, delayed);
  const handlers = metaHandlers({ environment, reference, content, quotes, customerDataChanged });
  // Both sockets and the HTTP services share this one, so an id given out on a socket is known to
  // the services as well.
  const priceSessions = new PriceSessions();
  // Without this the ids of an ended session would stay known and the map would keep growing.
  environment.sessions.onEnd(session => priceSessions.forget(session));
  const parts = { reference, preferences: content.preferences, pushes, handlers };
  registerSockets({ environment, priceSessions, log }, liveFeeds(environment, delayed), parts);
  registerServices(environment, { reference, content, priceSessions });
  // `find` takes the first match, so this relies on the archive listing its news from newest to
  // oldest.
  const newestArticleOn = (key: SymbolKey) => content.archive.news.find(({ instrument }) => instrument.key === key);
  return { triggerAlert: (userId, type) => watch.demonstrate(userId, type, newestArticleOn) };
}

/**
 * Called once for the environment: all sockets on `/price` work on the same feeds.
 */
function liveFeeds({ clock, market, isTerse }: Environment, delayed: DelayedQuotes): LiveFeeds {
  return new LiveFeeds([
    new QuoteFeed(clock, market, delayed, isTerse),
    new ExchangeFeed(clock, market),
    new DepthFeed(clock, market, isTerse),
    new TradeFeed(clock, market),
  ]);
}

/**
 * Both paths differ only in their channel; login, refusals and closing lie in `PriceConversation`.
 */
function registerSockets(ground: PriceGround, feeds: LiveFeeds, parts: MetaParts): void {
  // The outer call fixes the kind of channel, the inner one runs for each connection. Every socket
  // thus gets a conversation and a channel of its own, while `ground`, `feeds` and `parts` are
  // shared.
  const open = (channelOf: (socket: ClientSocket) => PriceChannel) => (socket: ClientSocket) =>
    new PriceConversation(ground, socket, channelOf(socket));
  const tooManyRequests = '{"STC":-1,"DSC":"Too many requests"}';
  ground.environment.routes.socket({
    path: '/price',
    channel: 'Price',
    tooManyRequests,
    open: open(socket => new LiveChannel(socket, feeds)),
  });
  ground.environment.routes.socket({
    path: '/meta',
    channel: 'PriceMeta',
    tooManyRequests,
    open: open(socket => new MetaChannel(socket, parts)),
  });
}
