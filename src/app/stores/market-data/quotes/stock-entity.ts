import { Injector } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { readDate, writeDate } from '@app/core/formatting/date-pattern';
import { strategyKey } from './watched-strategy';
import { readReferenceData } from './derived-reference-data';
import { EntityServices } from './entity-services';
import { INDEX_DECIMALS, TickBand, bandHolds } from './price-ticks';
import { StockFields } from './stock-fields';
import { UNSET_TEXT, isKnownDate, isKnownText } from './unset-values';

const { zeroInitializer } = UserSettings.marketData.defaultNumberInitializer;
const LOWEST_PRICE = 0.000001;

/** The price model of one symbol: everyone who shows the symbol holds this one object, which is updated in place. */
export class StockEntity extends StockFields {
  /** The symbol trades at its highest or lowest of 52 weeks today. */
  readonly alerts = { high52: false, low52: false };
  /** Neither the feed nor the reference data know the symbol, as after a delisting. */
  isUnknown = false;
  /** Relative sizes of the best quantities, such as "33.3%", for the bar between them. */
  bestBidPercentage = '0%';
  bestAskPercentage = '0%';
  spread = 0;
  /** Where the last price lies between the lowest and the highest of 52 weeks, 0 to 100. */
  range52Percentage = 0;
  dayRangePercentage = 0;
  /** The band of the last price, remembered because most updates stay in it. */
  tickSegmentForSymbol: TickBand | undefined;

  readonly #services: EntityServices;
  // Most symbols have nobody who listens, so subjects are made for the first one who does.
  #metaDataLoaded?: BehaviorSubject<this | null>;
  #updatedValues?: Subject<this>;
  #snapshotFrame?: Subject<void>;
  #bidOfferUpdated?: Subject<boolean>;
  #hasSnapshot = false;
  #optionGroup?: string;

  constructor(injector: Injector, values: object = {}) {
    super();
    this.#services = injector.get(EntityServices);
    this.setValues(values);
  }

  /** The symbol key; grids match their rows by it, and watchlists store it. */
  get exgStock(): SymbolKey {
    const { isOptionStrategy, keysList, optionStrategyType } = this;
    if (isOptionStrategy) return strategyKey({ strategy: Number(optionStrategyType), keysList });
    return symbolKey(this.exchangeCode, this.symbolCode);
  }

  get level1Type(): number {
    return this.tcl1;
  }

  set level1Type(type: number) {
    this.tcl1 = type;
  }

  get lastTradedPrice(): number {
    return this.lastTradePrice;
  }

  set lastTradedPrice(price: number) {
    this.lastTradePrice = price;
  }

  /** Today's volume in per cent of the average day; not every market sends it. */
  get volumeOfAverage(): number {
    return this.volByAvgVol > 0 ? this.volByAvgVol : (this.volume / this.avgVolume30D) * 100;
  }

  /** Width of the bar that compares today's volume with the average. */
  get volByAvgVolCssPercentage(): string {
    return `${Math.min(Math.max(this.volumeOfAverage || 0, 0), 100)}%`;
  }

  /** Explains the mark of delayed prices. */
  get tooltipText(): string {
    const { PRICES_DELAYED, PRICES_DELAYED_BY } = this.#services.language;
    if (!this.isDelayed) return '';
    return this.delayTime ? PRICES_DELAYED_BY.replace('|MINUTES|', String(this.delayTime)) : PRICES_DELAYED;
  }

