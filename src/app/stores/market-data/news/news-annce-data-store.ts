/*
 * Keeps headlines, full texts and filter countries, and fills them from answers of the price
 * server. Screens get their arrays and records through `getContent` or the `AskedOnce` fields,
 * which send a request when one is due. The handlers registered in the constructor later pass each
 * answer to a `process…` method, which changes those same objects in place and reports the status
 * to the matching `AskedOnce`. Request and answer meet by key alone, made of kind and token for
 * headlines and of type and id for details, so both sides have to build it alike.
 */
import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { textOf } from '@protocol/json';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceAnswerStatus, isGoodStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { AnnouncementRecord, NewsRecord } from '@protocol/price/news-records';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { NewsType } from '@app/constants/news';
import { generateKey } from '@app/core/formatting/keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AskedOnce } from '../asked-once';
import { DataStoreUtilService } from '../data-store-util.service';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { BaseDataStore } from '../quotes/base-data-store';
import { ContentDescriptions } from './content-descriptions.service';
import { ContentLists } from './content-lists';
import { withLinksInNewWindow } from './content-markup';
import { HeadlinePage, HeadlineQuestion, Headlines } from './headlines';
import { ContentDetail, ContentType, NewsAnnouncementEntity } from './news-announcement-entity';

export interface NewsFilterCountry {
  readonly countryCode: string;
  readonly countryName: string;
  /**
   * Set by the screen. A new answer replaces the entries with fresh ones, so a choice made here
   * lasts until then.
   */
  selected: boolean;
}

/** An item whose full text is wanted, in its own language. */
export type ContentReference = Pick<NewsAnnouncementEntity, 'id' | 'type' | 'language'>;

/** An item of the list that mixes both kinds. */
type MixedRecord = (NewsRecord & AnnouncementRecord) & { readonly type: ContentType };

const { DetailMarketNews, MarketNews, NewsFilterCountryList } = CommonDataRequestKind;
const CATEGORY = 'NewsAnnceDataStore';
/** "GO" in place of a country. */
const WHOLE_WORLD = 'GO';

/** Headlines by the token of their request, full texts by id, and the countries of the news filter. */
@Injectable({ providedIn: 'root' })
export class NewsAnnceDataStore extends BaseDataStore {
  /** Items on a page of a list, as the back end sends them. */
  readonly pageSize = 20;
  /** The items of the combined lists, between which the detail view walks. */
  readonly contentList: NewsAnnouncementEntity[] = [];
  /**
   * One array for good: `countries` gives it out, each answer refills it, and the subject below
   * emits it without copying.
   */
  readonly filteredNewsCountryList: NewsFilterCountry[] = [];
  readonly $newsFilterCountryListLoaded = new Subject<readonly NewsFilterCountry[]>();

  private readonly contentDescriptions = inject(ContentDescriptions);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly priceService = inject(PriceService);
  private readonly lists = new ContentLists();

  readonly headlines = new AskedOnce({
    key: headlinesKey,
    create: ({ kind, token }: HeadlineQuestion) => {
      const items = this.getContent(kind, token);
      items.length = 0; // its pages count from here on
      return new Headlines(items);
    },
    ask: (question, _key, pages: readonly HeadlinePage[]) => {
      // Noted before the requests go out, because an answer needn't tell its page: `beginPage`
      // then goes by the page that is awaited. The page "1" is noted and sent as the number 1.
      this.headlines.find(question)?.await(pages.map(Number));
      for (const page of pages) this.requestHeadlines(question, Number(page));
    },
    keepMs: TimeIntervals.FiveMinutes,
  });
  /** Those of the news filter: `filteredNewsCountryList`. */
  readonly countries = new AskedOnce({
    key: (token: string) => token,
    create: () => this.filteredNewsCountryList,
    ask: token => {
      this.priceService.ask(NewsFilterCountryList, { token });
    },
  });
  readonly details = new AskedOnce({
    key: detailKey,
    // The caller gets this nearly empty record at once and keeps it; the answer fills it later.
    create: ({ id, type }: ContentReference) => new ContentDetail({ id, type }),
    ask: item => {
      this.requestDetail(item);
    },
  });

