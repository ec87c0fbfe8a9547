import { inject, signal } from '@angular/core';
import { Subscription } from 'rxjs';
import { recordsIn } from '@protocol/price/answer-sections';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TradeRecord } from '@protocol/trade/data';
import {
  AllocationChangeRecord,
  DividendRecord,
  PositionPnLRecord,
  TradeRankRecord,
  TradeResultRecord,
  TreasuryBillRecord,
} from '@protocol/trade/report-records';
import { PortfolioDataUpdateEvent } from '@app/constants/portfolio';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '../../market-data/quotes/reference-data.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { holdingKind, isToldAsWhole } from '../../market-data/quotes/instrument-kind';
import { sumOf, toNumber, valueAtPrice } from '../money/amounts';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { FullConversion, HoldingConversions } from '../portfolio/holding-conversions.service';
import { chartPoints } from './chart-points';
import { DividendRow, dividendRow, dividendSymbol } from './dividend-rows';
import { PortfolioPerformanceData } from './portfolio-performance-data';
import { convertResults, withInterest, withLiveEnd } from './position-results';
import { RankedTradeRow, rankedTradeRow } from './ranked-trades';
import { ChangeEntry, holdingsChange, isCash, isHoldingChange, withChange } from './statement-change';
import { TradeFigures, convertTradeFigures, tradeFigures } from './trade-figures';
import { TradeRow, convertTradeRow, tradeRow } from './trade-rows';
import { treasuryPositionRow } from './treasury-positions';

const Event = PortfolioDataUpdateEvent;
const DAY = 'YYYY-MM-DD';

/** The part of an answer that the store reads. */
interface Answer {
  readonly data?: TradeRecord;
}

/** Something that names its instrument. */
interface InstrumentRecord {
  readonly exchange?: string;
  readonly symbol?: string;
}

/**
 * What the back ends tell of the past of a portfolio. It is kept as it came; readers get copies in the currency that the
 * user has chosen.
 */
export abstract class AdvancedPortfolioData extends PortfolioPerformanceData {
  protected readonly dateTexts = inject(DateTexts);
  protected readonly conversions = inject(HoldingConversions);
  protected readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly texts = injectTexts();
  protected readonly preferenceService = inject(PreferenceService);
  protected readonly priceHelperService = inject(PriceHelperService);

  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly endsToday = signal(false);
  // Reference data that the lists still wait for
  private lateTrades = new Subscription();
  private lateBestTrades = new Subscription();
  private lateWorstTrades = new Subscription();
  private lateChanges = new Subscription();

  /** What one unit can be sold for now, in the quoted unit. */
  abstract getMarketPrice(exgSym: SymbolPair): number;

  /** That so many bonds have earned since their last coupon; 0 for everything else. */
  abstract interestOf(exgSym: SymbolPair, quantity: number, currency: string): number;

  /** At which bonds that are held now were bought, in per cent and without interest, like their market price. */
  abstract averagePriceOf(bond: SymbolPair): number | undefined;

  /**
   * The period of the statement ends today, so that holdings count as the market values them now. Screens set it with each
   * request; what the statement before still waits for is out of date then.
   */
  get isFilterCurrentDate(): boolean {
    return this.endsToday();
  }

  set isFilterCurrentDate(endsToday: boolean) {
    this.lateChanges.unsubscribe();
    this.endsToday.set(endsToday);
  }

  updateDividendsDataFromResponse(data: TradeRecord | undefined): void {
    const records = recordsIn<DividendRecord>(data?.['dividendDetails']);
    this.dividendsData = records.filter(({ exDividendDate }) => exDividendDate);
    this.notices.send(Event.dividendsDataUpdated, records.length > 0);
  }

  /** Takes the figures and points of the chart, or the single trades. */
  updateAdvancedPortfolioTradeData({ data = {} }: Answer, isChart: boolean): void {
    const trades = recordsIn<TradeResultRecord>(data['portfolioTradeContent']);
    if (isChart) {
      const describeTime = (durationMs: number) => this.dateTexts.splitTimeToDays(durationMs);
      this.advancedPortfolioTradeChartData = tradeFigures(data, trades, describeTime);
      this.notices.send(Event.tradeChartDataUpdated, true);
      return;
    }
    const update = () => {
      this.advancedPortfolioTradeData = trades.map(trade => this.tradeRow(trade));
      this.notices.send(Event.tradeDataUpdated, true);
    };
    update();
    this.lateTrades.unsubscribe();
    this.lateTrades = this.whenCompleted(trades, update);
  }

