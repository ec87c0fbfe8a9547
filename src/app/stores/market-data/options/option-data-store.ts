import { Injectable, inject } from '@angular/core';
import { Observable, ReplaySubject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { OptionContractRecord, OptionDateRecord, OptionRowRecord } from '@protocol/price/records';
import { SymbolKey, SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { readDate, writeDate } from '@app/core/formatting/date-pattern';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { generateKey } from '@app/core/formatting/keys';
import { CLOCK } from '@app/core/platform/browser';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/session/session-end.service';
import { DataStoreUtilService } from '../data-store-util.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { OptionChainRowEntity } from '../quotes/option-chain-row-entity';
import { ChainRow, OptionChain, OptionDataMap, OptionExpiryEntry, groupRows, termOf } from './option-chain';

const { optionsDefaultDateFormat } = UserSettings.dateTime;

/** What has become known of the options on an underlying. */
export interface OptionStoreUpdate {
  /** The symbol key of the underlying. */
  readonly basePath: string;
  /** Missing when there are no options on it. */
  readonly dataMap?: OptionDataMap;
  readonly expDatesList: readonly string[];
  readonly optChainExpDatesList: readonly OptionExpiryEntry[];
}

const noChain: OptionChain = { expDatesList: [], optChainExpDatesList: [], dataMap: {} };

/** Keeps the option chains of underlyings. Contracts are stock entities like every other symbol. */
@Injectable({ providedIn: 'root' })
export class OptionDataStore {
  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceService = inject(PriceService);
  private readonly chains = new Map<SymbolKey, OptionChain>();
  private readonly updates = new Map<SymbolKey, ReplaySubject<OptionStoreUpdate>>();

  constructor() {
    inject(PriceAnswerHandlers).registerPriceHandler(PriceMessageTypes.OptionChain, answer => {
      this.takeChain(answer);
    });
    const reset = () => {
      this.chains.clear();
      this.updates.clear();
    };
    inject(SessionEndService).onEnd(reset);
    inject(DataStoreUtilService).onLanguageChange(reset);
  }

  /** By underlying. */
  getOptionDataMap(): ReadonlyMap<SymbolKey, OptionChain> {
    return this.chains;
  }

  /** What is known, as soon as there is something, and then each change. */
  getOptionStoreUpdate(exchangeCode: string, symbolCode: string): Observable<OptionStoreUpdate> {
    return this.updatesOf(symbolKey(exchangeCode, symbolCode));
  }

  /** Asks for the contracts of an expiry ("YYYYMMDD"), of the next one when none is given. */
  requestAdjustedOptionChainMeta(exgSym: SymbolPair, expiry?: string): void {
    const parameters = { exgSym, prm: expiry, token: symbolKey(...exgSym) };
    this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.OptionChain);
  }

  /** Takes the live prices of contracts, or lets go of them. */
  subscribeOptionChainData(contracts: readonly SymbolPair[], subscribe: boolean): void {
    const { SnapshotSymbol } = PriceMessageTypes;
    this.priceService.sendToPrice(subscribe, Channels.Price, { exgSyms: contracts }, SnapshotSymbol);
  }

  /** An answer without data ends the waiting of those who asked, and takes nothing from what is known. */
  private takeChain({ TKN, DATES, ROWS }: ParsedPriceAnswer): void {
    const underlying = readSymbolKey(TKN?.[0] ?? '');
    if (!underlying) return;
    const key = symbolKey(...underlying);
    const dates = recordsIn<OptionDateRecord>(DATES);
    const known = this.chains.get(key);
    if (dates.length > 0) this.chains.set(key, this.addTo(known ?? noChain, dates, this.readRows(underlying, ROWS)));
    const { dataMap, expDatesList, optChainExpDatesList }: Partial<OptionChain> = this.chains.get(key) ?? {};
    this.updatesOf(key).next({
      basePath: key,
      dataMap,
      expDatesList: expDatesList ?? [],
      optChainExpDatesList: optChainExpDatesList ?? [],
    });
  }

  private addTo(
    chain: OptionChain,
    dates: readonly OptionDateRecord[],
    rows: ReadonlyMap<string, readonly ChainRow[]>,
  ): OptionChain {
    const expiries = [...rows].map(([expiry, ofExpiry]) => [expiry, groupRows(ofExpiry)] as const);
    return {
      expDatesList: [...new Set(dates.map(({ optionDate }) => optionDate))],
      optChainExpDatesList: dates.map(date => this.toEntry(date)),
      dataMap: { ...chain.dataMap, ...Object.fromEntries(expiries) },
    };
  }

  private toEntry({ optionDate, term }: OptionDateRecord): OptionExpiryEntry {
    const time = readDate(optionDate, 'YYYYMMDD');
    return {
      optionDate,
      term,
      date: writeDate(time, optionsDefaultDateFormat),
      remDays: this.dateTexts.getDaysDiffBetweenTwoDates(this.clock.now(), time),
      expTerm: generateKey(optionDate, term),
    };
  }

  /** By expiry. */
  private readRows(underlying: SymbolPair, section: unknown): ReadonlyMap<string, readonly ChainRow[]> {
    const baseObject = this.exchangeDataStore.getOrAddStock(underlying);
    const rows = new Map<string, ChainRow[]>();
    for (const record of recordsIn<OptionRowRecord>(section)) {
      const call = this.toContract(record, record.call ?? record.put?.exchangeCode);
      const put = this.toContract(record, record.put ?? record.call?.exchangeCode);
      const row = { term: termOf(record), entity: new OptionChainRowEntity(call, put, baseObject) };
      rows.set(record.optionDate, [...(rows.get(record.optionDate) ?? []), row]);
    }
    return rows;
  }

  /** A strike that has only a call or a put shows an empty one of the same exchange beside it. */
  private toContract({ rootSymbol, strikePrice }: OptionRowRecord, contract: OptionContractRecord | string = '') {
    if (typeof contract === 'string') {
      const empty = this.exchangeDataStore.getEmptyStock();
      empty.setValues({ exchangeCode: contract, rootSymbol, strikePrice });
      return empty;
    }
    const stock = this.exchangeDataStore.getOrAddStock([contract.exchangeCode, contract.symbolCode]);
    stock.setReferenceData({ ...contract, rootSymbol, strikePrice });
    return stock;
  }

  private updatesOf(key: SymbolKey): ReplaySubject<OptionStoreUpdate> {
    const updates = this.updates.get(key) ?? new ReplaySubject<OptionStoreUpdate>(1);
    this.updates.set(key, updates);
    return updates;
  }
}