  constructor() {
    super();
    // Runs after the field initialisers, so the handlers find the lists and the `AskedOnce` fields
    // ready.
    this.takeAnswers(inject(PriceAnswerHandlers));
    const forget = () => {
      this.clearAnnData();
    };
    inject(DataStoreUtilService).registerReset('announcements', forget);
    inject(SessionEndService).onEnd(forget);
  }

  /** The list of a kind and key, always the same one. The key of a symbol may come in two parts. */
  getContent(kind: NewsType, ...keys: readonly string[]): NewsAnnouncementEntity[] {
    return this.lists.getOrAdd(kind, keys);
  }

  /** Makes room for another answer, which is asked for at once where the list is shown. */
  clearAnnFilterData(kind: NewsType, ...keys: readonly string[]): void {
    // Emptied, not replaced, so that screens holding the array see the change.
    this.getContent(kind, ...keys).length = 0;
    // The other kinds have no entry in `headlines`; their lists are filled from answers that
    // aren't asked for here. The parameters can be empty, as they aren't part of the key.
    if (kind === NewsType.News || kind === NewsType.Ann) {
      this.headlines.forget({ kind, token: generateKey(keys), parameters: {} });
    }
  }

  getContentList(): readonly NewsAnnouncementEntity[] {
    return this.contentList;
  }

  /** The texts are in the language in which they were asked for. */
  clearAnnData(): void {
    // The arrays are emptied in place, so references to them stay valid.
    this.lists.clear();
    this.contentList.length = 0;
    this.filteredNewsCountryList.length = 0;
  }

  requestNewsFilterCountryList(): void {
    this.countries.get(CommonDataTokens.newsCountryList);
  }

  processNewsBacklogData(answer: ParsedPriceAnswer): void {
    this.guard('Process News Backlog  Data Failed', () => {
      const records = recordsIn<NewsRecord>(answer['NEWS_SEARCH']);
      // The order of these steps matters. `beginPage` may put in bare items that have just an id,
      // the loop fills them by finding that id, and `takePage` then counts the finished list.
      const list = this.beginPage(NewsType.News, answer, records);
      for (const item of records) this.processNewsItem(list, item, true);
      this.takePage(NewsType.News, answer, records.length);
    });
  }

  processAnnceBacklogData(answer: ParsedPriceAnswer): void {
    this.guard('Process Announcement Backlog  Data Failed', () => {
      const records = recordsIn<AnnouncementRecord>(answer['ANNS']);
      const list = this.beginPage(NewsType.Ann, answer, records);
      for (const item of records) this.processAnnceItem(list, item, true);
      this.takePage(NewsType.Ann, answer, records.length);
    });
  }

  /** News and announcements of one symbol. */
  processNewsAnnceData(answer: ParsedPriceAnswer): void {
    this.guard('Process News / Announcement Data Failed', () => {
      const items = recordsIn<MixedRecord>(answer['NEWS']);
      // For the token "fd|GLF~1010|NEWS|0" the second part is "GLF~1010", which gives the keys GLF
      // and 1010.
      const list = this.getContent(NewsType.NewsAndAnn, ...(readSymbolKey(answer.TKN?.[1] ?? '') ?? []));
      for (const item of items) this.contentDescriptions.describeMixed(merge(list, item, true));
      // The content list spans symbols, and an item may be in the list of more than one. The
      // entity that came first stays, and one with the same type and id isn't added again.
      const isKnown = ({ type, id }: NewsAnnouncementEntity) =>
        this.contentList.some(known => known.type === type && known.id === id);
      // Looks through the whole list of the symbol, not just the new records. An empty answer adds
      // nothing.
      this.contentList.push(...(items.length ? list.filter(item => !isKnown(item)) : []));
    });
  }

