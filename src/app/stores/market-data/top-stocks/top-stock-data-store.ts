import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { recordsIn } from '@protocol/price/answer-sections';
import { SignalRecord, SignalsSection, TopStockRecord, TopStocksSection } from '@protocol/price/research-records';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { signalFields } from '@app/core/platform/signal-fields';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/session/session-end.service';
import { DataStoreUtilService } from '../data-store-util.service';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { isKnownText } from '../quotes/unset-values';
import {
  SignalItem,
  TopStockItem,
  availability,
  emptySignalLists,
  emptyTopStockLists,
  percentageLists,
  percentageText,
  signalNames,
  topStockNames,
} from './top-stock-lists';

const lists = () => ({
  ...emptyTopStockLists,
  ...emptySignalLists,
  availableData: availability(() => false),
  totalSignalCount: 0,
});

/** The best and worst stocks of an exchange by twelve measures. */
@Injectable({ providedIn: 'root' })
export class TopStockDataStore extends signalFields(lists) {
  readonly $dataLoaded = new BehaviorSubject(false);

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);
  /** The exchanges that were asked for last: answers about others come too late. */
  private requested: string | undefined;

  constructor() {
    super();
    const handlers = inject(PriceAnswerHandlers);
    handlers.registerCommonDataHandler(CommonDataRequestKind.BackLogTopStocks, answer => {
      if (this.isRequested(answer)) this.takeTopStocks(answer.TOPSTOCKS);
    });
    handlers.registerCommonDataHandler(CommonDataRequestKind.BackLogSignal, answer => {
      if (this.isRequested(answer)) this.takeSignals(answer.SIGNALS);
    });
    const reset = () => {
      this.resetStore();
    };
    inject(SessionEndService).onEnd(reset);
    inject(DataStoreUtilService).onLanguageChange(reset);
  }

  /** Empties the lists and asks for those of these exchanges. */
  requestTopStocks(exchangeCodes: readonly string[]): void {
    this.resetStore();
    const token = exchangeCodes.join(',');
    this.requested = token;
    for (const kind of [CommonDataRequestKind.BackLogTopStocks, CommonDataRequestKind.BackLogSignal]) {
      this.priceService.ask(kind, { exgs: exchangeCodes, token });
    }
  }

  getTopPERatio(): readonly TopStockItem[] {
    return this.topPERatio;
  }

  getTopPBRatio(): readonly TopStockItem[] {
    return this.topPBRatio;
  }

  getTopDivendYield(): readonly TopStockItem[] {
    return this.topDivendYield;
  }

  getTopUpsidePotential(): readonly TopStockItem[] {
    return this.topUpsidePotential;
  }

  getTopGainers(): readonly TopStockItem[] {
    return this.topGainers;
  }

  getTopLosers(): readonly TopStockItem[] {
    return this.topLosers;
  }

  getTopActiveByVolume(): readonly TopStockItem[] {
    return this.topActiveByVolume;
  }

  getTopActiveByTurnover(): readonly TopStockItem[] {
    return this.topActiveByTurnover;
  }

  getRecentDailyBullishSignals(): readonly SignalItem[] {
    return this.recentDailyBullishSignals;
  }

  getRecentDailyBearishSignals(): readonly SignalItem[] {
    return this.recentDailyBearishSignals;
  }

  getRecentHourlyBullishSignals(): readonly SignalItem[] {
    return this.recentHourlyBullishSignals;
  }

  getRecentHourlyBearishSignals(): readonly SignalItem[] {
    return this.recentHourlyBearishSignals;
  }

  resetStore(): void {
    Object.assign(this, lists());
    this.requested = undefined;
    this.$dataLoaded.next(false);
  }

  resetAvailabilityFlags(value: boolean): void {
    this.availableData = availability(() => value);
  }

  /** Names the stocks of a list; with the flag, turns its fractions into percentages. */
  setDisplayValues(items: readonly TopStockItem[], isPercentage = false): void {
    for (const item of items) {
      const { exchangeCode, symbolCode } = item;
      const { dispCode, longDesc } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
      const name = () => this.priceHelperService.getDisplaySymbolExchangeCode(exchangeCode, symbolCode);
      item.stockLabel = dispCode;
      item.stockDescription = isKnownText(longDesc) ? longDesc : name();
      if (isPercentage) item.value = percentageText(item.value);
    }
  }

  /** Names the stocks of a list of signals and parts the names of their indicators. */
  setSignalIndicatorsList(items: readonly SignalItem[]): void {
    this.setDisplayValues(items);
    for (const item of items) {
      item.buyIndicatorsLastSessionArray = this.processIndicators(item, 'buyIndicatorsLastSession');
      item.sellIndicatorsLastSessionArray = this.processIndicators(item, 'sellIndicatorsLastSession');
      item.buyIndicatorsPrevSessionArray = this.processIndicators(item, 'buyIndicatorsPrevSession');
      item.sellIndicatorsPrevSessionArray = this.processIndicators(item, 'sellIndicatorsPrevSession');
      item.totalSignalCount = this.totalSignalCount;
    }
  }

  processIndicators(item: SignalItem, field: keyof SignalRecord): readonly string[] {
    const names = String(item[field] ?? '').split(',');
    return names.map(name => name.trim()).filter(Boolean);
  }

  /** Answers to whoever asked without this store count as well, but not those about the signals of one symbol. */
  private isRequested({ TKN }: ParsedPriceAnswer): boolean {
    const [token = ''] = TKN ?? [];
    return this.requested === undefined ? !readSymbolKey(token) : token === this.requested;
  }

  private takeTopStocks(section: Partial<TopStocksSection> = {}): void {
    for (const name of topStockNames) {
      const items = recordsIn<TopStockRecord>(section[name]).map(toItem);
      this.setDisplayValues(items, percentageLists.has(name));
      this[name] = items;
    }
    this.publish();
  }

  private takeSignals(section: Partial<SignalsSection> = {}): void {
    this.totalSignalCount = section.totalSignalCount ?? 0;
    for (const name of signalNames) {
      const items = recordsIn<SignalRecord>(section[name]).map(toItem) as SignalItem[];
      this.setSignalIndicatorsList(items);
      this[name] = items;
    }
    this.publish();
  }

  private publish(): void {
    this.availableData = availability(name => this[name].length > 0);
    this.$dataLoaded.next(true);
  }
}

function toItem<T extends TopStockRecord>(record: T): T & TopStockItem {
  return { ...record, stockLabel: '', stockDescription: '' };
}
