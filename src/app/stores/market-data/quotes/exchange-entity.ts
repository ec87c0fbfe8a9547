import { Injector } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { ExchangeFeature, MarketStatus, PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { readFlag } from '@protocol/json';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { writeDate } from '@app/core/formatting/date-pattern';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { BaseEntity } from './base-entity';
import { endedContract } from './ended-contract';
import { EntityServices } from './entity-services';
import { MarketStates, findNextState, marketStateDisplay, readMarketState, readMarketStates } from './market-states';
import { StockEntity } from './stock-entity';
import { UNSET_NUMBER, UNSET_TEXT } from './unset-values';

const DEFAULT_SYMBOL = 'DEFAULT';

export interface FractionalTradeData {
  readonly isFractionalTradeEnabled: boolean;
  /** What the customer agrees to; markup. */
  readonly confirmedMsg: string;
}

/** Fractional trading of one security account, or of all ("*"). */
interface FractionalTradeRule {
  readonly securityAccountNumber: string;
  /** Stands as it is written: the exchange has a list of this name. */
  readonly enabled: unknown;
  readonly message?: string;
}

/** An exchange with its stocks and the state of its market. */
export class ExchangeEntity extends BaseEntity {
  /** By symbol code: one entity a symbol, for as long as the exchange entity lives. */
  readonly stockStore = new Map<string, StockEntity>();

  dispExgCode = UNSET_TEXT;
  longDesc = UNSET_TEXT;
  countryCode = UNSET_TEXT;
  currency = UNSET_TEXT;
  decimalPlaces = UNSET_NUMBER;
  newsProvider = UNSET_TEXT;
  /** The exchange under whose code the feed publishes this one's index. */
  feedExchangeCode: string;
  priceSubscriptionLevel = PriceSubscriptionLevels.Delayed;
  isDefaultMarket = false;
  isVirtualExg = false;
  isCFD = false;
  isExpandSubmarkes = false;
  showMarketCenter = false;
  /** Ids of `ExchangeFeature` joined by ",": what the exchange offers, and what the user may use of it. */
  offered = '';
  enabled = '';
  fractional: readonly FractionalTradeRule[] = [];
  timeZoneId = UNSET_TEXT;
  /** Minutes, for a time zone that the reference data doesn't know. */
  timeZoneOffset = UNSET_NUMBER;

  marketStatus = MarketStatus.Default;
  /** "YYYYMMDD" */
  marketDate = UNSET_TEXT;
  /** "HHmmss" in UTC. */
  marketTime = UNSET_TEXT;
  /** Minutes by which the prices are late. */
  delayTime = UNSET_NUMBER;
  availableMarketStatesMap: MarketStates = new Map();
  turnover = UNSET_NUMBER;
  volume = UNSET_NUMBER;
  trades = UNSET_NUMBER;
  averageTurnover5D = UNSET_NUMBER;
  averageVolume5D = UNSET_NUMBER;
  averageTrades5D = UNSET_NUMBER;

  readonly #injector: Injector;
  readonly #services: EntityServices;
  readonly #marketStatus = new BehaviorSubject(MarketStatus.Default);
  readonly #dataLoaded = new Subject<void>();

  constructor(injector: Injector, exchangeCode: string) {
    super();
    this.#injector = injector;
    this.#services = injector.get(EntityServices);
    this.exchangeCode = exchangeCode;
    this.feedExchangeCode = exchangeCode;
  }

  /** The current state, then every change of it. */
  get marketStatusObserver(): Observable<MarketStatus> {
    return this.#marketStatus;
  }

  /** Emits each time data of the exchange itself has been applied. */
  get $dataLoaded(): Observable<void> {
    return this.#dataLoaded;
  }

  /** Names the flag of the country. */
  get cssCountryCode(): string {
    return this.countryCode.toLowerCase();
  }

  get marketStatusLanKey(): string {
    return marketStateDisplay[this.marketStatus].textKey;
  }

  get marketStatusColor(): string {
    return marketStateDisplay[this.marketStatus].colourClass;
  }

  get nextMarketStatusLanKey(): string {
    const next = this.nextState;
    return next ? marketStateDisplay[next[0]].textKey : '';
  }

  /** "HHmm" in UTC. */
  get nextMarketOpenTime(): string {
    return this.nextState?.[1] ?? '';
  }

  get nextMarketStatusColor(): string {
    const next = this.nextState;
    return next ? marketStateDisplay[next[0]].colourClass : '';
  }

  /** The name with the user's feed level. */
  get dispLongDescWithFeedVal(): string {
    const { language } = this.#services;
    const level = language[LocalizationKeyPrefix.FeedLevel + getLocalizationKeySuffix(this.priceSubscriptionLevel)];
    return level ? `${this.longDesc} - ${level}` : this.longDesc;
  }

  getOrAddStock(symbolCode = DEFAULT_SYMBOL): StockEntity {
    const code = symbolCode || DEFAULT_SYMBOL;
    let stock = this.stockStore.get(code);
    if (!stock) {
      stock = this.createStock(code);
      this.stockStore.set(code, stock);
    }
    return stock;
  }

  override setValues(values: object): void {
    const { dispExgCode, delayTime, marketDate } = this;
    super.setValues(values);
    if ('marketStatus' in values) this.marketStatus = readMarketState(this.marketStatus);
    this.#services.frameBatch.add(this);
    if (dispExgCode !== this.dispExgCode || delayTime !== this.delayTime) this.updateStocks();
    if (marketDate !== this.marketDate) {
      for (const stock of this.stockStore.values()) if (!stock.isMetaLoaded) this.describeEnded(stock);
    }
    if (this.marketStatus !== this.#marketStatus.value) this.#marketStatus.next(this.marketStatus);
    this.#dataLoaded.next();
  }

  /** Stocks repeat what screens show of their exchange. To be called when the user's feed level is another one. */
  updateStocks(): void {
    const { dispExgCode: exchangeisplayCode, delayTime, priceSubscriptionLevel } = this;
    const values = { exchangeisplayCode, delayTime, priceSubscriptionLevel };
    for (const stock of this.stockStore.values()) stock.setValues(values);
  }

  /** Takes the feed's table of state codes and start times. */
  setAvailableMarketStates(states: Readonly<Record<string, string>>): void {
    this.availableMarketStatesMap = readMarketStates(states, this.#services.isUsExchange(this.exchangeCode));
  }

  /** Books belong to the highest level of a subscription; the back end answers without any to other users. */
  get hasBooks(): boolean {
    return this.priceSubscriptionLevel === PriceSubscriptionLevels.LevelTwo;
  }

  /** The exchange offers the feature at all. */
  isWindowTypeEnabled(feature: ExchangeFeature): boolean {
    return this.offered.split(',').includes(String(feature));
  }

  /** The user may use the feature on this exchange. */
  isFeatureEnabled(feature: ExchangeFeature): boolean {
    return this.enabled.split(',').includes(String(feature));
  }

  getFractionalTradeEnabledDataForPortfolio(securityAccountNumber: string): FractionalTradeData {
    const find = (account: string) => this.fractional.find(rule => rule.securityAccountNumber === account);
    const rule = find(securityAccountNumber) ?? find('*');
    return { isFractionalTradeEnabled: readFlag(rule?.enabled) ?? false, confirmedMsg: rule?.message ?? '' };
  }

  private get nextState(): readonly [MarketStatus, string] | undefined {
    return findNextState(this.availableMarketStatesMap, this.#services.clock.now());
  }

  private createStock(symbolCode: string): StockEntity {
    const { exchangeCode, priceSubscriptionLevel, dispExgCode, marketDate, delayTime, marketStatus } = this;
    const stock = new StockEntity(this.#injector, {
      exchangeCode,
      symbolCode,
      priceSubscriptionLevel,
      exchangeisplayCode: dispExgCode,
      marketDate,
      delayTime,
      marketStatus,
    });
    this.describeEnded(stock);
    return stock;
  }

  private describeEnded(stock: StockEntity): void {
    const today = writeDate(this.#services.clock.now(), 'YYYYMMDD');
    const ended = endedContract(stock.symbolCode, today > this.marketDate ? today : this.marketDate);
    if (ended) stock.setReferenceData(ended);
  }
}
