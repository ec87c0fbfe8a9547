import { Channels, Protocols } from '@protocol/codes/connections';
import { Hosts } from './app-config';

/** Path of each back end behind its host. */
export const channelSuffixes: Readonly<Partial<Record<Channels, string>>> = {
  [Channels.Trade]: '/trade',
  [Channels.TradePush]: '/trade-push',
  [Channels.Price]: '/price',
  [Channels.PriceMeta]: '/meta',
  [Channels.RovoBE]: '/rovo',
  [Channels.VeltaMonitorBE]: '/monitor',
  [Channels.TradeRestApi]: '/trade-api',
  [Channels.BackOfficeApi]: '/bo',
  [Channels.ImageApi]: '/image',
  [Channels.StaticMetaApi]: '/static-meta',
  [Channels.ProfileServiceApi]: '/profile',
  [Channels.SearchServicesApi]: '/search',
  [Channels.PriceAuthApi]: '/price-auth',
};

const PLAIN_SCHEMES: ReadonlySet<string> = new Set(['ws', 'http']);
const OWN_MACHINE = /^(localhost|127\.0\.0\.1|\[::1\])(?=[:/]|$)/;

export function hostList(hosts: Hosts | undefined): readonly string[] {
  return [hosts ?? []].flat().filter(host => host !== '');
}

/**
 * The full address of a host entry. The entry may name a scheme of its own, which only says whether the line is plain;
 * plain lines reach no further than this machine.
 */
export function getConnectionUrl(host: string, isSecure: boolean, protocol: Protocols, suffix: string): string {
  const [, scheme, place = ''] = /^(?:(\w+):\/\/)?(.*?)\/*$/.exec(host) ?? [];
  const wantsPlain = scheme === undefined ? !isSecure : PLAIN_SCHEMES.has(scheme);
  const isPlain = wantsPlain && OWN_MACHINE.test(place);
  return `${protocol}${isPlain ? '' : 's'}://${place}${suffix}`;
}

export function channelUrl(host: string, channel: Channels, protocol: Protocols): string {
  return getConnectionUrl(host, true, protocol, channelSuffixes[channel] ?? '');
}
