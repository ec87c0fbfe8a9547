import { BaseEntity } from '../quotes/base-entity';

export type ContentType = 'NEWS' | 'ANNS';

/** Stands for the picture of an announcement. */
export const ANNOUNCEMENT_ICON = 'uni-announcements';

/** A headline: news, or an announcement of an exchange. Lists and the detail view share it. */
export class NewsAnnouncementEntity extends BaseEntity {
  id = '';
  type: ContentType = 'NEWS';
  title = '';
  /** The title for display. */
  heading = '';
  /** The title of a news item, under the name that its cards read. */
  headline = '';
  /** "YYYYMMDDHHmmss" in UTC, as `lastUpdated`: when a news item was published. */
  dateTime = '';
  /** When an announcement, or an item of a combined list, changed last. */
  lastUpdated = '';
  date = '';
  /** The age in words; empty when it isn't known. */
  duration = '';
  /** The line under the title. */
  footer = '';
  provider = '';
  /** Id of the news source. */
  source = '';
  /** Where it comes from, as customers know it. */
  sourceName = '';
  language = '';
  /** The picture as delivered, without size. */
  image = '';
  imgURLSmall = '';
  imgURL = '';
  imgURLLarge = '';

  constructor(values: object = {}) {
    super();
    this.setValues(values);
  }
}

/** The full text of an item. */
export class ContentDetail extends NewsAnnouncementEntity {
  summary = '';
  /** Markup from outside: to be shown through a sanitiser only, as the summary. */
  body = '';
  caption = '';
  /** Where the whole article stands. */
  url = '';
  containsUrl = false;

  constructor(values: object = {}) {
    super();
    this.setValues(values);
  }
}
