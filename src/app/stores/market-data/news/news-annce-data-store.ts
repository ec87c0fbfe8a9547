import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { ImageSize } from '@protocol/codes/market-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { recordsIn } from '@protocol/price/answer-sections';
import { CommonDataSections } from '@protocol/price/common-data-answers';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { AnnouncementRecord, NewsRecord } from '@protocol/price/news-records';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { ImageType } from '@app/constants/images';
import { NewsType } from '@app/constants/news';
import { generateKey } from '@app/core/formatting/keys';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LocalizationService } from '@app/core/localization/localization.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceImages } from '@app/core/price/price-images.service';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/session/session-end.service';
import { DataStoreUtilService } from '../data-store-util.service';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { BaseDataStore } from '../quotes/base-data-store';
import { ContentLists } from './content-lists';
import { withLinksInNewWindow } from './content-markup';
import { ANNOUNCEMENT_ICON, ContentDetail, ContentType, NewsAnnouncementEntity } from './news-announcement-entity';

export interface NewsFilterCountry {
  readonly countryCode: string;
  readonly countryName: string;
  selected: boolean;
}

/** An item of the list that mixes both kinds. */
type MixedRecord = (NewsRecord & AnnouncementRecord) & { readonly type: ContentType };

const CATEGORY = 'NewsAnnceDataStore';
const NO_SOURCE = '-';
/** "GO" in place of a country. */
const WHOLE_WORLD = 'GO';

/** Headlines by the token of their request, full texts by id, and the countries of the news filter. */
@Injectable({ providedIn: 'root' })
export class NewsAnnceDataStore extends BaseDataStore {
  /** Items on a page of a list, as the back end sends them. */
  readonly pageSize = 20;
  readonly allAnnDetailStore = new Map<string, ContentDetail>();
  /** The items of the combined lists, between which the detail view walks. */
  readonly contentList: NewsAnnouncementEntity[] = [];
  readonly filteredNewsCountryList: NewsFilterCountry[] = [];
  /** How many items match the last request for a list. */
  totalRecords = 0;

  /** Whether the last news list had items; so for announcements. */
  readonly newsDataLoadedObserver = new BehaviorSubject(false);
  readonly annceDataLoadedObserver = new BehaviorSubject(false);
  readonly contentDetailLoadedObserver = new Subject<ContentDetail>();
  readonly $newsFilterCountryListLoaded = new Subject<readonly NewsFilterCountry[]>();

  private readonly frameBatch = inject(FrameBatch);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceImages = inject(PriceImages);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly priceService = inject(PriceService);
  private readonly lists = new ContentLists();

