import type { SymbolKey } from '../../market/instrument';
import type { Market, Quote } from '../../market/market';
import type { DelayedQuotes } from './delayed-quotes';
import { accessOf, FeedLevels } from './listener';

/** The figures of a symbol as one customer may see them: now, late, or not at all. */
export class CustomerQuotes {
  constructor(
    private readonly market: Market,
    private readonly delayed: DelayedQuotes,
  ) {}

  read(levels: FeedLevels, key: SymbolKey): Readonly<Quote> | undefined {
    const exchangeCode = this.market.instruments.get(key)?.exchangeCode ?? '';
    const access = accessOf(levels, exchangeCode);
    if (access === 'none') return undefined;
    return access === 'live' ? this.market.quote(key) : this.delayed.read(key);
  }
}
