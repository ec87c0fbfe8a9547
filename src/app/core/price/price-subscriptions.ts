import { PriceMessageTypes } from '@protocol/price/message-types';

interface Feed {
  holders: number;
  /** The release after which nobody was left; an earlier one no longer counts. */
  lastRelease?: object;
}

/** Counts who holds which feed, so that it ends only when the last one has let go. */
export class PriceSubscriptions {
  private readonly feedsByType = new Map<PriceMessageTypes, Map<string, Feed>>();

  /** Gives those that nobody held. */
  take(type: PriceMessageTypes, items: readonly string[]): readonly string[] {
    return items.filter(item => this.feed(type, item).holders++ === 0);
  }

  /** Lets go at once. The result tells, when its time has come, which of the items nobody has taken up since. */
  release(type: PriceMessageTypes, items: readonly string[]): () => readonly string[] {
    const release = {};
    for (const item of items) {
      const feed = this.feed(type, item);
      feed.holders = Math.max(0, feed.holders - 1);
      feed.lastRelease = release;
    }
    return () => [...new Set(items)].filter(item => this.endFeed(type, item, release));
  }

  /** What somebody holds, by message type. */
  held(): readonly (readonly [PriceMessageTypes, readonly string[]])[] {
    return [...this.feedsByType].map(([type, feeds]) => {
      const held = [...feeds].filter(([, { holders }]) => holders > 0);
      return [type, held.map(([item]) => item)] as const;
    });
  }

  clear(): void {
    this.feedsByType.clear();
  }

  private endFeed(type: PriceMessageTypes, item: string, release: object): boolean {
    const feeds = this.feedsByType.get(type);
    const feed = feeds?.get(item);
    return feed?.holders === 0 && feed.lastRelease === release && !!feeds?.delete(item);
  }

  private feed(type: PriceMessageTypes, item: string): Feed {
    const feeds = this.feedsByType.get(type) ?? new Map<string, Feed>();
    this.feedsByType.set(type, feeds);
    const feed = feeds.get(item) ?? { holders: 0 };
    feeds.set(item, feed);
    return feed;
  }
}