  processNewsDetail(answer: CommonDataAnswer<typeof DetailMarketNews>): void {
    this.guard('Process News Details Failed', () => {
      const { NEWS_DETAILS = [], STC } = answer;
      const records = NEWS_DETAILS.filter(({ id }) => !!id);
      // Body, summary, header and source are taken out, so that `setValues` doesn't store them as
      // delivered: the markup first has its links changed, and null texts become empty strings.
      for (const { body, summary, source: from, header, ...record } of records) {
        const source = textOf(from);
        const sourceName = this.contentDescriptions.nameSource(source);
        this.details.take(detailKey({ id: record.id, type: 'NEWS' }), STC, detail => {
          const texts = { headline: textOf(header), summary: withLinksInNewWindow(summary) };
          detail.setValues({ ...record, ...texts, source, sourceName });
          // Comes after `setValues`, so that a picture brought by the record is already on the
          // detail.
          this.contentDescriptions.setImages(detail);
          setBody(detail, body);
        });
      }
      // Without a usable record there is no id to go by, so the token of the answer stands in for
      // it.
      if (!records.length) this.takeMissingDetail('NEWS', answer);
    });
  }

  processAnnDetail(answer: ParsedPriceAnswer): void {
    this.guard('Process Announcements Details Failed', () => {
      const records = recordsIn<AnnouncementRecord>(answer['ANNS']).filter(({ id }) => !!id);
      for (const { body, ...record } of records) {
        this.details.take(detailKey({ id: record.id, type: 'ANNS' }), answer.STC, detail => {
          detail.setValues(record);
          setBody(detail, body);
        });
      }
      if (!records.length) this.takeMissingDetail('ANNS', answer);
    });
  }

  processNewsCountryListResponse(answer: CommonDataAnswer<typeof NewsFilterCountryList>): void {
    const { NEWS_COUNTRY_LIST = [], STC } = answer;
    // The set drops repeated codes and keeps their order: GO, KW, KW, an empty one and XX become
    // GO, KW and XX.
    const codes = new Set(NEWS_COUNTRY_LIST.map(({ countryList }) => countryList).filter(code => !!code));
    const countries = [...codes].map(countryCode => ({
      countryCode,
      countryName: this.nameCountry(countryCode),
      selected: false,
    }));
    this.countries.take(tokenOf(answer), STC, list => {
      // Replaces the whole content but keeps the array. Subscribers hear of it just when there are
      // countries, so a failed or empty answer emits nothing.
      list.splice(0, Infinity, ...countries);
      if (countries.length) this.$newsFilterCountryListLoaded.next(list);
    });
  }

  /** Backlog goes to the end of the list, live items go to its front; a known item keeps its place. */
  processNewsItem(list: NewsAnnouncementEntity[], record: NewsRecord, isBacklog: boolean): void {
    // A known item may still carry the headline of an earlier record, so the one of this record is
    // handed over separately.
    this.contentDescriptions.describeNews(merge(list, record, isBacklog), record.headline);
  }

  processAnnceItem(list: NewsAnnouncementEntity[], record: AnnouncementRecord, isBacklog: boolean): void {
    this.contentDescriptions.describeAnnouncement(merge(list, record, isBacklog));
  }

  private takeAnswers(handlers: PriceAnswerHandlers): void {
    const takeBacklog = (answer: ParsedPriceAnswer) => {
      // Can be both kinds at once, when news and announcements wait under the same token, or none;
      // hence two separate checks follow.
      const kinds = this.kindsOf(answer);
      if (kinds.includes(NewsType.News)) this.processNewsBacklogData(answer);
      if (kinds.includes(NewsType.Ann)) this.processAnnceBacklogData(answer);
    };
    handlers.registerPriceHandler(PriceMessageTypes.NewsBackLog, takeBacklog);
    handlers.registerCommonDataHandler(MarketNews, takeBacklog);
    handlers.registerPriceHandler(PriceMessageTypes.FDPages, answer => {
      // Pages of this message type may carry other sections; those without news are left alone.
      if (answer['NEWS']) this.processNewsAnnceData(answer);
    });
    handlers.registerPriceHandler(PriceMessageTypes.AnnouncementDetail, answer => {
      this.processAnnDetail(answer);
    });
    handlers.registerCommonDataHandler(DetailMarketNews, answer => {
      this.processNewsDetail(answer);
    });
    handlers.registerCommonDataHandler(NewsFilterCountryList, answer => {
      this.processNewsCountryListResponse(answer);
    });
  }