  updateNetValueChartData({ data = {} }: Answer): void {
    const changes = recordsIn<AllocationChangeRecord>(data['allocationChangeContent']);
    const netValue = chartPoints(data['netValueContent'], 'netValue');
    this.lateChanges.unsubscribe();
    // Figures of the accounts or the period before would stand under the new ones
    [this.advStatementChartData, this.holdingsChangeMap] = [undefined, new Map()];
    if (!changes.length && !netValue.length) return;
    const update = () => {
      const holdingsChangeMap = this.groupChanges(changes);
      const holdings = holdingsChange(holdingsChangeMap.values(), this.texts.OTHER);
      this.holdingsChangeMap = holdingsChangeMap;
      this.advStatementChartData = { netValue, holdings, holdingsChangeMap };
      this.notices.send(Event.statementChartDataUpdated, true);
    };
    update();
    const holdings = changes.filter(change => isHoldingChange(change) && !this.isTreasuryBill(change));
    this.lateChanges = this.whenCompleted(holdings, update);
  }

  updateAdvancedPortfolioPnLHistoryData({ data = {} }: Answer): void {
    const realized = chartPoints(data['portfolioRealizedPnLList'], 'amount');
    const unrealized = chartPoints(data['portfolioUnRealizedPnLList'], 'amount');
    this.advancedPortfolioPnLHistoryData = { realized, unrealized };
    if (realized.length || unrealized.length) this.notices.send(Event.pnLListUpdated, true);
  }

  updatePositionsPnLData({ data = {} }: Answer): void {
    this.positionsPnLData = recordsIn<PositionPnLRecord>(data['positionPnLList']);
    this.notices.send(Event.positionsPnLDataUpdated, true);
  }

  updateBestTradesList({ data = {} }: Answer): void {
    this.lateBestTrades.unsubscribe();
    this.lateBestTrades = this.rankTrades(data['bestTradeList'], rows => {
      this.bestTradeList = rows;
      this.notices.send(Event.bestTradeListUpdated, true);
    });
  }

  updateWorstTradesList({ data = {} }: Answer): void {
    this.lateWorstTrades.unsubscribe();
    this.lateWorstTrades = this.rankTrades(data['worstTradeList'], rows => {
      this.worstTradeList = rows;
      this.notices.send(Event.worstTradesListUpdated, true);
    });
  }

  updateTreasuryBillPositionList({ data = {} }: Answer): void {
    const formatDay = (date: string | undefined) => this.dateTexts.formatDate(date, DAY);
    this.treasuryPositionsList = recordsIn<TreasuryBillRecord>(data['portfolioRecords']).map(record =>
      treasuryPositionRow(
        record,
        this.priceHelperService.getDecimalPlacesFromCurrency(record.currency ?? ''),
        formatDay,
      ),
    );
    this.notices.send(Event.TreasuryPositionsListUpdated, true);
  }

  getDividendsData(currency: string): readonly DividendRow[] {
    const counted = this.dividendsData.filter(record => this.conversions.hasRate(currency, record.currency));
    return counted.map(record => {
      const stock = this.exchangeDataStore.getOrAddStock(dividendSymbol(record));
      const ofShare = stock.isMetaLoaded ? this.conversions.majorCurrency(stock) : record.currency;
      return dividendRow(record, stock, {
        ofShare: this.conversions.rate(currency, ofShare),
        ofAmounts: this.conversions.rate(currency, record.currency),
      });
    });
  }

  getAdvPortfolioTradeData(currency: string): readonly TradeRow[] {
    const counted = this.advancedPortfolioTradeData.filter(row => this.conversions.hasRate(currency, row.currency));
    return counted.map(row => convertTradeRow(row, this.conversions.rate(currency, row.currency)));
  }

  getAdvPortfolioTradeChartData(toCurrency: string, fromCurrency: string): TradeFigures | undefined {
    const figures = this.advancedPortfolioTradeChartData;
    return figures && convertTradeFigures(figures, this.conversions.rate(toCurrency, fromCurrency));
  }

