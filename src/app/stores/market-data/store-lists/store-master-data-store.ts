import { Injectable, inject } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CommonDataRequestKind, CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { recordsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import {
  StoreComparisonRecord,
  StoreCountRecord,
  StoreInstrumentInfo,
  StoreRangeRecord,
} from '@protocol/price/store-records';
import { symbolKey } from '@protocol/price/symbol-key';
import { StoreOverviewDataKind } from '@app/constants/investment-store';
import { signalFields } from '@app/core/platform/signal-fields';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { resetWithUserOrLanguage } from '../content-reset';
import { StoreChartDataStore } from './store-chart-data-store';

/** Each part is undefined until it has arrived. */
export interface StoreMasterData {
  /** The best and the worst product of each kind, by the kind's code as text. */
  readonly instrumentInfo?: Readonly<Record<string, StoreInstrumentInfo>>;
  /** Products, the benchmark and the user's own holdings, by return and risk. */
  readonly comparison?: readonly StoreComparisonRecord[];
  /** Between which values the criteria of the screener lie. */
  readonly minMaxValues?: readonly StoreRangeRecord[];
  /** How many bonds each option of the screener would leave. */
  readonly countValues?: readonly StoreCountRecord[];
}

const overviewSections = ['INSTRUMENT_INFO', 'COMPARISON', 'PERF'];
const extendedSections = ['MIN_MAX', 'COUNTS'];

const masterFields = () => ({ masterData: {} as StoreMasterData });

/** What the overview and the filters of the investment store are made of. */
@Injectable({ providedIn: 'root' })
export class StoreMasterDataStore extends signalFields(masterFields) {
  /** True each time data has arrived; replays, and starts with false. */
  readonly $masterDataLoaded = new BehaviorSubject(false);

  private readonly preferenceService = inject(PreferenceService);
  private readonly priceService = inject(PriceService);
  private readonly storeChartDataStore = inject(StoreChartDataStore);
  /** Products that the user has added to the comparison. */
  private readonly added = new Map<string, readonly StoreComparisonRecord[]>();
  private compared: readonly StoreComparisonRecord[] | undefined;

  constructor() {
    super();
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.Store, answer => {
      if (answer.TKN?.[0] === CommonDataTokens.StoreOverview) this.processOverview(answer);
    });
    resetWithUserOrLanguage(() => {
      this.clearStore();
    });
  }

  /** Of a product to be added, its key says which. */
  requestOverviewData(kind: StoreOverviewDataKind, key?: string): void {
    if (kind !== StoreOverviewDataKind.SymbolData) this.request(overviewSections);
    else if (key) this.request(overviewSections, [key]);
  }

  /** Ranges and counts for the filters. */
  requestOverviewDataExtended(): void {
    this.request(extendedSections);
  }

  clearStore(): void {
    this.masterData = {};
    this.compared = undefined;
    this.added.clear();
    this.$masterDataLoaded.next(false);
  }

  private request(sections: readonly string[], syms?: readonly string[]): void {
    const exchange = this.preferenceService.getPrefAsString(Preferences.PortfolioPerformanceBenchmarkExchange);
    const symbol = this.preferenceService.getPrefAsString(Preferences.PortfolioPerformanceBenchmarkSymbol);
    const BENCHMARK = exchange && symbol ? symbolKey(exchange, symbol) : undefined;
    this.priceService.sendToPrice(
      true,
      Channels.PriceMeta,
      { token: CommonDataTokens.StoreOverview, ...(syms && { syms }), apm: { CAT: sections, BENCHMARK } },
      PriceMessageTypes.CommonDataRequest,
      CommonDataRequestKind.Store,
    );
  }

  private processOverview(answer: ParsedPriceAnswer): void {
    const { SYM, INSTRUMENT_INFO, COMPARISON, MIN_MAX, COUNTS, PERF } = answer;
    const addedKey = typeof SYM === 'string' ? SYM : undefined;
    if (COMPARISON) this.compare(recordsIn(COMPARISON), addedKey);
    if (PERF) {
      const { data, mappings } = PERF as { readonly data?: unknown; readonly mappings?: unknown };
      this.storeChartDataStore.processOverviewPerfChart(data, mappings, addedKey);
    }
    const isOfAll = !addedKey && !!INSTRUMENT_INFO;
    this.masterData = {
      ...this.masterData,
      ...(isOfAll && { instrumentInfo: INSTRUMENT_INFO as Readonly<Record<string, StoreInstrumentInfo>> }),
      ...(this.compared && { comparison: [...this.compared, ...[...this.added.values()].flat()] }),
      ...(!!MIN_MAX && { minMaxValues: recordsIn<StoreRangeRecord>(MIN_MAX) }),
      ...(!!COUNTS && { countValues: recordsIn<StoreCountRecord>(COUNTS) }),
    };
    if (COMPARISON ?? MIN_MAX ?? COUNTS ?? INSTRUMENT_INFO) this.$masterDataLoaded.next(true);
  }

  /** Answers come in any order: an added product stays when the others are compared anew. */
  private compare(records: readonly StoreComparisonRecord[], addedKey: string | undefined): void {
    if (addedKey === undefined) {
      this.compared = records;
      return;
    }
    const isAdded = ({ exchangeCode = '', symbolCode = '' }: StoreComparisonRecord) =>
      symbolKey(exchangeCode, symbolCode) === addedKey;
    this.added.set(addedKey, records.filter(isAdded));
    this.compared ??= [];
  }
}