  /** An answer without items doesn't tell its kind: it is for whoever waits for it under its token. */
  private kindsOf(answer: ParsedPriceAnswer): readonly NewsType[] {
    // An empty section is still an array and so counts as true: it tells the kind even when it has
    // no items.
    if (answer['NEWS_SEARCH']) return [NewsType.News];
    if (answer['ANNS']) return [NewsType.Ann];
    return ([NewsType.News, NewsType.Ann] as const).filter(kind => {
      const question = { kind, token: tokenOf(answer), parameters: {} };
      // Both checks are needed, since the state of a question that was not asked reads "awaited"
      // too.
      return this.headlines.find(question) && this.headlines.stateOf(question) === 'awaited';
    });
  }

  /** Gives the list in which the page belongs. */
  private beginPage(
    kind: HeadlineQuestion['kind'],
    answer: ParsedPriceAnswer,
    records: readonly { readonly id: string }[],
  ): NewsAnnouncementEntity[] {
    const token = tokenOf(answer);
    const list = this.getContent(kind, token);
    // The awaited page comes before the one the answer names, and `??` lets an awaited page 0
    // stand. So an answer that calls itself page 0 while page 1 is awaited is appended and doesn't
    // restart the list. An empty first page leaves the list as it is.
    const next = this.headlines.find({ kind, token, parameters: {} })?.takeNext() ?? answer.PGI;
    // Some call each page 0.
    if (!answer.PGI && next === 0 && records.length) beginWith(list, records);
    return list;
  }

  /** A list may end sooner than its first page has said, and with it in whichever way. */
  private takePage(kind: HeadlineQuestion['kind'], answer: ParsedPriceAnswer, count: number): void {
    const token = tokenOf(answer);
    const { length } = this.getContent(kind, token);
    // Without `NOR` a short page is taken as the last: 7 items that bring the list to 27 give a
    // total of 27. A full page of 20 leaves the end open, so the total is infinite.
    const { NOR = count < this.pageSize ? length : Infinity, STC } = answer;
    // A good status with an empty list means that there is nothing. A bad status is passed on
    // unchanged, and so is the status of a list that has items from earlier pages.
    const status = length || !isGoodStatus(STC) ? STC : PriceAnswerStatus.NoData;
    this.headlines.take(headlinesKey({ kind, token }), status, list => {
      // An empty page ends the list whatever `NOR` says: with 40 items there and 45 promised, the
      // total becomes 40.
      list.total = count ? NOR : length;
    });
  }

  private takeMissingDetail(type: ContentType, answer: ParsedPriceAnswer): void {
    // A good status without the text wanted would otherwise count as an answer. The record itself
    // isn't touched.
    const status = isGoodStatus(answer.STC) ? PriceAnswerStatus.NoData : answer.STC;
    this.details.take(detailKey({ id: tokenOf(answer), type }), status, () => undefined);
  }

  private requestHeadlines({ token, parameters, language }: HeadlineQuestion, page: number): void {
    // Pages count from 0. Token and paging are written last, so the parameters of a question can't
    // replace them.
    const request = { ...parameters, token, pgi: page, pgs: this.pageSize };
    this.send(PriceMessageTypes.CommonDataRequest, request, MarketNews, language);
  }

  private requestDetail({ id, type, language }: ContentReference): void {
    // Announcements have a message type of their own, whereas news texts are a kind of common data
    // request. Their answers arrive at different handlers accordingly.
    if (type === 'ANNS') {
      this.send(PriceMessageTypes.AnnouncementDetail, { id, token: id }, undefined, language);
      return;
    }
    const request = { token: id, prm: id, apm: { CAT: ['NEWS_DETAILS'] } };
    this.send(PriceMessageTypes.CommonDataRequest, request, DetailMarketNews, language);
  }

