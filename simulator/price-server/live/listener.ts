import { exchangeByCode } from '../../market/exchanges';

/** One logged-in price socket as the feeds see it. */
export interface Listener {
  readonly feedLevels: FeedLevels;
  send(text: string, type: number): void;
}

/** By exchange: 0 delayed, 1 without depth, 2 everything; nothing without access to the exchange. */
export type FeedLevels = Readonly<Record<string, number>>;

export type Access = 'none' | 'delayed' | 'live';

/** An exchange that publishes late is late for everyone; feed level 0 makes any exchange late. */
export function accessOf(levels: FeedLevels, exchangeCode: string): Access {
  const level = levels[exchangeCode];
  const exchange = exchangeByCode.get(exchangeCode);
  if (level === undefined || !exchange) return 'none';
  return level === 0 || exchange.delayTime > 0 ? 'delayed' : 'live';
}

/** How late delayed data are, whichever exchange they come from. */
export const PUBLICATION_DELAY_MS = 15 * 60_000;