  /** Underlying and expiry of an option contract; the placeholder for anything else. */
  get optionSymbolGroupDescription(): string {
    const isContract = this.assetClass === Number(AssetClassTypes.Options) && isKnownText(this.optionDate);
    if (!isContract || !isKnownText(this.underlingStock)) return UNSET_TEXT;
    return (this.#optionGroup ??= `${this.underlingStock} ${contractExpiry(this.optionDate)}`);
  }

  /** Null until the reference data is there, then the entity; null again when the symbol turns out to be unknown. */
  get metaDataLoadedObserver(): Observable<this | null> {
    return (this.#metaDataLoaded ??= new BehaviorSubject<this | null>(this.isMetaLoaded ? this : null));
  }

  /** True after each update of a best price on an exchange of the United States. */
  get bidOfferUpdatedObserver$(): Observable<boolean> {
    return (this.#bidOfferUpdated ??= new Subject());
  }

  /** The entity after each update, once its reference data is there. */
  getUpdatedValues(): Observable<this> {
    return (this.#updatedValues ??= new Subject());
  }

  /** One signal when the first full set of prices has been applied; whoever comes later only sees the end. */
  getSnapshotFrameObserver(): Observable<void> {
    if (!this.#snapshotFrame) {
      this.#snapshotFrame = new Subject();
      if (this.#hasSnapshot) this.#snapshotFrame.complete();
    }
    return this.#snapshotFrame;
  }

  override setValues(values: object): void {
    super.setValues(values);
    this.#services.frameBatch.add(this);
    const { isSnapshotFrame, bestBidPrice, bestAskPrice }: Partial<StockFields> = values;
    if (isSnapshotFrame && !this.#hasSnapshot) this.publishSnapshot();
    if (this.isMetaLoaded) this.#updatedValues?.next(this);
    if (this.#bidOfferUpdated && (bestBidPrice || bestAskPrice)) this.publishBidOffer();
  }

  /** Takes over the definition of the symbol. */
  setReferenceData(values: object): void {
    this.isMetaLoaded = true;
    this.isUnknown = false;
    this.setValues(readReferenceData(values));
    this.renewDecimals();
    this.#metaDataLoaded?.next(this);
  }

  /**
   * The feed has nothing on the symbol, or nobody answers what it is. For one that the reference data tell that means only
   * that it isn't open to the user.
   */
  noteMissing(): void {
    if (this.isMetaLoaded || this.isUnknown) return;
    this.isUnknown = true;
    this.#metaDataLoaded?.next(null);
    this.#services.frameBatch.add(this);
  }

  /** To be called when the bands of prices or the symbol's own decimals have changed. */
  renewDecimals(): void {
    this.tickSegmentForSymbol = undefined;
    this.updateDecimalsFromTicks();
    this.#services.frameBatch.add(this);
  }

  /** Takes over a record without prices: they were for a user who has left, and the next one may get none. */
  forgetQuote(unquoted: object): void {
    if (this.#hasSnapshot) this.#snapshotFrame = undefined;
    this.#hasSnapshot = false;
    this.tickSegmentForSymbol = undefined;
    super.setValues(unquoted);
    this.#services.frameBatch.add(this);
  }

  /** Each rule runs when the record names one of its fields, whatever the value. */
  override caclulateDependantValues(values: object): void {
    const has = (name: keyof StockEntity) => Object.hasOwn(values, name);
    const hasPrice = has('lastTradePrice');
    if (has('marketDate') || has('low52Date') || has('lowPrice')) this.set52WkLowAlerts();
    if (has('marketDate') || has('high52Date') || has('highPrice')) this.set52WkHighAlerts();
    if (has('bestBidQty') || has('bestAskQty')) this.calculateBestBidAskPercentage();
    if (has('bestAskPrice') || has('bestBidPrice')) this.calculateSpread();
    if (hasPrice || has('high52') || has('low52')) this.setRange52Value();
    if (hasPrice || has('highPrice') || has('lowPrice')) this.setDayRangeValue();
    if (!hasPrice) return;
    if (!has('updatedLastTradePrice')) this.updatedLastTradePrice = this.lastTradePrice;
    this.updateDecimalsFromTicks();
  }

  set52WkHighAlerts(): void {
    const { marketDate, high52Date, highPrice, high52 } = this;
    this.alerts.high52 =
      isKnownDate(marketDate) && isKnownDate(high52Date)
        ? marketDate === high52Date
        : highPrice > 0 && high52 > 0 && highPrice >= high52;
  }

  set52WkLowAlerts(): void {
    const { marketDate, low52Date, lowPrice, low52 } = this;
    this.alerts.low52 =
      isKnownDate(marketDate) && isKnownDate(low52Date)
        ? marketDate === low52Date
        : lowPrice > 0 && low52 > 0 && lowPrice <= low52;
  }

  /** The greater quantity fills the bar. */
  calculateBestBidAskPercentage(): void {
    const { bestBidQty: bid, bestAskQty: ask } = this;
    if (bid === zeroInitializer && ask === zeroInitializer) return;
    this.bestBidPercentage = bid > ask ? '100%' : `${(bid / ask) * 100}%`;
    this.bestAskPercentage = bid > ask ? `${(ask / bid) * 100}%` : '100%';
  }

  /** 0 while one side of the book is empty. */
  calculateSpread(): void {
    this.spread = this.bestAskPrice && this.bestBidPrice ? this.bestAskPrice - this.bestBidPrice : 0;
  }

  setRange52Value(): void {
    this.range52Percentage = percentageWithin(this.lastTradePrice, this.low52, this.high52);
  }

  setDayRangeValue(): void {
    this.dayRangePercentage = percentageWithin(this.lastTradePrice, this.lowPrice, this.highPrice);
  }

  /** Prices are quoted with the decimals of the band in which the last one lies. */
  updateDecimalsFromTicks(): void {
    const { lastTradePrice } = this;
    if (lastTradePrice === zeroInitializer) return; // no price yet, though a band may begin at 0
    if (this.assetClass === Number(AssetClassTypes.Index)) {
      this.decimalPlaces = INDEX_DECIMALS;
      return;
    }
    if (!this.tickSegmentForSymbol || !bandHolds(this.tickSegmentForSymbol, lastTradePrice)) {
      this.tickSegmentForSymbol = this.findTickBand();
    }
    if (this.tickSegmentForSymbol) this.decimalPlaces = this.tickSegmentForSymbol.decimalPlaces;
  }

  /** Of a price in an order or a former trade: until a quote has come, the band of that price counts. */
  decimalsFor(price: number): number {
    const { exchangeCode, marketID, decimalPlaces } = this;
    if (this.tickSegmentForSymbol) return decimalPlaces;
    return this.#services.priceTicks.findBand(exchangeCode, marketID, price)?.decimalPlaces ?? decimalPlaces;
  }

  private findTickBand(): TickBand | undefined {
    const { priceTicks } = this.#services;
    if (!priceTicks.map) return undefined;
    const bands = priceTicks.bandsOf(this.exchangeCode, this.marketID);
    if (bands) return bands.find(band => bandHolds(band, this.lastTradePrice));
    // The exchange has none: the symbol keeps the decimals of its reference data.
    return this.isMetaLoaded ? { minPrice: LOWEST_PRICE, maxPrice: -1, decimalPlaces: this.decimalPlaces } : undefined;
  }

  private publishSnapshot(): void {
    this.#hasSnapshot = true;
    this.#snapshotFrame?.next();
    this.#snapshotFrame?.complete();
  }

  private publishBidOffer(): void {
    if (this.#services.userState.usExchanges.includes(this.exchangeCode)) this.#bidOfferUpdated?.next(true);
  }
}

/** As names of contracts write it; from "YYYYMMDD". */
export function contractExpiry(date: string): string {
  return writeDate(readDate(date, 'YYYYMMDD'), UserSettings.dateTime.optionsDefaultDateFormat);
}

function percentageWithin(value: number, low: number, high: number): number {
  if (high === low) return 0;
  return Math.min(Math.max(((value - low) / (high - low)) * 100, 0), 100);
}
