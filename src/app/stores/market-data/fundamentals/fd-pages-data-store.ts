/*
 * Keeps one entity of fundamental data per symbol and fills it from the answers to page requests.
 * Opening a symbol asks for its pages if need be, makes it the current one and moves the quote
 * subscription over to it. Answers are filed by the symbol they name, whether or not it is open;
 * the loaded stream follows the open symbol alone. Segments with a shape of their own are
 * converted on arrival, the others are kept as records. A change of user or language empties the
 * store.
 */
import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { isGoodStatus } from '@protocol/price/answer';
import * as records from '@protocol/price/fundamentals-records';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolIdentity } from '@protocol/price/records';
import { SymbolKey, SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserSettings } from '@app/config/user-settings';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { FrameBatch } from '@app/core/live/frame-batch';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { resetWithUserOrLanguage } from '../content-reset';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { FundamentalsEntity } from './fundamentals-entity';
import * as shapes from './fundamentals-shapes';

const CORPORATE_ACTIONS = 'CA';
/**
 * Segments kept as received, under their code, in the entity's record of other segments.
 */
const otherSegments = [CORPORATE_ACTIONS, 'HIST', 'RATIO', 'RFUND', 'RTECH', 'SCORE'];
const segments = [
  'BSHEET',
  CORPORATE_ACTIONS,
  'EARN',
  'FNSTMT',
  'HIST',
  'INSTMT',
  'KEY_STAT',
  'NEWS',
  'RATIO',
  'RFUND',
  'RTA',
  'RTECH',
  'SCORE',
];
/** Screens subscribe to the loaded stream right after they have opened a symbol. */
const KNOWN_SYMBOL_DELAY_MS = 10;

/**
 * Only the pair goes into the key of a request, so requests for one symbol share an entry whatever
 * segments they name.
 */
interface PagesRequest {
  readonly pair: SymbolPair;
  /** All that there are unless it says otherwise. */
  readonly segs?: readonly string[];
}

/** The fundamental data of companies; one of them is open, and its quote is subscribed. */
@Injectable({ providedIn: 'root' })
export class FdPagesDataStore {
  /**
   * Also holds symbols that were never opened, if an answer for them has come.
   */
  readonly allStockStore = new Map<SymbolKey, FundamentalsEntity>();
  /** True when the data of the open symbol is there. */
  readonly dataLoadedObserver = new BehaviorSubject(false);
  /** Key of the open symbol, empty when none is. Whoever leaves the pages empties it. */
  currentSymbol = '';
  /** Currency of the last financial statements. */
  currencyValue = '';