  constructor() {
    super();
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

  /** Makes room before a new search. */
  clearAnnFilterData(kind: NewsType, ...keys: readonly string[]): void {
    this.getContent(kind, ...keys).length = 0;
  }

  getOrAddContentDetail(id: string, kind: NewsType): ContentDetail {
    const key = generateKey(kind, id);
    let detail = this.allAnnDetailStore.get(key);
    if (!detail) {
      detail = new ContentDetail({ id, type: kind === NewsType.Ann ? 'ANNS' : 'NEWS' });
      this.allAnnDetailStore.set(key, detail);
    }
    return detail;
  }

  getContentList(): readonly NewsAnnouncementEntity[] {
    return this.contentList;
  }

  /** The last page of the last list; pages count from 0. */
  getPageCount(): number {
    return Math.max(0, Math.ceil(this.totalRecords / this.pageSize) - 1);
  }

  /** The texts are in the language in which they were asked for. */
  clearAnnData(): void {
    this.lists.clear();
    this.allAnnDetailStore.clear();
    this.contentList.length = 0;
    this.filteredNewsCountryList.length = 0;
    this.totalRecords = 0;
    this.newsDataLoadedObserver.next(false);
    this.annceDataLoadedObserver.next(false);
  }

  requestNewsFilterCountryList(): void {
    this.priceService.ask(CommonDataRequestKind.NewsFilterCountryList, { token: CommonDataTokens.newsCountryList });
  }

  processNewsBacklogData(answer: ParsedPriceAnswer): void {
    this.guard('Process News Backlog  Data Failed', () => {
      const items = recordsIn<NewsRecord>(answer['NEWS_SEARCH']);
      this.totalRecords = answer.NOR ?? 0;
      const hasItems = answer.STC !== Number(PriceAnswerStatus.NoData) && items.length > 0;
      const list = this.getContent(NewsType.News, tokenOf(answer));
      if (hasItems) for (const item of items) this.processNewsItem(list, item, true);
      this.newsDataLoadedObserver.next(hasItems);
    });
  }

  processAnnceBacklogData(answer: ParsedPriceAnswer): void {
    this.guard('Process Announcement Backlog  Data Failed', () => {
      const items = recordsIn<AnnouncementRecord>(answer['ANNS']);
      this.totalRecords = answer.NOR ?? 0;
      const list = this.getContent(NewsType.Ann, tokenOf(answer));
      for (const item of items) this.processAnnceItem(list, item, true);
      this.annceDataLoadedObserver.next(items.length > 0);
    });
  }

  /** News and announcements of one symbol. */
  processNewsAnnceData(answer: ParsedPriceAnswer): void {
    this.guard('Process News / Announcement Data Failed', () => {
      const items = recordsIn<MixedRecord>(answer['NEWS']);
      this.totalRecords = answer.NOR ?? 0;
      const list = this.getContent(NewsType.NewsAndAnn, ...(readSymbolKey(answer.TKN?.[1] ?? '') ?? []));
      for (const item of items) this.describeMixedItem(merge(list, item, true));
      const isKnown = ({ type, id }: NewsAnnouncementEntity) =>
        this.contentList.some(known => known.type === type && known.id === id);
      this.contentList.push(...(items.length ? list.filter(item => !isKnown(item)) : []));
      this.newsDataLoadedObserver.next(items.length > 0);
    });
  }

  processNewsDetail({ NEWS_DETAILS = [] }: CommonDataSections<CommonDataRequestKind.DetailMarketNews>): void {
    this.guard('Process News Details Failed', () => {
      for (const { body, ...record } of NEWS_DETAILS) {
        if (!record.id) continue;
        const detail = this.getOrAddContentDetail(record.id, NewsType.News);
        detail.setValues({ ...record, isDataLoaded: true, headline: record.header ?? '' });
        detail.sourceName = this.describeSource(detail.source);
        this.setImages(detail);
        this.publishDetail(detail, body);
      }
    });
  }

  processAnnDetail(answer: ParsedPriceAnswer): void {
    this.guard('Process Announcements Details Failed', () => {
      for (const { body, ...record } of recordsIn<AnnouncementRecord>(answer['ANNS'])) {
        if (!record.id) continue;
        const detail = this.getOrAddContentDetail(record.id, NewsType.Ann);
        detail.setValues({ ...record, isDataLoaded: true });
        this.publishDetail(detail, body);
      }
    });
  }

  processNewsCountryListResponse({
    NEWS_COUNTRY_LIST = [],
  }: CommonDataSections<CommonDataRequestKind.NewsFilterCountryList>): void {
    const codes = new Set(NEWS_COUNTRY_LIST.map(({ countryList }) => countryList).filter(code => !!code));
    const countries = [...codes].map(countryCode => ({
      countryCode,
      countryName: this.nameCountry(countryCode),
      selected: false,
    }));
    this.filteredNewsCountryList.splice(0, Infinity, ...countries);
    if (countries.length) this.$newsFilterCountryListLoaded.next(this.filteredNewsCountryList);
  }

  /** Backlog goes to the end of the list, live items go to its front; a known item keeps its place. */
  processNewsItem(list: NewsAnnouncementEntity[], record: NewsRecord, isBacklog: boolean): void {
    const item = merge(list, record, isBacklog);
    this.update(item, {
      type: 'NEWS',
      heading: item.title,
      headline: record.headline ?? item.title,
      duration: item.dateTime ? this.priceHelperService.getTimeOffsetString(item.dateTime) : '',
    });
    this.setImages(item);
  }

  processAnnceItem(list: NewsAnnouncementEntity[], record: AnnouncementRecord, isBacklog: boolean): void {
    this.describeAnnouncement(merge(list, record, isBacklog));
  }

  private takeAnswers(handlers: PriceAnswerHandlers): void {
    const { DetailMarketNews, MarketNews, NewsFilterCountryList } = CommonDataRequestKind;
    const takeBacklog = (answer: ParsedPriceAnswer) => {
      const kinds = this.kindsOf(answer);
      if (kinds.includes(NewsType.News)) this.processNewsBacklogData(answer);
      if (kinds.includes(NewsType.Ann)) this.processAnnceBacklogData(answer);
    };
    handlers.registerPriceHandler(PriceMessageTypes.NewsBackLog, takeBacklog);
    handlers.registerCommonDataHandler(MarketNews, takeBacklog);
    handlers.registerPriceHandler(PriceMessageTypes.FDPages, answer => {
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

  /** An answer without items doesn't tell its kind: it is for whoever keeps a list under its token. */
  private kindsOf(answer: ParsedPriceAnswer): readonly NewsType[] {
    if (answer['NEWS_SEARCH']) return [NewsType.News];
    if (answer['ANNS']) return [NewsType.Ann];
    const kinds = [NewsType.News, NewsType.Ann];
    const kept = kinds.filter(kind => this.lists.has(kind, [tokenOf(answer)]));
    return kept.length ? kept : kinds;
  }

  private describeMixedItem(item: NewsAnnouncementEntity): void {
    if (item.type === 'ANNS') {
      this.describeAnnouncement(item);
      return;
    }
    const duration = this.priceHelperService.getTimeOffsetString(item.lastUpdated);
    this.update(item, { heading: item.title, headline: item.title, duration, footer: footer(duration, item.provider) });
    void this.loadImages(item);
  }

  private describeAnnouncement(item: NewsAnnouncementEntity): void {
    const duration = this.priceHelperService.getTimeOffsetString(item.lastUpdated);
    const exchange = this.priceHelperService.getDisplayExchangeCode(item.exchangeCode);
    this.update(item, {
      type: 'ANNS',
      heading: item.title,
      headline: item.title,
      duration,
      footer: footer(duration, exchange),
      imgURL: ANNOUNCEMENT_ICON,
    });
  }

  private setImages(item: NewsAnnouncementEntity): void {
    const { image } = item;
    if (!image) return;
    this.update(item, {
      imgURLSmall: this.priceImages.getImageAddress(image, ImageSize.Small),
      imgURL: this.priceImages.getImageAddress(image, ImageSize.Medium),
      imgURLLarge: this.priceImages.getImageAddress(image, ImageSize.Large),
    });
  }

  /** Items of a combined list name no picture: it is found by their id. */
  private async loadImages(item: NewsAnnouncementEntity): Promise<void> {
    const find = (size: ImageSize) =>
      this.priceHelperService.getImageURL(size, ImageType.NewsImage, item.id, item.language || undefined);
    this.update(item, {
      imgURL: (await find(ImageSize.Small)) ?? '',
      imgURLLarge: (await find(ImageSize.Large)) ?? '',
    });
  }

  private publishDetail(detail: ContentDetail, body: string | undefined): void {
    this.update(detail, body ? { body: withLinksInNewWindow(body) } : {});
    this.contentDetailLoadedObserver.next(detail);
  }

  private update(item: NewsAnnouncementEntity, values: Partial<ContentDetail>): void {
    item.setValues(values);
    this.frameBatch.add(item);
  }

  private describeSource(id: string): string {
    return this.priceMasterDataStore.getNewsSources().find(source => source.id === id)?.description ?? NO_SOURCE;
  }

  private nameCountry(code: string): string {
    if (code === WHOLE_WORLD) return this.localizationService.language.GLOBAL;
    return this.priceMasterDataStore.getCountryMeta()?.[code] ?? code;
  }

  private guard(message: string, process: () => void): void {
    try {
      process();
    } catch (error) {
      this.loggerService.logError(message, CATEGORY, error);
    }
  }
}

/** Updates the item in place, or adds it. */
function merge(
  list: NewsAnnouncementEntity[],
  record: Partial<NewsRecord> & { readonly id: string },
  atEnd: boolean,
): NewsAnnouncementEntity {
  const known = list.find(({ id }) => id === record.id);
  if (known) {
    known.setValues(record);
    return known;
  }
  const item = new NewsAnnouncementEntity(record);
  if (atEnd) list.push(item);
  else list.unshift(item);
  return item;
}

function tokenOf({ TKN }: ParsedPriceAnswer): string {
  return TKN?.join('|') ?? '';
}

function footer(duration: string, origin: string): string {
  return `${duration} | ${origin}`;
}
