import { MarketEvents } from './market';

type Listener<K extends keyof MarketEvents> = (event: MarketEvents[K]) => void;

/** Who is told of what happens in the market. */
export class Listeners {
  private readonly lists: { [K in keyof MarketEvents]: Set<Listener<K>> } = {
    quote: new Set(),
    trade: new Set(),
    depth: new Set(),
    corporateAction: new Set(),
    exchange: new Set(),
  };

  on<K extends keyof MarketEvents>(event: K, listener: Listener<K>): () => void {
    this.lists[event].add(listener);
    return () => this.lists[event].delete(listener);
  }

  emit<K extends keyof MarketEvents>(event: K, data: MarketEvents[K]): void {
    for (const listener of this.lists[event]) listener(data);
  }
}