  private readonly dateTexts = inject(DateTexts);
  private readonly frameBatch = inject(FrameBatch);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);
  private readonly userState = UserState.getInstance();
  /**
   * Creating an entry goes through entityOf, so an entity that an earlier answer has filled is
   * used again and not replaced.
   */
  readonly pages = new AskedOnce({
    key: ({ pair }: PagesRequest) => symbolKey(...pair),
    create: ({ pair }) => this.entityOf(pair),
    ask: ({ pair, segs = this.usualSegments() }) => {
      // Subscribers must not take the old state for that of the new request. The check spares them
      // a second false in a row.
      if (this.dataLoadedObserver.value) this.dataLoadedObserver.next(false);
      this.priceService.sendToPrice(false, Channels.PriceMeta, { exgSym: pair, segs }, PriceMessageTypes.FDPages);
    },
    keepMs: TimeIntervals.OneHour,
  });

  constructor() {
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.FDPages, answer => {
      this.processAnswer(answer);
    });
    // Emptying the current symbol also disarms a timer still waiting in getOrAddStock, because its
    // key no longer matches.
    resetWithUserOrLanguage(() => {
      this.allStockStore.clear();
      this.currentSymbol = '';
      this.dataLoadedObserver.next(false);
    });
  }

  /** Opens a symbol. Its pages are asked for once. */
  getOrAddStock(pair: SymbolPair, segs?: readonly string[]): FundamentalsEntity {
    const key = symbolKey(...pair);
    // Has to be read before the pages are requested below, since the request itself makes the
    // symbol known. A failed one counts as unknown: its loaded state must come from the new
    // answer.
    const isKnown = this.pages.find({ pair }) !== undefined && this.pages.stateOf({ pair }) !== 'failed';
    const entity = this.pages.get({ pair, segs });
    // Opening the same symbol again still passes through the request above, which is how a failed
    // one is repeated, but leaves the quote alone.
    if (key === this.currentSymbol) return entity;
    this.changeSymbol(key);
    if (isKnown) {
      // No answer will announce data that is already here, so the timer does. If B is opened
      // within the 10 ms after A, the timer of A finds another key and stays silent.
      setTimeout(() => {
        if (key === this.currentSymbol) this.dataLoadedObserver.next(true);
      }, KNOWN_SYMBOL_DELAY_MS);
    }
    return entity;
  }

  /**
   * An empty list changes nothing, here as in the methods below: without a record there is no
   * symbol to file under, and the former series stays.
   */
  processBSHEET(list: readonly records.BalanceSheetRecord[]): void {
    this.fill(list, { balanceSheetData: shapes.balanceSheetSeries(list) });
  }

  processINSTMT(list: readonly records.IncomeStatementRecord[]): void {
    this.fill(list, { incomeStatementData: shapes.incomeSeries(list) });
  }

  processEARN(list: readonly records.EarningsRecord[]): void {
    this.fill(list, { earningsData: shapes.earningsColumns(list) });
  }

  processFNSTMT(list: readonly records.FinancialStatementRecord[]): void {
    const decimalsOf = (currency: string) => this.priceHelperService.getDecimalPlacesFromCurrency(currency);
    // The first record is the newest, so its currency stands for the whole table. If it has none,
    // the store keeps the last currency it knew while the entity's becomes empty.
    const currency = list[0]?.currency ?? '';
    this.currencyValue = currency || this.currencyValue;
    this.fill(list, { currency, financeStmtData: shapes.statementRows(list, decimalsOf) });
  }

  processKEY_STAT(list: readonly records.KeyStatisticsRecord[]): void {
    // One record at a time, so each goes to its own symbol; of several for one symbol the last
    // stays.
    for (const record of list) this.fill([record], { keyStatData: shapes.keyStatistics(record) });
  }

  processRTA(list: readonly records.RealTimeAdvisoryRecord[]): void {
    for (const record of list) {
      const date = this.dateTexts.formatDate(record.startDate, UserSettings.dateTime.defaultDateTimeFormat);
      this.fill([record], { rtaData: shapes.realTimeAdvice(record, date) });
    }
  }

  private usualSegments(): readonly string[] {
    // The flag is read for each request, so a change takes effect with the next one.
    return this.userState.priceRestApiEnabled ? segments.filter(code => code !== CORPORATE_ACTIONS) : segments;
  }

  /**
   * Sets the key first, then takes the new quote and lets the former go. With no former symbol
   * there is nothing to let go.
   */
  private changeSymbol(key: string): void {
    const former = this.currentSymbol;
    if (key === former) return;
    this.currentSymbol = key;
    this.subscribeQuote(true, key);
    if (former) this.subscribeQuote(false, former);
  }

  /**
   * A key that cannot be read as a pair sends nothing.
   */
  private subscribeQuote(subscribe: boolean, key: string): void {
    const pair = readSymbolKey(key);
    if (!pair) return;
    this.priceService.sendToPrice(subscribe, Channels.Price, { exgSyms: [pair] }, PriceMessageTypes.SnapshotSymbol);
  }

  private processAnswer(answer: ParsedPriceAnswer): void {
    const key = answer.TKN?.[1] ?? '';
    const isGood = isGoodStatus(answer.STC);
    // The entity is filled before the stream reports true, so a subscriber that reads it at once
    // finds the new data. A bad answer leaves the entity as it was.
    if (isGood) this.processSegments(answer, key);
    this.pages.take(key, answer.STC, () => undefined);
    // The test for an empty key matters: with no symbol open the current one is empty too, and an
    // answer without a token would match it.
    if (key !== '' && key === this.currentSymbol) this.dataLoadedObserver.next(isGood);
  }

  private processSegments(answer: ParsedPriceAnswer, key: string): void {
    const pair = readSymbolKey(key);
    // The former advice may have ended: some back ends leave out what is empty.
    const isAdviceAnswered = 'RTA' in answer || answer.TKN?.[2]?.split(',').includes('RTA');
    // Must come before processRTA, which sets the new advice if there is one. With "SCORE,RTA" in
    // the token and no RTA section, the advice ends up undefined.
    if (pair && isAdviceAnswered) this.change(pair, { rtaData: undefined });
    this.processBSHEET(recordsIn(answer['BSHEET']));
    this.processEARN(recordsIn(answer['EARN']));
    this.processFNSTMT(recordsIn(answer['FNSTMT']));
    this.processINSTMT(recordsIn(answer['INSTMT']));
    this.processKEY_STAT(recordsIn(answer['KEY_STAT']));
    this.processRTA(recordsIn(answer['RTA']));
    // An empty list passes this filter and replaces the former records; a segment absent from the
    // answer keeps them through the merge below.
    const others = otherSegments.filter(code => answer[code]).map(code => [code, recordsIn(answer[code])] as const);
    if (!pair || others.length === 0) return;
    const { otherSegments: known } = this.entityOf(pair);
    this.change(pair, { otherSegments: { ...known, ...Object.fromEntries(others) } });
  }

  /** The records are all of one symbol, which need not be the open one. */
  private fill(list: readonly SymbolIdentity[], values: Partial<FundamentalsEntity>): void {
    const record = list.at(-1);
    if (record) this.change([record.exchangeCode, record.symbolCode], values);
  }

  /**
   * Creates the entity if the symbol is new, so an answer that comes before the symbol is opened
   * is not lost.
   */
  private change(pair: SymbolPair, values: Partial<FundamentalsEntity>): void {
    const entity = this.entityOf(pair);
    entity.setValues(values);
    this.frameBatch.add(entity);
  }

  /**
   * Hands out the same object for a symbol until the store is emptied, so screens may hold on to
   * it while answers update it.
   */
  private entityOf([exchangeCode, symbolCode]: SymbolPair): FundamentalsEntity {
    const key = symbolKey(exchangeCode, symbolCode);
    let entity = this.allStockStore.get(key);
    if (!entity) this.allStockStore.set(key, (entity = new FundamentalsEntity(exchangeCode, symbolCode)));
    return entity;
  }
}
