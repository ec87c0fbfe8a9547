import { Channels, Protocols } from '@protocol/codes/connections';
import { ConnectionConfig, Hosts } from './app-config';
import { channelUrl, hostList } from './connection-address';

/** Where a channel is reached. */
export interface ConnectionEntry {
  readonly channel: Channels;
  /** Full addresses, tried in order. */
  readonly urls: readonly string[];
  readonly isSecure: boolean;
  readonly protocol: Protocols;
}

export interface TradeMode {
  readonly tradeRestApiEnabled: boolean;
  readonly isDemoMode: boolean;
}

/** The trade side: one socket, and in the REST form also the service whose pushes the socket carries. */
export function tradeConnections(config: ConnectionConfig, mode: TradeMode): ConnectionEntry[] {
  const { trade, tradeDemo, tradePush, tradeApi } = config;
  if (!mode.tradeRestApiEnabled) {
    return trade ? [socket(Channels.Trade, mode.isDemoMode ? tradeDemo : trade)] : [];
  }
  const live = (hosts: Hosts) => (mode.isDemoMode ? [] : hosts);
  const entries: ConnectionEntry[] = [];
  if (tradePush) entries.push(socket(Channels.Trade, live(tradePush), Channels.TradePush));
  if (tradeApi) entries.push(connection(Channels.TradeRestApi, live(tradeApi), Protocols.Http));
  return entries;
}

export interface PriceHosts {
  readonly price: readonly string[];
  readonly meta: readonly string[];
}

/** Splits the feed text of the trade login: "price host~reference-data host" pairs joined by commas. */
export function readFeedText(feedText: string): PriceHosts {
  const pairs = feedText
    .split(',')
    .map(pair => pair.trim().split('~'))
    .filter(([price, meta]) => price && meta);
  return { price: pairs.map(([price = '']) => price), meta: pairs.map(([, meta = '']) => meta) };
}

export function priceConnections({ price, meta }: PriceHosts): ConnectionEntry[] {
  return [socket(Channels.Price, price), socket(Channels.PriceMeta, meta)];
}

/** One entry a channel: the new ones take the place of the old. */
export function replaceConnections(
  connections: readonly ConnectionEntry[],
  replacements: readonly ConnectionEntry[],
): ConnectionEntry[] {
  const replaced = new Set(replacements.map(({ channel }) => channel));
  return [...connections.filter(({ channel }) => !replaced.has(channel)), ...replacements];
}

function socket(channel: Channels, hosts: Hosts | undefined, path = channel): ConnectionEntry {
  return connection(channel, hosts, Protocols.Websoket, path);
}

function connection(channel: Channels, hosts: Hosts | undefined, protocol: Protocols, path = channel): ConnectionEntry {
  const urls = hostList(hosts).map(host => channelUrl(host, path, protocol));
  return { channel, urls, isSecure: true, protocol };
}
