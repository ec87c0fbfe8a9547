import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { Channels, Protocols } from '@protocol/codes/connections';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature, ImageSize, OVERNIGHT_EXCHANGE } from '@protocol/codes/market-data';
import { SymbolPair, isRealSymbol, readSymbolKey } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { instrumentTypes } from '@app/config/instrument-types';
import { UserSettings } from '@app/config/user-settings';
import { ImageType } from '@app/constants/images';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { ChartStudy } from '@app/constants/technical-indicator-study';
import { ConfigService } from '@app/core/configuration/config.service';
import { writeDate } from '@app/core/formatting/date-pattern';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { ClassifiedSymbol, getTypeBasedOnTCLLevel } from '@app/core/formatting/instrument-type';
import {
  NO_NUMBER,
  NumberInput,
  formatNumber,
  formatPriceValue,
  formatQtyValue,
  withPercentSign,
  withUnit,
} from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CLOCK } from '@app/core/platform/browser';
import { isBond } from '../quotes/instrument-kind';
import { MasterDataType } from '../master-data/master-data-type';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { SectorRecord } from '../master-data/segment-records';
import { EntityServices } from '../quotes/entity-services';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { ExchangeEntity } from '../quotes/exchange-entity';
import { INDEX_DECIMALS } from '../quotes/price-ticks';
import { StockEntity } from '../quotes/stock-entity';
import { symbolName } from '../quotes/symbol-name';
import { UNSET_DECIMAL_PLACES, UNSET_TEXT, isKnownText } from '../quotes/unset-values';
import { ageText } from './age-text';
import { currencyCountry, currencyFlag } from './currency-flags';
import { countryName, describeCode } from './describe-code';
import { PushFeedUpdate } from './push-feed-update';
import { sessionImagePath } from './session-images';
import { signalStudies } from './signal-studies';
import { StrategyLine, multilegStrategyName, strategyLineName } from './strategy-names';
import { clockText, timeZoneOffset } from './time-zone-offset';

/** Stands for "the whole world" where a country is asked for. */
const GLOBAL_COUNTRY = 'GO';
/** Symbols under watch carry this flag in place of a category. */
const WATCHED_SYMBOL_FLAG = 10;
const DATE_LENGTH = 'YYYYMMDD'.length;
const { defaultDecimalPlaces } = UserSettings.marketData;

/** What the text of a price depends on. */
type PricedSymbol = Partial<Pick<StockEntity, 'assetClass' | 'currency' | 'decimalPlaces' | 'isStoreSymbol' | 'tcl1'>>;

/** Asset classes that are not traded against a book of orders. */
const withoutOrderBook: ReadonlySet<number> = new Set([
  AssetClassTypes.Index,
  AssetClassTypes.MutualFund,
  AssetClassTypes.InvestmentStrategy,
  AssetClassTypes.Forex,
  AssetClassTypes.Cfd,
]);

/** Answers the questions about symbols, exchanges and currencies that many screens share. */
@Injectable({ providedIn: 'root' })
export class PriceHelperService {
  private static instance: PriceHelperService | undefined;

  /** Updates of the push server, an optional source of prices; its client feeds them in. */
  readonly lightStreamerResponseStream$ = new Subject<PushFeedUpdate>();

  private readonly clock = inject(CLOCK);
  private readonly configService = inject(ConfigService);
  private readonly dateTexts = inject(DateTexts);
  private readonly entityServices = inject(EntityServices);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly userState = UserState.getInstance();

  constructor() {
    PriceHelperService.instance = this;
  }

  /** For code that is not built by injection, such as the value formatters of grids. */
  static getInstance(): PriceHelperService {
    if (!PriceHelperService.instance) throw new Error('The price helper has not been created yet');
    return PriceHelperService.instance;
  }

  // Names