  private send(
    type: PriceMessageTypes,
    parameters: Parameters<PriceService['sendToPrice']>[2],
    kind?: CommonDataRequestKind,
    language?: string,
  ): void {
    // An empty language means that none was chosen, as in a question without that choice or an
    // item that doesn't tell its own; it is handed on as undefined.
    this.priceService.sendToPrice(
      true,
      Channels.PriceMeta,
      parameters,
      type,
      kind,
      language === '' ? undefined : language,
    );
  }

  private nameCountry(code: string): string {
    if (code === WHOLE_WORLD) return this.texts.GLOBAL;
    // Looked up when the answer arrives. A country that the master data doesn't know, or master
    // data that isn't there yet, leaves the bare code: XX is named XX.
    return this.priceMasterDataStore.getCountryMeta()?.[code] ?? code;
  }

  private guard(message: string, process: () => void): void {
    try {
      // An error ends the work on this one answer. What was merged before it stays, but the steps
      // after it, such as `takePage`, are not run, so the question doesn't learn its status.
      process();
    } catch (error) {
      this.loggerService.logError(message, CATEGORY, error);
    }
  }
}

function headlinesKey({ kind, token }: Pick<HeadlineQuestion, 'kind' | 'token'>): string {
  // Parameters and language are left out, so two questions that differ just in these would share a
  // list. The token has to tell them apart, as `newsQuestion` sees to.
  return generateKey(kind, token);
}

function detailKey({ id, type }: Pick<ContentReference, 'id' | 'type'>): string {
  // With the type in the key, news n1 and announcement n1 are two records. The language isn't in
  // it: an item has one text, whichever language it is asked in.
  return generateKey(type, id);
}

function setBody(detail: ContentDetail, body: unknown): void {
  detail.body = withLinksInNewWindow(body);
}

/** Updates the item in place, or adds it. */
function merge(
  list: NewsAnnouncementEntity[],
  record: Partial<NewsRecord> & { readonly id: string },
  atEnd: boolean,
): NewsAnnouncementEntity {
  const known = list.find(({ id }) => id === record.id);
  if (known) {
    // The position stays as it is, whatever `atEnd` says, and screens that hold the item see the
    // new values.
    known.setValues(record);
    return known;
  }
  const item = new NewsAnnouncementEntity(record);
  // Pages run from new to old, so backlog is appended. Live items that arrive as A and then B end
  // up as B, A.
  if (atEnd) list.push(item);
  else list.unshift(item);
  return item;
}

/**
 * A first page that has come again: what is new stands on top, and what is known stays the same item. When nothing is
 * known, there may be others before the rest, so the list begins anew.
 */
function beginWith(list: NewsAnnouncementEntity[], page: readonly { readonly id: string }[]): void {
  const known = new Map(list.map(item => [item.id, item]));
  const ids = new Set(page.map(({ id }) => id));
  // With 100 to 81 in the list and 103 to 84 on the page, this gives three bare items and
  // seventeen known ones. The set has already dropped ids that the page repeats.
  const items = Array.from(ids, id => known.get(id) ?? new NewsAnnouncementEntity({ id }));
  // Bare items can't be in the list, so one match proves that page and list overlap and nothing is
  // missing between them.
  const isJoined = items.some(item => list.includes(item));
  // The arguments are worked out before `splice` removes anything, so the filter still sees the
  // old content. In the example it adds 83 to 81 behind the page, which makes 23; without an
  // overlap the page stands alone.
  list.splice(0, Infinity, ...items, ...(isJoined ? list.filter(({ id }) => !ids.has(id)) : []));
}

function tokenOf({ TKN }: ParsedPriceAnswer): string {
  // The token arrives split at the bars; joined again it equals the one that was sent. An answer
  // without one counts under the empty token.
  return TKN?.join('|') ?? '';
}