  /**
   * The results by position in a currency, up to now or (`fullValues`) up to the end of the period. What needs reference
   * data is completed in the returned list when it arrives, with the notice `portfolioSymMetaUpdated`.
   */
  updatePnLDataToLatest(currency: string, fullValues = false): readonly PositionPnLRecord[] {
    const rows = this.positionsPnLData.filter(row => this.conversions.hasRate(currency, this.currencyOf(row)));
    for (const [index, row] of rows.entries()) {
      if (this.isTreasuryBill(row)) {
        rows[index] = convertResults(row, { rate: this.conversions.rate(currency, row.currency) }, true);
        continue;
      }
      const stock = this.exchangeDataStore.getOrAddStock([row.exchange, row.symbol]);
      // By what the answer tells until the instrument is known, which a delisted one never is
      const complete = () => {
        rows[index] = this.latestResults(row, stock, currency, fullValues || !stock.isMetaLoaded);
      };
      complete();
      if (!stock.isMetaLoaded) this.completeLater(stock, complete);
    }
    return rows;
  }

  /** Currencies of what a list above leaves out, since there is no rate. */
  currenciesLeftOutOfReport(report: 'dividends' | 'positions' | 'trades', currency: string): readonly string[] {
    const records = {
      dividends: () => this.dividendsData.map(({ currency: from }) => from),
      positions: () => this.positionsPnLData.map(row => this.currencyOf(row)),
      trades: () => this.advancedPortfolioTradeData.map(({ currency: from }) => from),
    };
    return this.conversions.withoutRate(records[report](), currency);
  }

  protected override resetFields(): void {
    for (const late of [this.lateTrades, this.lateBestTrades, this.lateWorstTrades]) late.unsubscribe();
    this.isFilterCurrentDate = false;
    super.resetFields();
  }

  private currencyOf(row: PositionPnLRecord): string | undefined {
    if (this.isTreasuryBill(row)) return row.currency;
    return this.conversions.majorCurrency(this.exchangeDataStore.getOrAddStock([row.exchange, row.symbol]));
  }

  private tradeRow(record: TradeResultRecord): TradeRow {
    const stock = this.exchangeDataStore.getOrAddStock([record.exchange ?? '', record.symbol ?? '']);
    const currency = this.conversions.majorCurrency(stock);
    const conversion = this.conversions.ofPrice(stock, currency);
    const dateTime = this.dateTexts.formatDate(record.date, DAY);
    const astCls = this.priceHelperService.getKindName(stock);
    return tradeRow(record, { stock, astCls, conversion, currency, dateTime });
  }

  private groupChanges(records: readonly AllocationChangeRecord[]): ReadonlyMap<string, ChangeEntry> {
    const changes = new Map<string, ChangeEntry>();
    const { CASH, US_TREASURY_SAVINGS: savings } = this.texts;
    for (const record of records.filter(isHoldingChange)) {
      if (this.isTreasuryBill(record)) changes.set(savings, withChange(changes.get(savings), savings, record));
      else this.updateStatementDatatoLatest(changes, record);
    }
    const cash = records.find(isCash);
    if (cash) changes.set(CASH, withChange(undefined, CASH, cash));
    return changes;
  }

  /** They stand on no market, so there are no reference data of them. */
  private isTreasuryBill({ exchange }: InstrumentRecord): boolean {
    return this.tradeUserDataStore.treasurySymbolList.some(bill => bill.exchange === exchange);
  }

  /** Adds the change of a holding to that of its class. */
  private updateStatementDatatoLatest(changes: Map<string, ChangeEntry>, record: AllocationChangeRecord): void {
    const stock = this.exchangeDataStore.getOrAddStock([record.exchange, record.symbol]);
    const { isMetaLoaded, isUnknown, assetClass } = stock;
    if (!isUnknown && (!isMetaLoaded || assetClass <= 0)) return;
    const label = isUnknown ? NO_NUMBER : this.priceHelperService.getKindName(stock);
    changes.set(label, withChange(changes.get(label), label, record, this.liveEndValue(record, stock)));
  }

