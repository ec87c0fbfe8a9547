/** A headline of `NEWS_SEARCH`. */
export interface NewsRecord {
  readonly id: string;
  readonly title: string;
  /** The title for a card, where it differs. */
  readonly headline?: string;
  /** "YYYYMMDDHHmmss" in UTC */
  readonly dateTime: string;
  readonly provider?: string;
  readonly source?: string;
  readonly language?: string;
  /** Address on the price server, empty without a picture. */
  readonly image?: string;
}

/** The full text of a news item; `body` is markup from outside. */
export interface NewsDetailRecord {
  readonly id: string;
  readonly header?: string;
  readonly summary?: string;
  readonly body?: string;
  readonly source?: string;
  readonly image?: string;
  readonly caption?: string;
  readonly url?: string;
  readonly containsUrl?: boolean;
}

/** An announcement of `ANNS`; its `body` comes only when asked for by id. */
export interface AnnouncementRecord {
  readonly id: string;
  readonly title?: string;
  /** "YYYYMMDDHHmmss" in UTC */
  readonly lastUpdated?: string;
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly language?: string;
  readonly body?: string;
}

/** Countries of the news filter, joined by commas. */
export interface NewsCountryRecord {
  readonly countryList: string;
}
