import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { MarketStatus, PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { BaseEntity } from './base-entity';
import { UNSET_ASSET_CLASS, UNSET_DECIMAL_PLACES, UNSET_NUMBER, UNSET_TEXT } from './unset-values';

/** What the back end says of a symbol. Every field has a value from the start, so that no first update gives NaN. */
export abstract class StockFields extends BaseEntity {
  // Reference data
  isMetaLoaded = false;
  exchangeisplayCode = UNSET_TEXT;
  dispCode = UNSET_TEXT;
  /** How the overview of the world's markets names the symbol. */
  gmsDisplayCode = UNSET_TEXT;
  shortDesc = UNSET_TEXT;
  longDesc = UNSET_TEXT;
  bondName = UNSET_TEXT;
  assetClass: AssetClassTypes | number = UNSET_ASSET_CLASS;
  instrumentType: InstrumentTypeCode | number = UNSET_NUMBER;
  tcl1 = UNSET_NUMBER;
  tcl2 = UNSET_NUMBER;
  tcl3 = UNSET_NUMBER;
  tclDescription = UNSET_TEXT;
  classification: number | string = UNSET_TEXT;
  marketID = UNSET_TEXT;
  currency = UNSET_TEXT;
  displayCurrency = UNSET_TEXT;
  country = UNSET_TEXT;
  /** Lower case, written by the cells that show the flag. */
  countryCode = UNSET_TEXT;
  sectorCode = UNSET_TEXT;
  isin = UNSET_TEXT;
  figi = UNSET_TEXT;
  lotSize = UNSET_NUMBER;
  equityMinQty = UNSET_NUMBER;
  decimalPlaces = UNSET_DECIMAL_PLACES;
  symbolFlag = UNSET_NUMBER;
  isSharia = false;
  isSuspended = false;
  isCFD = false;
  isStoreSymbol = false;
  isOverNightTradeSession = false;
  isDelayed = false;
  /** Of an index: the exchange whose stocks make it up. */
  constituentsExchange = UNSET_TEXT;
  isMainIndex = UNSET_TEXT;
  baseExchange = UNSET_TEXT;
  riskClass: number | string = UNSET_TEXT;
  financingType: number | string = UNSET_TEXT;
  symbolCompanyId = UNSET_TEXT;
  /** "HHmm" in UTC, as the other times of the trading day. */
  openTime = UNSET_TEXT;
  closeTime = UNSET_TEXT;
  postMarketOpenTime = UNSET_TEXT;
  weekStart = UNSET_TEXT;

  // As on the exchange
  priceSubscriptionLevel = PriceSubscriptionLevels.Delayed;
  marketStatus = MarketStatus.Default;
  /** "YYYYMMDD", date of the exchange; so are the other trading dates. */
  marketDate = UNSET_TEXT;
  /** Minutes. */
  delayTime = UNSET_NUMBER;

  // Options and strategies
  underlingStock = UNSET_TEXT;
  underlyingExchange = UNSET_TEXT;
  optionDate = UNSET_TEXT;
  strikePrice = UNSET_NUMBER;
  formattedStrikePrice = UNSET_TEXT;
  optionType: OptionType | number = UNSET_NUMBER;
  optionSeries: number | string = UNSET_TEXT;
  rootSymbol = UNSET_TEXT;
  openInterest = UNSET_NUMBER;
  callSymbolDescription = UNSET_TEXT;
  /** Set by option screens on an empty entity that stands for a strategy of several legs. */
  isOptionStrategy = false;
  optionStrategyType: OptionStrategyType | string = UNSET_TEXT;
  /** The legs, joined by ",": exchange and symbol of each, joined by "|". */
  keysList = UNSET_TEXT;

  // Prices and trading values
  isSnapshotFrame = false;
  lastTradePrice = UNSET_NUMBER;
  /** The latest price of any session. */
  updatedLastTradePrice = UNSET_NUMBER;
  lastTradedDate = UNSET_TEXT;
  /** "HHmmss" in UTC. */
  lastTradedTime = UNSET_TEXT;
  lastQty = UNSET_NUMBER;
  previousClosePrice = UNSET_NUMBER;
  closePrice = UNSET_NUMBER;
  openPrice = UNSET_NUMBER;
  highPrice = UNSET_NUMBER;
  lowPrice = UNSET_NUMBER;
  change = UNSET_NUMBER;
  perChange = UNSET_NUMBER;
  volume = UNSET_NUMBER;
  turnover = UNSET_NUMBER;
  trades = UNSET_NUMBER;
  vwap = UNSET_NUMBER;
  bestBidPrice = UNSET_NUMBER;
  bestBidQty = UNSET_NUMBER;
  bestAskPrice = UNSET_NUMBER;
  bestAskQty = UNSET_NUMBER;
  midPrice = UNSET_NUMBER;
  /** Limits that the exchange sets for the day. */
  min = UNSET_NUMBER;
  max = UNSET_NUMBER;
  high52 = UNSET_NUMBER;
  low52 = UNSET_NUMBER;
  high52Date = UNSET_TEXT;
  low52Date = UNSET_TEXT;
  weeklyHigh = UNSET_NUMBER;
  weeklyLow = UNSET_NUMBER;
  lifeTimeHigh = UNSET_NUMBER;
  lifeTimeLow = UNSET_NUMBER;
  avgVolume30D = UNSET_NUMBER;
  /** Today's volume against the average, in per cent. */
  volByAvgVol = UNSET_NUMBER;
  /** Of the last year, in per cent. */
  dividendYield: number | string = UNSET_TEXT;
}