  /** Undefined where the value of the answer holds. */
  private liveEndValue(record: AllocationChangeRecord, stock: StockEntity): number | undefined {
    const endQuantity = Number(record.endQuantity);
    // Of positions on a deposit only the result counts, and of strategies the whole: the answer tells both
    const isTold = holdingKind(stock) === 'leveraged' || isToldAsWhole(stock);
    const isLive = this.isFilterCurrentDate && endQuantity >= 0 && !isTold;
    const exgSym: SymbolPair = [stock.exchangeCode, stock.symbolCode];
    const price = isLive ? this.getMarketPrice(exgSym) : 0;
    if (!price) return undefined;
    const currency = this.preferenceService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
    if (!this.conversions.hasRate(currency, this.conversions.majorCurrency(stock))) return undefined;
    const value = valueAtPrice(endQuantity, price, this.conversions.ofPrice(stock, currency));
    return sumOf([value, this.interestOf(exgSym, endQuantity, currency)]);
  }

  /** Where no price is known, the values at the end of the period hold. Bonds without an ISIN stay as they came. */
  private latestResults(
    row: PositionPnLRecord,
    stock: StockEntity,
    currency: string,
    fullValues: boolean,
  ): PositionPnLRecord {
    const isBond = this.priceHelperService.isUnifiedFIExchange(row.exchange);
    if (isBond && !row.isin) return row;
    const conversion = this.conversions.ofPrice(stock, currency);
    const price = fullValues || isToldAsWhole(stock) ? 0 : this.priceOf(row, isBond);
    const results = price ? this.liveResults(row, price, conversion, currency) : convertResults(row, conversion, true);
    if (!isBond) return results;
    const avgCost = this.averagePriceOf([row.exchange, row.symbol]) ?? toNumber(row.avgCost);
    return { ...results, avgCost, endPrice: price || toNumber(row.endPrice) };
  }

  private liveResults(
    row: PositionPnLRecord,
    price: number,
    conversion: FullConversion,
    currency: string,
  ): PositionPnLRecord {
    const live = withLiveEnd(convertResults(row, conversion, false), price, conversion);
    return withInterest(live, this.interestOf([row.exchange, row.symbol], toNumber(row.endQuantity), currency));
  }

  /** As the holding is valued. Bonds that the market doesn't know by their code are priced by their ISIN. */
  private priceOf({ exchange, symbol, isin }: PositionPnLRecord, isBond: boolean): number {
    const byCode = this.getMarketPrice([exchange, symbol]);
    return byCode > 0 || !isBond || !isin ? byCode : this.getMarketPrice([exchange, isin]);
  }

  /** Hands over the rows, and again each time one of them gets its name. */
  private rankTrades(list: unknown, show: (rows: readonly RankedTradeRow[]) => void): Subscription {
    const trades = recordsIn<TradeRankRecord>(list).map(record => {
      const [exchange, symbol] = this.priceHelperService.getSymbolTuple(record.symbol);
      return { record, exchange, symbol };
    });
    const update = () => {
      show(trades.map(({ record, exchange, symbol }) => this.rankedTrade(record, [exchange, symbol])));
    };
    update();
    return this.whenCompleted(trades, update);
  }

  private rankedTrade(record: TradeRankRecord, exgSym: SymbolPair): RankedTradeRow {
    const symbol = this.priceHelperService.getDisplaySymbolExchangeCode(...exgSym);
    return rankedTradeRow(record, { symbol, description: this.exchangeDataStore.getOrAddStock(exgSym).longDesc });
  }

  /** Calls back each time reference data has arrived that was missing for one of the records. */
  private whenCompleted(records: readonly InstrumentRecord[], update: () => void): Subscription {
    const stocks = records.map(({ exchange = '', symbol = '' }) =>
      this.exchangeDataStore.getOrAddStock([exchange, symbol]),
    );
    const waits = new Subscription();
    for (const stock of new Set(stocks)) if (!stock.isMetaLoaded) waits.add(this.whenLoaded(stock, update));
    return waits;
  }

  private completeLater(stock: StockEntity, complete: () => void): void {
    this.whenLoaded(stock, () => {
      complete();
      this.notices.send(Event.portfolioSymMetaUpdated, true);
    });
  }

  private whenLoaded({ exchangeCode, symbolCode }: StockEntity, use: () => void): Subscription {
    return this.referenceDataService.whenLoaded([exchangeCode, symbolCode], use);
  }
}
