import { Channels } from '@protocol/codes/connections';
import { TranslationKey } from '../localization/translations';

const errorKeys: Readonly<Partial<Record<Channels, TranslationKey>>> = {
  [Channels.Trade]: 'TRADE_CONN_FAILURE',
  [Channels.TradeRestApi]: 'TRADE_REST_CONN_FAILURE',
  [Channels.Price]: 'PRICE_CONN_FAILURE',
  [Channels.PriceMeta]: 'META_CONN_FAILURE',
};

/** The text that tells the user of a channel that can't be reached. */
export function connectionErrorKey(channel: Channels): TranslationKey {
  return errorKeys[channel] ?? 'NETWORK_ERROR';
}
