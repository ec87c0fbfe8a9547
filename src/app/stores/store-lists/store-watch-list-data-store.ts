import { Injectable, Injector, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, Subscription } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { StoreProfileType } from '@protocol/codes/instruments';
import { StoreRow } from '@protocol/price/store-records';
import { SymbolKey, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { UserSettings } from '@app/config/user-settings';
import { WatchlistKind } from '@app/constants/watchlists';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { ConfigService } from '@app/core/configuration/config.service';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { CLOCK } from '@app/core/platform/browser';
import { JsonFiles } from '@app/core/platform/json-files';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { kindVisibility } from '@app/stores/trading/rules/store-offer';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { resetWithUserOrLanguage } from '@app/stores/market-data/content-reset';
import { LatestQuestion } from '@app/stores/market-data/latest-question';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { ListFilters, listFilters } from './list-filters';
import { storeColumns } from './store-columns';
import { StoreFilter, StoreScreenerFile, readStoreScreenerFile, storeFilter } from './store-screener-file';
import { StoreWatchListEntity } from './store-watch-list-entity';

const { StoreScreener } = CommonDataRequestKind;

type ShariaFlag = string | number | boolean;

export interface StoreListAnswer {
  readonly stockEntitylist: readonly StoreWatchListEntity[];
  /** All bonds received so far. */
  readonly storeFixedIncomeList: readonly StoreWatchListEntity[];
  /** From 0. */
  readonly pageIndex: number;
  readonly numberOfRecords: number;
  readonly token: readonly string[];
  /** Bonds that a watchlist has asked for by their codes. */
  readonly customFixedIncomeList: readonly StoreWatchListEntity[];
  readonly isFixedIncomeOnly: boolean;
  readonly lastUpdatedTime: string;
}

/** First part of the token of requests for the products of the user's own store watchlist. */
const MY_WATCHLIST_TOKEN = 'StoreMyWL';
/** The same of those that the institution puts forward. */
const FEATURED_TOKEN = 'StoreFeatured';
/** First part, up to a "~", of the tokens with which fixed-income watchlists ask for their bonds. */
export const FIXED_INCOME_TOKEN: string = WatchlistKind.FixedIncome;

const LIST_TYPE = 'STORE';
const CATEGORY = 'StoreWatchListDataStore';
const FILE = 'shared-remote-resources/store-screener.json';
const TIME_PATTERN = UserSettings.dateTime.defaultDateTimeFormatWithSeconds;

/** The lists of managed products and bonds, and by what they can be filtered. */
@Injectable({ providedIn: 'root' })
export class StoreWatchListDataStore {
  readonly filterSettings = { isFiltersExpanded: false, isListViewOn: false };
  readonly storeFixedIncomeList: StoreWatchListEntity[] = [];
  readonly storeMyWLData: StoreWatchListEntity[] = [];
  readonly currencyList: string[] = [];
  readonly masterFilterData = new Map<string, StoreFilter>();
  /** Texts of the third type level by code. */
  _tlc3Map: Readonly<Record<string, string>> = {};
  screenerConfigMap: StoreScreenerFile | undefined;
  /** Kinds of products that the last list asked for offers. */
  filteredTcl2Options: readonly string[] = [];

  // The last request
  screenerQuery = '';
  sortBy = '';
  /** "1" ascending, "0" descending. */
  sortOrder = '';
  shariaEnabled: ShariaFlag = '';
  regionList: readonly string[] = [];

  readonly $watchlistDataLoaded = new Subject<ListFilters>();
  /** False when an answer held no products. */
  readonly $myWatchlistDataLoaded = new Subject<boolean>();
  readonly $dataLoadedObserver = new Subject<StoreListAnswer>();

  private readonly clock = inject(CLOCK);
  private readonly configService = inject(ConfigService);
  private readonly dateTexts = inject(DateTexts);
  private readonly injector = inject(Injector);
  private readonly instConfigService = inject(InstConfigService);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly loggerService = inject(LoggerService);
  private readonly priceService = inject(PriceService);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userState = UserState.getInstance();
  private readonly products = new Map<SymbolKey, StoreWatchListEntity>();
  private referenceData = new Subscription();
  /** What `sendWatchlistRequest` has asked for; its `state` is that of the list. */
  readonly pages = new LatestQuestion((page: PriceParameters, token) => {
    this.priceService.ask(StoreScreener, { ...page, token });
  });
  /** Products of the user's own watchlist, by their keys; they join `storeMyWLData`. */
  readonly myProducts = this.questionForProducts(MY_WATCHLIST_TOKEN);
  /** What has become of `requestFeaturedProducts`. */
  readonly featuredProducts = this.questionForProducts(FEATURED_TOKEN);
  /** The products that the institution puts forward, in its order. */
  readonly featured = signal<readonly StoreWatchListEntity[]>([]);

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(StoreScreener, answer => {
      this.processScreenerList(answer);
    });
    this.tradeUserDataStore.userEntity.institutuinalDataStream.pipe(takeUntilDestroyed()).subscribe(data => {
      this.processCurrencyList([data?.currency]);
    });
    resetWithUserOrLanguage(() => {
      for (const list of [this.storeFixedIncomeList, this.storeMyWLData, this.currencyList]) list.length = 0;
      this.products.clear();
      this.featured.set([]);
      this.referenceData.unsubscribe();
      this.referenceData = new Subscription();
    });
  }

  /** By what a list ("store_etf") can be filtered, which is published too; nothing when the file can't be had. */
  async getWatchlistFilterList(listId: string): Promise<ListFilters | undefined> {
    try {
      if (!this.screenerConfigMap) this.processMasterData(readStoreScreenerFile(await this.jsonFiles.read(FILE)));
      return this.getScreenerFilterConfig(listId);
    } catch (error) {
      this.loggerService.logError('Store screener data not received', CATEGORY, error);
      return undefined;
    }
  }

  processMasterData(file: StoreScreenerFile): void {
    this.screenerConfigMap = file;
    this.masterFilterData.clear();
    for (const filter of file.master_data) this.masterFilterData.set(filter.ID, storeFilter(filter));
    const levelTexts = Object.values(this.masterFilterData.get('TCL3')?.options ?? {}).map(({ value }) => value);
    this._tlc3Map = Object.assign({}, ...levelTexts) as Record<string, string>;
  }

  getScreenerFilterConfig(listId: string): ListFilters | undefined {
    if (!this.screenerConfigMap) return undefined;
    const { visible_cols } = this.screenerConfigMap;
    this.filteredTcl2Options = this.getVisibleFilterOptionsForTcl2(visible_cols[listId]?.TCL2 ?? []);
    const visible = { ...visible_cols, [listId]: { ...visible_cols[listId], TCL2: this.filteredTcl2Options } };
    const filters = listFilters({ ...this.screenerConfigMap, visible_cols: visible }, this.masterFilterData, listId);
    // Whoever asks subscribes after the call.
    setTimeout(() => {
      this.$watchlistDataLoaded.next(filters);
    });
    return filters;
  }

  /** The kinds of products that the institution sells; all of them until it has told. */
  getVisibleFilterOptionsForTcl2(kinds: readonly string[]): readonly string[] {
    const { assetClassList } = this.tradeUserDataStore.userEntity.institutionalData;
    const { storeConfig } = this.configService.configObj;
    if (!assetClassList || !storeConfig) return kinds;
    return kinds.filter(kind => kindVisibility({ kinds: storeConfig, assetClasses: assetClassList }, kind) > 0);
  }

  /** The products that the institution puts forward. */
  get featuredKeys(): readonly SymbolKey[] {
    const keys = this.instConfigService.getInstConfigurations(InstConfigKey.StoreFeaturedList);
    return Array.isArray(keys) ? keys.filter(isSymbolKey) : [];
  }

  /** Asks for them. */
  requestFeaturedProducts(): void {
    const { featuredKeys } = this;
    if (featuredKeys.length) this.featuredProducts.ask(featuredKeys);
  }

  /** Asks for a page of the products that meet the query. Returns the token of its answer. */
  sendWatchlistRequest(
    pgs: number,
    pgi: number,
    sortOrder: string,
    sortBy: string,
    query: string,
    shariaEnabled: ShariaFlag,
    regionList: readonly string[] = [],
  ): string {
    Object.assign(this, { sortOrder, sortBy, screenerQuery: query, shariaEnabled, regionList });
    const apm = {
      TYPE: LIST_TYPE,
      FNC: query,
      OUT: storeColumns,
      SCL: sortBy,
      ORD: sortOrder,
      SHARIA: shariaEnabled,
      INST: this.tradeUserDataStore.getInstitutionID(),
      REG: regionList,
    };
    return this.pages.ask({ pgi, pgs, apm, exgs: this.userState.exchangeList });
  }

  /** Of failures the state of the question tells. */
  processScreenerList(answer: CommonDataAnswer<typeof StoreScreener>): void {
    const { TKN: [token = '', number] = [], STC } = answer;
    if (token === MY_WATCHLIST_TOKEN) {
      this.myProducts.take(number, STC, () => {
        this.addToMyWatchlist(answer);
      });
    } else if (token === FEATURED_TOKEN) {
      this.featuredProducts.take(number, STC, keys => {
        this.featured.set(this.inOrder(keys, answer));
      });
    } else if (isOfWatchlist(token)) {
      this.publish(answer);
    } else {
      this.pages.take(token, STC, () => {
        this.publish(answer);
      });
    }
  }

  /** The product if any list has brought it. */
  find(key: SymbolKey): StoreWatchListEntity | undefined {
    return this.products.get(key);
  }

  processCurrencyList(currencies: readonly (string | undefined)[]): void {
    for (const currency of currencies) {
      if (currency && !this.currencyList.includes(currency)) this.currencyList.push(currency);
    }
  }

  /** Asks for products by their keys. */
  private questionForProducts(kind: string): LatestQuestion<readonly SymbolKey[]> {
    return new LatestQuestion((exgStocks, token) => {
      const apm = { TYPE: LIST_TYPE, OUT: storeColumns, INST: this.tradeUserDataStore.getInstitutionID() };
      const page = { exgs: this.userState.exchangeList, pgi: 0, pgs: exgStocks.length };
      this.priceService.ask(StoreScreener, { ...page, exgStocks, token: `${kind}|${token}`, apm });
    });
  }

  private inOrder(
    keys: readonly SymbolKey[],
    { WATCHLIST = [] }: CommonDataAnswer<typeof StoreScreener>,
  ): readonly StoreWatchListEntity[] {
    const products = WATCHLIST.map(row => this.productOf(row));
    this.describe(products);
    return keys.flatMap(key => products.find(({ exgStock }) => exgStock === key) ?? []);
  }

  private addToMyWatchlist({ WATCHLIST = [] }: CommonDataAnswer<typeof StoreScreener>): void {
    const products = WATCHLIST.map(row => this.productOf(row));
    this.describe(products);
    addMissing(this.storeMyWLData, products);
    this.$myWatchlistDataLoaded.next(WATCHLIST.length > 0);
  }

  private publish({ WATCHLIST = [], TKN = [], PGI = 0, NOR = 0 }: CommonDataAnswer<typeof StoreScreener>): void {
    const products = WATCHLIST.map(row => this.productOf(row));
    const bonds = products.filter(isFixedIncome);
    const isOwnRequest = isOfWatchlist(TKN[0]);
    if (!isOwnRequest) {
      addMissing(this.storeFixedIncomeList, bonds);
      this.describe(products);
    }
    this.processCurrencyList(products.map(({ currency }) => currency));
    this.$dataLoadedObserver.next({
      stockEntitylist: products,
      storeFixedIncomeList: this.storeFixedIncomeList,
      pageIndex: PGI,
      numberOfRecords: NOR,
      token: TKN,
      customFixedIncomeList: isOwnRequest ? bonds : [],
      isFixedIncomeOnly: products.length > 0 && bonds.length === products.length,
      lastUpdatedTime: this.dateTexts.getStringDate(this.clock.now(), TIME_PATTERN),
    });
  }

  /** Lists that show the product see the new values. */
  private productOf(row: StoreRow): StoreWatchListEntity {
    const key = symbolKey(row._exchange, row._symbol);
    const known = this.products.get(key);
    if (known) {
      known.setValues(row);
      return known;
    }
    const product = new StoreWatchListEntity(this.injector, row);
    this.products.set(key, product);
    return product;
  }

  /** Decimals and ISIN come with the reference data. */
  private describe(products: readonly StoreWatchListEntity[]): void {
    for (const { exchange, symbol } of products) {
      this.referenceData.add(this.referenceDataService.whenLoaded([exchange, symbol], () => undefined));
    }
  }
}

function isSymbolKey(key: unknown): key is SymbolKey {
  return typeof key === 'string' && readSymbolKey(key) !== undefined;
}

/** A watchlist has asked for the bonds itself. */
function isOfWatchlist(token: string | undefined): boolean {
  return token?.split('~')[0] === FIXED_INCOME_TOKEN;
}

function isFixedIncome({ level1Type }: StoreWatchListEntity): boolean {
  return Number(level1Type) === Number(StoreProfileType.fixedIncome);
}

function addMissing(list: StoreWatchListEntity[], products: readonly StoreWatchListEntity[]): void {
  list.push(...products.filter(product => !list.includes(product)));
}
