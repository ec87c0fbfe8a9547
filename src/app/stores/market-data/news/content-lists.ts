import { NewsType } from '@app/constants/news';
import { generateKey } from '@app/core/formatting/keys';
import { NewsAnnouncementEntity } from './news-announcement-entity';

/** The lists of headlines. Screens keep a list, so it stays the same one for good. */
export class ContentLists {
  private readonly lists = new Map<string, NewsAnnouncementEntity[]>();

  has(kind: NewsType, keys: readonly string[]): boolean {
    return this.lists.has(generateKey(kind, keys));
  }

  getOrAdd(kind: NewsType, keys: readonly string[]): NewsAnnouncementEntity[] {
    const key = generateKey(kind, keys);
    let list = this.lists.get(key);
    if (!list) this.lists.set(key, (list = []));
    return list;
  }

  /** Empties every list. */
  clear(): void {
    for (const list of this.lists.values()) list.length = 0;
  }
}
