import { NewsType } from '@app/constants/news';
import { PriceParameters } from '@app/core/price/price-parameters';
import { NewsAnnouncementEntity } from './news-announcement-entity';

/** Asks for a list of headlines, of which the back end sends one page after the other. */
export interface HeadlineQuestion {
  readonly kind: NewsType.News | NewsType.Ann;
  /** Answers name it, and the list is kept under it: so it tells all that is asked for. */
  readonly token: string;
  readonly parameters: PriceParameters;
  /** That of the texts; the customer's own unless he looks for another. */
  readonly language?: string;
}

/** The number of a page; pages count from 0. */
export type HeadlinePage = `${number}`;

/** The answer to a question, as far as its pages have come. */
export class Headlines {
  /** How many there are in all. */
  total = 0;
  private pageCount = 0;
  /** The pages that are under way. */
  private awaited: readonly number[] = [];

  constructor(readonly items: readonly NewsAnnouncementEntity[]) {}

  /** Undefined when everything is there. New headlines on top move the others to later pages, so none is left out. */
  get nextPage(): HeadlinePage | undefined {
    return this.items.length < this.total ? `${this.pageCount}` : undefined;
  }

  /** Whoever asks for the first page asks for all of them again. */
  await(pages: readonly number[]): void {
    this.awaited = pages.includes(0) ? pages : [...this.awaited, ...pages];
    this.pageCount = Math.max(this.pageCount, ...pages.map(page => page + 1));
  }

  /** Answers come in the order of the questions, and need not tell which page they are. */
  takeNext(): number | undefined {
    const [page] = this.awaited;
    this.awaited = this.awaited.slice(1);
    return page;
  }
}
