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

  constructor(
    readonly items: readonly NewsAnnouncementEntity[],
    private readonly pageSize: number,
  ) {}

  /** Undefined when everything is there. */
  get nextPage(): HeadlinePage | undefined {
    return this.items.length < this.total ? `${Math.ceil(this.items.length / this.pageSize)}` : undefined;
  }
}