  /** The code of the symbol with that of its exchange, such as "ACME.NSDQ". */
  getDisplaySymbolExchangeCode(exchangeCode: string, symbolCode: string): string {
    const symbol = symbolName(this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]));
    const exchange = this.getDisplayExchangeCode(exchangeCode);
    return isKnownText(exchange) ? `${symbol}.${exchange}` : symbol;
  }

  /** The placeholder for an exchange that isn't known. Order lines pass a flag, which changes nothing. */
  getDisplayExchangeCode(exchangeCode: string, _isOrderLine?: boolean): string {
    return this.exchangeDataStore.getExchange(exchangeCode)?.dispExgCode ?? UNSET_TEXT;
  }

  /** The name of a holding or an order, which may stand for an option strategy. */
  getDisplaySymbolName(line: StrategyLine | null | undefined): string | undefined {
    return line
      ? strategyLineName(line, this.exchangeDataStore.getOrAddStock([line.exchange, line.symbol]))
      : undefined;
  }

  getMultilegStrategyDisplayName(first: StockEntity, second: StockEntity, strategyType: number | string): string {
    return multilegStrategyName(first, second, strategyType);
  }

  /** The description of a code of the reference data. */
  getDisplayDescription(code: string | number, type: StoreMasterDataType): string {
    const text = describeCode(code, type, this.priceMasterDataStore);
    return text === undefined || text === '' ? NO_NUMBER : text;
  }

  /** What kind of instrument it is: a contract that has ended has only the code of it. */
  getKindName({ tcl2, tclDescription }: Pick<StockEntity, 'tcl2' | 'tclDescription'>): string {
    return isKnownText(tclDescription)
      ? tclDescription
      : this.getDisplayDescription(tcl2, StoreMasterDataType.level2Types);
  }

  getCountryName(countryCode: string): string {
    return countryName(countryCode, this.priceMasterDataStore);
  }

  /** Symbol keys are joined by "~", those of stores by "|". */
  getSymbolTuple(symbol: string): SymbolPair {
    return readSymbolKey(symbol.replace('|', '~')) ?? ['', symbol];
  }

  // Images

  getCompanyLogoUrl(size: ImageSize, exchangeCode: string, symbolCode: string): string {
    const query = new URLSearchParams({ EXG: exchangeCode, SYM: symbolCode, TYPE: size });
    return `${this.configService.imageUrl}/companylogo?${query}`;
  }

  /** The address of an image on the reference-data server, which asks for the session. */
  async getImageURL(
    size: ImageSize,
    type: ImageType,
    id: string,
    language = this.localizationService.activeLanguageCode,
  ): Promise<string | undefined> {
    const path = sessionImagePath({ size, type, id, language, session: this.userState.metaSession });
    if (!path) return undefined;
    const server = await this.configService.getConnectionUrlString(
      Channels.PriceMeta,
      Protocols.Http,
      'connectionConfig',
      'meta',
    );
    return server.replace(/\/$/, '') + path;
  }

  /** The name of the flag image, for a currency whose code doesn't begin with its country. */
  getCountryImage(currency: string): string | undefined {
    return currencyFlag(currency);
  }

  getCountryCode(currency: string): string {
    return currencyCountry(currency);
  }

  /** The name of the picture that stands for the kind of a symbol. */
  getAssetClassIconFromTCL(stock: ClassifiedSymbol, _types?: typeof InstrumentTypeKey): string {
    const key = getTypeBasedOnTCLLevel(stock);
    return `icon-asset-${instrumentTypes.find(type => type.key === key)?.icon ?? InstrumentTypeKey.Others}`;
  }

  getBiconEnabled(_exchangeCode: string, symbolFlag: number, isSuspended: boolean): boolean {
    return symbolFlag === WATCHED_SYMBOL_FLAG && !isSuspended;
  }

  // Times

  /** "YYYYMMDDHHmmss" in the time of the device. */
  formatDate(date: Date): string {
    return this.dateTexts.getStringDate(date, 'YYYYMMDDHHmmss');
  }

  /** Minutes between UTC and the exchange's time on a day ("YYYYMMDD"; empty: the current trading day). */
  getTimeZoneOffSetByExchange(date: string, exchange: ExchangeEntity | undefined): number {
    if (!exchange || !isKnownText(exchange.timeZoneId)) return 0;
    const today = this.dateTexts.formatJSDate(new Date(this.clock.now()), 'YYYYMMDD', 0);
    const tradingDay = isKnownText(exchange.marketDate) ? exchange.marketDate : today;
    const zone = this.priceMasterDataStore.getTimeZoneMeta().get(String(exchange.timeZoneId));
    return timeZoneOffset(date === '' ? tradingDay : date, today, exchange, zone);
  }

  /** The age of a moment ("YYYYMMDDHHmmss" in UTC) in words. */
  getTimeOffsetString(time: string): string {
    const moment = this.dateTexts.getMomentDateFromDateString(time);
    if (!moment) return '';
    const age = this.clock.now() - moment.getTime();
    return ageText(age, this.localizationService.activeLanguageCode, this.texts.JUST_NOW);
  }

  /** A UTC time of a back end as it reads on the clocks of the exchange. */
  formatDateByExchange(value: string | number, format: string, exchangeCode?: string): string {
    const text = String(value);
    const exchange = exchangeCode ? this.exchangeDataStore.getExchange(exchangeCode) : undefined;
    // A date alone is the exchange's own already.
    const isDate = text.length === DATE_LENGTH;
    const offset = isDate ? 0 : this.getTimeZoneOffSetByExchange(text.slice(0, DATE_LENGTH), exchange);
    return this.dateTexts.formatDate(text, format, offset);
  }

  /** What the calendar of an exchange shows now, as "YYYYMMDD". */
  todayAt(exchangeCode: string): string {
    return this.formatDateByExchange(writeDate(this.clock.now(), 'YYYYMMDDHHmmss'), 'YYYYMMDD', exchangeCode);
  }

  /** A time of the trading day ("HHmmss" in UTC) as it reads on the clocks of the exchange. */
  formatTimeByExchange(time: string, exchangeCode: string): string {
    return clockText(time, this.getTimeZoneOffSetByExchange('', this.exchangeDataStore.getExchange(exchangeCode)));
  }

  /** The time of a chart point, as the exchange's clocks show it. */
  adjustTimeStampByExchange(timeMs: number, exchangeCode: string, isHistory: boolean): string {
    if (isHistory) return writeDate(timeMs, 'YYYY-MM-DD');
    const exchange = this.exchangeDataStore.getExchange(exchangeCode);
    const offsetMin = this.getTimeZoneOffSetByExchange(writeDate(timeMs, 'YYYYMMDD'), exchange);
    return writeDate(timeMs + offsetMin * 60_000, 'YYYY-MM-DD HH:mm:ss');
  }

  /** The time of a chart point in UTC. */
  adjustTimeStamp(timeMs: number, isHistory: boolean): string {
    return writeDate(timeMs, isHistory ? 'YYYY/MM/DD' : 'YYYY/MM/DD HH:mm:ss');
  }

  // Prices and currencies

  formatBidOffer(price: number | string, [exchangeCode, symbolCode]: SymbolPair): string {
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    return formatNumber(price, this.getTicksDecimalsFromSymbol(stock, Number(price)));
  }

  /** The decimals with which a price of the symbol is shown. */
  getTicksDecimalsFromSymbol(stock: StockEntity | null | undefined, price: number): number {
    if (!stock || !price) return defaultDecimalPlaces;
    if (stock.assetClass === Number(AssetClassTypes.Index)) return INDEX_DECIMALS;
    const ofTicks = this.getDecimalsFromTicks(stock.exchangeCode, stock.marketID, price);
    if (ofTicks) return ofTicks;
    const ofStock = stock.decimalPlaces;
    if (ofStock && ofStock !== UNSET_DECIMAL_PLACES) return ofStock;
    const ofExchange = this.exchangeDataStore.getOrAddExchange(stock.exchangeCode).decimalPlaces;
    return ofExchange ? ofExchange : defaultDecimalPlaces;
  }

  getDecimalsFromTicks(exchangeCode: string, marketID: string, price: number): number | undefined {
    return this.entityServices.priceTicks.findBand(exchangeCode, marketID, price)?.decimalPlaces;
  }

  getDecimalPlacesFromCurrency(currency: string): number {
    return this.priceMasterDataStore.getCurrencyDecimals(currency) ?? defaultDecimalPlaces;
  }

  /** Such as "100.000 KWD". */
  moneyText(amount: NumberInput, currency: string): string {
    return withUnit(formatNumber(amount, this.getDecimalPlacesFromCurrency(currency)), currency);
  }

  /** Such as "250.00 fils", or "98.25%" of a bond; a price of 0 has not come yet. */
  priceText(price: NumberInput, symbol: PricedSymbol): string {
    if (!Number(price)) return NO_NUMBER;
    const text = formatPriceValue(price, symbol.decimalPlaces);
    return isBond(symbol) ? withPercentSign(text) : withUnit(text, this.getPriceCurrency(symbol));
  }

  /** Such as "100 shares". */
  sizeText(shares: number): string {
    return withUnit(formatQtyValue(shares), shares === 1 ? this.texts.SHARE : this.texts.SHARES);
  }

  /** Of amounts, as the customer has chosen: so many, or as many as the currency has. */
  getAmountDecimals(choice: PortfolioDecimalOption, currency: string): number {
    return choice < PortfolioDecimalOption.Currency ? choice : this.getDecimalPlacesFromCurrency(currency);
  }

  /** Decimals of amounts in a symbol, which are kept in the major currency of its price. */
  getPortfolioDecimalPlaces(stock: StockEntity, currency?: string): number {
    return this.getDecimalPlacesFromCurrency(currency ?? this.getMajorCurrencyFromSymbolCurrency(stock.currency));
  }

  /** A price in the first currency, divided by this, is an amount in the second. */
  getPriceFactor(priceCurrency: string, settlementCurrency: string): number {
    const factors = this.priceMasterDataStore.getCurrencyPriceFactorMeta();
    if (settlementCurrency !== 'KWD') return usableFactor(factors.get(`${priceCurrency}~${settlementCurrency}`));
    const key = [...factors.keys()].find(pair => pair.endsWith(settlementCurrency));
    return usableFactor(key === undefined ? undefined : factors.get(key));
  }

  /** How many units of a price make one of its major currency, such as 1000 fils a dinar. */
  getPriceFactorFromSymbolCurrency(currency: string): number {
    return usableFactor(this.priceMasterDataStore.getPriceFactor(currency)?.priceFactor);
  }

  /** In which the prices of the symbol are told: as on its exchange, while the symbol itself isn't known. */
  getQuotedCurrency({ currency, exchangeCode }: StockEntity): string {
    return isKnownText(currency) ? currency : this.exchangeDataStore.getOrAddExchange(exchangeCode).currency;
  }

  /** What a price counts where that is not the currency in which it is paid, such as fils. */
  getPriceUnit({ currency }: Pick<StockEntity, 'currency'>): string {
    if (this.getMajorCurrencyFromSymbolCurrency(currency) === currency) return '';
    return this.texts[`PRICE_UNIT_${currency}`] ?? currency;
  }

  /** What a price counts, for lists in which prices of several currencies meet. Nobody pays the points of an index. */
  getPriceCurrency({ assetClass, currency }: PricedSymbol): string {
    if (assetClass === Number(AssetClassTypes.Index) || !isKnownText(currency)) return '';
    return this.getPriceUnit({ currency }) || currency;
  }

  getMajorCurrencyFromSymbolCurrency(currency: string): string {
    return this.priceMasterDataStore.getPriceFactor(currency)?.settlementCurrency ?? currency;
  }

  // Exchanges

  isFeatureEnabledForExchange(exchangeCode: string, feature: ExchangeFeature, assetClass?: number): boolean {
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    const isOffered = exchange.isWindowTypeEnabled(feature) && exchange.isFeatureEnabled(feature);
    return isOffered && !(assetClass && this.isOrderBookDisabledForTheAssetClass(assetClass));
  }

  /** Why a widget has nothing to show; undefined when its feature is there. */
  getWidgetNoDataMessage(exchangeCode: string, feature: ExchangeFeature, assetClass?: number): string | undefined {
    const exchange = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    if (assetClass && this.isOrderBookDisabledForTheAssetClass(assetClass)) return this.texts.FEATURE_NOT_SUPPORTED;
    if (!exchange.isWindowTypeEnabled(feature)) return this.texts.FEATURE_NOT_SUPPORTED;
    return exchange.isFeatureEnabled(feature) ? undefined : this.texts.CONTACT_CUST_SUPP_ACTIVATE;
  }

  isOrderBookDisabledForTheAssetClass(assetClass: number): boolean {
    return withoutOrderBook.has(assetClass);
  }

  isUSStock(exchangeCode: string): boolean {
    return this.entityServices.isUsExchange(exchangeCode);
  }

  /** A market of one country that is not the United States. */
  isRegionalMarketStock(exchangeCode: string): boolean {
    const countryCode = this.exchangeDataStore.getExchange(exchangeCode)?.countryCode;
    return isKnownText(countryCode) && countryCode !== GLOBAL_COUNTRY && !this.isUSStock(exchangeCode);
  }

  isUnifiedFIExchange(exchangeCode: string): boolean {
    return this.userState.fixedIncomeExchangeList.includes(exchangeCode);
  }

  /** The user may trade at night, and the symbol is traded then. */
  isOverNightTradingEnabled({ exchangeCode, symbolCode, isOverNightTradeSession }: StockEntity): boolean {
    if (!this.userState.isOvernightTradingEnabledForUser) return false;
    const traded = this.exchangeDataStore.getExchange(OVERNIGHT_EXCHANGE)?.stockStore;
    return isOverNightTradeSession || (this.isUSStock(exchangeCode) && !!traded?.has(symbolCode));
  }

  getSectorsByExchange(exchangeCode: string): readonly SectorRecord[] {
    return this.priceMasterDataStore.getSectors(exchangeCode);
  }

  getMainIndicesList(): StockEntity[] {
    const indices = Object.values(this.priceMasterDataStore.getMasterDataByType(MasterDataType.MainIndexMeta));
    return indices.filter(({ exchangeCode, symbolCode }) => isRealSymbol([exchangeCode, symbolCode]));
  }

  /** Prices come from the push server instead of the price socket. */
  isLightStreamerFeedEnabled(): boolean {
    return this.configService.lightstreamerUrl !== '';
  }

  /** The studies that a chart draws for a trading signal. */
  processSignalStrategy(strategy: string): ChartStudy[] {
    return signalStudies(strategy);
  }
}

/** Prices are divided by it, so a missing one counts as 1. */
function usableFactor(factor: number | undefined): number {
  return factor === undefined || factor === 0 ? 1 : factor;
}
