import { Injectable, inject } from '@angular/core';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { recordsIn } from '@protocol/price/answer-sections';
import { SignalRecord, SignalsSection, TopStockRecord, TopStocksSection } from '@protocol/price/research-records';
import { TimeIntervals } from '@app/config/time-intervals';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { AskedOnce } from '../asked-once';
import { PriceHelperService } from '../price-helper/price-helper.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { isKnownText } from '../quotes/unset-values';
import {
  AvailableData,
  SignalItem,
  SignalLists,
  TopStockItem,
  TopStockLists,
  createSignalLists,
  createTopStockLists,
  percentageLists,
  percentageText,
  signalNames,
  topStockNames,
} from './top-stock-lists';

const { BackLogTopStocks, BackLogSignal } = CommonDataRequestKind;

/** Codes of the exchanges whose stocks are ranked together. */
type Exchanges = readonly string[];

/** The best and worst stocks of some exchanges by twelve measures. Reading a list asks for it. */
@Injectable({ providedIn: 'root' })
export class TopStockDataStore {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceService = inject(PriceService);
  readonly topStocks = this.askFor(BackLogTopStocks, createTopStockLists);
  /** Those of single symbols stand in the `SignalDataStore`. */
  readonly signals = this.askFor(BackLogSignal, createSignalLists);

  constructor() {
    const handlers = inject(PriceAnswerHandlers);
    handlers.registerCommonDataHandler(BackLogTopStocks, ({ TKN, STC, TOPSTOCKS }) => {
      this.topStocks.take(TKN?.[0] ?? '', STC, lists => {
        this.fillTopStocks(lists, TOPSTOCKS);
      });
    });
    handlers.registerCommonDataHandler(BackLogSignal, ({ TKN, STC, SIGNALS }) => {
      this.signals.take(TKN?.[0] ?? '', STC, lists => {
        this.fillSignals(lists, SIGNALS);
      });
    });
  }

  getTopPERatio(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topPERatio;
  }

  getTopPBRatio(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topPBRatio;
  }

  getTopDivendYield(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topDivendYield;
  }

  getTopUpsidePotential(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topUpsidePotential;
  }

  getTopGainers(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topGainers;
  }

  getTopLosers(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topLosers;
  }

  getTopActiveByVolume(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topActiveByVolume;
  }

  getTopActiveByTurnover(exchanges: Exchanges): readonly TopStockItem[] {
    return read(this.topStocks, exchanges).topActiveByTurnover;
  }

  getRecentDailyBullishSignals(exchanges: Exchanges): readonly SignalItem[] {
    return read(this.signals, exchanges).recentDailyBullishSignals;
  }

  getRecentDailyBearishSignals(exchanges: Exchanges): readonly SignalItem[] {
    return read(this.signals, exchanges).recentDailyBearishSignals;
  }

  getRecentHourlyBullishSignals(exchanges: Exchanges): readonly SignalItem[] {
    return read(this.signals, exchanges).recentHourlyBullishSignals;
  }

  getRecentHourlyBearishSignals(exchanges: Exchanges): readonly SignalItem[] {
    return read(this.signals, exchanges).recentHourlyBearishSignals;
  }

  /** Which of the twelve lists have entries. */
  availableData(exchanges: Exchanges): AvailableData {
    const lists = { ...read(this.topStocks, exchanges), ...read(this.signals, exchanges) };
    const names = [...topStockNames, ...signalNames];
    return Object.fromEntries(names.map(name => [name, lists[name].length > 0])) as AvailableData;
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
    }
  }

  processIndicators(item: SignalItem, field: keyof SignalRecord): readonly string[] {
    const names = String(item[field] ?? '').split(',');
    return names.map(name => name.trim()).filter(Boolean);
  }

  private askFor<Lists>(kind: CommonDataRequestKind, create: () => Lists): AskedOnce<Exchanges, Lists> {
    return new AskedOnce({
      key: (exchanges: Exchanges) => exchanges.join(','),
      create,
      ask: (exgs, token) => {
        this.priceService.ask(kind, { exgs, token });
      },
      keepMs: TimeIntervals.OneMinute,
    });
  }

  private fillTopStocks(lists: TopStockLists, section: Partial<TopStocksSection> = {}): void {
    for (const name of topStockNames) {
      const items = recordsIn<TopStockRecord>(section[name]).map(toItem);
      this.setDisplayValues(items, percentageLists.has(name));
      lists[name] = items;
    }
  }

  private fillSignals(lists: SignalLists, section: Partial<SignalsSection> = {}): void {
    const { totalSignalCount = 0 } = section;
    for (const name of signalNames) {
      const items = recordsIn<SignalRecord>(section[name]).map(record => ({ ...toItem(record), totalSignalCount }));
      this.setSignalIndicatorsList(items as SignalItem[]);
      lists[name] = items as SignalItem[];
    }
  }
}

/** Redraws the calling template with each answer. */
function read<Lists>(question: AskedOnce<Exchanges, Lists>, exchanges: Exchanges): Lists {
  const lists = question.getPatiently(exchanges);
  question.stateOf(exchanges);
  return lists;
}

function toItem<T extends TopStockRecord>(record: T): T & TopStockItem {
  return { ...record, stockLabel: '', stockDescription: '' };
}
